import { type CanvasPattern, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { type Dot, disc, oval, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { dots, type Texture } from "../renderer/sculpt";

export type Weave =
  "plain" | "flowers" | "medallions" | "leaves" | "checks" | "stripes" | "dots" | "clouds";

export type Fabric = {
  weave: Weave;
  base: Colour;
  figure: Colour;
  /** Distance between two figures, in halves of a head. */
  size: number;
};

/** Covers a rectangle with cloth. */
export function lay(
  pen: SKRSContext2D,
  fabric: Fabric,
  [left, top]: Dot,
  [width, height]: Dot,
  random: Random,
) {
  const { weave, base, figure, size } = fabric;
  pen.fillStyle = css(base);
  pen.fillRect(left, top, width, height);
  if (weave === "plain") return;
  if (weave === "checks" || weave === "stripes") {
    for (let x = left; x < left + width; x += size) {
      pen.fillStyle = css(figure, 0.45);
      pen.fillRect(x, top, size * 0.38, height);
      pen.fillStyle = css(mix(figure, base, 0.4), 0.9);
      pen.fillRect(x + size * 0.62, top, size * 0.05, height);
    }
    if (weave === "stripes") return;
    for (let y = top; y < top + height; y += size) {
      pen.fillStyle = css(figure, 0.45);
      pen.fillRect(left, y, width, size * 0.38);
    }
    return;
  }
  pen.fillStyle = tile(pen, fabric, random);
  pen.fillRect(left, top, width, height);
}

/** Two rows of figures, the second moved by half, drawn once and repeated. */
function tile(
  pen: SKRSContext2D,
  { weave, figure, base, size }: Fabric,
  random: Random,
): CanvasPattern {
  const dense = Math.hypot(pen.getTransform().a, pen.getTransform().b);
  const wide = Math.max(8, Math.round(size * 2 * dense)),
    tall = Math.max(6, Math.round(size * 1.5 * dense));
  const canvas = createCanvas(wide, tall);
  const draft = canvas.getContext("2d");
  draft.scale(wide / 2, tall / 1.5);
  const draw = figures[weave as keyof typeof figures];
  for (const [x, y] of dots`0.5 0.375, 1.5 0.375, 0 1.125, 1 1.125, 2 1.125`) {
    draw(
      draft,
      x,
      y,
      0.36,
      x === 1.5 || x === 1 ? mix(figure, base, 0.4) : figure,
      x % 2 === 0 ? 0 : random.between(0, 6),
    );
  }
  const pattern = pen.createPattern(canvas, "repeat")!;
  pattern.setTransform({ a: (size * 2) / wide, b: 0, c: 0, d: (size * 1.5) / tall, e: 0, f: 0 });
  return pattern;
}

type Draw = (
  pen: SKRSContext2D,
  x: number,
  y: number,
  size: number,
  colour: Colour,
  turn: number,
) => void;

const petals: Draw = (pen, x, y, size, colour, turn) => {
  for (let petal = 0; petal < 5; petal++) {
    const angle = turn + petal * 1.2566;
    pen.fillStyle = css(petal % 2 ? colour : mix(colour, white, 0.18), 0.9);
    oval(
      pen,
      x + Math.cos(angle) * size * 0.5,
      y + Math.sin(angle) * size * 0.5,
      size * 0.46,
      size * 0.3,
      angle,
    );
  }
  pen.fillStyle = css(scale(colour, 0.4));
  disc(pen, x, y, size * 0.14);
};

const figures: Record<Exclude<Weave, "plain" | "checks" | "stripes">, Draw> = {
  flowers: petals,
  medallions(pen, x, y, size, colour) {
    pen.strokeStyle = css(colour, 0.6);
    pen.lineWidth = size * 0.1;
    for (const radius of [1, 0.72]) {
      pen.beginPath();
      pen.arc(x, y, size * radius, 0, 7);
      pen.stroke();
    }
    petals(pen, x, y, size * 0.55, mix(colour, scale(colour, 0.7), 0.5), 0);
  },
  leaves(pen, x, y, size, colour, turn) {
    pen.save();
    pen.translate(x, y);
    pen.rotate(turn);
    pen.fillStyle = css(colour, 0.85);
    for (let pair = 0; pair < 3; pair++) {
      for (const side of [-1, 1]) {
        oval(
          pen,
          (pair - 1) * size * 0.55,
          side * size * 0.26,
          size * 0.34,
          size * 0.13,
          side * 0.75,
        );
      }
    }
    pen.fillRect(-size * 0.9, -size * 0.025, size * 1.8, size * 0.05);
    pen.restore();
  },
  dots(pen, x, y, size, colour) {
    pen.fillStyle = css(colour, 0.9);
    disc(pen, x, y, size * 0.45);
  },
  clouds(pen, x, y, size, colour) {
    pen.strokeStyle = css(colour, 0.65);
    pen.lineWidth = size * 0.13;
    pen.beginPath();
    pen.arc(x - size * 0.35, y, size * 0.38, 0.4, 5.4);
    pen.arc(x + size * 0.25, y - size * 0.12, size * 0.46, 3.4, 8.2);
    pen.stroke();
    pen.beginPath();
    pen.moveTo(x - size, y + size * 0.42);
    pen.lineTo(x + size * 0.9, y + size * 0.42);
    pen.stroke();
  },
};

/** A border: two lines and a row of figures between them, running down the texture. */
export const border = (base: Colour, figure: Colour): Texture =>
  texture(48, [0, 0], [1, 8], (pen) => {
    pen.fillStyle = css(base);
    pen.fillRect(0, 0, 1, 8);
    pen.fillStyle = css(figure, 0.9);
    for (const x of [0.12, 0.8]) pen.fillRect(x, 0, 0.08, 8);
    for (let y = 0.4; y < 8; y += 0.8) petals(pen, 0.5, y, 0.2, figure, y);
  });
