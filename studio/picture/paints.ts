import type { LandName } from "../places/land";
import { type Colour, lumaOf, mix, tone, white } from "../renderer/colour";
import type { ThingName } from "../things/things";
import type { Telling, Word } from "../words/readWish";
import { dyed, dyedAs } from "./schemes";
import type { Subject } from "./subject";

const tintOf = (words: readonly Word[], isOf: (of?: Word) => boolean | undefined) =>
  words.find(({ kind, of }) => kind === "colour" && isOf(of))?.draws.tint;

/** "粉色的儿童房", "绿色的墙": paint on a wall is paler than cloth. */
export function wallIn(words: readonly Word[]): Colour | undefined {
  const tint = tintOf(words, (of) => Boolean(of?.draws.room) || /墙/.test(of?.text ?? ""));
  return tint === undefined ? undefined : mix(dyed(tint), white, 0.4);
}

/** "粉色天空"; that it is blue tells of the day. */
export function skyIn(words: readonly Word[]): number | undefined {
  const tint = tintOf(words, (of) => /^天[空边际]?$|^云[彩朵海]?$/.test(of?.text ?? ""));
  return typeof tint === "number" && tint !== 250 ? tint : undefined;
}

/** "玻璃花瓶"; where words name no thing, the one that is there. */
export function crystalIn(words: readonly Word[], subject: Subject): ThingName | undefined {
  const word = words.find(({ draws, part }) => draws.isCrystal && /of|subject|where/.test(part));
  const usual = subject.kind === "thing" ? subject.thing : undefined;
  return word?.of ? word.of.draws.thing : word && usual;
}

/** The colours that words give to parts of a landscape, and to the sun. */
export const paintsIn = (words: readonly Word[]): ReadonlyMap<LandName | "sun", Colour> =>
  new Map(
    words.flatMap((word) => {
      const { kind, draws, of } = word;
      if (word.text === "红日") return [["sun", dyed(25)] as const];
      // Jasmine is white wherever it grows: what else has five petals may have any colour.
      const isOwn = kind === "plant" && draws.land?.includes("camellias");
      const grown = isOwn ? word : kind === "colour" ? of : undefined;
      if (draws.tint === undefined || !grown) return [];
      const names = grown.text.endsWith("太阳") ? (["sun"] as const) : (grown.draws.land ?? []);
      return names.map((name) => [name, dyed(draws.tint!)] as const);
    }),
  );

/** What stands around colours that are named for the whole. */
const joining =
  /和|与|、|加|配|跟|为主|相间|搭配|色调|色系|配色|颜色|主色|手机|电脑|壁纸|背景|[星夜天]空|银河|晚霞|[的用要调是]/g;

/** Whether a clause names nothing but colours, or two for the sky. */
export function isInk(word: Word, { text, words }: Telling): boolean {
  if (word.kind !== "colour" || word.isDenied) return false;
  const start = text.slice(0, word.at).search(/[^，。；！？\n]*$/);
  const [clause = ""] = /^[^，。；！？\n]*/.exec(text.slice(start)) ?? [];
  const colours = words.filter(
    ({ kind, at }) => kind === "colour" && at >= start && at < start + clause.length,
  );
  const rest = colours.reduce((left, one) => left.replace(one.text, ""), clause);
  const isOfSky = /空|银河|晚霞|背景/.test(rest);
  return rest.replace(joining, "").trim() === "" && (colours.length > 1 || !isOfSky);
}

/** As dark as cloth it would be a brown ink. */
const ORANGE = 55;

/** The colours that all of a picture is to have, the darkest first: "蓝色和橙色". */
export function inksIn(telling: Telling): readonly Colour[] {
  const named = telling.words.filter((word) => isInk(word, telling) && word.draws.tint !== "white");
  const [ink, ...others] = named
    .map((word) => (word.draws.tint === ORANGE ? tone(0.73, 0.17, ORANGE) : dyedAs(word)))
    .sort((one, other) => lumaOf(one) - lumaOf(other));
  return ink ? [ink, ...others] : [];
}
