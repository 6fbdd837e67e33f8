import { readBrief } from "../picture/brief";
import { inTurn, spread } from "./captions";
import { sellGoods } from "./goods/sellGoods";
import { narrate } from "./narration";
import type { Film } from "./order";
import { visits } from "./photos/withPictures";
import { followScript } from "./playing/followScript";
import { soundtrackOf } from "./soundtrack";
import type { Production } from "./take";
import { takesOf } from "./takes";

export async function produce(film: Film): Promise<Production> {
  const { text, seed, lines = [], scenes = [], script, narration } = film;
  if (narration) return narrate(narration, seed);
  if (script !== undefined) {
    const production = await followScript(film, script);
    return showsGoods(film, script, production) ? sellGoods(film, script, production) : production;
  }
  const sound = await soundtrackOf(film);
  const takes = () => takesOf(readBrief(text, seed), sound.seconds, film);
  const shown = [text, ...scenes];
  const seen = inTurn(
    shown.map((scene) => ({ text: scene, seconds: sound.seconds / shown.length })),
  );
  return { ...sound, takes, seen, captions: spread(lines, sound.seconds) };
}

/** Whatever is said or written of a photo offers what is on it, if that is no place. */
const showsGoods = (film: Film, script: string, { captions }: Production) =>
  film.sells === "goods" ||
  (film.pictures?.length === 1 &&
    !(film.sells || film.casts) &&
    captions.length > 0 &&
    !visits.test(script));
