import { type CanvasPattern, createCanvas } from "@napi-rs/canvas";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import {
  apart,
  boxes,
  curved,
  type Dot,
  disc,
  fall,
  oval,
  type Pen,
  texture,
} from "../renderer/paint";
import type { Random } from "../renderer/random";
import type { Material } from "../renderer/sculpt";

export const gold: Material = { colour: [0.75, 0.45, 0.12], gloss: 0.75 };
export const silver: Material = { colour: [0.62, 0.64, 0.68], gloss: 0.85 };
export const coral: Material = { colour: tone(0.55, 0.19, 28), gloss: 0.7 };
export const turquoise: Material = { colour: tone(0.68, 0.1, 190), gloss: 0.6 };
export const leather: Material = { colour: [0.016, 0.016, 0.02], gloss: 0.5 };

export type Weave =
  "plain" | "flowers" | "medallions" | "leaves" | "checks" | "stripes" | "dots" | "scales";

export type Fabric = {
  weave: Weave;
  base: Colour;
  figure: Colour;
  /** Distance between two figures, in halves of a head. */
  size: number;
};

/** Covers a rectangle with cloth. */
export function lay(
  pen: Pen,
  fabric: Fabric,
  [left, top]: Dot,
  [width, height]: Dot,
  random: Random,
) {
  const { weave, base, figure, size } = fabric;
  boxes(pen, base)`${left} ${top} ${width} ${height}`;
  if (weave === "plain") return;
  if (weave === "checks" || weave === "stripes") {
    for (let x = left; x < left + width; x += size) {
      boxes(pen, css(figure, 0.45))`${x} ${top} ${size * 0.38} ${height}`;
      pen.fillStyle = css(mix(figure, base, 0.4), 0.9);
      pen.fillRect(x + size * 0.62, top, size * 0.05, height);
    }
    if (weave === "stripes") return;
    for (let y = top; y < top + height; y += size)
      boxes(pen, css(figure, 0.45))`${left} ${y} ${width} ${size * 0.38}`;
    return;
  }
  boxes(pen, tile(pen, fabric, random))`${left} ${top} ${width} ${height}`;
}

/** Two rows of figures, the second moved by half, drawn once and repeated. */
function tile(pen: Pen, { weave, figure, base, size }: Fabric, random: Random): CanvasPattern {
  const dense = Math.hypot(pen.getTransform().a, pen.getTransform().b);
  const wide = Math.max(8, Math.round(size * 2 * dense)),
    tall = Math.max(6, Math.round(size * 1.5 * dense));
  const canvas = createCanvas(wide, tall);
  const draft = canvas.getContext("2d");
  draft.scale(wide / 2, tall / 1.5);
  const draw = figures[weave as keyof typeof figures];
  for (const [x, y] of dots`0.5 0.375, 1.5 0.375, 0 1.125, 1 1.125, 2 1.125`) {
    const turn = x % 2 === 0 || weave === "scales" ? 0 : random.between(0, 6);
    const colour =
      x === 1.5 || x === 1 ? mix(figure, base, weave === "scales" ? 0.1 : 0.4) : figure;
    apart(draft, [x, y, 0.36, turn], () => draw(draft, colour));
  }
  const pattern = pen.createPattern(canvas, "repeat")!;
  pattern.setTransform({ a: (size * 2) / wide, b: 0, c: 0, d: (size * 1.5) / tall, e: 0, f: 0 });
  return pattern;
}

/** Draws a figure around the middle, 1 from there to its edge. */
type Draw = (pen: Pen, colour: Colour) => void;

const petals: Draw = (pen, colour) => {
  for (const petal of range(5)) {
    const angle = petal * 1.2566;
    pen.fillStyle = css(petal % 2 ? colour : mix(colour, white, 0.18), 0.9);
    oval(pen, Math.cos(angle) * 0.5, Math.sin(angle) * 0.5, 0.46, 0.3, angle);
  }
  disc(pen, 0, 0, 0.14, scale(colour, 0.4));
};

const figures: Record<Exclude<Weave, "plain" | "checks" | "stripes">, Draw> = {
  flowers: petals,
  medallions(pen, colour) {
    pen.strokeStyle = css(colour, 0.6);
    pen.lineWidth = 0.1;
    for (const radius of [1, 0.72]) {
      pen.beginPath();
      pen.arc(0, 0, radius, 0, 7);
      pen.stroke();
    }
    apart(pen, [0, 0, 0.55], () => petals(pen, scale(colour, 0.85)));
  },
  leaves(pen, colour) {
    pen.fillStyle = css(colour, 0.85);
    for (const [x, side] of dots`-0.55 -1, 0 -1, 0.55 -1, -0.55 1, 0 1, 0.55 1`)
      oval(pen, x, side * 0.26, 0.34, 0.13, side * 0.75);
    pen.fillRect(-0.9, -0.025, 1.8, 0.05);
  },
  /** Plates of steel in rows, each lit from above. */
  scales(pen, colour) {
    const lit = fall(pen, -1, 1.1, scale(colour, 0.55), colour, mix(colour, white, 0.45));
    curved(pen, lit)`-1.3 -1.05, 1.3 -1.05, 1.26 0.1, 0.7 0.85, 0 1.08, -0.7 0.85, -1.26 0.1`;
  },
  dots(pen, colour) {
    disc(pen, 0, 0, 0.45, css(colour, 0.9));
  },
};

export const plain = (base: Colour): Fabric => ({ weave: "plain", base, figure: base, size: 1 });
export const woven = (weave: Weave, base: Colour, figure: Colour, size = 0.32): Fabric => ({
  weave,
  base,
  figure,
  size,
});

export const cloth = (colour: Colour, gloss = 0): Material => ({
  colour,
  gloss,
  fuzz: 0.5,
  soft: 0.15,
});

/** A piece of cloth, as wide and tall as its figures are counted; `over` paints on it. */
export const sewn = (
  fabric: Fabric,
  [wide, tall]: Dot,
  random: Random,
  over?: (pen: Pen) => void,
): Material => ({
  ...cloth(fabric.base),
  texture: texture(400, [0, 0], [wide, tall], (pen) => {
    lay(pen, fabric, [0, 0], [wide, tall], random);
    over?.(pen);
  }),
});

/** A border: two lines and a row of figures between them, running down the texture. */
export const edged = (base: Colour, figure: Colour): Material => ({
  ...cloth(base, 0.12),
  texture: texture(48, [0, 0], [1, 8], (pen) => {
    boxes(pen, base)`0 0 1 8`;
    pen.fillStyle = css(figure, 0.9);
    for (const x of [0.12, 0.8]) pen.fillRect(x, 0, 0.08, 8);
    for (let y = 0.4; y < 8; y += 0.8) apart(pen, [0.5, y, 0.2, y], () => petals(pen, figure));
  }),
});
