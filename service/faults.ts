/*
 * Keeps a list of planned faults in memory and applies them to requests. `act` is the middleware:
 * it asks `take` for a fault that fits and then drops the connection, answers with an error,
 * waits, or loses the reply. Code outside a request can call `take` itself and act on what it
 * gets.
 */
import type { HttpBindings } from "@hono/node-server";
import type { Context, Next } from "hono";
import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";

export type Faults = ReturnType<typeof createFaults>;

const readFault = reader(
  v.object({
    method: v.optional(v.picklist(["GET", "POST", "PUT"])),
    path: v.string(),
    times: v.optional(wholeNumber(1), 1),
    kind: v.picklist(["lost", "reply-lost", "status", "delay"]),
    status: v.optional(wholeNumber(400, 599), 503),
    body: v.optional(v.unknown()),
    delayMs: v.optional(wholeNumber(0), 3000),
  }),
  "故障设置无效",
);

/** Lets the next requests of an operation go wrong, for people and tests who want to see that. */
export function createFaults() {
  let faults: ReturnType<typeof readFault>[] = [];

  function take(method: string, path: string) {
    // The first one added wins. A fault without a method fits every method, and an empty path fits
    // every path.
    const fault = faults.find(
      (each) => (each.method ?? method) === method && path.startsWith(each.path),
    );
    // With `times` 2 a fault stays for one more match; at 1 it falls to 0 and is dropped, but is
    // still returned for this match.
    if (fault) fault.times -= 1;
    faults = faults.filter(({ times }) => times > 0);
    return fault;
  }

  async function act(context: ServedContext, next: Next) {
    const { req } = context;
    // "/api/account/teams/3" becomes "teams/3". A path without that prefix becomes "", which fits
    // only a fault whose path is empty.
    const fault = take(req.method, req.path.split("/api/account/")[1] ?? "");
    // Returns before `next`, so the operation doesn't run.
    if (fault?.kind === "lost") return breakConnection(context);
    if (fault?.kind === "status") {
      const body = fault.body ?? { error: "服务繁忙，请稍后重试" };
      return Response.json(body, { status: fault.status });
    }
    if (fault?.kind === "delay") await wait(fault.delayMs);
    await next();
    // The operation has run by now; only its answer is lost.
    if (fault?.kind === "reply-lost") context.res = breakConnection(context);
  }

  return {
    act,
    take,
    add: (value: unknown) => void faults.push(readFault(value)),
    list: () => faults,
    clear() {
      faults = [];
    },
  };
}

type ServedContext = Context<{ Bindings: Partial<HttpBindings> }>;

const wait = (milliseconds: number) =>
  new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** Inside a test there is no connection: there the reply breaks while it is read. */
function breakConnection({ env }: ServedContext): Response {
  if (env?.outgoing) {
    env.outgoing.destroy();
    return new Response();
  }
  const broken = new Error("the connection broke");
  return new Response(new ReadableStream({ start: (stream) => stream.error(broken) }));
}
