import { join } from "node:path";
import { Worker } from "node:worker_threads";
import { Refusal } from "../refusal";
import type { Job } from "./jobs";

/** Makes pictures and films; the service is handed one, so that tests can use a quick one. */
export interface Painter {
  draw(job: Job): Promise<Buffer>;
}

/** A refusal is meant for the user. */
type Result = { data: Uint8Array } | { error: string; isRefusal: boolean };

type Order = { job: Job; finish(data: Buffer): void; fail(error: Error): void };

/** Draws on threads of its own, so that the service stays free to answer. They start with the first work. */
export function createEasel(threads: number) {
  const queue: Order[] = [];
  const free: Worker[] = [];
  const busy = new Map<Worker, Order>();

  function next() {
    while (queue.length > 0) {
      const worker = free.pop() ?? (busy.size < threads ? hire() : undefined);
      const order = worker && queue.shift();
      if (!order) return;
      busy.set(worker, order);
      worker.postMessage(order.job);
    }
  }

  function hire(): Worker {
    const worker = new Worker(join(__dirname, "thread.mjs"));
    const takeOrder = () => {
      const order = busy.get(worker);
      busy.delete(worker);
      return order;
    };
    worker.on("message", (result: Result) => {
      const order = takeOrder();
      free.push(worker);
      if ("error" in result)
        order?.fail(result.isRefusal ? new Refusal(400, result.error) : new Error(result.error));
      else order?.finish(Buffer.from(result.data));
      next();
    });
    // A thread that broke is not used again.
    worker.on("error", (error) => {
      takeOrder()?.fail(error);
      next();
    });
    return worker;
  }

  return {
    draw: (job: Job) =>
      new Promise<Buffer>((finish, fail) => {
        const order = { job, finish, fail };
        // Whoever opened a film looks at an empty player; pictures come in one by one.
        if (job.kind === "film") queue.unshift(order);
        else queue.push(order);
        next();
      }),
    async close() {
      await Promise.all([...free, ...busy.keys()].map((worker) => worker.terminate()));
    },
  } satisfies Painter & { close(): Promise<void> };
}
