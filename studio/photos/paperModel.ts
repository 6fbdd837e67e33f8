import type { Canvas } from "@napi-rs/canvas";
import { coversOn } from "../fashion/undressing";
import { middleOf, smooth } from "../renderer/curves";
import { blank, copyOf, type Dot, meanOf, type Picture } from "../renderer/paint";
import { type Bust, bustOn } from "./bust";
import type { Model } from "./dressing";
import { faceIn } from "./hair";
import { distance, findBody } from "./joints";
import { alphaOf, extended, frameOf, maskOf } from "./mask";
import { once } from "./once";
import { largeParts } from "./parts";
import type { Face } from "./sight";
import { cheeksOn, skinOf } from "./skin";

/** So much longer than from the eyes to the mouth it is from there to the chin. */
const CHIN = 1.69;
/** Heads on papers are so much smaller than in other portraits: all of their hair is to be seen. */
const ROOM = 1.12;

/** Someone for papers, who wears other clothes around their real neck and below their real hair. */
export function paperModel(photo: Picture, face: Face): Model {
  const bust = bustOn(photo, face);
  const { marks } = bust.near;
  const chin = marks.heights[3]!;
  const unit = (ROOM * distance(bust.eyes, chin)) / CHIN;
  const head = withoutClothes(photo, face);
  return {
    head,
    front: faceOf(bust),
    skin: skinOf(cheeksOn(head, marks, bust.unit)),
    chin,
    unit,
    lean: bust.lean,
    jaw: distance(...marks.jaws) / unit,
    fine: bust.unit / bust.near.size,
    isForPapers: true,
  };
}

/** Covers a face: it is seen before any collar. */
function faceOf({ picture: { width, height }, near, unit }: Bust): Canvas {
  const pen = blank(width, height);
  pen.filter = `blur(${0.02 * unit}px)`;
  pen.drawImage(maskOf(faceIn(near.marks, pen.canvas, 1), width), 0, 0);
  return pen.canvas;
}

/** What covers someone from near; nothing where no body is seen. */
const coversFrom = once((photo, face: Face) => {
  const { near, picture } = bustOn(photo, face);
  const body = findBody(near.canvas, near.face);
  return body && coversOn(near.canvas, picture, body, near.face);
});

/** A head with its neck and its hair. */
function withoutClothes(photo: Picture, face: Face): Canvas {
  const { picture, near, unit } = bustOn(photo, face);
  const covers = coversFrom(photo, face);
  if (!covers) return picture;
  const { width, clothes, hair } = covers;
  const { jaws, heights } = near.marks;
  const part = width / picture.width;
  const [left, right] = jaws.map(([x]) => part * x) as [number, number];
  const low = part * heights[3]![1];
  // A dark jacket may look like hair, but it lies apart from it.
  const own = largeParts(
    Uint8Array.from(hair, (share) => (share > 0.25 ? 255 : 0)),
    width,
    0.5,
    0.05,
  );
  const gone = clothes.map((share, dot) => {
    const [x, y] = [dot % width, Math.floor(dot / width)];
    const aside = Math.max(left - x, x - right) / (part * unit);
    const below = (y - low) / (part * unit);
    // Bare shoulders are covered as well.
    const isShoulder = smooth(0, 0.15, aside) * smooth(0, 0.2, below);
    return 255 * Math.max(smooth(0.3, 0.7, share), own[dot] ? 0 : isShoulder);
  });
  const pen = copyOf(picture).getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.drawImage(maskOf(gone, width), 0, 0, picture.width, picture.height);
  return letFall(pen.canvas, maskOf(own, width), heights[3]![1], unit);
}

/** Hair that reaches below a chin goes on from there, behind the neck and the shoulders. */
function letFall(head: Canvas, hair: Canvas, chin: number, unit: number): Canvas {
  const { width, height } = head;
  const low = blank(width, height);
  low.drawImage(hair, 0, 0, width, height);
  low.globalCompositeOperation = "source-in";
  low.drawImage(head, 0, 0);
  low.clearRect(0, 0, width, chin - 0.2 * unit);
  const { left, right } = frameOf(alphaOf(low), width, 200);
  const pen = copyOf(head).getContext("2d");
  if (left >= right) return pen.canvas;
  pen.beginPath();
  pen.rect(left + 0.1 * unit, chin - 0.5 * unit, right - left - 0.2 * unit, 2 * unit);
  pen.clip();
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(extended(low.canvas, [0.45, 0.2, 0.08], unit).canvas, 0, 0);
  return pen.canvas;
}

/** Whether someone wears light cloth in the middle of their chest, and dark cloth on both sides of it. */
export function wearsSuit(photo: Picture, face: Face): boolean {
  const { picture, near, unit } = bustOn(photo, face);
  const covers = coversFrom(photo, face);
  if (!covers) return false;
  const part = covers.width / picture.width;
  const [x, y] = near.marks.heights[3]!;
  const lightAt = (aside: number, below: number) => {
    const place: Dot = [x + aside * unit, y + below * unit];
    const dot = Math.floor(place[1] * part) * covers.width + Math.floor(place[0] * part);
    if (!(covers.clothes[dot]! > 0.5)) return Number.NaN;
    const [red, green, blue] = meanOf(picture, place[0], place[1], 0.1 * unit, 0.1 * unit);
    return (red + green + blue) / 3;
  };
  const rows = [1.6, 1.9, 2.2];
  const middle = middleOf(
    rows
      .flatMap((row) => [-0.3, 0, 0.3].map((aside) => lightAt(aside, row)))
      .filter(Number.isFinite),
  );
  const sides = [-1.6, 1.6].map((aside) => middleOf(rows.map((row) => lightAt(aside, row))));
  return middle > 0.1 && sides.every((light) => light < 0.25 * middle);
}
