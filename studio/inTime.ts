import { runInNewContext } from "node:vm";
import { Impossible } from "./refusal";

/** In milliseconds. Texts that people write take a few seconds at most. */
const longest = 20_000;

/** Reads a text, and gives up one that would hold up all others. */
export function inTime<Told>(read: () => Told, timeout = longest): Told {
  try {
    // Only a script can be ended before it comes to its end, with all that it calls.
    return runInNewContext("read()", { read }, { timeout });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "ERR_SCRIPT_EXECUTION_TIMEOUT") throw error;
    throw new Impossible("这段文字太长，没能读完，请写短一些再试");
  }
}
