import type { Path2D } from "@napi-rs/canvas";
import { type Colour, css, hex, mix, scale, white } from "../renderer/colour";
import { curve, dots, smooth, vecs, type Written } from "../renderer/curves";
import {
  apart,
  type Dot,
  disc,
  fall,
  flow,
  line,
  mirroredLine,
  oval,
  type Pen,
  spot,
  texture,
} from "../renderer/paint";
import type { Texture } from "../renderer/sculpt";
import { type EyeColours, eye, shapeEye } from "./eye";
import type { Features, Head } from "./head";

export type Expression = {
  /** −1 sad to 1 a wide smile. */ smile: number;
  /** How far the mouth stands open, 0 to 1. */
  open: number;
  /** 1 shuts the eyes. */
  blink: number;
  /** How angrily the brows are drawn together, 0 to 1. */
  frown?: number;
  tears?: boolean;
  /** Cheeks burn, or there are rings under the eyes. */
  cheeks?: "red" | "pale";
  /** Where the eyes look, −1 to 1 to the right and down. */
  gaze: Dot;
};

export const calm: Expression = { smile: 0.35, open: 0, blink: 0, gaze: [0, 0] };

type MakeUp = EyeColours & {
  lips: Colour;
  beard?: number;
  /** Where the hair begins, if there is any. */
  hairEdge?: readonly Dot[];
  /** Lines of age, 0 to 1. */
  lines?: number;
};

const blood = hex("#d8505a");

/** All that is painted on the skin, as a texture over x and y from −1 to 1. */
export function paintFace(head: Head, look: MakeUp, expression: Expression, size: number): Texture {
  const { skin, hair, strength } = look;
  return texture(size, [-1, -1], [2, 2], (pen) => {
    rouge(pen, head, skin, strength);
    if (look.lines) lines(pen, head, skin, look.lines);
    if (look.beard) beard(pen, head, hair, look.beard);
    if (look.hairEdge) scalp(pen, hair, look.hairEdge);
    paintFeatures(pen, head, look, expression);
  });
}

function paintFeatures(pen: Pen, head: Head, look: MakeUp, expression: Expression) {
  const { marks, features } = head;
  const { smile, gaze, blink } = expression;
  // Whoever laughs narrows their eyes, and lids grow heavy.
  const narrow = 0.16 * Math.max(0, smile - 0.5) + 0.24 * features.old;
  const shut = blink + (1 - blink) * narrow;
  const shape = shapeEye(head, look, shut);
  for (const side of [-1, 1]) {
    pen.save();
    pen.scale(side, 1);
    eye(pen, shape, [gaze[0] * side, gaze[1]], side);
    brow(pen, head, look.hair, expression);
    if (expression.tears) tear(pen, marks);
    if (expression.cheeks === "red") spot(pen, 0.4, marks.eyeY + 0.25, 0.28, 0.18, blood, 0.6);
    if (expression.cheeks === "pale")
      spot(pen, marks.eyeX, marks.eyeY + 0.13, 0.2, 0.08, scale(look.skin, 0.25), 0.6);
    pen.restore();
  }
  nostrils(pen, marks.noseY, look.skin);
  apart(pen, [0, marks.mouthY], () => mouth(pen, look, expression, features));
}

/** Red cheeks, nose and chin, and shadow around the eyes. */
function rouge(pen: Pen, { marks, features }: Head, skin: Colour, strength: number) {
  const { eyeX, eyeY, noseY } = marks;
  // On dark skin it is no lighter than the skin.
  const blush = mix(skin, scale(blood, Math.min(1, 1.15 * skin[0])), 0.55),
    shadow = mix(skin, scale(blood, 0.6), 0.5);
  const cheeks = 0.35 + 0.3 * strength + 0.2 * features.young;
  for (const side of [-1, 1]) {
    spot(pen, side * 0.41, eyeY + 0.26, 0.25, 0.17, blush, cheeks);
    spot(pen, side * (eyeX + 0.04), eyeY - 0.05, 0.24, 0.13, shadow, 0.3 + 0.45 * strength);
    spot(pen, side * 0.72, eyeY + 0.15, 0.1, 0.2, blush, 0.5);
  }
  spot(pen, 0, noseY - 0.03, 0.11, 0.08, blush, 0.4);
  spot(pen, 0, 0.92, 0.2, 0.1, blush, 0.3);
}

