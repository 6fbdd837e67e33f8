import { once } from "node:events";
import { join } from "node:path";
import { Worker } from "node:worker_threads";
import { Look } from "./photos/look";

export type Lookout = ReturnType<typeof createLookout>;

/**
 * One thread looks at photos for all others with the largest networks: they take half a gigabyte, and at work
 * three times as much. It starts with the first photo.
 */
export function createLookout() {
  let worker: Worker | undefined;
  let asked: Look[] = [];

  function start() {
    const started = new Worker(join(__dirname, "thread.cjs"), {
      workerData: { work: "./photos/onlooker.ts" },
    });
    started.unref();
    // However it ended, nobody waits for it any more, and the next photo starts another.
    started.on("error", console.error);
    started.on("exit", () => {
      worker = undefined;
      for (const look of asked.splice(0)) look.fail();
    });
    return started;
  }

  return {
    look(memory: SharedArrayBuffer) {
      worker ??= start();
      asked = asked.filter(({ isOpen }) => isOpen);
      asked.push(new Look(memory));
      worker.postMessage(memory);
    },
    /** A network that is torn away from its work takes the whole process with it, so it may finish. */
    async end() {
      if (!worker) return;
      const ended = once(worker, "exit");
      for (const look of asked) look.fail();
      worker.postMessage(null);
      worker.ref();
      await ended;
    },
  };
}
