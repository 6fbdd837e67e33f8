import type { SKRSContext2D } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import type { Typeface } from "../renderer/fonts";
import { apart, boxes, disc, even, fall, flow, oval, ramp } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { board, type Type, write } from "../renderer/shapes";

export interface Sheet {
  pen: SKRSContext2D;
  width: number;
  height: number;
  /** The middle of the sign and half of its width. */
  x: number;
  y: number;
  size: number;
  sign: string;
  /** What stands behind it. */
  scene: string;
  seed: number;
  random: Random;
}

export const gold = tone(0.84, 0.12, 82);
export const cream = tone(0.96, 0.025, 85);
export const red = tone(0.52, 0.2, 27);
export const ink = tone(0.2, 0.01, 60);

/** Colours from the upper left to the lower right. */
const slanted = ({ pen, x, y }: Sheet, size: number, ...colours: Colour[]) =>
  ramp(pen, [x - size, y - size], [x + size, y + size], ...even(colours));

export const shining = (sheet: Sheet, size: number) =>
  slanted(sheet, size, mix(gold, white, 0.6), gold, scale(gold, 0.5), mix(gold, white, 0.25));

export function circle({ pen, x, y }: Sheet, size: number) {
  pen.beginPath();
  pen.arc(x, y, size, 0, 7);
}

/** Throws a shadow below all that is drawn. */
export function raised({ pen, size }: Sheet, draw: () => void) {
  pen.save();
  pen.shadowColor = "rgba(10,4,8,0.55)";
  pen.shadowBlur = size * 0.18;
  pen.shadowOffsetY = size * 0.07;
  draw();
  pen.restore();
}

/** A round plate with its shadow, and rings on it: how far out and how thick, in parts of its size. */
export function plate(
  sheet: Sheet,
  colours: readonly Colour[],
  ring: string | ReturnType<typeof ramp>,
  rings: readonly (readonly [number, number])[],
) {
  const { pen, size } = sheet;
  raised(sheet, () => {
    disc(pen, sheet.x, sheet.y, size, slanted(sheet, size, ...colours));
  });
  pen.strokeStyle = ring;
  for (const [far, thick] of rings) {
    pen.lineWidth = size * thick;
    circle(sheet, size * far);
    pen.stroke();
  }
}

/** Draws something again and again around the middle, with its foot towards it. */
export function around(
  { pen, x, y, size }: Sheet,
  count: number,
  far: number,
  draw: (index: number) => void,
) {
  for (const index of range(count)) {
    const angle = (index / count) * Math.PI * 2;
    const at = [x + Math.cos(angle) * size * far, y + Math.sin(angle) * size * far] as const;
    apart(pen, [...at, 1, angle], () => draw(index));
  }
}

export function flower({ pen, size }: Sheet, petals: number, long: number) {
  for (const _ of range(petals)) {
    pen.rotate((Math.PI * 2) / petals);
    oval(pen, size * long * 1.2, 0, size * long, size * long * 0.5);
  }
}

/** Threads that hang from a place. */
export function tassel({ pen, x, size }: Sheet, top: number) {
  pen.lineWidth = size * 0.015;
  for (const thread of range(13).map((at) => at - 6)) {
    const line = dots`${x + thread * size * 0.03} ${top}, ${x + thread * size * 0.036} ${top + size * 0.62}`;
    pen.stroke(flow(line));
  }
}

/** The sign in the middle of the sheet. */
export const writeSign = (
  sheet: Sheet,
  size: number,
  colour: Type["colour"],
  face: Typeface = "brush",
) =>
  write(sheet, sheet.sign, sheet.x, sheet.y + size * 0.03, {
    size,
    face,
    weight: 900,
    ...(colour && { colour }),
    align: "center",
  });

export const backdrop = ({ scene, seed, width, height }: Sheet) =>
  paint(readBrief(scene, seed), width, height);

/** The scene, darker and softer, so that the sign stands out. */
export function behind(sheet: Sheet, shade: Colour, strength: number, blur = 0) {
  const { pen, width, height } = sheet;
  const edge = width * blur * 3;
  pen.filter = blur > 0 ? `blur(${width * blur}px)` : "none";
  // Larger than its place, so that no edge shines through.
  pen.drawImage(backdrop(sheet), -edge, -edge, width + 2 * edge, height + 2 * edge);
  pen.filter = "none";
  boxes(pen, css(shade, strength))`0 0 ${width} ${height}`;
}

/** Rice paper with its fibres. */
export function paper({ pen, width, height, random }: Sheet, colour = cream) {
  boxes(pen, fall(pen, 0, height, colour, scale(colour, 0.86)))`0 0 ${width} ${height}`;
  pen.lineWidth = width * 0.0014;
  for (const _ of range(260)) {
    const x = random.next() * width,
      y = random.next() * height,
      long = width * random.between(0.01, 0.05);
    const bend = y + long * random.between(-0.4, 0.4);
    pen.strokeStyle = css(scale(colour, random.chance(0.5) ? 0.6 : 1.2), 0.18);
    pen.stroke(flow(dots`${x} ${y}, ${x + long * 0.5} ${bend}, ${x + long} ${y}`));
  }
}

/** A square seal, its sign cut out of the red. */
export function seal(sheet: Sheet, x: number, y: number, half: number, sign: string) {
  const { pen } = sheet;
  pen.fillStyle = css(red, 0.94);
  board(pen, [x - half, y - half], [half * 2, half * 2], half * 0.14);
  writeSign({ ...sheet, x, y, sign }, half * 1.7, css(cream));
}

/** Curled clouds around a ring. */
export function cloudRim(sheet: Sheet) {
  const { pen, size } = sheet;
  pen.strokeStyle = css(gold, 0.95);
  pen.fillStyle = css(scale(gold, 0.1), 0.85);
  pen.lineCap = "round";
  pen.lineWidth = size * 0.022;
  around(sheet, 7, 1.02, (cloud) => {
    pen.rotate(Math.PI / 2);
    const curl = size * (0.1 + 0.05 * (cloud % 3));
    for (const [aside, part] of dots`-1.1 0.75, 0 1.1, 1.1 0.7`) {
      const x = aside * curl,
        half = curl * part;
      pen.beginPath();
      pen.arc(x, 0, half, Math.PI * 0.95, Math.PI * 2.05);
      pen.fill();
      pen.stroke();
      const line = dots`${x + half * 0.45} ${-curl * 0.05}, ${x + half * 0.2} ${-half * 0.5}, ${x - half * 0.35} ${-half * 0.35}, ${x - half * 0.2} ${-curl * 0.1}`;
      pen.stroke(flow(line));
    }
  });
}
