import { join } from "node:path";
import { Worker } from "node:worker_threads";
import type { Order } from "./jobs";
import type { Lookout } from "./lookout";
import { Impossible } from "./refusal";

/** Hears now and then how much is done, 0 to 1. */
export type Tell = (done: number) => void;

/** A refusal is meant for the user. */
type Result =
  | { done: number }
  | { look: SharedArrayBuffer }
  | { data: Uint8Array }
  | { error: Error; isRefusal: boolean };

/** Little of what a picture needs is kept for the next one; by itself a thread would hold on to a third more. */
const resourceLimits = { maxYoungGenerationSizeMb: 24 };

export type Thread = ReturnType<typeof startThread>;

/** Carries out one order after the other. Files that it needs for a moment lie in the folder `scratch`. */
export function startThread(scratch: string | undefined, { look }: Lookout) {
  const worker = new Worker(join(__dirname, "thread.cjs"), {
    resourceLimits,
    workerData: { work: "./worker.ts", scratch },
  });
  let current: { tell: Tell; finish(data: Buffer): void; fail(error: Error): void } | undefined;
  let isAlive = true;
  let reason = new Error("A thread of the studio ended before its work");
  // One that waits for work keeps nobody from leaving.
  worker.unref();
  worker.on("message", (result: Result) => {
    if ("done" in result) return current?.tell(result.done);
    if ("look" in result) return look(result.look);
    worker.unref();
    if ("data" in result) current?.finish(Buffer.from(result.data));
    else current?.fail(result.isRefusal ? new Impossible(result.error.message) : result.error);
  });
  worker.on("error", (error) => {
    reason = error;
  });
  // However it ended, nobody waits for it any more.
  worker.on("exit", () => {
    isAlive = false;
    current?.fail(reason);
  });
  return {
    isAlive: () => isAlive,
    carryOut: (order: Order, tell: Tell) =>
      new Promise<Buffer>((finish, fail) => {
        current = { tell, finish, fail };
        worker.ref();
        worker.postMessage(order);
      }),
    end: () => worker.terminate(),
  };
}
