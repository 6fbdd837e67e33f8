import { asMissing, type Missing, missingIn } from "../../picture/canDraw";
import { type Refusal, refusalOf } from "../../picture/possible";
import { peopleOn } from "../../picture/subject";
import type { Kind } from "../../words/meanings";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { isSpoken, lacksIn, readFilm, readScript } from "../scripts/beats";
import { stillDone } from "../scripts/changes";
import { namesPictures, type Star } from "./actors";
import { createCast } from "./cast";

/** What a photo shows needn't be drawn, nor worn or opened: it stays beside whoever shows it. */
const withoutGoods = (telling: Telling): Telling => ({
  ...telling,
  words: telling.words.filter(
    ({ kind, part, text, what }) =>
      !/^[背戴穿挎系]/.test(text) &&
      !(what && goods.has(what.kind)) &&
      (!goods.has(kind) || (!kind && part === "where")),
  ),
});

const goods = new Set<Kind | undefined>(["thing", "food", "plant", "clothing", undefined]);

/** What each picture of a film would lack. Where a photo shows what is sold, only those of people are its own. */
function lacksOf(script: string, isPhotographed: boolean): Missing[][] {
  const { beats, whole } = isPhotographed ? readScript(script) : readFilm(script);
  const pictureOf = createCast({ seed: 1, script }, whole);
  return beats.map((beat) => {
    const brief = pictureOf(beat);
    if (isPhotographed && (beat.roles.length === 0 || isSpoken(beat))) return [];
    const telling = isPhotographed ? withoutGoods(beat.telling) : beat.telling;
    // A crowd is heard, and whoever is "he" was seen before.
    const isNamed = ({ text, draws }: Word) => !draws.isView && !/^[他她它]$/.test(text);
    return missingIn(telling, brief)
      .filter(isNamed)
      .map((word) => asMissing(word, telling));
  });
}

/** Whoever looks for these sees at once that they are missing. */
const bodies = /^(?:person|animal|food|thing)$/;

/** What a film of many pictures would lack; a few of them may lack what is only done there. */
function lackOf(script: string, isPhotographed: boolean): Missing | undefined {
  const missing = lacksOf(script, isPhotographed);
  const lacks = missing.flat();
  const needed = lacks.filter(({ kind = "", isSide }) => !isSide || bodies.test(kind));
  const isMuch = missing.filter(([one]) => one).length * 2 > missing.length;
  const [first] = needed.length > 0 ? needed : isMuch ? lacks : [];
  const names = [...new Set([first, ...lacks].flatMap((one) => one?.name ?? []))];
  return first && { ...first, name: names.join("、") };
}

/** All that a film would lack of its script, and the nearest script that lacks nothing. */
export function unplayable(script: string, isPhotographed = false): Refusal | undefined {
  const scene = isPhotographed ? undefined : readFilm(script).beats[0]?.scene;
  if (!scene) return lackOf(script, isPhotographed);
  const lacks = lackOfPictures(script);
  if (!lacks) return undefined;
  const isAbout = (rest: string) => readFilm(rest).beats.some(({ roles }) => roles.length > 0);
  // A film of the sun isn't one of the fisher.
  const isNear = (rest = "") =>
    rest.length > 3 && (isAbout(rest) || !isAbout(script)) && !lackOfPictures(rest);
  const left = withoutLacking(script);
  const without = (names: readonly string[], rest?: string) => ({
    ...lacks,
    name: [...new Set(names)].join("、") || lacks.name,
    rest,
  });
  // Where so much is missing, nothing near is left.
  if (left.isVain) return without(left.names);
  // Whole clauses read better than parts of them, and are found sooner.
  if (left.rest.length * 3 > script.length && isNear(left.rest))
    return without(left.names, left.rest);
  const shorter = refusalOf(script, lackOfPictures);
  const rest = [stillDone(scene), shorter?.rest, left.rest].find(isNear);
  return without(rest && rest === shorter?.rest ? [shorter.name] : left.names, rest);
}

/** What the pictures of a film would lack, and where that stands in its script. */
function lackOfPictures(script: string): Missing | undefined {
  const [first, ...others] = lacksIn(readFilm(script).beats);
  if (!first) return undefined;
  const name = [first, ...others].map((one) => one.name).join("、");
  return {
    ...first,
    name,
    at: Math.max(script.search(/\p{L}/u), script.indexOf(name.split("、")[0] ?? "")),
  };
}

/** So many clauses that can't be shown are named; to look for more of them takes long, and nobody reads them. */
const MOST = 4;

/** As many clauses of a script as can be shown together, and what the others are missing for. */
function withoutLacking(script: string) {
  const clauses = script.split(/(?<=[，。；！？\n])(?![^“]*”)/);
  const doers = clauses.map((_, index) => doerBefore(script, clauses, index));
  const kept = new Set<number>();
  const lacks = new Map<number, string[]>();
  const including = (own: number) => {
    const all = [...clauses.keys()].filter((index) => index === own || kept.has(index));
    return all
      .map((index) => (all.includes(index - 1) ? "" : doers[index]) + clauses[index]!)
      .join("")
      .replace(/[，。；\s]+$/, "");
  };
  function keep(index: number) {
    if (index < 0 || kept.has(index)) return;
    const lack = lackOfPictures(including(index));
    if (lack) return void lacks.set(index, lack.name.split("、"));
    kept.add(index);
    lacks.delete(index);
    // What tells when it is can only be shown with what happens then.
    keep(index - 1);
  }
  for (const index of clauses.keys()) if (lacks.size < MOST) keep(index);
  const rest = including(-1);
  // What is shown isn't missing, where a clause only makes it another picture.
  const isShown = (name: string) => [...name].every((sign) => rest.includes(sign));
  const names = [...lacks].flatMap(([index, all]) => {
    const missing = all.filter((name) => !isShown(name));
    return missing.length > 0 ? missing : clauses[index]!.replace(/[，。；！？\s]+$/, "");
  });
  return { rest, names, isVain: lacks.size === MOST };
}

/** Whom a clause is about that doesn't say so itself. */
function doerBefore(script: string, clauses: readonly string[], index: number): string {
  const from = clauses.slice(0, index).join("").length;
  const { deeds } = readWish(script);
  const own = deeds.find(({ act }) => act.at >= from && act.at < from + clauses[index]!.length);
  // "另一个扶起他" tells of somebody else.
  const isTold = own && /个$/.test(script.slice(from, own.act.at));
  return own?.who && own.who.at < from && !isTold ? own.who.text : "";
}

/**
 * How many of those on the photos have a part in a script, and which hats it would give them: their heads stay as they
 * are.
 */
export function partsFor(sexes: readonly Star["sex"][], script: string) {
  const stars = sexes.map(
    (sex): Star => ({ looks: { build: {} }, ...(!namesPictures(script) && { sex }) }),
  );
  const { beats, whole } = readScript(script);
  const pictureOf = createCast({ seed: 1, script }, whole, undefined, stars);
  const met = new Set<Star>();
  const hats = new Set<string>();
  for (const beat of beats)
    for (const { build, headwear } of peopleOn(pictureOf(beat).subject)) {
      const star = stars.find(({ looks }) => looks.build === build);
      if (!star) continue;
      met.add(star);
      const hat = beat.telling.words.find(({ draws }) => headwear && draws.headwear === headwear);
      // The cap of a policeman is no wish of its own.
      if (hat && !hat.draws.costume) hats.add(hat.text);
    }
  return { parts: met.size, hats: [...hats] };
}
