import { availableParallelism, totalmem } from "node:os";
import { createEasel } from "./easel";
import type { Answer, Question } from "./openStudio";
import { Impossible } from "./refusal";

/** What a thread may need while it works on photos. */
const memoryOfThread = 2.5 * 1024 ** 3;
/** More of them would mostly wait for each other: the networks calculate on several cores by themselves. */
const most = 3;

const threads = Math.min(most, availableParallelism() - 2, Math.floor(totalmem() / memoryOfThread));
const easel = createEasel(Math.max(1, threads), process.argv[3]);

const answer = (message: Answer) => process.send?.(message);

process.on("message", async ({ id, job, isOfCatalog }: Question) => {
  try {
    const data = await easel.draw(job, isOfCatalog, (done) => answer({ id, done }));
    answer({ id, data });
  } catch (error) {
    answer(error instanceof Impossible ? { id, refusal: error.message } : { id, error });
  }
});

// Nobody wants its work any more, nor that of the programs which it has started.
process.on("disconnect", () => {
  if (process.platform !== "win32") process.kill(-process.pid, "SIGKILL");
  process.exit();
});
