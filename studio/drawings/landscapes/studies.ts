import { dyed } from "../../picture/schemes";
import { dots, range } from "../../renderer/curves";
import { apart, type Dot } from "../../renderer/paint";
import { readWish, type Word } from "../../words/readWish";
import { type Study, studyOf } from "./creatures";
import type { Scroll } from "./scroll";

/** So many swim on one sheet. */
const MOST = 9;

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
export function studiesIn(text: string): Study[] | undefined {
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
    const colour = typeof draws?.tint === "number" ? dyed(draws.tint) : study.colour;
    return range(word.count).map(() => ({ ...study, colour }));
  });
  return shown.filter(({ way }) => way === "swims").length > MOST ? undefined : shown;
}

/** Where some of them are: its middle, and how far it reaches to each side. */
type Room = readonly [middle: Dot, reach: Dot];

/** Plants stand above or beside what swims; the rest of the sheet is air. */
export function paintStudies(scroll: Scroll, shown: readonly Study[]) {
  const { wide, high } = scroll;
  const plants = shown.filter(({ way }) => way === "grows");
  const animals = shown.filter(({ way }) => way !== "grows");
  const isOnly = plants.length === 0 || animals.length === 0;
  const [middle, reach, next, free] = isOnly
    ? dots`0.5 0.5, 0.45 0.45, 0.5 0.5, 0.45 0.45`
    : wide > high
      ? dots`0.24 0.45, 0.2 0.42, 0.69 0.5, 0.28 0.44`
      : dots`0.5 0.27, 0.45 0.28, 0.5 0.77, 0.45 0.2`;
  const on = ([x, y]: Dot = [0, 0]): Dot => [x * wide, y * high];
  paintPlants(scroll, plants, [on(middle), on(reach)]);
  paintSwimmers(scroll, animals, [on(next), on(free)]);
}

function paintPlants(scroll: Scroll, plants: readonly Study[], [[x, y], [wide, high]]: Room) {
  const size = (1.9 * Math.min(wide, high)) / plants.length ** 0.6;
  for (const [index, { paint, colour }] of plants.entries()) {
    const across = x + wide * ((2 * index + 1) / plants.length - 1);
    const down = y + 0.1 * high * (index % 2);
    apart(scroll.pen, [across, down, size], () => paint(scroll, colour));
  }
}

/** A few follow each other around, many are a swarm. */
function paintSwimmers(scroll: Scroll, animals: readonly Study[], [[x, y], [wide, high]]: Room) {
  const { random } = scroll;
  const count = animals.length;
  const size = Math.min(1.3 * Math.min(wide, high), 1.6 * Math.sqrt((wide * high) / count));
  const free = (side: number) => Math.max(0.25 * size, side - 0.45 * size);
  const [across, down] = [free(wide), free(high)];
  const start = random.between(0, 7);
  for (const [index, { paint, colour }] of animals.entries()) {
    const far = count === 1 ? 0 : count > 4 ? Math.sqrt((index + 0.3) / (count - 0.7)) : 1;
    const turn = start + index * (count > 4 ? 2.4 : (Math.PI * 2) / count);
    const [left, top] = [x + far * across * Math.cos(turn), y + far * down * Math.sin(turn)];
    const ahead = Math.atan2(-Math.cos(turn) * down, Math.sin(turn) * across);
    const way = count === 1 ? random.between(-0.45, 0.25) : ahead;
    apart(scroll.pen, [left, top, size, way], () => paint(scroll, colour));
  }
}
