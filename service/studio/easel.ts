import { join } from "node:path";
import { Worker } from "node:worker_threads";
import { Refusal } from "../refusal";
import type { Job } from "./jobs";

/** Makes pictures and films; the service is handed one, so that tests can use a quick one. */
export interface Painter {
  /** A picture of the catalogs lets those go first that someone ordered. */
  draw(job: Job, isOfCatalog?: boolean): Promise<Buffer>;
}

/** A refusal is meant for the user. */
type Result = { data: Uint8Array } | { error: string; isRefusal: boolean };

type Order = { job: Job; finish(data: Buffer): void; fail(error: Error): void };

/** Little of what a picture needs is kept for the next one; by itself a thread would hold on to a third more. */
const resourceLimits = { maxYoungGenerationSizeMb: 24 };

/** Draws on threads of its own, so that the service stays free to answer. They start with the first work. */
export function createEasel(threads: number) {
  const orders: Order[] = [];
  const covers: Order[] = [];
  const free: Worker[] = [];
  const busy = new Map<Worker, Order>();

  /** Of the covers, those that were asked for last are still on the screen. One thread is kept for orders. */
  const take = () =>
    orders.shift() ?? (busy.size < Math.max(1, threads - 1) ? covers.pop() : undefined);

  function next() {
    while (busy.size < threads) {
      const order = take();
      if (!order) return;
      const worker = free.pop() ?? hire();
      busy.set(worker, order);
      worker.postMessage(order.job);
    }
  }

  function hire(): Worker {
    const worker = new Worker(join(__dirname, "thread.cjs"), { resourceLimits });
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
    draw: (job: Job, isOfCatalog = false) =>
      new Promise<Buffer>((finish, fail) => {
        // Whoever opened a film looks at an empty player; pictures come in one by one.
        const isCover = isOfCatalog && job.kind !== "film";
        (isCover ? covers : orders).push({ job, finish, fail });
        next();
      }),
    async close() {
      await Promise.all([...free, ...busy.keys()].map((worker) => worker.terminate()));
    },
  } satisfies Painter & { close(): Promise<void> };
}
