import type { Canvas } from "@napi-rs/canvas";
import { cut } from "../dancing/apart";
import { type Head, sidesOf } from "../dancing/head";
import type { Scene } from "../dancing/scene";
import { Impossible } from "../refusal";
import type { Colour } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf } from "../renderer/paint";
import { luma, partsOf, pixelsOf } from "../renderer/pixels";
import { onFace } from "../talking/place";
import type { Marks } from "./marks";
import { alphaOf, extended, maskOf, sharesOf } from "./mask";
import { withOpenCv } from "./openCv";
import { partsOf as piecesOf } from "./parts";
import { inside, outside, ratherInside, ratherOutside, sortDots } from "./sorting";

/** On ground as dark as this, from 0 to 255, no hair of the same colour is seen. */
const DARK = 45;

/** Above this all that is beside a face is hair, in parts of the way from the mouth to the eyes. */
const temples = -0.9;

/** Hair is told apart on a small copy of the photo, this wide or high. */
const SMALL = 420;

/**
 * A head with the hair that hangs below its jaw, as far as its colour tells it from clothes and skin; `below` covers
 * what is no part of a head with short hair.
 */
export function hairOn(scene: Scene, below: Canvas): Canvas {
  const { photo, head } = scene;
  const { marks, unit } = head;
  if (!marks) return cut(scene.cut(), below, false);
  const small = copyOf(photo, SMALL);
  const { whole: hanging, isAlike } = hangingHair(scene, marks, small);
  const kept = sharesOf(below, small).map((share, dot) =>
    Math.max(255 * (1 - share), hanging[dot]!),
  );
  // Between a cheek and the hair beside it nothing shines through.
  const reach = (0.3 * unit * small.width) / photo.width;
  const gaps = closed(Uint8Array.from(kept), small.width, reach);
  const whole = hanging.map((share, dot) => Math.max(share, gaps[dot]! - kept[dot]!));
  const pen = blank(photo.width, photo.height);
  pen.fillRect(0, 0, photo.width, photo.height);
  pen.globalCompositeOperation = "destination-out";
  pen.drawImage(below, 0, 0);
  pen.globalCompositeOperation = "source-over";
  pen.filter = `blur(${0.035 * unit}px)`;
  pen.drawImage(maskOf(whole, small.width), 0, 0, photo.width, photo.height);
  const shown = cut(clean(isAlike ? evened(scene, marks) : scene.cut(), unit), pen.canvas, true);
  return isAlike ? withBothEars(shown, head) : shown;
}

/** The far ear is lost before a ground as dark as the hair: it is like the near one, behind the face. */
function withBothEars(shown: Canvas, head: Head): Canvas {
  const { at, lean, unit } = head;
  const [left, right] = sidesOf(head);
  const [near, far] = -left > right ? [left, right] : [right, left];
  const side = Math.sign(far);
  const pen = copyOf(shown).getContext("2d");
  const [x, y] = at(0, 0);
  pen.translate(x, y);
  pen.rotate(lean);
  pen.beginPath();
  pen.rect((far - 0.2 * side) * unit, -1.2 * unit, side * unit, 1.4 * unit);
  pen.clip();
  pen.globalCompositeOperation = "destination-over";
  pen.translate(far * unit, 0);
  pen.scale(-1, 1);
  pen.translate(-near * unit, 0);
  pen.rotate(-lean);
  pen.drawImage(shown, -x, -y);
  return pen.canvas;
}

/**
 * Somebody whose head reaches as far on one side as on the other. Before a ground as dark as their hair nobody sees
 * where it ends, nor that some of the ground came along.
 */
