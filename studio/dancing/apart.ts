import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, maskOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { blank, copyOf, disc, type Pen, ramp } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { HIPS, limbsOf } from "./limbs";
import type { Joints } from "./rig";
import type { Held } from "./skin";

const none = [false, false];
const only = (side: number) => none.map((_, at) => at === side);

/** A limb that moves by itself. */
interface Limb {
  limb: Canvas;
  held: Held;
}

/** Leaves of a picture what a smaller mask covers, or what it doesn't. */
export function cut(picture: Canvas, mask: Canvas, isKept: boolean): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = isKept ? "destination-in" : "destination-out";
  pen.drawImage(mask, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** Covers what the body loses with a limb. Near its first joint both show the same. */
function remove(gone: Pen, cover: Canvas, keep: (pen: Pen) => void) {
  const { width, height } = gone.canvas;
  const own = blank(width, height);
  own.drawImage(cover, 0, 0, width, height);
  // Edges stay with both, so that nothing shines through between them.
  own.globalCompositeOperation = "destination-in";
  for (let time = 0; time < 3; time++) own.drawImage(cover, 0, 0, width, height);
  own.globalCompositeOperation = "destination-out";
  keep(own);
  gone.drawImage(own.canvas, 0, 0);
}

/** Takes a body apart: what is left of it without its free limbs, and each of them. */
export function takeApart(picture: Canvas, joints: Joints) {
  const { width, height } = picture;
  const { neck, unit } = joints;
  const gone = blank(width, height);
  const found = limbsOf(picture, joints);
  found.arms.forEach((arm, side) => {
    if (arm) remove(gone, arm.cover, (pen) => disc(pen, ...joints.arms[side]![0], 0.42 * unit));
  });
  const loose = looseParts(cut(picture, gone.canvas, false));
  gone.drawImage(loose, 0, 0, width, height);
  const arms = found.arms.flatMap((arm, side): Limb[] => {
    if (!arm) return [];
    const { cover } = arm;
    const pen = cover.getContext("2d");
    // What hung on an arm goes along with it.
    const middle = (neck[0] / width) * cover.width;
    pen.beginPath();
    pen.rect(side ? middle : 0, 0, side ? cover.width : middle, cover.height);
    pen.clip();
    pen.drawImage(loose, 0, 0, cover.width, cover.height);
    return [
      { limb: cut(picture, cover, true), held: { arms: only(side), legs: none, isLimb: true } },
    ];
  });
  const withoutArms = cut(picture, gone.canvas, false);
  const legs = found.legs.map((bones, side): Limb => {
    const [cover, shin] = bones;
    cover.getContext("2d").drawImage(shin, 0, 0);
    const top = joints.legs[side]![0][1] + HIPS * unit;
    remove(gone, cover, (pen) => {
      pen.fillStyle = ramp(pen, [0, top - 0.3 * unit], [0, top], [0, "#000"], [1, "#0000"]);
      pen.fillRect(0, 0, width, top);
    });
    return {
      limb: cut(withoutArms, cover, true),
      held: { arms: none, legs: only(side), isLimb: true },
    };
  });
  const body = cut(picture, gone.canvas, false);
  found.arms.forEach((arm, side) => {
    if (arm) mend(body, gone.canvas, joints, side);
  });
  return {
    body: cut(body, looseParts(body), false),
    legs,
    arms,
    bends: found.arms.map((arm) => arm?.bends ?? false),
  };
}

/**
 * Where an arm lay before the trunk or a skirt, its edge goes on from above to below. The cloth beside it is shown
 * there once more, as in a mirror.
 */
function mend(body: Canvas, gone: Canvas, { neck, arms, unit }: Joints, side: number) {
  const { width, height, data } = pixelsOf(body);
  const hidden = pixelsOf(gone).data;
  const out = side ? 1 : -1,
    middle = Math.round(neck[0]);
  const first = Math.round(arms[side]![0][1] + 0.8 * unit);
  /** How far the trunk is seen from its middle, and how far the arm then lay before it. */
  const rows = Array.from({ length: Math.max(0, height - first) }, (_, row) => {
    const start = (first + row) * width + middle;
    const room = side ? width - 1 - middle : middle;
    let edge = 0;
    while (edge < room && data[start + out * edge]! >>> 24 > 40) edge++;
    let end = edge;
    while (end < room && hidden[start + out * (end + 1)]! >>> 24 > 20) end++;
    return { start, edge, end };
  });
  const isCovered = ({ edge, end }: (typeof rows)[number]) => edge > 0 && end - edge > 0.1 * unit;
  const from = rows.findIndex(isCovered),
    to = rows.findLastIndex(isCovered);
  const [above, below] = [rows[from], rows[to + 4]];
  if (!above || !below) return;
  for (let row = from; row <= to; row++) {
    const { start, edge, end } = rows[row]!;
    const line = above.edge + ((below.edge - above.edge) * (row - from)) / (to - from || 1);
    const last = Math.min(end, line, 2 * edge - 3);
    for (let far = edge - 2; far < last; far++)
      data[start + out * far] = data[start + out * (2 * edge - 5 - far)]!;
  }
  const pen = body.getContext("2d");
  const image = pen.createImageData(width, height);
  image.data.set(new Uint8Array(data.buffer, data.byteOffset, 4 * data.length));
  pen.putImageData(image, 0, 0);
}

/** Covers what hangs on nothing. */
export function looseParts(body: Canvas): Canvas {
  const small = copyOf(body, 420);
  const seen = alphaOf(small.getContext("2d")).map((cover) => (cover > 6 ? 255 : 0));
  const whole = largeParts(seen, small.width, 0.2, 0);
  return maskOf(
    seen.map((cover, dot) => cover - whole[dot]!),
    small.width,
  );
}
