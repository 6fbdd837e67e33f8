import { Impossible } from "../refusal";
import { type Dot, meanOf, type Picture } from "../renderer/paint";
import { between, distance } from "./joints";
import { type Marks, marksOn, type Opening } from "./marks";
import type { Face } from "./sight";

const cornersOf = ([upper]: Opening) => [upper[0]!, upper.at(-1)!] as const;
const slopeOf = (from: Dot, to: Dot) => Math.atan2(to[1] - from[1], to[0] - from[0]);

/** Heads that lean farther don't fit on upright shoulders. */
export const LEANING = 0.26;

/** How far a head leans: the lines through its eyes and its mouth are level on one that is held upright. */
export function leanOf({ eyes: [left, right], mouth }: Marks): number {
  const eyes = slopeOf(cornersOf(left)[0], cornersOf(right)[1]);
  return (eyes + slopeOf(...cornersOf(mouth))) / 2;
}

/** Says no to a face that no office would take, and how to help it. */
export function demandPaperFace(photo: Picture, face: Face) {
  const marks = marksOn(photo, face);
  const { nose, sides, mouth } = marks;
  const [left, right] = sides.map((side) => distance(nose, side)) as [number, number];
  if (Math.abs(left - right) > 0.3 * (left + right))
    throw new Impossible("证件照需要正对镜头，这张照片里的脸转向一边，请换一张正面照片");
  if (Math.abs(leanOf(marks)) > LEANING)
    throw new Impossible("证件照需要头部端正，这张照片里的头歪得太多，请换一张坐直的照片");
  const [upper, lower] = mouth;
  if (distance(upper[5]!, lower[5]!) > 0.3 * distance(...cornersOf(mouth)))
    throw new Impossible("证件照里不能张着嘴，请换一张表情自然的照片");
  if (hasDarkGlasses(photo, face, marks))
    throw new Impossible("证件照里不能戴墨镜，请换一张摘下墨镜的照片");
}

interface Seen {
  light: number;
  tint: number;
}

/** Whether it is dark right below both eyes, and greyer than skin is in the shade, or darker than any shade. */
function hasDarkGlasses(photo: Picture, { eyes, mouth }: Face, { nose, sides, ...marks }: Marks) {
  const unit = distance(eyes, mouth);
  const seenAt = ([x, y]: Dot) => {
    const [red, green, blue] = meanOf(
      photo,
      x - 0.06 * unit,
      y - 0.06 * unit,
      0.12 * unit,
      0.12 * unit,
    );
    const light = red + green + blue;
    return { light, tint: red / light };
  };
  const [left, right] = marks.eyes.map(([, lower], side) => {
    const cheek = seenAt(between(nose, sides[side]!));
    const { light, tint } = seenAt(between(lower[4]!, mouth, 0.14));
    return { light: light / cheek.light, tint: tint - cheek.tint };
  }) as [Seen, Seen];
  const light = Math.max(left.light, right.light);
  return light < 0.15 || (light < 0.65 && left.tint + right.tint < -0.14);
}
