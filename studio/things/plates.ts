import { type Colour, css, mix, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes, oval, texture } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import {
  ball,
  box,
  form,
  lathe,
  type Material,
  type Part,
  type Sheet,
  sheet,
} from "../renderer/sculpt";
import { orbit, placed, setAt, type Vec } from "../renderer/space";
import { glaze, hollow, type Make, painted, white } from "./making";

export const china = glaze(white);

export const plate: Part = hollow(
  lathe(dots`1.1 -0.1, 1.5 -0.3, 1.55 -0.27, 0.9 0, 0 0`, 72),
  china,
);

export const bowl = hollow(
  lathe(dots`1.2 -1.02, 1.27 -1.08, 1.3 -1.02, 1.08 -0.42, 0.64 -0.12, 0.58 0, 0 0`, 72),
  china,
);

/** Paler and darker here and there, as nothing that was cooked or cut is even. */
export const browned = texture(128, [0, 0], [1, 1], (pen) => {
  const random = createRandom(9);
  for (const spot of range(260)) {
    pen.fillStyle = spot % 3 ? "rgba(70,28,6,0.16)" : "rgba(255,240,205,0.13)";
    const size = random.between(0.01, 0.07);
    oval(pen, random.next(), random.next(), size, size * 0.6, random.next() * 3);
  }
});

/** Where a texture lies on what is seen from above: it goes on down the sides. */
const fromAbove =
  (wide: number, deep: number) =>
  ([x, y, z]: Vec) =>
    [0.5 + (x + 0.6 * y) / (3.2 * wide), 0.5 + (z + 0.8 * y) / (3.2 * deep)] as const;

/** A bit of food, no one like the next: half its size, how square it was cut, and how far it curls. */
export const morsel = ([wide, tall, deep]: Vec, square: number, curl: number, seed: number) =>
  sheet(
    20,
    33,
    (u, v) => {
      const around = u * Math.PI * 2,
        down = v * Math.PI;
      const cut = (value: number) => Math.sign(value) * Math.abs(value) ** (1 - 0.8 * square);
      const rough =
        Math.sin(around * 2 + seed * 2 + 3 * v) +
        0.6 * Math.sin(around * 5 + seed) +
        0.5 * Math.sin(around * 9 + seed) * Math.sin(v * 14 + seed);
      const out = cut(Math.sin(down)) * (1 + 0.1 * (1 - 0.6 * square) * rough);
      const x = out * cut(Math.cos(around));
      const bend = curl * wide * (0.5 - x ** 2) * (seed % 2 ? 0.7 : 1);
      return [x * wide, -cut(Math.cos(down)) * tall - bend, -out * cut(Math.sin(around)) * deep];
    },
    fromAbove(wide, deep),
  );

/**
 * So many bits, each as it fell on a heap: how wide that is, how high its rim lies, and how far its middle rises; a bit
 * may have a size.
 */
export const strewn = (
  random: Random,
  count: number,
  [wide, from, high]: Vec,
  bit: (index: number) => readonly [Sheet, Material, size?: number],
): Part[] =>
  range(count).map((index) => {
    const far = Math.sqrt((index + 0.5) / count);
    const at = orbit(index * 2.4, wide * far, from - high * Math.sqrt(1 - far ** 2 * 0.98));
    const way = [random.next() * 3, random.between(-0.5, 0.5), random.between(-0.4, 0.4)] as const;
    const [sheet, material, size = 1] = bit(index);
    return form(sheet, material, setAt(at, ...way, size));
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

export const granite: Material = { colour: tone(0.62, 0.015, 80), soft: 0.4 };

/** A flat stone, for what stands outdoors. */
export const stone = (wide: number): Part[] => [
  form(ball([0, 0.5, 0], [wide * 1.5, 0.52, wide * 1.1], 0.35), granite),
];

/** Round steps for a product to stand on. */
export function podium(colour: Colour, wide: number): Part[] {
  const stone: Material = { colour, soft: 0.3, gloss: 0.1 };
  const step = (size: number, top: number, bottom: number) =>
    lathe(
      dots`0 ${top}, ${size * 0.94} ${top}, ${size} ${top + 0.01}, ${size + 0.03} ${top + 0.04}, ${size + 0.03} ${bottom}`,
      60,
    );
  return [
    form(step(wide, 0, 0.45), stone),
    form(step(wide * 1.45, 0.42, 1.3), { ...stone, colour: mix(colour, white, 0.15) }),
  ];
}
