import { ConnectionLost, type Reply, send } from "@/platform/requests";
import { errorText } from "../errorText";
import { clearOriginalSession, session, sessionExpired } from "../session/session";
import { accountOrigin } from "../settings";
import { RequestAborted, withRequestDeadline } from "./deadline";

export interface ServiceReply {
  value: unknown;
  /** The service's clock when it answered, in milliseconds. */
  serverTime: number;
  environment?: string;
}

/** Whether the service applied the operation that it refused to go on with. */
export type RequestState = "not_applied" | "confirmed" | "cancelled";

/** The service answered, but not with success. */
export class RequestError extends Error {
  constructor(
    message: string,
    readonly status: number,
    readonly requestId?: string,
    readonly requestState?: RequestState,
  ) {
    super(message);
  }
}

/** The service says that nothing was done, and that nothing will be. */
export const cameToNothing = (error: unknown) =>
  error instanceof RequestError &&
  (error.requestState === "not_applied" || error.requestState === "cancelled");

const undeployed = "此功能的手机版服务尚未部署到服务器，暂时无法使用。";
const notOffered = ["手机预览接口不存在", "账号接口不存在", undeployed];

/** The service doesn't have the operation, so its refusal says nothing of what was asked about. */
export const isNotOffered = (error: unknown) =>
  error instanceof RequestError && error.status === 404 && notOffered.includes(error.message);

const wordless = (status: number) => `服务未返回可用结果（HTTP ${status}）`;

/**
 * The service itself says that it doesn't have what it was asked for. An answer without words for users may come
 * from anywhere on the way there.
 */
export const isMissing = (error: unknown) =>
  error instanceof RequestError &&
  error.status === 404 &&
  ![wordless(404), ...notOffered].includes(error.message) &&
  errorText(error, "") !== "";

/** No answer came; whether the service acted on the request is not known. */
export class AccountConnectionError extends Error {}

const withoutBearer = ["sms/send", "sms/verify"];
let clockOffset = 0;

/** The time by the service's clock, as far as its last reply told. */
export const serviceNow = () => Date.now() + clockOffset;

/** Sends one operation of the account service: a POST with a body, a GET without. */
export async function request(
  path: string,
  body?: unknown,
  deadline?: number,
): Promise<ServiceReply> {
  const limit = deadline ?? (body === undefined ? mediaPollDeadline(path) : undefined) ?? 15_000;
  const { token } = session;
  const isOpen = withoutBearer.includes(path);
  const { reply, text } = await sendAndRead(path, body, isOpen ? "" : token, limit);
  const serverTime = readClock(reply);
  const isSuccess = reply.status >= 200 && reply.status < 300;
  const value = readJson(text, isSuccess);
  if (!isOpen && session.token !== token) {
    throw new RequestError("登录状态已更新，请重新核对原操作", 409);
  }
  if (!isSuccess) {
    const isRejected = reply.status === 401 && typeof value === "object" && value !== null;
    if (isRejected && !isOpen) await endSession(token);
    throw refusal(path, reply.status, value);
  }
  if (path === "session") rememberAccount(value);
  const environment = reply.headers.get("x-tarvo-environment") ?? undefined;
  return { value, serverTime, environment };
}

/** Sends an operation only while the session belongs to this account. */
export async function requestForAccount(
  accountId: string,
  path: string,
  body?: unknown,
  deadline?: number,
): Promise<ServiceReply> {
  if (!accountId || !session.token || session.accountId !== accountId) {
    throw new RequestError("登录归属已变化，请重新核对原账号操作", 409);
  }
  return request(path, body, deadline);
}

/** Reads of a picture's or film's task may take longer than others. */
export const mediaPollDeadline = (path: string): number | undefined =>
  /^mobile\/(?:image|video)\/tasks\/[0-9a-f-]{36}\?teamId=[1-9]\d*$/.test(path)
    ? 45_000
    : undefined;

export async function sendAndRead(path: string, body: unknown, token: string, deadline: number) {
  const headers: Record<string, string> = {};
  if (token) headers.Authorization = `Bearer ${token}`;
  if (body !== undefined) headers["Content-Type"] = "application/json";
  try {
    return await withRequestDeadline(
      async (signal) => {
        const reply = await send(`${accountOrigin}/api/account/${path}`, {
          method: body === undefined ? "GET" : "POST",
          headers,
          body: body === undefined ? undefined : JSON.stringify(body),
          signal,
        });
        return { reply, text: await reply.text() };
      },
      Math.min(Math.max(deadline, 1000), 120_000),
    );
  } catch (error) {
    if (error instanceof RequestAborted) throw new AccountConnectionError("连接超时，请重试");
    if (error instanceof ConnectionLost) {
      throw new AccountConnectionError("网络连接中断，请稍后重试");
    }
    throw error;
  }
}

function readJson(text: string, isSuccess: boolean): unknown {
  try {
    return JSON.parse(text);
  } catch {
    if (isSuccess) throw new SyntaxError("服务返回的内容无法读取，请稍后核对");
    return undefined;
  }
}

export async function endSession(token: string) {
  try {
    await clearOriginalSession(token);
  } finally {
    if (!session.token) sessionExpired();
  }
}

const field = (value: unknown, name: string): unknown =>
  typeof value === "object" && value !== null ? Reflect.get(value, name) : undefined;

function refusal(path: string, status: number, value: unknown): RequestError {
  const error = field(value, "error");
  const message = typeof error === "string" && error ? error : wordless(status);
  const requestId = field(value, "requestId");
  return new RequestError(
    accountServiceError(path, status, message),
    status,
    typeof requestId === "string" ? requestId : undefined,
    requestStateOf(value),
  );
}

const requestStates: RequestState[] = ["not_applied", "confirmed", "cancelled"];

/** What a refusal says of the request, if anything. */
export const requestStateOf = (refusal: unknown): RequestState | undefined =>
  requestStates.find((state) => state === field(refusal, "requestState"));

function accountServiceError(path: string, status: number, message: string): string {
  const isUnknown = message === "账号接口不存在" || message === "正式账号接口不存在";
  return status === 404 && path.startsWith("mobile/") && isUnknown ? undeployed : message;
}

function rememberAccount(value: unknown) {
  const id = field(field(value, "user"), "id");
  if (typeof id === "string") session.accountId = id;
}

/** Also sets the clock that `serviceNow` reads. */
export function readClock({ headers }: Pick<Reply, "headers">): number {
  const date = Date.parse(headers.get("Date") ?? "");
  if (Number.isNaN(date)) return Date.now();
  clockOffset = date - Date.now();
  return date;
}
