import type { Canvas } from "@napi-rs/canvas";
import { distance, findBody } from "../photos/joints";
import type { Marks } from "../photos/marks";
import { alphaOf, extended, maskOf, without } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { range } from "../renderer/curves";
import { blank, type Dot, fall, oval, type Pen } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { chinOf, type Head, placeOn, sidesOf } from "./head";
import type { Scene } from "./scene";

/** All that is below the jaw, softly. */
export function neckOf(scene: Scene): Canvas {
  const { width, height, head, cut, sides } = scene;
  const { at, unit, lean, marks } = head;
  const pen = blank(width, height);
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${0.05 * unit}px)`;
  const [x, y] = at(0, -0.3);
  if (!marks) oval(pen, x, y, 1.12 * unit, (chinOf(head)[1] + 0.36) * unit, lean);
  hangHair(pen, scene);
  if (marks) cutNeck(pen, marks, unit);
  pen.filter = "none";
  pen.globalCompositeOperation = "source-over";
  pen.drawImage(sides(), 0, 0);
  pen.drawImage(crumbsOf(without(cut(), pen.canvas), 0.13 * unit, marks ? 215 : 140), 0, 0);
  return pen.canvas;
}

/** Covers all but what is thick and broadly joined: no fingers, collars or shreds. Ears of pets end in thin tips. */
function crumbsOf(head: Canvas, thick: number, least: number): Canvas {
  const { width, height } = head;
  const pen = blank(width, height);
  pen.filter = `blur(${thick}px)`;
  pen.drawImage(head, 0, 0);
  const core = alphaOf(pen).map((cover) => (cover > least ? 255 : 0));
  const whole = maskOf(largeParts(core, width, 0.2, 0), width);
  pen.filter = "none";
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "destination-out";
  pen.drawImage(extended(whole, [1], thick).canvas, 0, 0);
  return pen.canvas;
}

/** A face ends at its jaw, whatever hangs beside it. */
function cutNeck(pen: Pen, { jawline, sides: [left, right] }: Marks, unit: number) {
  const { width, height } = pen.canvas;
  const trace = (edge: readonly Dot[], end: number) => {
    pen.beginPath();
    pen.moveTo(edge[0]![0], end);
    for (const [x, y] of edge) pen.lineTo(x, y + 0.03 * unit);
    pen.lineTo(edge.at(-1)![0], end);
    pen.fill();
  };
  pen.fillStyle = "#000";
  pen.filter = `blur(${0.018 * unit}px)`;
  trace([left, ...jawline, right], Math.min(left[1], right[1]) - 0.5 * unit);
  pen.globalCompositeOperation = "source-over";
  trace(jawline, height + width);
}

/** Whether someone has a hand in their hair. */
function isTouched(photo: Canvas, { at, unit, marks }: Head): boolean {
  const body = marks && findBody(photo, { eyes: at(0, -1), mouth: at(0, 0) });
  return !!body?.wrists.some(
    ([x, y, sure]) => sure > 0.5 && y < at(0, 0.8)[1] && distance([x, y], at(0, -1)) < 4 * unit,
  );
}

/** Hair reaches so far and ends in strands, sooner at the sides. Hands lie outside of the round of a head. */
function hangHair(pen: Pen, { photo, cut, head }: Scene) {
  const { unit, lean, at } = head;
  const hasHands = isTouched(photo, head);
  const [left, right] = sidesOf(head);
  const isHair = hairOn(cut(), head);
  // Of the ear on the near side of a turned head more is seen.
  const ear = 0.36 + 0.3 * Math.abs(left + right);
  const lobes = head.marks?.sides.map((side) => placeOn(head, side)[1] + ear) ?? [0, 0];
  // The back of a turned head is seen beside its face.
  const middle = 0.8 * (left + right);
  const random = createRandom(4);
  const wide = 1.85,
    strand = 0.055;
  const hair = blank(photo.width, photo.height);
  hair.translate(...at(0, 0));
  hair.rotate(lean);
  for (let aside = middle - wide; aside < middle + wide; aside += strand) {
    const far = (aside - middle) / wide;
    // Hair that hangs is seen beside the ears as well.
    const beside = far < 0 ? Math.min(aside, left - 0.25) : Math.max(aside, right + 0.25);
    const lobe = lobes[far < 0 ? 0 : 1]!;
    let low = aside === beside ? -1 : lobe;
    const inner = beside - 0.2 * Math.sign(far);
    while (low < 0.7 && isHair(at(beside, low)) && (low < lobe || isHair(at(inner, low))))
      low += 0.05;
    const end = Math.min(low, 0.1 + 0.3 * random.next() - 2.6 * Math.abs(far) ** 6) * unit;
    hair.fillStyle = fall(hair, end - (low > 0 ? 0.3 : 0.1) * unit, end, "#000", "#0000");
    const top = hasHands ? -(0.9 + 2 * Math.sqrt(1 - far ** 2)) * unit : -9 * unit;
    hair.fillRect(aside * unit, top, 2.5 * strand * unit, end - top);
  }
  pen.filter = `blur(${0.02 * unit}px)`;
  pen.drawImage(hair.canvas, 0, 0);
}

/** Tells by its colour what goes on from the hair above and beside a face. */
function hairOn(cut: Canvas, head: Head): (place: Dot) => boolean {
  const { at, marks } = head;
  const { width, data } = pixelsOf(cut);
  const dotAt = ([x, y]: Dot) => data[Math.round(y) * width + Math.round(x)] ?? 0;
  const isSeen = (dot: number) => dot >>> 24 > 128;
  const [left, right] = sidesOf(head);
  const usual = range(9)
    .flatMap((step) => [at(0.3 * (step - 4), -2.4), at(0.3 * (step - 4), -2.1)])
    .concat([-1.6, -1.3].flatMap((below) => [at(left - 0.1, below), at(right + 0.1, below)]))
    .map(dotAt)
    .filter(isSeen);
  return (place) => {
    const dot = dotAt(place);
    return isSeen(dot) && (!marks || usual.some((one) => differ(one, dot) < 60));
  };
}
