import type { Build } from "../figures/body";
import { hex, tone } from "../renderer/colour";
import { box, form, type Part, tube } from "../renderer/sculpt";
import { add, between, placed, setAt, type Vec } from "../renderer/space";
import { reachOf } from "../things/holding";

/** As large as there is room for between two pairs of hands. */
export function hauled(thing: Part[], [first, other = first]: readonly Vec[]): Part[] {
  if (!first || !other) return [];
  const { left, right, top } = reachOf(thing);
  const size = Math.min((other[0] - first[0] + 1.8) / (right - left), 5.4 / -top);
  const [x, y, z] = between(first, other, 0.5);
  return placed(thing, setAt([x - ((left + right) / 2) * size, y + 0.5, z], 0, 0, 0, size));
}

/** A long rope through all hands, with its ends behind the last of them. */
export function ropeThrough(hands: readonly Vec[]): Part[] {
  const [first = [0, 0, 0], last = first] = [hands[0], hands.at(-1)];
  const end = ([x, y, z]: Vec, way: number): Vec => [x + way * 2.4, y + 1.6, z];
  const line = [end(first, -1), first, between(first, last, 0.5), last, end(last, 1)];
  const flag = add(between(first, last, 0.5), [0, 0.5, 0.1]);
  return [
    form(tube(line, 0.13), { colour: tone(0.72, 0.07, 75), fuzz: 0.3 }),
    form(box(flag, [0.12, 0.6, 0.05], 0.04), { colour: hex("#c8201c") }),
  ];
}

/** Two pairs of legs that meet above the knees of whoever stands on its steps. */
export function ladderFor({ soleY }: Build): Part[] {
  const wood = { colour: tone(0.7, 0.08, 75), gloss: 0.2 };
  const top: Vec = [0.62, soleY - 6.6, 1.9];
  const rails = [-1, 1].flatMap((side) =>
    [0.1, 3.6].map((z) =>
      tube(
        [
          [side * 0.95, soleY, z],
          [side * top[0], top[1], top[2]],
        ],
        0.12,
        { rows: 4 },
      ),
    ),
  );
  const steps = [1.4, 2.8, 4.2, 5.6].map((high) => {
    const part = high / 6.6;
    return box([0, soleY - high, 0.1 + 1.8 * part], [0.95 - 0.33 * part, 0.09, 0.32], 0.03);
  });
  return [...rails, ...steps].map((piece) => form(piece, wood));
}

/** Under the feet of whoever has to reach higher. */
export function stoolFor({ soleY }: Build): Part[] {
  const wood = { colour: tone(0.62, 0.08, 60), gloss: 0.2 };
  const legs = [-1, 1].flatMap((x) => [-0.6, 1].map((z) => [x, z] as const));
  return [
    form(box([0, soleY - 2.45, 0.2], [1.25, 0.14, 1.05], 0.06), wood),
    ...legs.map(([x, z]) => form(box([x, soleY - 1.15, z], [0.13, 1.15, 0.13], 0.04), wood)),
  ];
}
