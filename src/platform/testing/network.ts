/*
 * Carries requests to the device's `network` function, subject to the mishap planned for the call.
 * `callOf` names a request and lists what is worth trying with it.
 */
import type { Call } from "./device";
import { changing, reachDevice } from "./link";

const underWay: { request: Request; arrivesAfter: number }[] = [];

/** Sends a request through whatever is wrong with the network. A late one arrives behind the next two. */
export const reachNetwork = (request: Request): Promise<Response> =>
  reachDevice(callOf(request), async ({ network }, mishap) => {
    if (mishap === "503") {
      return Response.json({ error: "服务繁忙，请稍后再试" }, { status: 503 });
    }
    if (mishap === "late") {
      underWay.push({ request, arrivesAfter: 2 });
      throw new Error("the connection was lost");
    }
    const reply = await network(request);
    // Counts down once per answered request: after a late A, B lowers it to 1 and C to 0, so A
    // reaches the network just after C. The reply to A goes to nobody.
    for (const late of underWay) {
      late.arrivesAfter -= 1;
      if (late.arrivesAfter === 0) await network(late.request);
    }
    return reply;
  });

function callOf({ method, url }: Request): Call {
  const name = `${method} ${new URL(url).pathname}`;
  // A POST to a path that ends in `/query` or `-read` counts as reading too, so it is spared the
  // kills.
  const isReading = method === "GET" || /[/-](?:read|query|models|options)$/.test(name);
  if (isReading) return { name, mishaps: ["lost", "503"] };
  return { name, mishaps: [...changing(name).mishaps, "late", "503"] };
}