/** The scalp under the hair, with a soft edge so that hair doesn't sit on it like a cap. */
function scalp(pen: Pen, hair: Colour, hairEdge: readonly Dot[]) {
  pen.fillStyle = css(scale(hair, 0.8));
  const edge = flow([[-1, 0.1], ...hairEdge, [1, 0.1]]);
  edge.lineTo(1, -1);
  edge.lineTo(-1, -1);
  pen.fill(edge);
  for (const [wide, alpha] of dots`0.1 0.1, 0.06 0.16, 0.03 0.25`)
    line(pen, hairEdge, wide, css(hair, alpha));
}

function brow(pen: Pen, { marks, features }: Head, hair: Colour, { smile, frown = 0 }: Expression) {
  const { browY } = marks;
  const { strong, young, brows } = features;
  const rise = 0.024 - 0.01 * brows + 0.008 * young;
  // Who is sad lifts their inner ends, who is angry the outer ones.
  const lean = 0.08 * frown - 0.06 * Math.max(0, -smile) * (1 - frown);
  const arch = curve`0 ${browY + 0.004 + lean}, 0.55 ${browY - rise}, 1 ${browY + 0.006 - 0.5 * lean}`;
  const thick = 0.044 + 0.034 * strong + 0.012 * brows;
  const inner = 0.115 - 0.015 * strong,
    length = 0.37 - 0.05 * young + 0.03 * strong;
  const spine = Array.from({ length: 9 }, (_, step) => step / 8);
  const width = (part: number) => thick * (1 - 0.8 * part ** 1.6) * smooth(-0.3, 0.25, part);
  const edge = (side: number) =>
    spine.map((part): Dot => [inner + length * part, arch(part) + side * width(part) * 0.62]);
  const colour = mix(hair, hex("#3a2420"), 0.4);
  for (const [size, alpha] of dots`1.25 0.2, 1 0.4, 0.7 ${0.55 + 0.15 * strong}`) {
    pen.fillStyle = css(colour, alpha);
    pen.fill(flow([...edge(-size), ...edge(size).reverse()], true));
  }
}

/** From the eye down the cheek. */
function tear(pen: Pen, { eyeX, eyeY }: Head["marks"]) {
  for (const [x, y, size] of vecs`0.03 0.16 0.04, 0.07 0.32 0.055, 0.1 0.52 0.045`) {
    pen.fillStyle = "rgba(150,205,240,0.85)";
    oval(pen, eyeX + x, eyeY + y, size, 1.6 * size);
    disc(pen, eyeX + x - 0.3 * size, eyeY + y + 0.5 * size, 0.3 * size, "#fff");
  }
}

function nostrils(pen: Pen, noseY: number, skin: Colour) {
  const dark = mix(scale(skin, 0.12), scale(blood, 0.2), 0.5);
  spot(pen, 0, noseY + 0.045, 0.12, 0.028, mix(skin, dark, 0.45), 0.4);
  spot(pen, 0, noseY - 0.035, 0.05, 0.04, mix(skin, white, 0.6), 0.55);
  for (const side of [-1, 1]) spot(pen, side * 0.05, noseY + 0.03, 0.034, 0.018, dark, 0.85);
}

