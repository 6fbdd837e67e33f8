import type { windowAnimation as onPhones } from "./windowAnimation";

/**
 * A browser's window holds the focus until it has left, and takes it back from whatever is touched below:
 * that tap would be lost. So it leaves at once.
 */
export const windowAnimation: typeof onPhones = (animation, isComing) =>
  isComing ? animation : "none";
