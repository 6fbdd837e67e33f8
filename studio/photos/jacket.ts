import type { Canvas } from "@napi-rs/canvas";
import { isMale, type Person } from "../figures/person";
import { type Colour, mix, scale, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { blank, cornered, type Dot, fall, type Pen, ramp, straight } from "../renderer/paint";
import { type Fold, layCloth } from "./cloth";

/** What is worn over the trunk, and what shows in its opening. */
const cuts = {
  suit: ["jacket", "shirt"],
  blazer: ["jacket", "knit"],
  coat: ["jacket", "knit"],
  doctor: ["jacket", "shirt"],
  shirt: ["shirt", "shirt"],
  knit: ["knit", "knit"],
} as const;

export const cutOf = ({ costume }: Person) =>
  costume in cuts ? cuts[costume as keyof typeof cuts] : undefined;

export const linen: Colour = [0.78, 0.79, 0.81];

/** Where someone has their chin, how far their eyes are from their mouth, and half of how wide their neck is. */
interface Wearer {
  chin: Dot;
  size: number;
  neck: number;
  /** The side of the picture with more light. */
  side?: 1 | -1;
}

type Cloth = ReturnType<typeof layCloth>;

/** Suits are dark and a doctor's coat is white, whatever colours someone wears otherwise. */
function woolOf({ costume, colours: { main } }: Person, isJacket: boolean): Colour {
  if (costume === "doctor") return linen;
  if (costume === "suit") return mix(main, [0.014, 0.018, 0.032], 0.93);
  return mix(main, white, isJacket ? 0.015 : 0.03);
}

/** Draws tailored clothes: what lies behind the neck, and what lies before it. Heights and widths count from the chin. */
export function tailor(width: number, height: number, wearer: Wearer, person: Person) {
  const { size, chin, neck, side = -1 } = wearer;
  const { colours, age } = person;
  const [outer, under] = cutOf(person) ?? cuts.suit;
  const isJacket = outer === "jacket";
  const wool = woolOf(person, isJacket);
  const below = under === "shirt" ? linen : mix(colours.second, white, 0.04);
  const inner = isJacket ? below : wool;
  const broad = age === "woman" ? 0.94 : 1.04;
  const behind = blank(width, height);
  behind.translate(...chin);
  behind.scale(size, size);
  const nape = fall(behind, 0.1, 0.9, scale(inner, 0.3), scale(inner, 0.5));
  straight(behind, nape)`${-neck} 0.3, 0 0.2, ${neck} 0.3, ${neck} 0.9, ${-neck} 0.9`;
  const cloth = layCloth(width, height, chin, size, side);
  const pen = behind;
  layTrunk(cloth, pen, inner, neck, isJacket ? 0.7 : broad, under === "shirt");
  if (under === "knit") layRoll(cloth, pen, inner, neck);
  else {
    if (isJacket && isMale(age)) layTie(cloth, pen, mix(colours.accent, [0.02, 0.03, 0.07], 0.7));
    layCollar(cloth, pen, inner, neck);
  }
  if (isJacket) layJacket(cloth, pen, wool, neck, broad);
  return { behind: behind.canvas, before: cloth.lit() };
}

const mirrored = (edge: readonly Dot[]) => edge.map(([x, y]): Dot => [-x, y]);

/** Lays the same on both sides of the middle. */
const twice = (lay: (on: (edge: readonly Dot[]) => readonly Dot[]) => void) => {
  lay(mirrored);
  lay((edge) => edge);
};

/** Light falls from above, so cloth is darker farther down and at the sides. */
const shaded = (pen: Pen, colour: Colour, wide = 2.9) =>
  ramp(
    pen,
    [-wide, 0],
    [wide, 0],
    ...([0.55, 0.95, 1, 0.95, 0.55] as const).map(
      (part, at) => [[0, 0.22, 0.5, 0.78, 1][at]!, scale(colour, part)] as const,
    ),
  );

const shoulderOf = (neck: number, broad: number) =>
  dots`${neck + 0.02} 0.5, ${neck + 0.3} 0.76, ${1.6 * broad} 0.93, ${2.4 * broad} 1.05, ${2.82 * broad} 1.28, ${3.04 * broad} 1.9, ${3.2 * broad} 3, ${3.4 * broad} 6`;

/** A shirt or a pullover. */
function layTrunk(
  cloth: Cloth,
  pen: Pen,
  colour: Colour,
  neck: number,
  broad: number,
  isShirt: boolean,
) {
  const side = shoulderOf(neck, broad);
  const folds: Fold[] = [
    [dots`2.15 1.3, 2.02 2.2, 2 3.4`, 0.1, -0.7],
    [dots`1.2 1.3, 1 2, 0.9 3`, 0.16, 0.35],
    [dots`1.9 2.4, 1.3 2.9, 0.7 3.2`, 0.12, -0.35],
  ];
  const opening = dots`${-neck} 0.55, -0.3 1.02, 0 1.1, 0.3 1.02, ${neck} 0.55`;
  cloth.lay(cornered(side, mirrored(side).reverse(), opening), {
    paint: shaded(pen, colour, 2.9 * broad),
    high: 0.02,
    folds: [...folds, ...folds.map(([edge, ...rest]): Fold => [mirrored(edge), ...rest])],
  });
  if (!isShirt) return;
  cloth.lay(cornered(dots`-0.17 1, 0.17 1`, dots`0.17 6, -0.17 6`), {
    paint: colour,
    high: 0.026,
  });
  for (const low of [1.62, 2.5, 3.4])
    cloth.lay(
      cornered(
        range(9).map((at): Dot => [0.05 * Math.cos(at * 0.785), low + 0.05 * Math.sin(at * 0.785)]),
      ),
      {
        paint: mix(colour, white, 0.3),
        high: 0.04,
      },
    );
}

/** The two leaves of a turned-down collar, close around the neck. */
const layCollar = (cloth: Cloth, pen: Pen, colour: Colour, n: number) =>
  twice((on) =>
    cloth.lay(
      cornered(
        on(dots`${n - 0.04} 0.3, ${n - 0.1} 0.52, ${0.62 * n} 0.8, 0.03 1.06`),
        on(dots`0.03 1.06, 0.16 1.36, 0.42 1.72`),
        on(dots`0.42 1.72, 0.72 1.44, 1 1.16`),
        on(dots`1 1.16, ${n + 0.16} 0.72, ${n + 0.05} 0.34`),
      ),
      {
        paint: ramp(
          pen,
          [0, 0.3],
          [0, 1.5],
          [0, scale(colour, 0.72)],
          [0.6, mix(colour, white, 0.25)],
        ),
        high: 0.05,
        folds: [[on(dots`${n} 0.5, 0.72 0.92, 0.1 1.16`), 0.07, 0.7]],
      },
    ),
  );

/** The front of a jacket with its sleeves, its lapels and its collar, which goes on behind the neck. */
function layJacket(cloth: Cloth, pen: Pen, wool: Colour, n: number, broad: number) {
  const roll = dots`${n + 0.04} 0.44, ${n + 0.2} 0.86, 0.92 1.5, 0.66 2.7, 0.06 4.7`;
  const paint = shaded(pen, wool, 2.95 * broad);
  twice((on) => {
    cloth.lay(cornered(on(shoulderOf(n, broad)), on(dots`0 6, 0 4.7`), on([...roll].reverse())), {
      paint,
      high: 0.06,
      folds: [
        [
          on(dots`${2.2 * broad} 1.1, ${2.06 * broad} 1.7, ${2.02 * broad} 2.6, ${2.1 * broad} 5`),
          0.09,
          -0.8,
        ],
        [on(dots`${2.34 * broad} 1.3, ${2.3 * broad} 2, ${2.3 * broad} 3`), 0.16, 0.4],
        [on(dots`1.96 2.5, 1.7 2.2, 1.62 1.6`), 0.16, -0.3],
        [on(dots`1.96 3, 1.5 3.3, 0.8 4.2`), 0.16, 0.3],
      ],
    });
    cloth.lay(
      cornered(
        on(dots`0.9 1.56, 1.4 1.7`),
        on(dots`1.4 1.7, 1.86 1.72`),
        on(dots`1.86 1.72, 1.8 2.2, 1.4 3.3, 0.06 4.9`),
        on(dots`0.06 4.7, 0.66 2.7, 0.9 1.56`),
      ),
      { paint: shaded(pen, scale(wool, 1.12), 2.95), high: 0.08 },
    );
    cloth.lay(
      cornered(
        on(dots`${n + 0.01} 0.36, ${n + 0.16} 0.84, 0.88 1.56`),
        on(dots`0.88 1.56, 1.4 1.71`),
        on(dots`1.4 1.71, 1.6 1.44`),
        on(dots`1.6 1.44, 1.42 1.08, ${n + 0.34} 0.7, ${n + 0.12} 0.42`),
      ),
      { paint: shaded(pen, scale(wool, 1.08), 2.95), high: 0.085 },
    );
  });
}

function layTie(cloth: Cloth, pen: Pen, colour: Colour) {
  const silk = ramp(
    pen,
    [-0.3, 0],
    [0.3, 0],
    [0, scale(colour, 0.5)],
    [0.4, mix(colour, white, 0.05)],
    [1, scale(colour, 0.55)],
  );
  cloth.lay(cornered(dots`-0.15 1.4, 0.15 1.4`, dots`0.36 4.6, -0.36 4.6`), {
    paint: silk,
    high: 0.05,
    folds: [[dots`0.02 1.4, 0.05 2`, 0.07, -0.6]],
  });
  cloth.lay(
    cornered(
      dots`-0.1 1.06, 0.1 1.06`,
      dots`0.2 1.12, 0.2 1.3, 0.13 1.5`,
      dots`-0.13 1.5, -0.2 1.3, -0.2 1.12`,
    ),
    {
      paint: silk,
      high: 0.075,
    },
  );
}

/** A high collar of wool. */
function layRoll(cloth: Cloth, pen: Pen, colour: Colour, n: number) {
  const ribs = range(Math.round(n / 0.04)).map((at): Fold => {
    const x = 0.08 * at - n;
    const bow = 0.24 * (x / n) ** 2;
    return [
      [
        [x, 0.5 - bow],
        [1.06 * x, 1.16 - bow],
      ],
      0.03,
      -0.5,
    ];
  });
  cloth.lay(
    cornered(
      dots`${-n} 0.26, ${-0.6 * n} 0.44, 0 0.54, ${0.6 * n} 0.44, ${n} 0.26`,
      dots`${n + 0.06} 0.9, ${0.6 * n} 1.12, 0 1.2, ${-0.6 * n} 1.12, ${-n - 0.06} 0.9`,
    ),
    { paint: shaded(pen, colour, 1.2 * n), high: 0.07, folds: ribs },
  );
}

/** What is drawn from now on casts a soft shadow on what lies below it. */
export function raised(pen: Pen, far: number) {
  pen.shadowColor = "rgba(0,0,0,0.55)";
  pen.shadowBlur = 1.6 * far;
  pen.shadowOffsetY = 0.5 * far;
}

/** Lays something over a figure, which takes its shade; what is behind the figure doesn't. */
export function lay(figure: Canvas, over: Canvas, zoom: number) {
  const pen = figure.getContext("2d");
  pen.save();
  pen.resetTransform();
  pen.globalCompositeOperation = "source-atop";
  pen.shadowColor = "rgba(30,10,5,0.5)";
  pen.shadowBlur = zoom * 0.25;
  pen.shadowOffsetY = zoom * 0.1;
  pen.drawImage(over, 0, 0);
  pen.globalCompositeOperation = "source-over";
  pen.shadowColor = "#0000";
  pen.drawImage(over, 0, 0);
  pen.restore();
}
