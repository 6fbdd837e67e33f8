import type { Said } from "./dialogue";

/** A part of a script: something that happens, or something that is said. */
export interface Beat {
  text: string;
  said?: Said;
}

export type Timed = Beat & { begins: number; seconds: number };

/** Longer than this nobody looks at one picture; then it is seen from nearer. */
export const longest = 4.4;
