/*
 * Keeps the clipboard as text on the test's device. Writing counts as `reading` too, so "lost" is
 * the one mishap listed for it.
 */
import type { Clipboard } from "../clipboard";
import { reachDevice, reading } from "./link";

export const clipboard: Clipboard = {
  read: () => reachDevice(reading("read clipboard"), ({ clipboard }) => clipboard),
  write: (text) =>
    reachDevice(reading("write clipboard"), (device) => {
      device.clipboard = text;
      return true;
    }),
};
