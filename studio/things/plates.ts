import { type Colour, css, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { box, form, lathe, type Part, sheet } from "../renderer/sculpt";
import { orbit, placed, setAt } from "../renderer/space";
import { glaze, type Make, painted, white } from "./making";

export const china = glaze(white);

export const plate: Part = {
  ...form(lathe(dots`1.1 -0.1, 1.5 -0.3, 1.55 -0.27, 0.9 0, 0 0`), china),
  open: true,
};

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
    { ...form(top, ground ? { colour: ground, fuzz: 0.3 } : wooden), open: true },
    {
      ...form(box([0, 3.01, 7], [9, 3, 0.4], 0.01), { colour: ground ?? tone(0.5, 0.06, 58) }),
      around: true,
    },
  ];
};
