import { type Canvas, createCanvas } from "@napi-rs/canvas";

import { finish } from "../picture/finish";
import { type Colour, white } from "../renderer/colour";
import { copyOf, type Dot, meanOf } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import { drawFigure, drawGround, type Figure, figureOf, type Model } from "./figure";
import { measures, type Stand, standOf } from "./stand";

/** Someone who puts clothes on. */
export interface Wearer {
  stand: Stand;
  /** All that the clothes are laid over. */
  picture: Canvas;
  /** Hair, face and hands, which lie over the clothes. */
  front: Canvas;
  /** Makes one picture of it all. */
  finish(picture: Canvas): void;
}

/** What is changed, and the colours that are least seen below it. */
export interface Change {
  top?: Colour;
  bottom?: Colour;
}

/** So far below the shoulders the upper clothes give way to the lower ones, in centimetres. */
const border = 42;

/** Parts of a picture that can stay as they are. */
export type Area = "top" | "bottom" | "feet" | "hands";

/** Someone whom the studio has painted takes off what they wear. */
export function paintedWearer(wish: Model, change: Change, kept: readonly Area[]): Wearer {
  const { top, bottom } = change;
  const figure = figureOf(wish);
  const stand = standOf(figure);
  const main = top ?? bottom ?? white,
    second = bottom ?? top ?? white;
  const bare = drawFigure(figure, {
    costume: "underwear",
    headwear: undefined,
    colours: { main, second, accent: main },
  });
  const dressed = drawFigure(figure);
  const isAbove = isUpper(stand, hasSleeves(dressed, bare, stand));
  const feet = Math.min(stand.ankles[0][1], stand.ankles[1][1]);
  const stays = (x: number, y: number) =>
    kept.includes(isAbove(x, y) ? "top" : "bottom") || (kept.includes("feet") && y > feet);
  const body = mixed(bare, dressed, (x, y) => !(isAbove(x, y) ? top : bottom) || stays(x, y));
  const picture = drawGround(figure);
  picture.getContext("2d").drawImage(body, 0, 0);
  const front = frontOf(figure, bare, stand);
  return {
    stand,
    picture,
    front: kept.length > 0 ? mixed(front, dressed, stays) : front,
    finish: (canvas) => finish(canvas.getContext("2d"), wish.width, wish.height, figure.mood),
  };
}

/** One picture, with the other one where that is wanted. */
function mixed(one: Canvas, other: Canvas, isOther: (x: number, y: number) => boolean): Canvas {
  const { width, height } = one;
  const canvas = copyOf(one);
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const dots = new Uint32Array(image.data.buffer);
  const others = pixelsOf(other).data;
  for (let dot = 0; dot < dots.length; dot++)
    if (isOther(dot % width, Math.floor(dot / width))) dots[dot] = others[dot]!;
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** Tells what belongs to the upper clothes; long sleeves reach below the waist. */
export function isUpper(stand: Stand, hasSleeves = true): (x: number, y: number) => boolean {
  const neck = middle(...stand.shoulders)[1],
    waist = neck + ((middle(...stand.hips)[1] - neck) * border) / measures.trunk;
  const isArm = hasSleeves ? nearArms(stand) : () => false;
  return (x, y) => y < waist || isArm(x, y);
}

/** Whether someone's lower arms look otherwise without their clothes. */
function hasSleeves(dressed: Canvas, bare: Canvas, { elbows, wrists }: Stand): boolean {
  const [x, y] = middle(elbows[0], wrists[0], 0.6);
  const [one, other] = [dressed, bare].map((figure) => meanOf(figure, x - 2, y - 2, 4, 4));
  return one!.some((part, index) => Math.abs(part - other![index]!) > 0.03);
}

const middle = (one: Dot, other: Dot, part = 0.5): Dot => [
  one[0] + (other[0] - one[0]) * part,
  one[1] + (other[1] - one[1]) * part,
];

/** How far a place is from a line between two others. */
function apart([x, y]: Dot, [ax, ay]: Dot, [bx, by]: Dot): number {
  const [wide, tall] = [bx - ax, by - ay];
  const part = Math.max(
    0,
    Math.min(1, ((x - ax) * wide + (y - ay) * tall) / (wide ** 2 + tall ** 2 || 1)),
  );
  return Math.hypot(x - ax - wide * part, y - ay - tall * part);
}

/** The tip of a hand, as its arm goes on. */
function tipOf(stand: Stand, side: 0 | 1): Dot {
  const [elbow, wrist] = [stand.elbows[side], stand.wrists[side]];
  const part = 0.85;
  return [wrist[0] + (wrist[0] - elbow[0]) * part, wrist[1] + (wrist[1] - elbow[1]) * part];
}

function nearArms(stand: Stand): (x: number, y: number) => boolean {
  const reach = stand.arm * 1.5;
  return (x, y) =>
    ([0, 1] as const).some(
      (side) =>
        apart([x, y], stand.shoulders[side], stand.elbows[side]) < reach ||
        apart([x, y], stand.elbows[side], stand.wrists[side]) < reach ||
        apart([x, y], stand.wrists[side], tipOf(stand, side)) < reach,
    );
}

/** Tells what belongs to a hand; the arm ends at the wrist. */
export function handsOn(stand: Stand): (x: number, y: number) => boolean {
  const reach = stand.arm * 1.9;
  return (x, y) =>
    ([0, 1] as const).some((side) => {
      const [left, top] = stand.wrists[side],
        [tipX, tipY] = tipOf(stand, side);
      const isBeyond = (x - left) * (tipX - left) + (y - top) * (tipY - top) > 0;
      return isBeyond && apart([x, y], [left, top], [tipX, tipY]) < reach;
    });
}

const green: Colour = [0.02, 0.5, 0.02],
  blue: Colour = [0.02, 0.02, 0.7];

/** In green clothes and with blue hair it shows what of a figure is what. */
function frontOf(figure: Figure, bare: Canvas, stand: Stand): Canvas {
  const { width, height } = bare;
  const key = drawFigure(figure, {
    costume: "tee",
    headwear: undefined,
    dye: blue,
    colours: { main: green, second: green, accent: green },
  });
  const seen = key.getContext("2d").getImageData(0, 0, width, height).data;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.drawImage(bare, 0, 0);
  const image = pen.getImageData(0, 0, width, height);
  const { camera, body } = figure;
  const chin = camera.y + (body.head[10]! + 0.93) * camera.zoom;
  const isHand = handsOn(stand);
  for (let dot = 0; dot < width * height; dot++) {
    const x = dot % width,
      y = Math.floor(dot / width);
    const [r, g, b] = [seen[dot * 4]!, seen[dot * 4 + 1]!, seen[dot * 4 + 2]!];
    const hair = smooth(1.05, 1.5, (b + 2) / (Math.max(r, g) + 2));
    const skin = 1 - smooth(0.85, 1.15, (g + 2) / (r + 2));
    const face = skin * (1 - smooth(chin - 2, chin + 1, y));
    image.data[dot * 4 + 3]! *= Math.max(hair, face, isHand(x, y) ? skin : 0);
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}
