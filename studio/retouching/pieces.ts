import {
  at,
  bed,
  chair,
  type Decor,
  lampOf,
  plant,
  rug,
  screen,
  stands,
  table,
} from "../places/furniture";
import type { RoomName } from "../places/rooms";
import { Impossible } from "../refusal";
import { type Colour, mix, tone } from "../renderer/colour";
import type { Random } from "../renderer/random";
import type { Part } from "../renderer/sculpt";
import { moved, placed, stretched } from "../renderer/space";
import { cubes, dark, white } from "../things/making";

/** Beds on pictures are higher than those that people sleep in. */
export const lower = 0.75;

/** What people ask for by name in an empty room: half the width that it takes of a wall at 0, and its parts. */
interface Piece {
  names: RegExp;
  half: number;
  make(decor: Decor, random: Random): Part[];
}

const cupboard = (decor: Decor, high: number) =>
  at(placed(stands.counter(decor).parts, stretched(0.5, high, 1)), 0, 0.6);

const pieces: readonly Piece[] = [
  {
    names: /^(?:单人床|儿童床|小床)$/,
    half: 1.2,
    make: ({ cloth, accent, wood }) =>
      at(placed(bed(cloth, accent, wood), stretched(0.6, lower, 1)), 0, 2.1),
  },
  {
    names: /^(?:双人|大)?床$/,
    half: 2,
    make: ({ cloth, accent, wood }) =>
      at(placed(bed(cloth, accent, wood), stretched(1, lower, 1)), 0, 2.1),
  },
  {
    names: /^(?:书桌|办公桌|电脑桌|写字台|学习桌|梳妆台|桌子)$/,
    half: 1.4,
    make: ({ cloth, wood }) => [
      ...at(table(wood, 1.35, 1.5, 0.7), 0, 0.8),
      ...at(chair(cloth, wood), 0, 1.9, Math.PI, 1.1),
    ],
  },
  {
    names: /^(?:餐桌|饭桌)$/,
    half: 2.6,
    make: ({ cloth, wood }) => [
      ...at(table(wood, 1.5, 1.5, 0.8), 0, 1.8),
      ...[-1, 1].flatMap((side) => [
        ...at(chair(cloth, wood), side * 2, 1.8, (-side * Math.PI) / 2, 1.1),
        ...at(chair(cloth, wood), side * 0.7, 0.6, 0, 1.1),
      ]),
    ],
  },
  {
    names: /^沙发$/,
    half: 1.9,
    make: (decor, random) => at(stands.sofa(decor, random).parts, 0, 1.1),
  },
  { names: /^(?:衣柜|衣橱|书柜|柜子|储物柜)$/, half: 1.3, make: (decor) => cupboard(decor, 2.1) },
  {
    names: /^电视机?$/,
    half: 1.3,
    make: (decor) => [
      ...cupboard(decor, 0.6),
      ...placed(placed(screen(dark), stretched(1.7, 1.7, 1)), moved(0, -1.2, 0.6)),
    ],
  },
  {
    names: /^(?:电视柜|鞋柜|矮柜|餐边柜|斗柜|床头柜)$/,
    half: 1.3,
    make: (decor) => cupboard(decor, 0.7),
  },
  {
    names: /^落地窗$/,
    half: 1.9,
    make: ({ cloth }) => [
      ...cubes({ colour: tone(0.86, 0.06, 235), glow: 0.9 })`0 -2.3 0.06 1.5 2.2 0.02`,
      ...cubes({ colour: white })`0 -4.5 0.1 1.6 0.07 0.06, 0 -2.3 0.1 0.05 2.2 0.06`,
      ...[-1.75, -1.55, -1.35, 1.35, 1.55, 1.75].flatMap(
        (x) =>
          cubes({ colour: mix(cloth, white, 0.5), fuzz: 0.4 }, 0.12)`${x} -2.35 0.28 0.13 2.3 0.1`,
      ),
    ],
  },
  { names: /^茶几$/, half: 0, make: ({ wood }) => at(table(wood, 1, 0.75, 0.55), 0, 3.4) },
  { names: /^地毯$/, half: 0, make: ({ cloth, accent }) => [rugBefore(cloth, accent)] },
  { names: /^椅子$/, half: 0.6, make: ({ cloth, wood }) => at(chair(cloth, wood), 0, 0.8) },
  { names: /^(?:落地灯|台灯|灯)$/, half: 0.5, make: ({ accent }) => at(lampOf(accent), 0, 0.7) },
  {
    names: /^(?:绿植|植物|盆栽)$/,
    half: 0.8,
    make: ({ accent }, random) => at(plant(random, accent), 0, 1),
  },
];

/** It lies before all that stands at the wall. */
const rugBefore = (cloth: Colour, accent: Colour): Part => {
  const carpet = rug(mix(cloth, white, 0.5), accent, 2.4, 1.5);
  return { ...carpet, place: moved(0, 0, 3.4) };
};

const pieceOf = (name: string) => pieces.find(({ names }) => names.test(name));
export const isPiece = (name: string) => pieceOf(name) !== undefined;

/** Without these a room is none of its kind. */
const main: Partial<Record<RoomName, string>> = { bedroom: "床", living: "沙发", study: "书桌" };

/** The room that there is along a wall, more of it than anybody can fill, and from one piece to the next. */
const room = 6.6,
  most = 11,
  gap = 0.3;

/** All that was named, side by side along a wall at 0. */
export function rowOf(
  name: RoomName,
  names: readonly string[],
  decor: Decor,
  random: Random,
): Part[] {
  const own = main[name];
  const isThere = !own || names.some((name) => name.includes(own.slice(-1)));
  const all = [...new Set(isThere ? names : [own, ...names])];
  // Tables have their chairs.
  const isSeated = all.some((name) => /[^柜][桌台]/.test(name));
  const row = all.filter((name) => !isSeated || name !== "椅子").map((name) => pieceOf(name)!);
  const wide = row.reduce((sum, piece) => sum + 2 * piece.half + gap, -gap);
  if (wide > most) throw new Impossible("一面墙放不下这么多家具，请少选几样");
  const size = Math.min(1, room / wide);
  let x = -wide / 2;
  return (random.chance(0.5) ? row : row.toReversed()).flatMap((piece) => {
    if (piece.half === 0) return at(piece.make(decor, random), 0, 0, 0, size);
    x += piece.half;
    const parts = at(piece.make(decor, random), size * x, 0, 0, size);
    x += piece.half + gap;
    return parts;
  });
}
