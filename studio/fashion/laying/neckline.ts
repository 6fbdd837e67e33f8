import type { Canvas } from "@napi-rs/canvas";
import { direction, distance } from "../../photos/joints";
import { steps } from "../../renderer/curves";
import { copyOf, type Dot } from "../../renderer/paint";
import type { Piece } from "../piece";
import { fine, height, lookAtNeck, type Neck, room, width } from "./neck";

/** Half the width of a neckline, how deep it is, how round (1 for a V), and how far it lies aside. */
interface Neckline {
  wide: number;
  deep: number;
  round: number;
  aside: number;
}

/** Where all of them begin at both sides, in centimetres below the neck. */
const start = -3;

const necklines = steps(5.5, 13.1, 0.75).flatMap((wide) =>
  steps(3.5, 20.1, 0.75).flatMap((deep) =>
    (deep > 6 ? [1, 1.6, 2.6] : [1.6, 2.6]).flatMap((round) =>
      [-1, 0, 1].map((aside): Neckline => ({ wide, deep, round, aside })),
    ),
  ),
);

/**
 * On a hanger or a table one looks behind a collar, and sees the lining, a label and the hanger. On a body there is
 * a neck instead.
 */
export function withNeckline(piece: Piece): Piece {
  const neck = lookAtNeck(piece);
  const strangeIn = strangeInside(neck);
  let [best, most]: [Neckline | undefined, number] = [undefined, CLEAR];
  for (const neckline of necklines) {
    const found = strangeIn(neckline) + edgeOf(neckline, neck);
    if (found > most) [best, most] = [neckline, found];
  }
  // Cloth that goes on above the neck may be a high collar; else there surely is a neckline.
  if (!best && neck.depth < HIGH) return piece;
  return { ...piece, picture: opened(piece, best ?? usual) };
}

/** Adds up to this where a neckline is surely seen. */
const CLEAR = 100;

/** Where the cloth begins that is higher than a neckline. */
const HIGH = -4;

/** What most necklines are like. */
const usual: Neckline = { wide: 8, deep: 7, round: 2.2, aside: 0 };

/** Half the width of a neckline that may have a collar. */
const collar = 9;

/** Small differences are chance, and large ones say no more than others. */
const telling = (difference: number, chance: number) => Math.min(difference, 14) - chance;

/** Half the width of a neckline, so far down. */
const halfAt = ({ wide, deep, round }: Neckline, down: number) =>
  wide * Math.min(1, Math.max(0, (deep - down) / (deep - start))) ** (1 / round);

/** Adds up what differs from the front inside of a neckline, by the square centimetre. */
function strangeInside({ strange }: Neck) {
  // For each row the sums from its left end on.
  const sums = new Float32Array((width + 1) * height);
  for (const [dot, much] of strange.entries()) {
    const at = dot + Math.floor(dot / width);
    sums[at + 1] = sums[at]! + (much > 0 ? telling(much, 4.5) : 0) / fine ** 2;
  }
  return (neckline: Neckline) => {
    let sum = 0;
    for (let row = 0; row < (neckline.deep + room.above) * fine; row++) {
      const half = halfAt(neckline, (row + 0.5) / fine - room.above);
      const end = (x: number) => row * (width + 1) + Math.round((x + room.aside) * fine);
      sum += sums[end(neckline.aside + half)]! - sums[end(neckline.aside - half)]!;
    }
    return sum;
  };
}

/** How clearly the cloth changes along a neckline. A centimetre counts like four square ones inside. */
function edgeOf(neckline: Neckline, { change }: Neck): number {
  const line = placesOf(neckline);
  return line.slice(1).reduce((sum, place, index) => {
    const before = line[index]!;
    const [across, down] = direction(before, place);
    const [x, y] = place;
    const found = change([x + 0.6 * down, y - 0.6 * across], [x - 0.6 * down, y + 0.6 * across]);
    return found === undefined ? sum : sum + 4 * distance(before, place) * telling(found, 4);
  }, 0);
}

const placesOf = ({ wide, deep, round, aside }: Neckline) =>
  steps(-1, 1.01, 1 / 15).map(
    (at): Dot => [aside + at * wide, deep - (deep - start) * Math.abs(at) ** round],
  );

function opened({ picture, origin, scale }: Piece, neckline: Neckline): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${0.15 * scale}px)`;
  pen.translate(...origin);
  pen.scale(scale, scale);
  const line = placesOf({ ...neckline, wide: neckline.wide + 0.7, deep: neckline.deep + 0.8 });
  pen.lineTo(line[0]![0], -40);
  for (const place of line) pen.lineTo(...place);
  pen.lineTo(line.at(-1)![0], -40);
  pen.fill();
  // The ends of a hanger look out of wide ones.
  if (neckline.wide > collar)
    for (const side of [-1, 1])
      pen.fillRect(neckline.aside + side * (neckline.wide + 0.7) - 2.2, -40, 4.4, 40.6);
  return canvas;
}
