import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { type Marks, marksOn } from "../photos/marks";
import { sharesOf } from "../photos/mask";
import { settle, shareOf } from "../photos/settle";
import type { Face } from "../photos/sight";
import { tonesOf } from "../photos/tones";
import { middleOf } from "../renderer/curves";
import { blank, type Dot } from "../renderer/paint";
import { onFace, onPhoto, type Place, placeOf } from "../talking/place";

type Tone = readonly [light: number, red: number, blue: number];

/** A part is looked for twice, in odds: what may be something else counts as that at first, and then as a part of it. */
const doubts = [-1, 0.5];
/** It is surely found if so much of it is the same both times. */
const sure = 0.82;
/** So much of its edge may lie where no change of colours shows one. */
const unseen = 0.4;
/** The odds of what can't be. */
export const never = -5;

export type Head = ReturnType<typeof lookAtHead>;

/**
 * Somebody's head, with the colours of their skin, their hair and their clothes; `own` tells how much of each dot they
 * are, and `limbs` where else they may be bare.
 */
export function lookAtHead(
  seen: Canvas,
  own: Float32Array,
  face: Face,
  limbs: readonly Dot[] = [],
) {
  const marks = marksOn(seen, face);
  const place = placeOf(face);
  const colours = coloursOn(seen, own, place, marks, limbs);
  const { skin, locks, cloth, toneAt } = colours;
  const others = [...skin, ...cloth.filter((tone) => apartFrom(tone, locks, 0.3) > 8)];
  /** In odds, how much nearer a dot is to the colours of hair than to those of skin or, farther down, cloth. */
  const likeHair = (dot: number, isLow = false) => {
    const apart = apartFrom(toneAt(dot), isLow ? others : skin, 0.2);
    return Math.max(-4, Math.min(4, (apart - apartFrom(toneAt(dot), locks, 0.3)) / 4));
  };
  const [left, right] = marks.sides.map((side) => onFace(place, side)[0]) as [number, number];
  // Only hair that is seen beside a mouth hangs farther down; on a head in profile it may begin behind the ear.
  const isLong = [left - 0.8, left - 0.25, right + 0.25, right + 0.8].some((aside) => {
    const dots = [-0.2, 0, 0.2].map((down) => dotAt(seen, onPhoto(place, [aside, down])));
    return dots.filter((dot) => own[dot]! > 0.5 && likeHair(dot) > 0).length > 1;
  });
  return {
    ...colours,
    seen,
    own,
    place,
    placeAt: (dot: number) => onFace(place, [dot % seen.width, Math.floor(dot / seen.width)]),
    likeHair,
    isFace: coverFace(seen, marks),
    /** Whether a place is beside a head, farther out than its ears. */
    isBeside: (x: number, y: number) => y > -1.4 && y < -0.7 && (x < left - 0.4 || x > right + 0.4),
    /** How far down its brows begin. */
    brows: onFace(place, marks.heights[1]!)[1] - 0.05,
    /** Whether clothes are seen that can be told from hair. */
    isClothed: cloth.length > 7 && others.length - skin.length > 0.75 * cloth.length,
    isLong,
  };
}

/** The dots of a part that hangs together with some places, if it is surely found: 255, and 0 elsewhere. */
export function surelyOn(
  { seen, own, place, toneAt }: Head,
  odds: Float32Array,
  from: readonly Dot[],
): Uint8Array | undefined {
  const start = from.map((at) => dotAt(seen, onPhoto(place, at)));
  const [less, more] = doubts.map((doubt) => {
    const guess = odds.map((likely, dot) => (own[dot]! < 0.4 ? 0.5 : shareOf(likely + doubt)));
    const found = settle(seen, guess);
    return flood(seen, start, (dot) => own[dot]! > 0.5 && found[dot]! > 0.5);
  }) as [Uint8Array, Uint8Array];
  const same = less.filter((value, dot) => value && more[dot]).length;
  const all = less.filter((value, dot) => value || more[dot]).length;
  const ends = [1, seen.width].flatMap((step) =>
    [...less.keys()]
      .filter((dot) => less[dot] !== less[dot + step])
      .map((dot) => [dot - 3 * step, dot + 4 * step] as const)
      .filter((sides) => sides.every((dot) => own[dot]! > 0.8)),
  );
  const vague = ends.filter(([one, other]) => apartFrom(toneAt(one), [toneAt(other)], 0.3) < 7);
  return same > sure * all && vague.length <= unseen * ends.length ? less : undefined;
}