function mouth(
  pen: Pen,
  { skin, lips: paint, strength }: MakeUp,
  { smile, open }: Expression,
  { strong, lips: own }: Features,
) {
  const wide = 0.138 + 0.095 * Math.max(0, smile) + 0.018 * strong + 0.018 * own - 0.03 * open;
  const corner = (smile > 0 ? -0.1 : -0.05) * smile;
  const full = 1.12 - 0.3 * strong + 0.25 * own;
  // Some show their teeth when they smile, and all do when they laugh.
  const drop = 0.1 * open + 0.2 * Math.max(0, smile - 0.72 + 0.2 * own);
  /** Both halves of an edge, from its left corner to the middle. */
  const edge: Written<Dot[]> = (...path) =>
    mirroredLine(dots(...path).map(([x, y]) => [x * wide, y]));
  const between = (above: readonly Dot[], below: readonly Dot[]) =>
    flow([...above, ...below.slice(1, -1).reverse()], true);
  const top = edge`-1 ${corner}, -0.55 ${0.3 * corner - 0.026 * full}, -0.17 ${-0.046 * full}, 0 ${-0.036 * full}`,
    upper = edge`-1 ${corner}, -0.5 ${0.3 * corner + 0.004}, -0.15 0.001, 0 0.007`,
    lower = edge`-1 ${corner}, -0.8 ${0.4 * corner + drop * 0.55}, -0.45 ${0.006 + drop * 0.93}, 0 ${0.007 + drop}`,
    foot = edge`-1 ${corner}, -0.76 ${0.3 * corner + 0.04 * full + drop * 0.65}, -0.4 ${0.066 * full + drop * 0.97}, 0 ${0.072 * full + drop}`;
  if (drop > 0.01) {
    const teeth = edge`-0.9 ${corner}, -0.6 ${0.3 * corner + drop * 0.4}, 0 ${0.012 + drop * 0.5}`;
    inside(pen, between(upper, lower), between(edge`-0.95 ${corner - 0.02}, 0 -0.02`, teeth), drop);
  }
  const lips = mix(skin, paint, 0.42 - 0.16 * strong + 0.58 * strength);
  const dark = css(scale(lips, 0.7), 0.95);
  pen.fillStyle = fall(pen, -0.045, 0.005, css(lips, 0.8), dark);
  pen.fill(between(top, upper));
  const pale = css(mix(lips, skin, 0.35), 0.75);
  pen.fillStyle = fall(pen, drop, drop + 0.075, dark, css(lips, 0.9), pale);
  pen.fill(between(lower, foot));
  line(pen, upper, 0.012, css(mix(scale(lips, 0.15), scale(blood, 0.2), 0.5), 0.75));
  spot(pen, -0.02, drop + 0.034, 0.07, 0.016, [1, 0.95, 0.93], 0.35 + 0.35 * strength);
  for (const side of [-1, 1])
    spot(pen, side * (wide + 0.015), corner + 0.005, 0.03, 0.03, scale(skin, 0.45), 0.5);
}

/** Teeth and tongue of an open mouth. */
function inside(pen: Pen, opening: Path2D, teeth: Path2D, low: number) {
  pen.save();
  pen.fillStyle = css(hex("#5e2026"));
  pen.fill(opening);
  pen.clip(opening);
  pen.fillStyle = "#f6efe9";
  pen.fill(teeth);
  spot(pen, 0, low + 0.02, 0.1, 0.05, hex("#c9606a"), 0.9);
  pen.restore();
}

function lines(pen: Pen, { marks }: Head, skin: Colour, strength: number) {
  const { eyeX, eyeY, browY, noseY, mouthY } = marks;
  const furrows: Dot[][] = [
    ...[0.14, 0.21].map((up) =>
      mirroredLine(dots`-0.32 ${browY - up + 0.02}, 0 ${browY - up - 0.015}`),
    ),
    ...[-1, 1].flatMap((side) =>
      [
        dots`0.13 ${noseY - 0.02}, 0.2 ${noseY + 0.1}, 0.24 ${mouthY + 0.01}`,
        dots`${eyeX - 0.13} ${eyeY + 0.1}, ${eyeX} ${eyeY + 0.15}, ${eyeX + 0.14} ${eyeY + 0.11}`,
        dots`${eyeX + 0.2} ${eyeY - 0.02}, ${eyeX + 0.29} ${eyeY - 0.05}`,
        dots`${eyeX + 0.2} ${eyeY + 0.02}, ${eyeX + 0.3} ${eyeY + 0.03}`,
      ].map((furrow) => furrow.map(([x, y]): Dot => [side * x, y])),
    ),
  ];
  const dark = mix(scale(skin, 0.3), scale(blood, 0.4), 0.35);
  for (const [wide, alpha] of dots`0.08 0.16, 0.04 0.24, 0.016 0.4`)
    for (const furrow of furrows) line(pen, furrow, wide, css(dark, alpha * strength));
}

/** Stubble; what is longer grows on the head. */
function beard(pen: Pen, { marks }: Head, hair: Colour, strength: number) {
  spot(pen, 0, 0.86, 0.42, 0.28, hair, 0.4 * strength);
  for (const side of [-1, 1]) spot(pen, side * 0.42, 0.6, 0.16, 0.35, hair, 0.35 * strength);
  spot(pen, 0, marks.mouthY - 0.1, 0.2, 0.06, hair, 0.45 * strength);
}
