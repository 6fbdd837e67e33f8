/*
 * Builds trees, a bush and a branch for birds out of a few small shapes that are repeated many
 * times. The points in ends steer a whole tree: boughs run to them, crown puts a clump of leaves
 * around each, and fruits hangs berries in the same clumps, so moving one point moves all three.
 * Negative y is up. A crown has its own fixed random numbers, whereas perch draws from those its
 * caller passes in.
 */
import { type Colour, hex, scale } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { ball, form, type Part } from "../renderer/sculpt";
import { add, between, grow, moved, placed, setAt, type Vec } from "../renderer/space";
import { bloom } from "./flowers";
import { bark, green } from "./growing";
import { leafy, type Make, overBall, pipe } from "./making";

/** The ends of its boughs; around each is a clump of leaves. */
const ends = vecs`-0.78 -1.72 0.2, 0.8 -1.8 0.15, 0.05 -1.62 0.62, -0.42 -2.3 0.25, 0.45 -2.38 0.2, 0 -2.05 -0.5, 0.02 -2.72 0`;

/**
 * These shapes are made once and shared by every part that uses them, 770 leaves in one crown
 * alone. Size and colour must therefore vary by place and material, not by changing the shape.
 */
const leaf = ball([0, 0, 0], [0.13, 0.016, 0.06], 0, 6),
  shade = ball([0, 0, 0], [0.4, 0.34, 0.4], 0, 12),
  berry = ball([0, 0, 0], [0.085, 0.08, 0.085], 0, 14);

const wood = { colour: bark, fuzz: 0.4 };

/** Clumps of leaves, darker below and within. */
const crown = (leaves: Colour): Part[] => {
  // The fixed seed gives the same crown on each call, whatever its colour. A leaf takes five draws
  // in a set order, so one draw more would shift all the leaves after it.
  const random = createRandom(4);
  const leafAt = (end: Vec, way: Vec): Part => {
    // Up is negative, so leaves on top get lighter: a way of y -1 gives 1 to 1.35, and y 1 gives
    // 0.4 to 0.75.
    const light = 0.85 - 0.3 * way[1] + random.between(-0.15, 0.2);
    const place = setAt(
      add(end, grow(way, random.between(0.38, 0.52))),
      random.between(0, 6),
      random.between(-0.9, 0.9),
      random.between(-0.9, 0.9),
    );
    return form(leaf, { colour: scale(leaves, light), soft: 0.5, gloss: 0.15 }, place);
  };
  return ends.flatMap((end) => [
    form(shade, { colour: scale(leaves, 0.4) }, moved(...end)),
    ...overBall(110).map((way) => leafAt(end, way)),
  ]);
};

/** On a stem that forks. */
const crowned = (leaves: Colour): Part[] => [
  pipe(wood, vecs`0 0 0, 0.04 -0.5 0, 0 -1.2 0`, (at) => 0.17 - 0.06 * at, { rows: 12 }),
  ...ends.map((end) =>
    pipe(wood, [[0.02, -0.85, 0], [end[0] * 0.45, -1.25, end[2] * 0.4], end], 0.055, { rows: 10 }),
  ),
  ...crown(leaves),
];

/** Fruit hangs between the leaves of every bough. */
const fruits = (colour: Colour): Part[] =>
  ends.flatMap((end, bough) =>
    overBall(9).map((way, index) => {
      // A sine of the indices stands in for chance, so the fruit is always in the same spots, at
      // most 0.1 aside.
      const aside = Math.sin(bough * 5 + index) * 0.1;
      const place = moved(...add(end, add(grow(way, 0.47), [aside, 0.05, 0])));
      return form(berry, { colour, gloss: 0.35, soft: 0.4 }, place);
    }),
  );

/**
 * Grown 3.2 times, a berry is 0.256 from middle to top, so lowering it by 0.28 leaves its top just
 * below the twig's tip.
 */
const hanging = ([x, y, z]: Vec) => setAt([x, y + 0.28, z], 0, 0, 0, 3.2);

/** A branch from side to side, on which birds sit; its twigs have blossoms or leaves. */
export function perch([from, to]: Dot, random: Random, blossom?: Colour, fruit?: Colour): Part[] {
  const way = (at: number): Vec => [from + (to - from) * at, 0.1 + 0.12 * Math.sin(at * 9), 0];
  const thick = (at: number) => 0.15 - 0.09 * at;
  return [
    pipe(
      wood,
      range(9).map((step) => way(step / 8)),
      thick,
      { rows: 50 },
    ),
    ...range(9).flatMap((twig): Part[] => {
      const root = way((twig + 0.5) / 9),
        side = twig % 2 ? 1 : -1;
      // Those before the birds hang down.
      const up = twig > 1 && twig < 7 ? 0.5 : -side * 0.6;
      // Twigs 2 to 6 hang down by 0.5. Of the others, 0 and 8 go down and 1 and 7 go up by 0.6.
      const tip = add(root, [random.between(0.2, 0.5), up, side * 0.25]);
      return [
        pipe(wood, [root, tip], 0.035, { rows: 4 }),
        ...(fruit ? [form(berry, { colour: fruit, gloss: 0.35 }, hanging(tip))] : []),
        ...[0.45, 0.75, 1].flatMap((at) => {
          const place = between(root, tip, at);
          // A single leaf is wrapped in a list because a blossom consists of several parts, and
          // flatMap flattens both.
          if (!blossom) return [leafy(green, place, [0.35, side * 0.12, 0.15], 0.12)];
          return placed(bloom("camellia", blossom), setAt(place, twig, -1, side * 0.4, 0.36));
        }),
      ];
    }),
  ];
}

/** Trees that stand beside people. */
export const treetops = {
  /** Nothing of its stem is seen. */
  teaBush: ({ tint = green }) => placed(crown(tint), moved(0, 1.25)),
  tree: ({ tint = green }) => crowned(tint),
  // Here the tint colours the fruit and the leaves stay green, while the other two trees give it
  // to the leaves.
  fruitTree: ({ tint = hex("#d8201c") }) => [...crowned(green), ...fruits(tint)],
} satisfies Record<string, Make>;
