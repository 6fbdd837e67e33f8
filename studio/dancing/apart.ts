import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, maskOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { blank, copyOf, type Dot, disc, type Pen, ramp } from "../renderer/paint";
import { HIPS, limbsOf } from "./limbs";
import { mend } from "./mend";
import { type Joints, plus } from "./rig";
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

type Found = ReturnType<typeof limbsOf>;

/** The free arms of a body, with what hangs on them. What is `gone` without them grows by it. */
function armsOf(picture: Canvas, joints: Joints, { arms }: Found, gone: Pen): Limb[] {
  const { width, height } = picture;
  const { neck, unit } = joints;
  arms.forEach((arm, side) => {
    if (arm) remove(gone, arm.cover, (pen) => disc(pen, ...joints.arms[side]![0], 0.42 * unit));
  });
  const loose = looseParts(cut(picture, gone.canvas, false));
  gone.drawImage(loose, 0, 0, width, height);
  return arms.flatMap((arm, side): Limb[] => {
    if (!arm) return [];
    const { cover } = arm;
    const pen = cover.getContext("2d");
    const size = cover.width / width,
      middle = neck[0] * size;
    pen.beginPath();
    pen.rect(side ? middle : 0, 0, side ? cover.width : middle, cover.height);
    pen.clip();
    pen.drawImage(loose, 0, 0, cover.width, cover.height);
    // A round end goes on filling the shoulder when the arm is lifted.
    const [x, y] = joints.arms[side]![0];
    disc(pen, x * size, y * size, 0.4 * unit * size);
    const held = { arms: only(side), legs: none, isLimb: true };
    return [{ limb: cut(picture, cover, true), held }];
  });
}

/** The legs of a body whose arms are gone. */
function legsOf(picture: Canvas, joints: Joints, { arms, legs }: Found, gone: Pen): Limb[] {
  const { unit } = joints;
  const withoutArms = cut(picture, gone.canvas, false),
    hands = copyOf(gone.canvas);
  return legs.map(([cover, shin], side) => {
    cover.getContext("2d").drawImage(shin, 0, 0);
    const [hip, knee] = joints.legs[side]!;
    const top = hip[1] + HIPS * unit;
    remove(gone, cover, (pen) => {
      pen.fillStyle = ramp(pen, [0, top - 0.3 * unit], [0, top], [0, "#000"], [1, "#0000"]);
      pen.fillRect(0, 0, picture.width, top);
    });
    const limb = cut(withoutArms, cover, true);
    // Hands hang down before the thighs, on their outer side.
    const inwards: Dot = [(side ? -0.3 : 0.3) * unit, 0];
    if (arms[side]) mend(limb, hands, side, { from: plus(hip, inwards), to: knee, unit });
    return { limb, held: { arms: none, legs: only(side), isLimb: true } };
  });
}

/** Takes a body apart: what is left of it without its free limbs, and each of them. */
export function takeApart(picture: Canvas, joints: Joints) {
  const { neck, unit } = joints;
  const gone = blank(picture.width, picture.height);
  const found = limbsOf(picture, joints);
  const arms = armsOf(picture, joints, found, gone),
    legs = legsOf(picture, joints, found, gone);
  const body = cut(picture, gone.canvas, false);
  found.arms.forEach((arm, side) => {
    const from: Dot = [neck[0], joints.arms[side]![0][1] + 0.8 * unit];
    if (arm) mend(body, gone.canvas, side, { from, to: [neck[0], picture.height], unit });
  });
  return {
    body: cut(body, looseParts(body), false),
    legs,
    arms,
    bends: found.arms.map((arm) => arm?.bends ?? false),
  };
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
