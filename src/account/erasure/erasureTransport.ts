/*
 * Sends the operations of an account erasure to the service and turns its answers into a value or
 * an error. Each call is first checked against a table that says which step the stored receipt
 * must have reached, which field the caller may add and how the body is built. Then come the
 * session token, the headers and the address, and the request runs under a deadline. Errors raised
 * before sending keep their own message; after that, only a refusal read from a parsed answer
 * does, and all else is reported as an unconfirmed outcome.
 */
import * as v from "valibot";
import {
  RequestError,
  readClock,
  requestStateOf,
  type ServiceReply,
} from "@/core/net/accountClient";
import { withRequestDeadline } from "@/core/net/deadline";
import { demand } from "@/core/records";
import { session } from "@/core/session/session";
import { accountOrigin } from "@/core/settings";
import { type Reply, send } from "@/platform/requests";
import { type ErasureAction, type ErasureReceipt, erasureReceipt } from "./erasureRecords";

/** The erasure service refused. Its refusals never end the session. */
class ErasureRequestError extends RequestError {}

interface Call {
  /** How far the stored receipt has to be. */
  action?: ErasureAction;
  /** The one field that the caller may add. */
  field?: "code" | "consent";
  /** Without one the call only reads. */
  body?(receipt: ErasureReceipt, given: Given): object;
}

interface Given {
  code?: string;
  consent?: boolean;
}

/**
 * The keys double as the last part of the address for the operations on a request, so renaming one
 * changes where it is sent.
 */
const calls = {
  options: {},
  begin: {
    action: "review",
    body: ({ requestId, snapshot, policyVersion }) => ({ requestId, snapshot, policyVersion }),
  },
  request: {},
  "send-code": {
    action: "review",
    // The id of the send must already be stored in the receipt, so a retry repeats the same id
    // instead of asking for another code.
    body: ({ sendRequestId }) => {
      demand(sendRequestId, "请先保存原短信请求编号");
      return { requestId: sendRequestId };
    },
  },
  "verify-code": {
    action: "review",
    field: "code",
    body: (_, { code = "" }) => {
      demand(/^\d{6}$/.test(code), "请输入6位验证码");
      return { code };
    },
  },
  confirm: {
    action: "confirm",
    field: "consent",
    body: ({ snapshot, policyVersion }, { consent }) => {
      demand(consent === true, wrongStep);
      return { snapshot, policyVersion, consent };
    },
  },
  cancel: { action: "cancel", body: () => ({}) },
  receipt: {},
} satisfies Record<string, Call>;

/**
 * Only the body functions and the check read this, and they run after the module has loaded, so it
 * can stand below the table.
 */
const wrongStep = "请先保存原注销操作并核对当前步骤";

type ErasureOperation = keyof typeof calls;
export type ErasureTransport = ReturnType<typeof createErasureTransport>;

interface TransportSettings {
  getSessionToken(): string;
  timeoutMs?: number;
}

/**
 * The only way to the erasure service. Nothing leaves the phone that its receipt does not cover, and
 * no message that comes back repeats the session's token or the receipt's secret.
 */
export function createErasureTransport({ getSessionToken, timeoutMs = 30_000 }: TransportSettings) {
  // Keeps the limit between 1 second and 2 minutes: 500 becomes 1000, and 300000 becomes 120000.
  const deadline = Math.min(Math.max(timeoutMs, 1000), 120_000);

  return async (
    operation: ErasureOperation,
    held?: ErasureReceipt,
    given: Given = {},
  ): Promise<ServiceReply> => {
    // This and the token check stay outside the try, or their messages would be replaced by the
    // one for an unconfirmed outcome.
    const { receipt, body } = check(operation, held, given);
    // Reading the outcome works without a session: the receipt's secret stands in for the token.
    const token = operation === "receipt" ? "" : usableToken(getSessionToken());
    const headers: Record<string, string> = {};
    if (token) headers.Authorization = `Bearer ${token}`;
    if (receipt) headers["X-Tarvo-Erasure-Receipt"] = receipt.secret;
    if (body) headers["Content-Type"] = "application/json";
    const options = body
      ? { method: "POST" as const, headers, body: JSON.stringify(body) }
      : { headers };
    try {
      const answer = await withRequestDeadline(async (signal) => {
        const reply = await send(addressOf(operation, receipt), { ...options, signal });
        // The text is read and parsed within the deadline's callback, so a slow body counts
        // towards the limit as well.
        return { reply, value: JSON.parse(await reply.text()) };
      }, deadline);
      return readAnswer(answer, [token, receipt?.secret ?? ""]);
    } catch (error) {
      if (error instanceof ErasureRequestError) throw error;
      throw new Error("连接结果尚未确认，请使用原注销回执核对");
    }
  };
}

/**
 * The options are the one operation without a receipt. All others need a valid one, and a missing
 * receipt fails in its reader.
 */
function check(operation: ErasureOperation, held: ErasureReceipt | undefined, given: Given) {
  const call: Call | undefined = calls[operation];
  demand(call, "注销请求操作无效");
  // An operation without a field of its own accepts no additions, since no name equals undefined.
  const isAllowed = Object.keys(given).every((name) => name === call.field);
  demand(isAllowed, "注销请求不能修改其他字段");
  if (operation === "options") {
    demand(!held, "注销资格查询不接受私有回执");
    return {};
  }
  const receipt = erasureReceipt(held);
  demand(!call.action || receipt.action === call.action, wrongStep);
  // The presence of a body decides between POST and GET. Cancelling returns an empty object, not
  // undefined, and so is still posted.
  return { receipt, body: call.body?.(receipt, given) };
}

function usableToken(token: string): string {
  if (/^[\w-]{20,200}$/.test(token)) return token;
  throw new ErasureRequestError("请先登录原账号，原注销回执会保留", 401);
}

/**
 * Reading the options and beginning a request share the base address and differ in method.
 * Verifying a code goes to the request's own address followed by "/verify-code".
 */
function addressOf(operation: ErasureOperation, receipt?: ErasureReceipt): string {
  const base = `${accountOrigin}/api/account/mobile/account-erasure`;
  if (!receipt || operation === "begin") return base;
  if (operation === "receipt") return `${base}/receipts/${receipt.requestId}`;
  const request = `${base}/requests/${receipt.requestId}`;
  return operation === "request" ? request : `${request}/${operation}`;
}

const readRefusal = v.object({ error: v.pipe(v.string(), v.maxLength(500)) });

function readAnswer({ reply, value }: { reply: Reply; value: unknown }, secrets: string[]) {
  const { status, headers } = reply;
  const serverTime = readClock(reply);
  if (status >= 200 && status < 300) {
    return { value, serverTime, environment: headers.get("x-tarvo-environment") ?? undefined };
  }
  // Empty secrets are skipped because every string includes the empty one; without that, each
  // refusal of a receipt call would be hidden.
  const isTellable =
    v.is(readRefusal, value) &&
    !secrets.some((secret) => secret !== "" && value.error.includes(secret));
  const message = isTellable ? value.error : "注销结果待核对，请保留原回执";
  throw new ErasureRequestError(message, status, undefined, requestStateOf(value));
}

export const accountErasureTransport = createErasureTransport({
  // Read anew for each call, so a token that changes after loading is picked up.
  getSessionToken: () => session.token,
});
