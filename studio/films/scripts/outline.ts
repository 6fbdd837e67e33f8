import type { Role } from "../../words/people";
import { beatsOf, isSpoken } from "./beats";
import { readScreenplay } from "./screenplay";

/** A part of a script as its film will tell it. */
export interface Part {
  /** What is seen, in the words of the script. */
  seen: string;
  /** Who is told to do something there. */
  cast: readonly Role[];
  said: string;
  /** Who is seen saying it. */
  speaker?: Role;
  /** What is to be read. */
  titles: readonly string[];
}

/** What a script has seen, said and written, one after the other. */
export function outlineOf(script: string): Part[] {
  const { scene, shots } = readScreenplay(script);
  return beatsOf(scene, shots).map((beat) => {
    const { text, roles, line, titles = [] } = beat;
    const isTheirs = isSpoken(beat);
    return {
      seen: isTheirs ? "" : text.replace(/[，。；\s]+$/, ""),
      cast: isTheirs ? [] : roles,
      said: line?.words ?? "",
      ...(isTheirs && { speaker: roles[0] }),
      titles,
    };
  });
}
