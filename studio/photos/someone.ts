import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Dot, Picture } from "../renderer/paint";
import { findBody } from "./joints";
import { lookFor } from "./lookFor";
import { maskOf } from "./mask";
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
  const coverPerson: Cover = (dots) => lookFor("person", dots);
  const views = [near, { ...near, size: 1.3 * near.size, isTurned: true }];
  const covers = views.flatMap((view) => look(coverPerson, photo, view)?.cover ?? []);
  const [cover, other] = covers;
  if (!cover || !other) return cover;
  const both = createCanvas(photo.width, photo.height).getContext("2d");
  both.globalAlpha = 0.5;
  both.globalCompositeOperation = "lighter";
  for (const one of covers) both.drawImage(one, 0, 0);
  return both.canvas;
}

function look(coverPerson: Cover, photo: Picture, view: View) {
  const { middle, size, isTurned } = view;
  const [x, y] = [middle[0] - size / 2, middle[1] - size / 2];
  const seen = createCanvas(side, side).getContext("2d");
  seen.imageSmoothingQuality = "high";
  seen.scale(side / size, side / size);
  if (isTurned) turn(seen, size / 2);
  seen.drawImage(photo, -x, -y);
  const covered = coverPerson(seen.getImageData(0, 0, side, side).data);
  if (covered.length === 0) return undefined;
  const shape = maskOf(covered, side);
  const cover = createCanvas(photo.width, photo.height);
  const pen = cover.getContext("2d");
  pen.imageSmoothingQuality = "high";
  if (isTurned) turn(pen, middle[0]);
  pen.drawImage(shape, x, y, size, size);
  return { cover, shape, view };
}

/** Exchanges left and right. */
function turn(pen: SKRSContext2D, middle: number) {
  pen.translate(2 * middle, 0);
  pen.scale(-1, 1);
}

/** The square around someone, with a little of what is beside them. */
function nearTo({ shape, view }: NonNullable<ReturnType<typeof look>>): View | undefined {
  const side = shape.width;
  const { data } = shape.getContext("2d").getImageData(0, 0, side, side);
  let [left, right, top, foot] = [side, 0, side, 0];
  for (let dot = 0; dot < side * side; dot++) {
    if (data[dot * 4 + 3]! < 128) continue;
    const [x, y] = [dot % side, Math.floor(dot / side)];
    [left, right, top, foot] = [Math.min(left, x), Math.max(right, x + 1), Math.min(top, y), y + 1];
  }
  if (right <= left) return undefined;
  const scale = view.size / side;
  const at = (one: number, other: number, middle: number) =>
    middle + ((one + other) / 2 - side / 2) * scale;
  return {
    middle: [at(left, right, view.middle[0]), at(top, foot, view.middle[1])],
    size: 1.3 * Math.max(right - left, foot - top) * scale,
  };
}
