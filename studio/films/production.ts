import { readBrief } from "../picture/brief";
import { inTurn, spread } from "./captions";
import { narrate } from "./narration";
import type { Film } from "./order";
import { followScript } from "./scripts/followScript";
import { sellGoods } from "./shelf";
import { soundtrackOf } from "./soundtrack";
import type { Production } from "./take";
import { takesOf } from "./takes";

export async function produce(film: Film): Promise<Production> {
  const { text, seed, lines = [], scenes = [], script, narration } = film;
  if (narration) return narrate(narration, seed);
  if (script !== undefined) {
    const production = await followScript(film, script);
    return film.sells === "goods" ? sellGoods(film, script, production) : production;
  }
  const sound = await soundtrackOf(film);
  const takes = () => takesOf(readBrief(text, seed), sound.seconds, film);
  const shown = [text, ...scenes];
  const seen = inTurn(
    shown.map((scene) => ({ text: scene, seconds: sound.seconds / shown.length })),
  );
  return { ...sound, takes, seen, captions: spread(lines, sound.seconds) };
}
