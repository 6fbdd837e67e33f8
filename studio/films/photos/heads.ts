import { hasPerson } from "../../photos/hasPerson";
import { once } from "../../photos/once";
import { findAllFaces, sizeOf } from "../../photos/sight";
import { blank, copyOf, type Dot, type Frame, type Picture } from "../../renderer/paint";
import type { Take } from "../take";

interface Heads extends Frame {
  /** From the eyes to the mouth of the smallest face. */
  least: number;
  count: number;
}

/** Where the heads of those are whom a photo is of, with some air around them. */
export const headsOn = once((photo: Picture): Heads | undefined => {
  const all = hasPerson(photo) ? findAllFaces(copyOf(photo)) : [];
  const faces = all.filter((face) => sizeOf(face) > 0.6 * sizeOf(all[0]!));
  if (faces.length === 0) return undefined;
  const edge = (side: (x: number, y: number, size: number) => number) =>
    faces.map((face) => side(...face.eyes, sizeOf(face)));
  return {
    left: Math.max(0, Math.min(...edge((x, _, size) => x - 1.9 * size))),
    right: Math.min(photo.width, Math.max(...edge((x, _, size) => x + 1.9 * size))),
    top: Math.max(0, Math.min(...edge((_, y, size) => y - 2.6 * size))),
    foot: Math.min(photo.height, Math.max(...edge((_, y, size) => y + 2.4 * size))),
    least: Math.min(...faces.map(sizeOf)),
    count: faces.length,
  };
});

/** So much nearer a camera can still come to a view from near. */
const approach = 1.2;

type Size = Readonly<Record<"width" | "height", number>>;

/** So much of a photo fills a film that no head is cut off; from near if faces have to be `near` so large. */
function viewOf(photo: Picture, { width, height }: Size, near = 0) {
  const heads = headsOn(photo);
  const whole = Math.max(width / photo.width, height / photo.height);
  const { left, right, top, foot, least } = heads ?? {
    ...{ left: photo.width / 2, right: photo.width / 2, least: 1 },
    ...{ top: 0.4 * photo.height, foot: 0.4 * photo.height },
  };
  const fitting = Math.min(width / (right - left), height / (foot - top)) / approach;
  const size = Math.max(whole, Math.min(fitting, (near * width) / least));
  const start = (part: number, from: number, to: number, room: number, all: number) => {
    const wanted = Math.min(from * size, Math.max(to * size - room, part * (all * size - room)));
    return Math.max(0, Math.min(all * size - room, wanted));
  };
  const x = start(0.5, left, right, width, photo.width),
    y = start(0.4, top, foot, height, photo.height);
  return { size, x, y, heads };
}

export function withHeads(photo: Picture, film: Size, near?: number) {
  const { size, x, y } = viewOf(photo, film, near);
  const pen = blank(film.width, film.height);
  pen.drawImage(photo, -x, -y, photo.width * size, photo.height * size);
  return pen.canvas;
}

/** The camera goes towards faces, and only so near that all heads stay in the picture. */
export function towardsHeads(photo: Picture, film: Size, near?: number): (take: Take) => Take {
  const { size, x, y, heads } = viewOf(photo, film, near);
  if (!heads) return (take) => take;
  const sides = [
    [(heads.left * size - x) / film.width, (heads.right * size - x) / film.width],
    [(heads.top * size - y) / film.height, (heads.foot * size - y) / film.height],
  ] as const;
  const most = Math.max(1, Math.min(...sides.map(([from, to]) => 1 / (to - from))));
  return (take) => {
    const [begins, ends] = take.near.map((near) => Math.min(near, most)) as [number, number];
    const seen = 1 / Math.max(1.05, begins, ends);
    const [across, down] = sides.map(([from, to]) =>
      Math.max(0, Math.min(1, ((from + to) / 2 - seen / 2) / (1 - seen))),
    ) as [number, number];
    const focus: Dot = [across, down];
    return { ...take, near: [begins, ends], focus };
  };
}
