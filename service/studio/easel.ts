import { join } from "node:path";
import { Worker } from "node:worker_threads";
import { Refusal } from "../refusal";
import { isShooting, type Job, type Order, type Shooting } from "./jobs";

/** Makes pictures and films; the service is handed one, so that tests can use a quick one. */
export interface Painter {
  /**
   * A picture of the catalogs lets those go first that someone ordered. Of a film it tells now and then how
   * much is done, 0 to 1.
   */
  draw(job: Job, isOfCatalog?: boolean, tell?: Tell): Promise<Buffer>;
}

export type Tell = (done: number) => void;

/** A refusal is meant for the user. */
type Result = { done: number } | { data: Uint8Array } | { error: string; isRefusal: boolean };

type Task = { order: Order; tell: Tell; finish(data: Buffer): void; fail(error: Error): void };

/** A film is shared among so many threads at most: each has to set up its scenes first. */
const largestCrew = 6;

/** Little of what a picture needs is kept for the next one; by itself a thread would hold on to a third more. */
const resourceLimits = { maxYoungGenerationSizeMb: 24 };

/** Draws on threads of its own, so that the service stays free to answer. They start with the first work. */
export function createEasel(threads: number) {
  const ordered: Task[] = [];
  const covers: Task[] = [];
  const free: Worker[] = [];
  const busy = new Map<Worker, Task>();

  /** Of the covers, those that were asked for last are still on the screen. One thread is kept for orders. */
  const take = () =>
    ordered.shift() ?? (busy.size < Math.max(1, threads - 1) ? covers.pop() : undefined);

  function next() {
    while (busy.size < threads) {
      const task = take();
      if (!task) return;
      const worker = free.pop() ?? hire();
      worker.ref();
      busy.set(worker, task);
      worker.postMessage(task.order);
    }
  }

  function hire(): Worker {
    const worker = new Worker(join(__dirname, "thread.cjs"), { resourceLimits });
    const finished = () => {
      const task = busy.get(worker);
      busy.delete(worker);
      return task;
    };
    worker.on("message", (result: Result) => {
      if ("done" in result) return busy.get(worker)?.tell(result.done);
      const task = finished();
      free.push(worker);
      // One that waits for work keeps nobody from leaving.
      worker.unref();
      if ("error" in result)
        task?.fail(result.isRefusal ? new Refusal(400, result.error) : new Error(result.error));
      else task?.finish(Buffer.from(result.data));
      next();
    });
    // A thread that broke is not used again.
    worker.on("error", (error) => {
      finished()?.fail(error);
      next();
    });
    return worker;
  }

  const add = (order: Order, queue: Task[], tell: Tell = () => {}) =>
    new Promise<Buffer>((finish, fail) => {
      queue.push({ order, tell, finish, fail });
      next();
    });

  /** Whoever opened a film looks at an empty player, so several threads draw it together. */
  async function shoot(film: Shooting, tell: Tell = () => {}): Promise<Buffer> {
    const crew = Math.min(threads, largestCrew);
    const done = new Array<number>(crew).fill(0);
    const parts = done.map((_, part) =>
      add({ kind: "shoot", film, part, parts: crew }, ordered, (now) => {
        done[part] = now;
        tell(done.reduce((sum, one) => sum + one, 0) / crew);
      }),
    );
    return add({ kind: "cut", film, parts: await Promise.all(parts) }, ordered);
  }

  return {
    draw: (job: Job, isOfCatalog = false, tell?: Tell) =>
      isShooting(job) ? shoot(job, tell) : add(job, isOfCatalog ? covers : ordered, tell),
    async close() {
      await Promise.all([...free, ...busy.keys()].map((worker) => worker.terminate()));
    },
  } satisfies Painter & { close(): Promise<void> };
}
