import { isOldStyle, readBrief, type Wish } from "../picture/brief";
import { BEATS } from "./acting";
import { compose, type Sound, speak } from "./sound";
import type { Action } from "./takes";

interface Soundtrack {
  seconds: number;
  /** How far the mouths stand open at a second, 0 to 1. */
  mouth(time: number): number;
  sound(): Sound;
}

/** What is heard in a film: a speech, or music that may be sung to. */
export function soundtrackOf(film: Wish & Action): Soundtrack {
  const { text, seed, seconds, speech, sings = false } = film;
  if (speech !== undefined) return speak(speech);
  const beat = (time: number) => (time * BEATS) / 60;
  return {
    seconds,
    mouth: (time) => (sings ? Math.abs(Math.sin(beat(time) * Math.PI * 0.5)) ** 0.6 : 0),
    sound: () =>
      compose({
        seed,
        seconds,
        beats: BEATS,
        old: isOldStyle(readBrief(text, seed)),
        sung: sings,
      }),
  };
}
