import type { Brief } from "../../picture/brief";
import { asMissing, type Missing, missingIn, undrawable } from "../../picture/canDraw";
import type { Refusal } from "../../picture/possible";
import { peopleOn } from "../../picture/subject";
import type { Kind } from "../../words/meanings";
import type { Telling, Word } from "../../words/readWish";
import { fateIn, isFalling } from "../fates";
import { isSpoken, readFilm, readScript } from "../scripts/beats";
import { asTold, isPlaceName } from "../scripts/clauses";
import { namesPictures, type Star } from "./actors";
import { createCast } from "./cast";
import { checks, handling } from "./undone";

/** What a photo shows needn't be drawn, nor worn: it stays beside whoever shows it. */
const withoutGoods = (telling: Telling): Telling => ({
  ...telling,
  words: telling.words.filter(
    ({ kind, part, text }) =>
      !/^[背戴穿挎系]/.test(text) && (!goods.has(kind) || (!kind && part === "where")),
  ),
});

const goods = new Set<Kind | undefined>(["thing", "food", "plant", "clothing", undefined]);

/** What is only mentioned, and nobody would look for: "皮里", "弹完拍手", "不敢下水", "公鸡打鸣". */
function withoutAsides(telling: Telling): Telling {
  const { text, head, deeds, words } = telling;
  const isAside = (word: Word) => {
    const { kind = "", at, by } = word;
    const isDeed = /^(?:act|feat)$/.test(kind);
    const isDoing = deeds.some(({ who, what }) => who === word || what === word);
    if (isPlaceName(word)) return true;
    if (!isDeed) return !kind && (word.text.length < 2 || (word !== head && !isDoing));
    const isUndone = /(?:不[敢肯想愿会再]?意?|没有?|别|舍不得)$/.test(text.slice(0, at));
    const isSound = by?.kind === "animal" && /[叫鸣吠吼啼]/.test(word.text);
    return isUndone || isSound || /[完得]$/.test(word.text);
  };
  return { ...telling, words: words.filter((word) => !isAside(word)) };
}

/** An animal that comes to somebody is there. */
const isComing = ({ name }: Missing, { subject }: Brief) =>
  subject.kind === "person" && subject.pet !== undefined && /^[跑走爬].*来$/.test(name);

/** What each picture of a film would lack. Where a photo shows what is sold, only those of people are its own. */
function lacksOf(script: string, isPhotographed: boolean): Missing[][] {
  const { beats, whole } = isPhotographed ? readScript(script) : readFilm(script);
  const pictureOf = createCast({ seed: 1, script }, whole);
  const asked = isPhotographed ? checks : [...checks, ...handling];
  return beats.map((beat) => {
    // Whoever speaks does so where all is that is told of.
    if (beat.scene && beat.line) return [];
    const brief = pictureOf(beat);
    if (isPhotographed && (beat.roles.length === 0 || isSpoken(beat))) return [];
    // What falls or flies has a picture of its own.
    if (fateIn(beat.telling) ?? isFalling(beat.telling)) return [];
    const telling = isPhotographed ? withoutGoods(beat.telling) : withoutAsides(beat.telling);
    const first = undrawable(telling, brief);
    const others = first ? missingIn(telling, brief).map((word) => asMissing(word, telling)) : [];
    const drawn = [first, ...others].filter((one) => one !== undefined && !isComing(one, brief));
    return [...drawn, ...asked.map((check) => check(beat, brief))].flatMap((one) => one ?? []);
  });
}

/** Whoever looks for these sees at once that they are missing. */
const bodies = /^(?:person|animal|food|thing)$/;

/** Of a short story each step counts; a long one may lack a gesture. */
const steps = /^(?:act|feat)$/;

const SHORT = 6;

/** In longer scripts nobody looks for the clauses that could stay. */
const BRIEF = 60;

/** What a film would lack of its script, and the nearest script that lacks nothing. */
export function unplayable(script: string, isPhotographed = false): Refusal | undefined {
  const lack = lackOf(script, isPhotographed);
  if (!lack || script.length > BRIEF) return lack;
  const names = lack.name.split("、");
  const isPlayable = (rest: string) =>
    heroOf(rest) === heroOf(script) &&
    !names.some((name) => rest.includes(name)) &&
    !lackOf(rest, isPhotographed);
  return { ...lack, rest: shorterThan(script).find(isPlayable) };
}

const heroOf = (script: string) =>
  readScript(script).beats.flatMap(({ roles }) => roles[0]?.name ?? [])[0];

/** The script without one or two of its clauses. */
function shorterThan(script: string): string[] {
  const clauses = script.split(/(?<=[，。；！？\n])(?![^“]*”)/);
  const without = (left: readonly string[]) => left.map((_, index) => left.toSpliced(index, 1));
  const shorter = without(clauses).reverse();
  return [...shorter, ...shorter.flatMap(without)]
    .map((left) => left.join("").replace(/[，；\s]+$/, ""))
    .filter(Boolean);
}

/** All that is missing by name; a few of many pictures may lack what is only done there. */
function lackOf(script: string, isPhotographed: boolean): Missing | undefined {
  const missing = lacksOf(script, isPhotographed);
  // "下班高峰，" shows nothing by itself, and needn't where something else does.
  const isNothing = missing.every(([one]) => one);
  const lacks = missing.flat().filter(({ kind }) => isNothing || kind !== "idea");
  const isShort = missing.length <= SHORT;
  const needed = lacks.filter(
    ({ kind = "", isSide }) => !isSide || bodies.test(kind) || (isShort && steps.test(kind)),
  );
  const isMuch = missing.filter(([one]) => one && lacks.includes(one)).length * 2 >= missing.length;
  const [first] = needed.length > 0 ? needed : isMuch ? lacks : [];
  const names = [...new Set([first, ...lacks].flatMap((one) => one?.name ?? []))];
  const whole = names.filter((name) => !names.some((one) => one !== name && one.includes(name)));
  return first && { ...first, name: asTold(whole.join("、"), script) };
}

/** How many of those on the photos have a part in a script. */
export function partsFor(sexes: readonly Star["sex"][], script: string): number {
  const stars = sexes.map(
    (sex): Star => ({
      looks: { build: {} },
      ...(!namesPictures(script) && { sex }),
    }),
  );
  const { beats, whole } = readScript(script);
  const pictureOf = createCast({ seed: 1, script }, whole, undefined, stars);
  const seen = beats.flatMap((beat) => peopleOn(pictureOf(beat).subject));
  return stars.filter(({ looks }) => seen.some(({ build }) => build === looks.build)).length;
}
