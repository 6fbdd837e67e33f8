import { type Context, Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import * as v from "valibot";
import { errorText } from "@/core/errorText";
import type { Reader } from "@/core/records";
import type { Account, Accounts } from "./account/accounts";
import { refusalOf, refuse } from "./refusal";

export type Operations = ReturnType<typeof createOperations>;
type Answer = unknown;

const unreadable = "请求内容无法读取，请重试";

/** The longest forms and plans need less, and files come in piece by piece; only accounts send their picture so. */
const largestForm = 1024 ** 2;
const largestPicture = 5 * 1024 ** 2;
/** Nothing that phones send nests deeper, and readers could lose their way in it. */
const deepest = 20;

function isDeeper(value: unknown, levels: number): boolean {
  if (typeof value !== "object" || value === null) return false;
  return levels === 0 || Object.values(value).some((part) => isDeeper(part, levels - 1));
}

/** A whole number above 0, as a body holds it or as an address does. */
export const idNumber = v.pipe(
  v.union([v.number(), v.pipe(v.string(), v.digits())]),
  v.transform(Number),
  v.safeInteger(),
  v.minValue(1),
);

/**
 * The operations of the account service. Each names its path, the reader of its input (body, query and
 * parts of the path together) and what it does; what that gives is the reply, as JSON. Between reading
 * and answering nothing else runs unless the operation waits, so checks and changes stay together.
 */
export function createOperations(accounts: Accounts) {
  const routes = new Hono();
  routes.onError(answerError);
  const onError = () => refuse(413, "提交的内容过大，请精简后重试");
  const limits = {
    form: bodyLimit({ maxSize: largestForm, onError }),
    picture: bodyLimit({ maxSize: largestPicture, onError }),
  };
  routes.on("POST", "*", (context, next) =>
    limits[context.req.path.endsWith("/profile/avatar") ? "picture" : "form"](context, next),
  );
  routes.on("POST", "*", async ({ req }, next) => {
    if (isDeeper(await req.json().catch(() => undefined), deepest)) refuse(400, unreadable);
    await next();
  });

  /** For signed-in users. */
  const add =
    (method: "GET" | "POST" | "PUT") =>
    <Input>(
      path: string,
      read: Reader<Input>,
      act: (input: Input, account: Account, context: Context) => Answer,
    ) =>
      routes.on(method, `/${path}`, async (context) => {
        const given = await everything(context);
        const account = accounts.bySession(tokenOf(context));
        if (!account) refuse(401, "登录已失效，请重新登录");
        const input = readInput(read, given);
        return reply(context, await act(input, account, context));
      });

  /** For everyone: signing in, and what proves itself otherwise. */
  const addOpen =
    (method: "GET" | "POST") =>
    <Input>(path: string, read: Reader<Input>, act: (input: Input, context: Context) => Answer) =>
      routes.on(method, `/${path}`, async (context) => {
        const input = readInput(read, await everything(context));
        return reply(context, await act(input, context));
      });

  return {
    routes,
    get: add("GET"),
    post: add("POST"),
    put: add("PUT"),
    openGet: addOpen("GET"),
    openPost: addOpen("POST"),
  };
}

export const tokenOf = ({ req }: Context) =>
  /^Bearer (\S+)$/.exec(req.header("Authorization") ?? "")?.[1] ?? "";

const readBody = v.record(v.string(), v.unknown());

async function everything(context: Context): Promise<unknown> {
  const { req } = context;
  const body = req.method === "POST" ? await req.json().catch(() => undefined) : {};
  const fields = v.safeParse(readBody, body);
  if (!fields.success) refuse(400, unreadable);
  return { ...fields.output, ...req.query(), ...req.param() };
}

/** What a reader refuses is refused in its words. */
export function readInput<Input>(read: Reader<Input>, value: unknown): Input {
  try {
    return read(value);
  } catch (error) {
    return refuse(400, errorText(error, unreadable));
  }
}

/** An operation answers with a `Response` of its own only where it sends a file. */
const reply = (context: Context, answer: Answer) =>
  answer instanceof Response ? answer : context.json(answer ?? {});

async function answerError(error: Error, context: Context) {
  const refusal = refusalOf(error);
  if (refusal) {
    const requestId = await requestIdOf(context);
    const { message, status, requestState } = refusal;
    return context.json({ error: message, requestId, requestState }, status);
  }
  if (!context.req.raw.signal.aborted) console.error(error);
  return context.json({ error: "服务出错，请稍后重试" }, 500);
}

/** Phones match a refusal with the operation that they journaled. */
async function requestIdOf({ req }: Context): Promise<string | undefined> {
  const body = req.method === "POST" ? await req.json().catch(() => undefined) : undefined;
  const given = v.safeParse(v.object({ requestId: v.string() }), body);
  return given.success ? given.output.requestId : req.param("requestId");
}