function evened({ photo, head, cut: cutOut }: Scene, marks: Marks): Canvas {
  const figure = cut(cutOut(), groundBeside(cutOut(), head, marks), false);
  const { unit, lean } = head;
  const pen = blank(photo.width, photo.height);
  pen.drawImage(figure, 0, 0);
  const [x, y] = head.at(0, 0);
  pen.translate(x, y);
  pen.rotate(lean);
  pen.beginPath();
  for (const [aside, below] of [
    [-1, temples],
    [1, temples],
    [2.5, temples - 3],
    [-2.5, temples - 3],
  ] as const)
    pen.lineTo(aside * unit, below * unit);
  pen.clip();
  pen.scale(-1, 1);
  pen.rotate(-lean);
  pen.drawImage(figure, -x, -y);
  return cut(photo, pen.canvas, true);
}

/** Covers what is dark beside a face where the other side shows an ear or nothing: there is no hair but ground. */
function groundBeside(figure: Canvas, { at, lean, unit }: Head, marks: Marks): Canvas {
  const small = copyOf(figure, SMALL);
  const { width, data } = pixelsOf(small);
  const part = width / figure.width;
  const face = faceIn(marks, small, part);
  const [x, y] = at(0, 0);
  const middle = { x, y, unit, cos: Math.cos(lean), sin: Math.sin(lean) };
  const isDark = (most: number, dot = 0) => dot >>> 24 > 128 && luma(dot) < most;
  const ground = face.map((isFace, dot) => {
    if (isFace || !isDark(DARK, data[dot])) return 0;
    const [aside, below] = onFace(middle, [(dot % width) / part, Math.floor(dot / width) / part]);
    const [across, down] = at(-aside, below);
    const opposite = data[Math.round(down * part) * width + Math.round(across * part)];
    // Hair may shine on one side. Above the ears it gets wider.
    const isLow = below > temples - 2 * (Math.abs(aside) - 1);
    return isLow && !isDark(2 * DARK, opposite) ? 255 : 0;
  });
  const pen = blank(figure.width, figure.height);
  pen.filter = `blur(${0.02 * unit}px)`;
  pen.drawImage(maskOf(ground, width), 0, 0, figure.width, figure.height);
  return pen.canvas;
}

/** Says no to long hair that nobody can see. */
export function demandSeenHair(scene: Scene, marks: Marks) {
  const { isAlike, isLong } = hangingHair(scene, marks, copyOf(scene.photo, SMALL));
  if (isLong && isAlike)
    throw new Impossible("头发和背景的颜色分不清，请换一张背景浅一点、头发完整的照片");
}

/** Covers all hair, and tells whether the ground is as dark and looks alike. */
function hangingHair(scene: Scene, marks: Marks, small: Canvas) {
  const { guess, low, beside } = guessHair(scene, marks, small);
  const colours = pixelsOf(small).data;
  const isLikely = usualIn(colours, guess);
  const isHair = sortDots(small, guess);
  const found = isHair.map((share, dot) => (share && isLikely(dot) ? 255 : 0));
  // Hands and collars of the same colour lie apart from it.
  const { names } = piecesOf(found, small.width);
  const own = new Set(names.filter((_, dot) => found[dot] && guess[dot] === inside));
  const whole = Array.from(found, (share, dot) => (own.has(names[dot]!) ? share : 0));
  return {
    whole,
    isLong: low.filter((dot) => whole[dot]).length > 0.005 * whole.length,
    isAlike:
      beside.filter((dot) => luma(colours[dot]!) < DARK && isLikely(dot)).length >
      0.4 * beside.length,
  };
}

