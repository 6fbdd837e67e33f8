import { type Canvas, createCanvas, type Image, type SKRSContext2D } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { findBody, type Joint } from "../photos/joints";
import { maskOf } from "../photos/mask";
import { type Face, findFace } from "../photos/sight";
import { LARGEST } from "../photos/sitter";
import { Impossible } from "../refusal";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { copyOf, type Dot, meanOf } from "../renderer/paint";
import { placeOn, sizeOf, skinOn } from "../retouching/faces";
import { partOf } from "../retouching/worn";
import { halves, type Stand } from "./stand";
import { type Area, type Change, handsOn, isUpper, type Wearer } from "./wearer";

const dot = ([x, y]: Joint): Dot => [x, y];

const unclear = "模特照片中没有找到清晰的正面人物，请换一张能看清上半身的照片";

/** Someone whole has a small face, so it is looked for from near. */
function faceOn(photo: Canvas, [x, y]: Joint, metre: number): Face {
  const side = metre * 0.55;
  const near = createCanvas(256, 256);
  const zoom = 256 / side;
  near
    .getContext("2d")
    .drawImage(
      photo,
      (side / 2 - x) * zoom,
      (side / 2 - y) * zoom,
      photo.width * zoom,
      photo.height * zoom,
    );
  const face = findFace(near);
  if (!face) throw new Impossible(unclear);
  const back = ([left, top]: Dot): Dot => [x - side / 2 + left / zoom, y - side / 2 + top / zoom];
  return { eyes: back(face.eyes), mouth: back(face.mouth) };
}

/** How someone on a photo stands, and where they have their face. */
function standOn(photo: Canvas): Stand & { face: Face } {
  const body = findBody(photo);
  if (!body) throw new Impossible(unclear);
  const isInside = ([x, y]: Joint) =>
    x > -0.04 * photo.width && x < 1.04 * photo.width && y < 1.04 * photo.height;
  const isNear = body.hips.every(([, y]) => y > 1.25 * photo.height);
  if (isNear || !body.shoulders.every(isInside) || !body.elbows.some(isInside))
    throw new Impossible("照片里看不全上半身，请换一张至少拍到腰部的模特照片");
  if (body.front < 0.55) throw new Impossible("模特没有正对镜头，请换一张正面的模特照片");
  const { shoulders, hips, metre } = body;
  // Whoever turns their back has their left side on the left of the photo.
  const isTurned = shoulders[0][0] < shoulders[1][0];
  const pair = ([own, other]: readonly [Joint, Joint]): readonly [Dot, Dot] =>
    isTurned ? [dot(own), dot(other)] : [dot(other), dot(own)];
  const middle = (shoulders[0][0] + shoulders[1][0]) / 2;
  const isBefore = body.wrists.some(
    ([x], side) => (x - middle) * (shoulders[side]![0] - middle) < 0,
  );
  if (isBefore) throw new Impossible("手臂挡住了身体，请换一张双手自然垂下的正面照片");
  const apart = Math.hypot(shoulders[0][0] - shoulders[1][0], shoulders[0][1] - shoulders[1][1]);
  const hip = Math.hypot(hips[0][0] - hips[1][0], hips[0][1] - hips[1][1]);
  const half = Math.max(apart / 2, metre * 0.13);
  return {
    face: faceOn(photo, body.nose, metre),
    shoulders: pair(shoulders),
    elbows: pair(body.elbows),
    wrists: pair(body.wrists),
    hips: pair(hips),
    knees: pair(body.knees),
    ankles: pair(body.ankles),
    half: halves(
      [0, half * 1.1],
      [20, half],
      [38, half * 0.82],
      [52, Math.max(half * 0.95, hip * 0.85)],
      [70, half],
    ),
    nape: metre * 0.075,
    arm: metre * 0.048,
    leg: metre * 0.062,
    light: [-0.35, -0.5, 0.8],
  };
}

/** Refuses a photo on which nobody can be dressed. */
export const demandSomeone = (photo: Image) => void standOn(copyOf(photo, LARGEST));

