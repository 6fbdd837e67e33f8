import type { Canvas } from "@napi-rs/canvas";
import { dots, range } from "../renderer/curves";
import { blank, copyOf, cropped, type Dot, type Pen, straight } from "../renderer/paint";
import { alphaOf, frameOf } from "./mask";

/**
 * Hair that hangs so far below a chin is long. So far down it is shown as on the photo, and goes on from there behind
 * the shoulders, where no photo shows it.
 */
const LONG = 0.35,
  SEEN = 1;

/** A head on a picture: where its chin is, and how far its eyes are from its mouth. */
interface Shown {
  head: Canvas;
  chin: Dot;
  size: number;
}

/** Draws hair behind the neck and the clothes. */
export function hangHair(figure: Canvas, { head, chin: [x, y], size }: Shown) {
  const { width, height } = head;
  const hair = copyOf(head).getContext("2d");
  // Beside a jaw it is hardly wider than beside the eyes: farther out there are shoulders.
  const [eyes, mouth, end] = [y - 1.9 * size, y - 0.9 * size, y + SEEN * size].map(Math.round) as [
    number,
    number,
    number,
  ];
  const { left, right } = frameOf(coversIn(head, eyes, mouth), width, 128);
  const room = 0.3 * size;
  hair.globalCompositeOperation = "destination-in";
  hair.filter = `blur(${0.03 * size}px)`;
  straight(
    hair,
    "#000",
  )`${-width} ${-height}, ${2 * width} ${-height}, ${2 * width} ${mouth}, ${right} ${mouth}, ${right + room} ${end}, ${left - room} ${end}, ${left} ${mouth}, ${-width} ${mouth}`;
  hair.filter = "none";
  hair.globalCompositeOperation = "destination-over";
  const row = Math.round(y + LONG * size);
  const isLong = [...coversIn(hair.canvas, row, row + 1)].map((cover) => cover > 128);
  const [onLeft, onRight] = [isLong.slice(0, x), isLong.slice(x)].map((part) =>
    part.includes(true),
  );
  if (onLeft !== onRight) addOtherSide(hair, [(left + right) / 2, eyes], onLeft ? 1 : -1);
  if (onLeft || onRight) letFall(hair, [x, y], row, size);
  const pen = figure.getContext("2d");
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(hair.canvas, 0, 0);
  pen.globalCompositeOperation = "source-over";
}

const coversIn = (picture: Canvas, top: number, foot: number) =>
  alphaOf(cropped(picture, { left: 0, right: picture.width, top, foot }).getContext("2d"));

/** Where long hair is hidden on one side by others or a shoulder, it is as on the other side. */
function addOtherSide(hair: Pen, [middle, eyes]: Dot, side: number) {
  const { width, height } = hair.canvas;
  const other = copyOf(hair.canvas);
  hair.save();
  hair.beginPath();
  hair.rect(middle, eyes, side * width, height);
  hair.clip();
  hair.translate(2 * middle, 0);
  hair.scale(-1, 1);
  hair.drawImage(other, 0, 0);
  hair.restore();
}

/** Long hair goes on below a row, and towards the neck, where it lies in the shade. */
function letFall(hair: Pen, [x, y]: Dot, row: number, size: number) {
  const { width } = hair.canvas;
  const seen = copyOf(hair.canvas);
  const long = blank(width, 2 * size);
  long.scale(1, -4);
  long.drawImage(seen, 0, -row);
  long.resetTransform();
  long.globalCompositeOperation = "destination-in";
  long.drawImage(seen, 0, row, width, 1, 0, 0, width, 2 * size);
  hair.drawImage(long.canvas, 0, row);
  const cover = coversIn(seen, row, row + 1);
  const shown = copyOf(hair.canvas);
  hair.filter = "brightness(0.6)";
  for (const side of [-1, 1]) {
    const aside = range(1.4 * size).find((far) => cover[Math.round(x + side * far)]! > 128) ?? 0;
    hair.save();
    hair.beginPath();
    hair.rect(x, y - 0.8 * size, side * (aside + 0.1 * size), 3 * size);
    hair.clip();
    // What is missing is as the hair farther out, or above that.
    for (const [far, low] of dots`0.3 0, 0.6 0, 0.4 0.6, 0.4 1.1`)
      hair.drawImage(shown, -side * far * size, low * size);
    hair.restore();
  }
}
