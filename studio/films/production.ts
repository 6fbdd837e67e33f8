import { readBrief } from "../picture/brief";
import { spread } from "./captions";
import { narrate } from "./narration";
import type { Film } from "./order";
import { followScript } from "./scripts/followScript";
import { soundtrackOf } from "./soundtrack";
import type { Production } from "./take";
import { takesOf } from "./takes";

export async function produce(film: Film): Promise<Production> {
  const { text, seed, lines = [], script, narration } = film;
  if (narration) return narrate(narration, seed);
  if (script !== undefined) return followScript(film, script);
  const sound = await soundtrackOf(film);
  const takes = () => takesOf(readBrief(text, seed), sound.seconds, film);
  return { ...sound, takes, captions: spread(lines, sound.seconds) };
}
