import type { Canvas } from "@napi-rs/canvas";
import { blank, copyOf, type Dot, type Pen, type Picture } from "../renderer/paint";
import { type Body, findBody } from "./joints";
import { lookFor } from "./lookFor";
import { alphaOf, frameOf, maskOf } from "./mask";
import { coverPersonRoughly, personSide as side } from "./personNetwork";
import type { Face } from "./sight";

/** A square of a photo. */
interface View {
  middle: Dot;
  size: number;
  /** Seen in a mirror. */
  isTurned?: boolean;
}

/** How much of each dot of a square is a person's, from 0 to 255; nothing where nobody is. */
type Cover = (dots: ArrayLike<number>) => Uint8Array;

/** Covers the clearest person on a photo, without whoever stands beside them. */
export function someoneOn(photo: Picture, face?: Face, isHalf = false): Canvas | undefined {
  const body = findBody(photo, face, isHalf);
  if (!body) return undefined;
  const rough = look(coverPersonRoughly, photo, { middle: body.waist, size: 2.1 * body.metre });
  const near = rough && nearTo(rough);
  if (!near) return undefined;
  // From farther away and in a mirror it errs in other places: what both see is sure.
  const coverPerson: Cover = (dots) => lookFor("person", dots)();
  const views = [near, { ...near, size: 1.3 * near.size, isTurned: true }];
  const covers = views.flatMap((view) => look(coverPerson, photo, view)?.cover ?? []);
  const [cover, other] = covers;
  if (!cover || !other) return cover;
  const both = blank(photo.width, photo.height);
  both.globalAlpha = 0.5;
  both.globalCompositeOperation = "lighter";
  for (const one of covers) both.drawImage(one, 0, 0);
  return goingOn(both.canvas, body);
}

/** Beside the lower edge nobody is seen well: whoever is cut off there goes on down to it. */
function goingOn(cover: Canvas, { ankles }: Body): Canvas {
  const { width, height } = cover;
  const from = Math.floor(0.94 * height);
  if (ankles.some(([, y, seen]) => seen > 0.5 && y < height)) return cover;
  const whole = copyOf(cover);
  whole.getContext("2d").drawImage(cover, 0, from, width, 1, 0, from, width, height - from);
  return whole;
}

function look(coverPerson: Cover, photo: Picture, view: View) {
  const { middle, size, isTurned } = view;
  const [x, y] = [middle[0] - size / 2, middle[1] - size / 2];
  const seen = blank(side, side);
  seen.scale(side / size, side / size);
  if (isTurned) turn(seen, size / 2);
  seen.drawImage(photo, -x, -y);
  const covered = coverPerson(seen.getImageData(0, 0, side, side).data);
  if (covered.length === 0) return undefined;
  const shape = maskOf(covered, side);
  const pen = blank(photo.width, photo.height);
  if (isTurned) turn(pen, middle[0]);
  pen.drawImage(shape, x, y, size, size);
  return { cover: pen.canvas, shape, view };
}

/** Exchanges left and right. */
function turn(pen: Pen, middle: number) {
  pen.translate(2 * middle, 0);
  pen.scale(-1, 1);
}

/** The square around someone, with a little of what is beside them. */
function nearTo({ shape, view }: NonNullable<ReturnType<typeof look>>): View | undefined {
  const { left, right, top, foot } = frameOf(alphaOf(shape.getContext("2d")), side, 127);
  if (right <= left) return undefined;
  const scale = view.size / side;
  const at = (one: number, other: number, middle: number) =>
    middle + ((one + other) / 2 - side / 2) * scale;
  return {
    middle: [at(left, right, view.middle[0]), at(top, foot, view.middle[1])],
    size: 1.3 * Math.max(right - left, foot - top) * scale,
  };
}
