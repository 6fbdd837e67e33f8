import type { Canvas } from "@napi-rs/canvas";
import { divide, type Seed } from "../photos/divide";
import { type Body, distance, findBody } from "../photos/joints";
import { lookAtFace } from "../photos/manOrWoman";
import { canvasOf, frameOf, masked, putBehind, sharesOf } from "../photos/mask";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { standingOn } from "../photos/standing";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import type { Dot } from "../renderer/paint";
import { readWish } from "../words/readWish";
import { placeOn } from "./faces";

/** Someone with a face who stands in front on a photo. */
export interface Someone {
  /** How much of each dot shows them. */
  cover: Float32Array;
  face: Face;
  body?: Body;
}

/** All whose faces are seen in front, each by themselves. */
export function peopleOn(photo: Canvas): Someone[] {
  const faces = findAllFaces(photo);
  // Whoever is alone can be looked at for longer, so that no sleeve is lost in the dark.
  const alone = faces.length === 1 ? outlineOn(photo) : undefined;
  const outlines = alone ? [alone] : standingOn(photo).map(({ outline }) => outline);
  return outlines.flatMap((outline) => {
    const piece = sharesOf(outline, photo);
    const own = faces.filter(
      ({ mouth: [x, y] }) => piece[Math.round(y) * photo.width + Math.round(x)]! > 0.5,
    );
    const covers = own.length > 1 ? divide(photo, piece, own.map(seedOf)) : [piece];
    return own.map((face, index) => {
      const cover = covers[index]!;
      const body = bodyBelow(photo, cover, face);
      return { cover, face, ...(body && { body }) };
    });
  });
}

/** The body of a face. Those beside it are hidden, or the network would look at them. */
function bodyBelow(photo: Canvas, cover: Float32Array, face: Face): Body | undefined {
  const alone = masked(photo, canvasOf(cover, photo));
  putBehind(alone, "#b8b8b8");
  const body = findBody(alone, face);
  return body && distance(body.nose, face.mouth) < 1.2 * sizeOf(face) ? body : undefined;
}

/** From a face down the trunk. */
function seedOf(face: Face): Seed {
  const [x, y] = face.mouth;
  const line: Dot[] = [placeOn(face, 0, -0.4), face.mouth, [x, y + 4 * sizeOf(face)]];
  return { lines: [line], wide: sizeOf(face) / 3 };
}

const several = "照片里不止一个人，请说明是谁，是左边、中间还是右边的人";

/** Whether words speak of who is behind all others. */
export const areBehind = (which: readonly string[]) =>
  which.some((word) => /背景|后面|身后|周围/.test(word));

/** Those whom words like "左边" and "男人" tell apart. Without any, there may be only one. */
export async function chosenFrom(
  photo: Canvas,
  people: readonly Someone[],
  which: readonly string[],
): Promise<Someone> {
  const [only, second] = people;
  if (only && !second && !areBehind(which)) return only;
  let left = people;
  for (const word of which) {
    const { people: [age] = [], tint } = readWish(word).words[0]?.draws ?? {};
    // Their clothes are told apart by whose they are.
    if (tint !== undefined) continue;
    if (age) left = await ofSex(photo, left, /^(?:man|boy|grandfather)$/.test(age));
    else if (/[左右中]/.test(word)) left = onSide(photo, left, word);
    else throw new Impossible(`还分不清照片里谁是“${word}”，请说左边、中间或右边的人`);
  }
  const [one, other] = left;
  if (!one) throw new Impossible(`照片里没有看清“${which.join("的") || "人"}”`);
  if (other) throw new Impossible(several);
  return one;
}

async function ofSex(photo: Canvas, people: readonly Someone[], isMan: boolean) {
  const looks = await Promise.all(people.map(({ face }) => lookAtFace(photo, face)));
  return people.filter((_, index) => looks[index]!.isMan === isMan);
}

/** The one farthest on a side, or nearest to the middle of three. */
function onSide({ width }: Canvas, people: readonly Someone[], side: string): Someone[] {
  const sorted = people
    .map((one) => ({ one, frame: frameOf(one.cover, width, 0.5) }))
    .sort((one, other) => one.frame.left + one.frame.right - other.frame.left - other.frame.right)
    .map(({ one }) => one);
  if (side.includes("中")) return sorted.length % 2 ? [sorted[(sorted.length - 1) / 2]!] : sorted;
  return sorted.slice(...(side.includes("左") ? [0, 1] : [-1]));
}
