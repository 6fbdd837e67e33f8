/*
 * Plays the recorder for tests. A recording ends by stop or after maxSeconds, and its file then
 * takes the next content from the device's offers.
 */
import type { Recorder } from "../recorder";
import { changeForeground } from "./foreground";
import { changing, reachDevice } from "./link";
import { randomUuid } from "./random";

export const recorder: Recorder = {
  allowMicrophone: async () => {
    // A phone leaves the app for as long as it asks.
    changeForeground(false);
    changeForeground(true);
    return true;
  },
  start: async (maxSeconds) => {
    const startedAt = Date.now();
    let stop = () => {};
    const stopped = new Promise<void>((resolve) => {
      stop = resolve;
    });
    const timer = setTimeout(stop, maxSeconds * 1000);
    // Runs once, whichever end comes first, because a promise settles a single time. With nothing
    // left in offers, the recording is an empty file.
    const file = stopped.then(() => {
      clearTimeout(timer);
      return reachDevice(changing("record"), ({ offers, files }) => {
        const address = `file:///cache/Audio/recording-${randomUuid()}.m4a`;
        files.set(address, offers.shift()?.content ?? new Uint8Array());
        return address;
      });
    });
    return { file, elapsed: () => Date.now() - startedAt, stop: () => stop() };
  },
};
