import { asMissing, type Missing, missingIn } from "../../picture/canDraw";
import { type Refusal, refusalOf } from "../../picture/possible";
import { peopleOn } from "../../picture/subject";
import type { Kind } from "../../words/meanings";
import type { Telling, Word } from "../../words/readWish";
import { isSpoken, readFilm, readScript } from "../scripts/beats";
import { stillDone } from "../scripts/changes";
import { inRow, later } from "../scripts/onePicture";
import { asTold } from "../scripts/plainWords";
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
  return first && { ...first, name: asTold(names.join("、"), script) };
}

/** What a film would lack of its script, and the nearest script that lacks nothing. */
export function unplayable(script: string, isPhotographed = false): Refusal | undefined {
  const scene = isPhotographed ? undefined : readFilm(script).beats[0]?.scene;
  if (!scene) return lackOf(script, isPhotographed);
  const { lacks, telling } = scene;
  const refusal = lacks && refusalOf(script, lackOfPicture);
  if (!refusal) return undefined;
  const names = refusal.name.split("、");
  const isPlayable = (rest: string) =>
    rest && !names.some((name) => rest.includes(name)) && !lackOfPicture(rest);
  const { clause = "", instead } = stillDone(telling, lacks) ?? {};
  const { rest = "" } = refusal;
  const nearest = [
    ...(instead ? [script.replace(clause, instead), instead] : []),
    script.replace(inRow, ""),
    script.slice(0, Math.max(0, script.search(later))).replace(/，$/, ""),
    ...shorterThan(script),
    // What is left of a talk, or of a few words, says little.
    script.includes("：") || rest.length * 2 <= script.length ? "" : rest,
  ];
  return { ...refusal, rest: nearest.find(isPlayable) };
}

/** What the one picture of a film would lack, and where that stands in its script. */
function lackOfPicture(script: string): Missing | undefined {
  const lacks = readFilm(script).beats[0]?.scene?.lacks;
  if (!lacks) return undefined;
  const name = asTold(lacks.name, script);
  return { ...lacks, name, at: Math.max(0, script.indexOf(name.split("、")[0] ?? "")) };
}

/** The script without one of its clauses, the last first. */
const shorterThan = (script: string) => {
  const clauses = script.split(/(?<=[，。；！？\n])(?![^“]*”)/);
  return clauses
    .map((_, index) =>
      clauses
        .toSpliced(index, 1)
        .join("")
        .replace(/[，；\s]+$/, ""),
    )
    .reverse()
    .filter(Boolean);
};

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
