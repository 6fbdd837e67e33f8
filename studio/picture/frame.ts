import type { Brief } from "./brief";
import type { Mood } from "./mood";

/** What a subject is put into. */
export type Frame = { brief: Brief; mood: Mood; width: number; height: number };

/** In a wide picture the subject stands aside, on the side of the sun: what else there is stands across from it. */
export function middleOf({ brief: { aside }, mood, width, height }: Frame): number {
  const usual = width > height * 1.25 ? (mood.sun[0] < 0.5 ? -0.16 : 0.16) : 0;
  return 0.5 + (aside ?? usual);
}
