import { type Colour, css, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { box, form, lathe, type Material, type Part, type Sheet, sheet } from "../renderer/sculpt";
import { orbit, placed, setAt, type Vec } from "../renderer/space";
import { glaze, hollow, type Make, painted, white } from "./making";

export const china = glaze(white);

export const plate: Part = hollow(lathe(dots`1.1 -0.1, 1.5 -0.3, 1.55 -0.27, 0.9 0, 0 0`), china);

export const bowl = hollow(
  lathe(dots`1.2 -1.02, 1.27 -1.08, 1.3 -1.02, 1.08 -0.42, 0.64 -0.12, 0.58 0, 0 0`),
  china,
);

/** So many bits, each as it fell on a heap: how wide that is, how high its rim lies, and how far its middle rises. */
export const strewn = (
  random: Random,
  count: number,
  [wide, from, high]: Vec,
  bit: (index: number) => readonly [Sheet, Material],
): Part[] =>
  range(count).map((index) => {
    const far = Math.sqrt((index + 0.5) / count);
    const at = orbit(index * 2.4, wide * far, from - high * Math.sqrt(1 - far ** 2 * 0.98));
    const way = [random.next() * 3, random.between(-0.5, 0.5), random.between(-0.4, 0.4)] as const;
    return form(...bit(index), setAt(at, ...way));
  });

/** So many pieces around the middle of a plate, so far from it; one more lies there if there is room. */
export const onPlate =
  (count: number, far: number, piece: (index: number) => Part[]): Make =>
  () => [
    plate,
    ...range(count).flatMap((index) => {
      const turn = (index * 2 * Math.PI) / count;
      return placed(piece(index), setAt(orbit(turn, far, -0.1), turn));
    }),
  ];

/** Boards as wide as a picture, for what has its place on a table; or sand or snow below what lies there. */
export const tabletop = (ground?: Colour): Part[] => {
  const wood = painted(512, tone(0.62, 0.06, 62), (pen) => {
    const random = createRandom(3);
    for (const line of range(150)) {
      const paint = css(tone(line % 3 ? 0.5 : 0.72, 0.06, 60), 0.16);
      boxes(
        pen,
        paint,
      )`${random.between(-0.3, 1)} ${random.next()} ${random.between(0.2, 0.9)} ${random.between(0.001, 0.006)}`;
    }
    for (const gap of range(6)) boxes(pen, "rgba(50,28,14,0.5)")`0 ${gap / 6} 1 0.004`;
  });
  const top = sheet(6, 10, (u, v) => [18 * u - 9, 0, 12 * v - 4.6]);
  const wooden = { colour: white, texture: wood, gloss: 0.25 };
  return [
    hollow(top, ground ? { colour: ground, fuzz: 0.3 } : wooden),
    {
      ...form(box([0, 3.01, 7], [9, 3, 0.4], 0.01), { colour: ground ?? tone(0.5, 0.06, 58) }),
      around: true,
    },
  ];
};
