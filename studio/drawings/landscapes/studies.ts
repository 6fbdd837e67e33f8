import { dyed } from "../../picture/schemes";
import type { Colour } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import { apart, type Dot } from "../../renderer/paint";
import { readWish, type Word } from "../../words/readWish";
import { type Study, studyOf } from "./creatures";
import type { Scroll } from "./scroll";

/** One of those that are seen on an empty sheet, in its colour. */
type Shown = Study & { colour: Colour };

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
  return shown.filter(({ way }) => way === "swims").length > MOST ? undefined : shown;
}

/** Where some of them are: its middle, and how far it reaches to each side. */
type Room = readonly [x: number, y: number, wide: number, high: number];

/** Plants stand above or beside what swims; the rest of the sheet is air. */
export function paintStudies(scroll: Scroll, shown: readonly Shown[]) {
  const { wide, high } = scroll;
  const plants = shown.filter(({ way }) => way === "grows");
  const animals = shown.filter(({ way }) => way !== "grows");
  const isOnly = plants.length === 0 || animals.length === 0;
  const isBeside = wide > high;
  const whole: Room = [wide / 2, high / 2, 0.45 * wide, 0.45 * high];
  const [above, below]: [Room, Room] = isBeside
    ? [
        [0.24 * wide, 0.45 * high, 0.2 * wide, 0.42 * high],
        [0.69 * wide, high / 2, 0.28 * wide, 0.44 * high],
      ]
    : [
        [wide / 2, 0.32 * high, 0.45 * wide, 0.3 * high],
        [wide / 2, 0.74 * high, 0.45 * wide, 0.24 * high],
      ];
  paintPlants(scroll, plants, isOnly ? whole : above);
  paintSwimmers(scroll, animals, isOnly ? whole : below);
}

const put = (scroll: Scroll, { paint, colour }: Shown, [x, y]: Dot, size: number, turn = 0) =>
  apart(scroll.pen, [x, y, size, turn], () => paint(scroll, colour));

function paintPlants(scroll: Scroll, plants: readonly Shown[], [x, y, wide, high]: Room) {
  const size = (1.9 * Math.min(wide, high)) / plants.length ** 0.6;
  for (const [index, plant] of plants.entries()) {
    const across = x + wide * ((2 * index + 1) / plants.length - 1);
    put(scroll, plant, [across, y + 0.1 * high * (index % 2)], size);
  }
}

/** They follow each other around, the last of many in their middle. */
function paintSwimmers(scroll: Scroll, animals: readonly Shown[], [x, y, wide, high]: Room) {
  const { random } = scroll;
  const count = animals.length;
  const size = Math.min(1.3 * Math.min(wide, high), 1.5 * Math.sqrt((wide * high) / count));
  const around = count > 5 ? count - 1 : count;
  const start = random.between(0, 7);
  for (const [index, animal] of animals.entries()) {
    if (count === 1 || index === around) {
      put(scroll, animal, [x, y], size, random.between(-0.45, 0.25));
      continue;
    }
    const turn = start + (index / around) * Math.PI * 2;
    const [across, down] = [wide, high].map((far) => Math.max(0.25 * size, far - 0.45 * size));
    const at: Dot = [x + across! * Math.cos(turn), y + down! * Math.sin(turn)];
    put(scroll, animal, at, size, Math.atan2(-Math.cos(turn) * down!, Math.sin(turn) * across!));
  }
}
