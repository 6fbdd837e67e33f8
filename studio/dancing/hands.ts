import type { Canvas } from "@napi-rs/canvas";
import { type Colour, css, lightOfByte, mix, scale, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { dye } from "../renderer/dye";
import { blank, copyOf, type Dot, type Pen } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { cheekOf } from "./heads";
import { plus } from "./rig";
import type { Sitter } from "./sitters";
import { pictureOf } from "./tricks/pieces";

/** The side of a picture of a hand, and of one with its arms. The hand is in the middle, one hand below the top. */
const HAND = 256,
  SIDE = 4 * HAND;

/** Where an arm ends on the picture of its hand, in shares of that, and how far it leans to the right below. */
type Wrist = readonly [x: number, y: number, lean: number];

/** The arms of each sign: two where both hands make it. */
const wrists = {
  "🫰": [[0.52, 0.9, 0.15]],
  "✌": [[0.5, 0.92, 0]],
  "👍": [[0.16, 0.8, -0.5]],
  "👌": [[0.68, 0.92, 0.1]],
  "👋": [[0.7, 0.9, 0.4]],
  "✋": [[0.5, 0.92, 0]],
  "✊": [[0.5, 0.92, 0]],
  "👊": [[0.5, 0.8, 0]],
  "🫶": [
    [0.1, 0.78, -0.7],
    [0.9, 0.78, 0.7],
  ],
  "🙏": [
    [0.4, 0.6, -0.6],
    [0.6, 0.6, 0.6],
  ],
} satisfies Record<string, readonly Wrist[]>;
export type SignName = keyof typeof wrists;

export const takesBoth = (sign: SignName) => wrists[sign].length > 1;

/** What shows that hands are somebody's own. */
interface Look {
  skin: Colour;
  cloth: Colour;
}

/** Hands that make a sign, in their sleeves and with what they hold. */
export function paintHands(sign: SignName, { skin, cloth }: Look, thing?: string): Canvas {
  const pen = blank(SIDE, SIDE);
  pen.translate((SIDE - HAND) / 2, HAND);
  if (thing) pen.drawImage(pictureOf(thing), 0, -0.72 * HAND);
  const hand = paintHand(sign, skin);
  // A fist hides its own arm.
  if (sign !== "👊") pen.drawImage(hand, 0, 0);
  for (const wrist of wrists[sign]) drawSleeve(pen, wrist as Wrist, cloth);
  if (sign === "👊") pen.drawImage(hand, 0, 0);
  const shaded = blank(SIDE, SIDE);
  shaded.shadowColor = "rgba(0,0,0,0.4)";
  shaded.shadowBlur = 0.1 * HAND;
  shaded.shadowOffsetY = 0.03 * HAND;
  shaded.drawImage(pen.canvas, 0, 0);
  return shaded.canvas;
}

function paintHand(sign: SignName, skin: Colour): Canvas {
  const pen = copyOf(pictureOf(`${sign}🏼`)).getContext("2d");
  const image = pen.getImageData(0, 0, HAND, HAND);
  const { data } = image;
  // What is blue stands for movement, or is a sleeve.
  for (let at = 0; at < data.length; at += 4) if (data[at + 2]! > data[at]! + 8) data[at + 3] = 0;
  dye(data, skin);
  pen.putImageData(image, 0, 0);
  return pen.canvas;
}

/** A sleeve with its cuff. */
function drawSleeve(pen: Pen, [x, y, lean]: Wrist, cloth: Colour) {
  pen.save();
  pen.translate(x * HAND, y * HAND);
  pen.rotate(-lean);
  tube(pen, cloth, [0.08, 2.8], [0.46, 0.74]);
  tube(pen, cloth, [-0.05, 0.16], [0.52, 0.53]);
  pen.restore();
}

/** Something round that hangs down, lit from the left; measured in hands. */
function tube(pen: Pen, cloth: Colour, [top, foot]: Dot, [wide, wider]: Dot) {
  for (const layer of range(32)) {
    const part = layer / 31,
      size = HAND * (1 - part);
    const middle = -0.14 * part * wide * HAND,
      bow = 0.24 * wide * size;
    const light = Math.sin((part * Math.PI) / 2);
    pen.fillStyle = css(mix(scale(cloth, 0.4), mix(cloth, white, 0.03), light));
    pen.beginPath();
    pen.moveTo(middle - (wide / 2) * size, top * HAND);
    pen.quadraticCurveTo(middle, top * HAND + bow, middle + (wide / 2) * size, top * HAND);
    pen.lineTo(middle + (wider / 2) * size, foot * HAND);
    pen.quadraticCurveTo(middle, foot * HAND + bow, middle - (wider / 2) * size, foot * HAND);
    pen.fill();
  }
}

/** The colours of whoever dances. */
export function lookOf(sitter: Sitter): Look {
  const { photo, face, size } = sitter;
  const at = (aside: number, below: number) => plus(face, [aside * size, (below + 0.5) * size]);
  const skin = cheekOf({ photo, head: { at, unit: size } }, 1.6);
  return { skin, cloth: clothOf(sitter, skin) };
}

/** The colour of most of what somebody wears. */
function clothOf({ picture, neck, hips, unit }: Sitter, skin: Colour): Colour {
  const pen = blank(24, 24);
  const high = Math.min(hips[1], picture.height) - neck[1];
  pen.drawImage(picture, neck[0] - 1.5 * unit, neck[1], 3 * unit, high, 0, 0, 24, 24);
  const seen = [...pixelsOf(pen.canvas).data].filter((dot) => dot >>> 24 > 230);
  const worn = seen.filter((dot) => differs(colourOf(dot), skin));
  const cloth = worn.length > 0.15 * seen.length ? worn : seen;
  const alike = cloth.map((dot) => cloth.filter((other) => differ(dot, other) < 40));
  const most = alike.sort((one, other) => other.length - one.length)[0] ?? [];
  return most.reduce((sum, dot, at) => mix(sum, colourOf(dot), 1 / (at + 1)), skin);
}

const colourOf = (dot: number): Colour => [
  lightOfByte[dot & 255]!,
  lightOfByte[(dot >>> 8) & 255]!,
  lightOfByte[(dot >>> 16) & 255]!,
];

/** Whether two colours differ in more than their light. */
function differs(one: Colour, other: Colour): boolean {
  const lights = [one, other].map((colour) => Math.max(0.001, ...colour)) as [number, number];
  return one.some((part, at) => Math.abs(part / lights[0] - other[at]! / lights[1]) > 0.16);
}