function coloursOn(
  seen: Canvas,
  own: Float32Array,
  place: Place,
  { surface }: Marks,
  limbs: readonly Dot[],
) {
  const tones = tonesOf(seen, 3);
  const toneAt = (dot: number): Tone => [tones[3 * dot]!, tones[3 * dot + 1]!, tones[3 * dot + 2]!];
  const tonesAt = (places: readonly Dot[]) =>
    places
      .map((at) => dotAt(seen, at))
      .filter((dot) => own[dot]! > 0.8)
      .map(toneAt);
  const tonesOn = (places: readonly Dot[]) => tonesAt(places.map((at) => onPhoto(place, at)));
  // Brows and beards have the colour of hair.
  const bright = tonesAt(
    surface
      .map(([x, y]): Dot => [x, y])
      .filter((at, name) => name % 3 === 0 && Math.abs(onFace(place, at)[1] + 0.7) < 0.4),
  );
  const usual: Tone = [
    middleOf(bright.map(([light]) => light)),
    middleOf(bright.map(([, red]) => red)),
    middleOf(bright.map(([, , blue]) => blue)),
  ];
  const bare = [...bright, ...tonesOn(onNeck)].filter(
    (tone) => tone[0] > 0.6 * usual[0] && apartFrom(tone, [usual], 0.1) < 25,
  );
  // Arms are lit in other ways, and may have sleeves.
  const skin = [...bare, ...tonesAt(limbs).filter((tone) => apartFrom(tone, bare, 0.1) < 16)];
  const others = (places: readonly Dot[]) =>
    tonesOn(places).filter((tone) => apartFrom(tone, skin, 0.2) > 5);
  return { skin, locks: others(aboveFace), cloth: others(onChest), toneAt };
}

/** How far a colour is from the nearest of some others; `weight` is what its light counts. */
export function apartFrom(
  [light, red, blue]: Tone,
  tones: readonly Tone[],
  weight: number,
): number {
  let least = 99;
  for (const [l, r, b] of tones) {
    const apart = weight * Math.abs(light - l) + 1.5 * (Math.abs(red - r) + Math.abs(blue - b));
    least = Math.min(least, apart);
  }
  return least;
}

/** Covers a face from its temples to its chin. */
function coverFace(seen: Canvas, { outline }: Marks): Float32Array {
  const pen = blank(seen.width, seen.height);
  for (const [x, y] of outline) pen.lineTo(x, y);
  pen.fill();
  return sharesOf(pen.canvas, seen);
}

const dotAt = ({ width }: Canvas, [x, y]: Dot) => Math.round(y) * width + Math.round(x);

const grid = (columns: readonly number[], rows: readonly number[]) =>
  rows.flatMap((row) => columns.map((column): Dot => [column, row]));

/** Places in the measure of a face, which begins at its mouth. */
const onNeck = grid([-0.5, -0.25, 0, 0.25, 0.5], [0.8, 1.1]);
const onChest = grid([-1.5, -1, -0.5, 0, 0.5, 1, 1.5], [1.6, 1.9, 2.3, 2.8, 3.4, 4]);
export const below = [
  ...grid([-2, -1.4, 1.4, 2], [0.7, 1, 1.3]),
  ...grid([-1.4, -0.8, -0.3, 0.3, 0.8, 1.4], [1.7, 2.2, 3, 4]),
];
export const aboveFace = [1.5, 1.65, 1.8].flatMap((far) =>
  Array.from({ length: 20 }, (_, at): Dot => {
    const turn = Math.PI * (0.1 + (0.8 * at) / 19);
    return [1.05 * far * Math.cos(turn), -0.55 - 1.15 * far * Math.sin(turn)];
  }),
);
