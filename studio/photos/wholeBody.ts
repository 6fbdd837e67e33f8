import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { flood } from "./flood";
import type { Body } from "./joints";
import { frameOf, isAtEdge, maskOf, sharesOf } from "./mask";
import { meansOf } from "./means";
import { partsWhere } from "./parts";
import { strangeIn } from "./strange";

/**
 * Covers what a look lacks of someone's body: what lies well inside of that is theirs, however it is dressed.
 * Where nothing is lost, the look keeps its fine edge.
 */
export function lostOf(look: Canvas, body: Canvas, small: Canvas): Canvas {
  const { width, height } = small;
  const reach = Math.round(Math.max(width, height) / 50);
  const seen = sharesOf(look, small),
    own = sharesOf(body, small);
  const inner = meansOf(own, width, height, reach);
  const { names, sizes } = partsWhere(
    seen,
    width,
    (share, dot) => share < 0.5 && inner[dot]! > 0.9,
  );
  const weights = sizes.map(() => 0);
  for (const [dot, name] of names.entries()) weights[name]! += 0.1 + seen[dot]!;
  // What a look hardly sees at all is a gap if it is small, such as between an arm and hair, or looks like ground.
  const least = 0.0055 * own.reduce((sum, share) => sum + share, 0);
  const strange = strangeIn(small, names, sizes, (dot) => seen[dot]! < 0.1 && own[dot]! < 0.1);
  const isPart = weights.map(
    (weight, name) => weight > least && (strange[name]! > 0.5 || weight > 0.35 * sizes[name]!),
  );
  const isLost = new Float32Array(names.map((name) => (name && isPart[name] ? 1 : 0)));
  // Patterned clothes are known in patches.
  const even = meansOf(own, width, height, reach / 2);
  const beside = meansOf(isLost, width, height, 6 * reach);
  return maskOf(
    even.map((share, dot) => (beside[dot]! > 0 ? 255 * smooth(0.4, 0.7, share) : 0)),
    width,
  );
}

/** Covers an arm or a leg that a look lacks as a whole: what is long, thin and has somebody's colours. */
export function limbOf(small: Canvas, own: Float32Array, seen: Float32Array): Canvas {
  const { width, height } = small;
  const { names, sizes } = partsWhere(own, width, (share, dot) => share > 0.6 && seen[dot]! < 0.3);
  const size = Math.max(...sizes);
  const name = sizes.indexOf(size);
  const limb = new Float32Array(names.map((one) => (one === name && name > 0 ? 1 : 0)));
  const { left, right, top, foot } = frameOf(limb, width, 0.5);
  const isLimb =
    size > 0.015 * own.filter((share) => share > 0.8).length &&
    (right - left) ** 2 + (foot - top) ** 2 > 5 * size &&
    strangeIn(small, names, sizes, (dot) => seen[dot]! > 0.9)[name]! < 0.5;
  const near = meansOf(limb, width, height, Math.round(width / 100));
  return maskOf(
    own.map((share, dot) => (isLimb && near[dot]! > 0 ? 255 * smooth(0.4, 0.7, share) : 0)),
    width,
  );
}

/**
 * Covers the ground that is seen between an arm and someone's hair: no look at a body finds it there, all around it is
 * theirs, and it has the colours of the ground beside them.
 */
export function gapsIn(small: Canvas, own: Float32Array, seen: Float32Array): Canvas {
  const { width, height } = small;
  const { names, sizes } = partsWhere(own, width, (share, dot) => share < 0.3 && seen[dot]! > 0.3);
  const strange = strangeIn(small, names, sizes, (dot) => seen[dot]! < 0.1);
  const isGap = sizes.map(
    (size, name) => name > 0 && size > 0.0004 * own.length && strange[name]! < 0.3,
  );
  for (const [dot, name] of names.entries())
    if (isAtEdge(dot, small) || [1, -1, width, -width].some((step) => seen[dot + step]! < 0.3))
      isGap[name] = false;
  const gaps = new Float32Array(names.map((name) => (isGap[name] ? 1 : 0)));
  // A look at a body isn't sure beside its edges: the gap is as large as its colour.
  const near = meansOf(gaps, width, height, Math.round(width / 12));
  const { data } = pixelsOf(small);
  const inner = [...gaps.keys()].filter((dot) => gaps[dot]);
  const whole = flood(
    small,
    inner,
    (to, from) => near[to]! > 0 && own[to]! < 0.95 && differ(data[to]!, data[from]!) < 14,
  );
  return maskOf(meansOf(new Float32Array(whole), width, height, 1), width);
}

/** Covers the hips of someone cut off there: of dark trousers before a dark sofa nothing else is seen. */
export function hipsOf({ width, height }: Picture, { hips, metre }: Body): Canvas {
  const pen = blank(width, height);
  const half = 0.075 * metre;
  if (hips.some(([, y, seen]) => y < height - half || seen < 0.9)) return pen.canvas;
  pen.lineCap = "round";
  pen.lineWidth = 2 * half;
  pen.beginPath();
  for (const [x, y] of hips) pen.lineTo(x, y);
  pen.stroke();
  return pen.canvas;
}

/** One cover with another added. */
export function joined(cover: Canvas, other: Canvas): Canvas {
  const both = copyOf(cover);
  both.getContext("2d").drawImage(other, 0, 0, both.width, both.height);
  return both;
}
