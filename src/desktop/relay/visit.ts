import { poll, type Watched } from "@/core/flow/poll";
import type { Steps } from "@/core/flow/steps";

interface Reads {
  steps: Steps;
  /** Reads what the page begins with. What can't be read is told, and keeps nobody from the rest. */
  begin(): Promise<void>;
  /** What is due next by itself, if anything. */
  next(): (() => Promise<unknown>) | undefined;
  /** Whatever decides that. */
  watched: Watched[];
  pause: number;
}

/** All that a page reads by itself while it is open. After a failure its user has to ask. */
export function createVisit({ steps, begin, next, watched, pause }: Reads) {
  let stop = () => {};

  function delay() {
    const { busy, failed } = steps.state.getState();
    return !busy && !failed && next() ? pause : undefined;
  }

  return {
    async open() {
      stop = poll([...watched, steps.state], delay, () => {
        const read = next();
        if (read) void steps.run(read, true);
      });
      let complaint: unknown;
      await steps.run(async () => {
        complaint = await begin().catch((error: unknown) => error);
      }, true);
      if (complaint) steps.setError(complaint);
    },
    close: () => stop(),
  };
}
