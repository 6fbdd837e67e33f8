import { dyed } from "../../picture/schemes";
import type { Colour } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import { apart, type Dot } from "../../renderer/paint";
import { readWish, type Word } from "../../words/readWish";
import { type Study, studyOf } from "./creatures";
import type { Scroll } from "./scroll";

/** One of those that are seen on an empty sheet, in its colour. */
type Shown = Study & { colour: Colour };

/** So many have room. */
const MOST = 6;

/** What one would look for on the sheet, and nobody paints there. */
const isOther = ({ kind, text, draws, part }: Word, isSwimming: boolean) =>
  !draws.isPlain &&
  // "大吉大利" is a wish for luck.
  (kind !== undefined || text.length < 4) &&
  part !== "of" &&
  (/^(?:person|animal|plant|food|thing|clothing|weather|season|hour)$/.test(kind ?? "thing") ||
    (/^(?:act|feat)$/.test(kind ?? "") && !draws.isAfloat) ||
    (kind === "place" &&
      !(isSwimming && draws.land?.some((name) => /lake|river|lotus/.test(name)))));

/** All that a wish names, if each of them is painted by a few strokes; nothing for all other wishes. */
export function studiesIn(text: string): Shown[] | undefined {
  const words = readWish(text).words.filter(({ isDenied, part }) => !isDenied && part !== "for");
  const found = words.flatMap((word) => {
    const study = studyOf(word.text);
    return study ? [{ word, study }] : [];
  });
  const isSwimming = found.every(({ study }) => study.way === "swims");
  const isFound = (word: Word) => found.some((one) => one.word === word);
  if (found.length === 0 || words.some((word) => !isFound(word) && isOther(word, isSwimming)))
    return undefined;
  // Their ink is dark, or has a colour.
  if (
    words.some(
      ({ kind, draws, of }) =>
        isFound(of ?? words[0]!) && kind === "colour" && /white|grey/.test(String(draws.tint)),
    )
  )
    return undefined;
  const shown = found.flatMap(({ word, study }) => {
    const { draws } = words.find(({ kind, of }) => kind === "colour" && of === word) ?? {};
    const colour = typeof draws?.tint === "number" ? dyed(draws.tint) : study.usual;
    return range(word.count).map(() => ({ ...study, colour }));
  });
  return shown.length > MOST ? undefined : shown;
}

/** Plants stand behind what swims; the rest of the sheet is air. */
export function paintStudies(scroll: Scroll, shown: readonly Shown[]) {
  const { random, wide, high } = scroll;
  const plants = shown.filter(({ way }) => way === "grows");
  const animals = shown.filter(({ way }) => way !== "grows");
  const room = Math.min(wide, high);
  const put = ({ paint, colour }: Shown, [x, y]: Dot, size: number, turn = 0, side = 1) =>
    apart(scroll.pen, [x, y, size, turn], () => {
      scroll.pen.scale(side, 1);
      paint(scroll, colour);
    });
  const isBelow = animals.length > 0;
  const middle = isBelow ? 0.34 : 0.42;
  for (const [index, plant] of plants.entries()) {
    const at: Dot = [(wide * (index + 0.5)) / plants.length, high * (middle + 0.05 * (index % 2))];
    put(plant, at, (room * (isBelow ? 0.66 : 0.8)) / plants.length ** 0.6);
  }
  for (const [index, animal] of animals.entries()) {
    const [from, to, size] = plants.length > 0 ? [0.7, 0.86, 0.46] : [0.3, 0.76, 0.64];
    const isOne = animals.length === 1;
    const aside = isOne ? 0 : (index % 2 ? 0.5 : -0.5) * Math.min(0.44, size);
    const part = isOne ? 0.5 : index / (animals.length - 1);
    const at: Dot = [wide * (0.5 + aside), high * (from + (to - from) * part)];
    const turn = random.between(-0.45, 0.25);
    put(animal, at, (room * size) / animals.length ** 0.4, turn, index % 2 ? 1 : -1);
  }
}
