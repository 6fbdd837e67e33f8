import { between, distance } from "../photos/joints";
import { type Face, findFace, sizeOf } from "../photos/sight";
import { blank, centreOf, type Dot, type Picture } from "../renderer/paint";
import type { Frames } from "./frames";

/** One in so many frames is looked at: between two of them a face goes straight. */
const STRIDE = 5;

/**
 * Follows the one who speaks through a film: tells the face that is seen on a frame, and none where someone turns
 * away. `show` gets each picture that a face was found on.
 */
export async function followFace(frames: Frames, show: (picture: Picture, face: Face) => void) {
  const seen = new Map<number, Face | undefined>();
  async function look(index: number, known?: Face) {
    const picture = await frames.at(index);
    const face = faceOn(picture, known);
    if (face) show(picture, face);
    seen.set(index, face);
    return face;
  }
  let last: Face | undefined;
  for (let index = 0; index < frames.count; index += STRIDE) {
    const face = await look(index, last);
    // Where the film changes to another picture, each frame counts.
    if (index > 0 && !isNear(last, face))
      for (let missed = index - STRIDE + 1; missed < index; missed++) await look(missed, last);
    last = face;
  }
  const places = [...seen.keys()].sort((one, other) => one - other);
  const found = places.map((place) => seen.get(place));
  const calm = found.map((face, at) => face && steady(face, found, at));
  return (index: number): Face | undefined => {
    const at = places.findLastIndex((place) => place <= index);
    const face = calm[at],
      next = calm[at + 1];
    if (!face || !next || !isNear(face, next)) return face;
    const part = (index - places[at]!) / (places[at + 1]! - places[at]!);
    return {
      eyes: between(face.eyes, next.eyes, part),
      mouth: between(face.mouth, next.mouth, part),
    };
  };
}

/** The face on a picture, perhaps near to where it was seen before. */
export const faceOn = (picture: Picture, known?: Face): Face | undefined =>
  closeUp(picture, known) ?? closeUp(picture, findFace(picture));

/** Looks again from near: on a whole picture a face is told by a few dots. */
function closeUp(photo: Picture, face?: Face): Face | undefined {
  if (!face) return undefined;
  const size = 4.2 * sizeOf(face);
  const left = (face.eyes[0] + face.mouth[0] - size) / 2,
    top = (face.eyes[1] + face.mouth[1] - size) / 2;
  const pen = blank(256, 256);
  pen.drawImage(photo, left, top, size, size, 0, 0, 256, 256);
  const near = findFace(pen.canvas);
  const onPhoto = ([x, y]: Dot): Dot => [left + (x * size) / 256, top + (y * size) / 256];
  return near && { eyes: onPhoto(near.eyes), mouth: onPhoto(near.mouth) };
}

/** The mouth goes with the eyes: its own place changes with each word. */
function steady(face: Face, seen: readonly (Face | undefined)[], at: number): Face {
  const around = (reach: number) =>
    seen
      .slice(Math.max(0, at - reach), at + reach + 1)
      .filter((other) => other !== undefined)
      .filter((other) => isNear(face, other));
  const eyes = centreOf(around(1).map((other) => other.eyes));
  const ways = around(3).map(({ eyes, mouth }): Dot => [mouth[0] - eyes[0], mouth[1] - eyes[1]]);
  const [across, down] = centreOf(ways);
  return { eyes, mouth: [eyes[0] + across, eyes[1] + down] };
}

/** Whether one can have become the other within a few frames. */
const isNear = (one?: Face, other?: Face) =>
  one !== undefined && other !== undefined && distance(one.eyes, other.eyes) < 0.25 * sizeOf(one);
