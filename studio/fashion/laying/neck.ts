import { alphaOf } from "../../photos/mask";
import { tonesOf } from "../../photos/tones";
import { range, steps } from "../../renderer/curves";
import { blank, copyOf, type Dot } from "../../renderer/paint";
import type { Piece } from "../piece";

/** A neck is looked at on so many dots a centimetre, and so many centimetres around it. */
export const fine = 3;
export const room = { aside: 16, above: 14, below: 22 };
export const width = 2 * room.aside * fine,
  height = (room.above + room.below) * fine;

/** What is seen around the neck of a garment that was laid anew. */
export interface Neck {
  /** How far below the shoulders its cloth begins. */
  depth: number;
  /** How much each dot differs from the front: most where there is no cloth between the shoulders. */
  strange: Float32Array;
  /** Square centimetres above the breast that are surely something else: a hanger, a label, the lining. */
  odd: number;
  /** How much the cloth changes from one place to the other, beyond its own pattern; unknown beside the cloth. */
  change(one: Dot, other: Dot): number | undefined;
}

/** How far below a neck the shoulders lie, so far aside. */
const shoulderAt = (aside: number) => Math.max(0, 0.385 * (Math.abs(aside) - 8.8));

export function lookAtNeck(piece: Piece): Neck {
  const { tones, cover } = dotsAround(piece);
  const within = (at: number, size: number) =>
    Math.min(size - 1, Math.max(0, Math.floor(at * fine)));
  const dotAt = ([x, y]: Dot) =>
    within(y + room.above, height) * width + within(x + room.aside, width);
  const isCloth = (dot: number) => cover[dot]! > 150;
  const apart = (one: number, other: number) =>
    Math.hypot(
      0.24 * (tones[one * 3]! - tones[other * 3]!),
      1.5 * (tones[one * 3 + 1]! - tones[other * 3 + 1]!),
      1.5 * (tones[one * 3 + 2]! - tones[other * 3 + 2]!),
    );
  // The breast and the shoulders are surely on the front.
  const front = steps(-15, 16, 1)
    .flatMap((x) => steps(8, 21, 1).map((y): Dot => [x, y]))
    .filter((place) => (place[1] > 15 || Math.abs(place[0]) > 11.5) && isCloth(dotAt(place)));
  const changes = front.flatMap(([x, y]) => [
    apart(dotAt([x - 0.6, y]), dotAt([x + 0.6, y])),
    apart(dotAt([x, y - 0.6]), dotAt([x, y + 0.6])),
  ]);
  const pattern = changes.reduce((sum, change) => sum + change, 0) / (changes.length || 1);
  const usual = front.map(dotAt);
  const strange = Float32Array.from(cover, (_, dot) => {
    if (isCloth(dot)) return usual.reduce((least, own) => Math.min(least, apart(dot, own)), 99);
    const [x, y] = [(dot % width) / fine - room.aside, Math.floor(dot / width) / fine - room.above];
    return y > 1 + shoulderAt(x) ? 99 : 0;
  });
  const upper = strange.subarray(0, (room.above + 12) * fine * width);
  return {
    depth: range(height).findIndex((row) => isCloth(row * width + width / 2)) / fine - room.above,
    strange,
    odd: upper.filter((much, dot) => isCloth(dot) && much > 6 + pattern).length / fine ** 2,
    change(one, other) {
      const [from, to] = [dotAt(one), dotAt(other)];
      return isCloth(from) && isCloth(to) ? apart(from, to) - 1.35 * pattern : undefined;
    },
  };
}

/** The tones of the dots around a neck, and how much of each is cloth. */
function dotsAround({ picture, origin: [x, y], scale }: Piece) {
  const pen = blank(width, height);
  pen.scale(fine / scale, fine / scale);
  pen.translate(room.aside * scale - x, room.above * scale - y);
  pen.drawImage(picture, 0, 0);
  const cover = alphaOf(pen);
  // The cloth goes on beyond its edge, whose dots would else be darker.
  const sharp = copyOf(pen.canvas);
  pen.resetTransform();
  pen.filter = "blur(2px)";
  for (let layer = 0; layer < 6; layer++) pen.drawImage(sharp, 0, 0);
  pen.filter = "none";
  pen.drawImage(sharp, 0, 0);
  return { tones: tonesOf(pen.canvas, 3), cover };
}