/** Someone on a photo takes off what they wear. */
export function photographedWearer(original: Image, change: Change, kept: readonly Area[]): Wearer {
  const photo = copyOf(original, LARGEST);
  const stand = standOn(photo);
  const { face } = stand;
  const { width, height } = photo;
  const clothes = partOf(photo, "clothes", [face]),
    hair = partOf(photo, "hair", [face]);
  if (!clothes) throw new Impossible(unclear);
  const isSkin = skinOn(photo, [face]);
  const isAbove = isUpper(stand);
  // Shoes are a small part of whoever stands on them.
  const lowest = Math.floor(clothes.findLastIndex((share) => share > 0.5) / width);
  const feet = lowest - 0.045 * (lowest - face.eyes[1]);
  const isTaken = (x: number, y: number) =>
    isAbove(x, y) ? change.top !== undefined : change.bottom !== undefined && y < feet;
  const taken = maskBy(width, height, (x, y, at) => (isTaken(x, y) ? clothes[at]! : 0));
  const skin = meanOf(photo, ...around(placeOn(face, 0.45, 0.55), width * 0.01));
  const picture = undress(photo, taken, stand, skin, change);
  const [, chin] = placeOn(face, 0, 1.95);
  const isHand = handsOn(stand);
  const front = copyOf(photo);
  const over = maskBy(width, height, (x, y, at) => {
    if (kept.includes(isAbove(x, y) ? "top" : "bottom")) return clothes[at]!;
    // Shoes stay on.
    if (y > feet) return kept.includes("feet") ? 1 : clothes[at]!;
    const isSeen = isHand(x, y) || y < chin;
    return Math.max(hair?.[at] ?? 0, isSeen ? isSkin(at) * (1 - clothes[at]!) : 0);
  });
  const pen = front.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(over, 0, 0);
  return { stand, picture, front, finish: () => {} };
}

const around = ([x, y]: Dot, size: number) => [x - size, y - size, size * 2, size * 2] as const;

function maskBy(
  width: number,
  height: number,
  share: (x: number, y: number, at: number) => number,
): Canvas {
  const cover = new Uint8Array(width * height);
  return maskOf(
    cover.map((_, at) => 255 * share(at % width, Math.floor(at / width), at)),
    width,
  );
}

/** Where clothes were there is what lies behind, and before it whoever wore them. */
function undress(
  photo: Canvas,
  taken: Canvas,
  stand: ReturnType<typeof standOn>,
  skin: Colour,
  change: Change,
): Canvas {
  const { width, height } = photo;
  const gaps = createCanvas(width, height);
  const edge = gaps.getContext("2d");
  edge.filter = `blur(${width * 0.006}px)`;
  for (let layer = 0; layer < 3; layer++) edge.drawImage(taken, 0, 0);
  const picture = fill(copyOf(photo), gaps);
  const body = createCanvas(width, height);
  const pen = body.getContext("2d");
  pen.lineCap = "round";
  pen.lineJoin = "round";
  const { shoulders, elbows, wrists, hips, knees, ankles } = stand;
  for (const side of [0, 1] as const) {
    limb(pen, [hips[side], knees[side], ankles[side]], stand.leg * 1.1, skin);
    limb(pen, [shoulders[side], elbows[side], wrists[side]], stand.arm * 0.92, skin);
  }
  pen.fillStyle = css(change.top ?? change.bottom ?? skin);
  pen.beginPath();
  for (const [x, y] of [shoulders[0], shoulders[1], hips[1], hips[0]]) pen.lineTo(x, y);
  pen.fill();
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(gaps, 0, 0);
  const target = picture.getContext("2d");
  target.drawImage(body, 0, 0);
  // An open neckline shows the neck.
  const { face } = stand;
  limb(target, [placeOn(face, 0, 1.3), placeOn(face, 0, 2.8)], sizeOf(face) * 0.65, skin);
  return picture;
}

/** Round, and lighter in the middle. */
function limb(pen: SKRSContext2D, line: readonly Dot[], half: number, skin: Colour) {
  for (const [size, colour] of [
    [1, scale(skin, 0.72)],
    [0.8, scale(skin, 0.9)],
    [0.5, mix(skin, white, 0.06)],
  ] as const) {
    pen.filter = size === 1 ? "none" : `blur(${half * 0.28}px)`;
    pen.strokeStyle = css(colour);
    pen.lineWidth = half * 2 * size;
    pen.beginPath();
    for (const [x, y] of line) pen.lineTo(x, y);
    pen.stroke();
  }
  pen.filter = "none";
}