/** What is hair by its place, with the dots below the jaw and those of the ground beside the head. */
function guessHair({ photo, head, cut: cutOut }: Scene, marks: Marks, small: Canvas) {
  const { width } = small;
  const part = width / photo.width;
  const [cos, sin] = [Math.cos(head.lean), Math.sin(head.lean)];
  const [mouthX, mouthY] = head.at(0, 0);
  const [left, right] = sidesOf(head);
  const face = faceIn(marks, small, part);
  const low: number[] = [],
    beside: number[] = [];
  const found = sharesOf(cutOut(), small).map((share, dot) => {
    const across = ((dot % width) / part - mouthX) / head.unit,
      down = (Math.floor(dot / width) / part - mouthY) / head.unit;
    const x = across * cos + down * sin,
      y = down * cos - across * sin;
    if (share < 0.5) {
      if (y > -2.8 && y < 0.5 && Math.abs(x) < 2.4) beside.push(dot);
      return outside;
    }
    if (y > 1.2) low.push(dot);
    // Above its brows all is hair as well.
    if (y < temples && (x < left - 0.1 || x > right + 0.1 || y < -2.3)) return inside;
    if (face[dot] || (y > 0.8 && Math.abs(x) < 0.3)) return outside;
    return y < 0.6 ? ratherInside : ratherOutside;
  });
  return { guess: new Uint8Array(found), low, beside };
}

/** The same cover without gaps that are narrower than so. */
const closed = (cover: Uint8Array, width: number, wide: number) =>
  withOpenCv((cv, keep) => {
    const mask = keep(new cv.Mat(cover.length / width, width, cv.CV_8U));
    mask.data.set(cover);
    const side = 2 * Math.round(wide / 2) + 1;
    const around = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(side, side)));
    cv.morphologyEx(mask, mask, cv.MORPH_CLOSE, around);
    return mask.data.slice();
  });

/** Covers a face from its hairline to its jaw. */
export function faceIn(
  { sides, jawline, heights }: Marks,
  { width, height }: Canvas,
  part: number,
) {
  const pen = blank(width, height);
  for (const [x, y] of [sides[0], ...jawline, sides[1], heights[0]!])
    pen.lineTo(x * part, y * part);
  pen.fill();
  return alphaOf(pen);
}

/** Tells which dots have a colour that is usual where the guess is sure, be it in the light or in the shade. */
function usualIn(dots: Uint32Array, guess: Uint8Array): (dot: number) => boolean {
  const codeOf = (colour: readonly number[]) =>
    colour.reduce((code, part) => 18 * code + 1 + Math.round(part / 16), 0);
  const counts = new Map<number, [count: number, colour: Colour]>();
  const sure = [...guess.keys()].filter((dot) => guess[dot] === inside);
  for (const dot of sure) {
    const colour = partsOf(dots[dot]!);
    const code = codeOf(colour);
    counts.set(code, [(counts.get(code)?.[0] ?? 0) + 1, colour]);
  }
  const usual = new Set<number>();
  for (const [count, colour] of counts.values())
    if (count > 0.015 * sure.length)
      for (const shade of [1.3, 1.15, 1, 0.8, 0.6, 0.4, 0.2])
        for (const near of range(27)) {
          const by = [near % 3, Math.floor(near / 3) % 3, Math.floor(near / 9)];
          usual.add(codeOf(colour.map((part, at) => part * shade + 16 * (by[at]! - 1))));
        }
  return (dot) => usual.has(codeOf(partsOf(dots[dot]!)));
}

/** Nothing of the ground behind them shines through somebody: edges take on the colours beside them. */
function clean(figure: Canvas, unit: number): Canvas {
  const { width, height } = figure;
  const near = blank(width, height);
  near.filter = `blur(${0.03 * unit}px)`;
  near.drawImage(figure, 0, 0);
  let inner = figure;
  for (const _ of range(5)) inner = cut(inner, near.canvas, true);
  const pen = extended(inner, [0.16, 0.08, 0.04], unit);
  const seen = alphaOf(figure.getContext("2d"));
  const { names, sizes } = piecesOf(
    seen.map((share) => (share < 200 ? 255 : 0)),
    width,
  );
  // Small holes between strands are closed.
  const cover = seen.map((share, dot) => {
    const size = sizes[names[dot]!]!;
    return size > 0 && size < (0.4 * unit) ** 2 ? 255 : 255 * smooth(80, 200, share);
  });
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(maskOf(cover, width), 0, 0);
  pen.globalCompositeOperation = "source-atop";
  pen.drawImage(inner, 0, 0);
  return pen.canvas;
}
