import { readBrief } from "../picture/brief";
import { type Caption, type Letters, spread } from "./captions";
import { narrate } from "./narration";
import type { Film } from "./reel";
import { followScript } from "./scripts/followScript";
import { type Soundtrack, soundtrackOf } from "./soundtrack";
import { type Take, takesOf } from "./takes";

/** All that is decided before a film is shot. */
export interface Production extends Soundtrack {
  takes(): readonly Take[];
  captions: readonly Caption[];
  letters?: Letters;
}

export async function produce(film: Film): Promise<Production> {
  const { text, seed, lines = [], script, narration } = film;
  if (narration) return narrate(narration, seed);
  if (script !== undefined) return followScript(film, script);
  const sound = await soundtrackOf(film);
  const takes = () => takesOf(readBrief(text, seed), sound.seconds, film);
  return { ...sound, takes, captions: spread(lines, sound.seconds) };
}
