import type { Canvas } from "@napi-rs/canvas";
import { blank, copyOf, cropped, type Dot, type Picture } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import { foregroundOn } from "./foreground";
import { frameOf, maskOf, sharesOf } from "./mask";
import { meansOf } from "./means";
import { partsOf as gapsOf } from "./parts";
import { peopleOn } from "./people";
import { oddsOf, settle, shareOf } from "./settle";

/** The longer side at which colours are compared. */
export const rough = 600;

/**
 * Covers the subject of a photo on a copy of it; nothing if it shows a mere place, or if too much stays unsure.
 * To look from near, too, takes twice as long.
 */
export function coverOn(photo: Picture, copy: Canvas, isExact: boolean): Canvas | undefined {
  const small = copyOf(copy, rough);
  const { someone, strangers } = peopleOn(photo);
  const own = someone && sharesOf(someone, small);
  const far = foregroundOn(photo);
  const first = sharesOf(far, small);
  if (!own && doubtOf(first) > (sizeOf(first) > 0.1 ? 2 : 0.8)) return undefined;
  const near = isExact ? seenFromNear(copy, first, small) : far;
  const again = sharesOf(near, small);
  const [edges, front] = doubtOf(again) < doubtOf(first) ? [near, again] : [far, first];
  const pen = blank(copy.width, copy.height);
  const draw = (cover: Canvas) => pen.drawImage(cover, 0, 0, copy.width, copy.height);
  draw(edges);
  const isFull = !own && sizeOf(first) > 0.5;
  const { wrong, right } = mend(small, front, own, strayOn(front, small, own, strangers), isFull);
  pen.globalCompositeOperation = "destination-out";
  draw(wrong);
  pen.globalCompositeOperation = "lighter";
  draw(right);
  return pen.canvas;
}

/** How much is half covered, for each dot that surely is; endless if next to nothing or everything is covered. */
function doubtOf(shares: Float32Array): number {
  const size = sizeOf(shares);
  const unsure = shares.filter((share) => share > 0.1 && share <= 0.9).length / shares.length;
  return size < 0.004 || size > 0.95 ? Number.POSITIVE_INFINITY : unsure / size;
}

/** How much of a photo is surely covered. */
const sizeOf = (shares: Float32Array) =>
  shares.filter((share) => share > 0.9).length / shares.length;

/** Looks again with room around the subject: small ones get sharper, and those that the photo cuts off whole. */
function seenFromNear(copy: Canvas, first: Float32Array, small: Canvas): Canvas {
  const frame = frameOf(first, small.width, 0.2);
  if (frame.right === 0) return copy;
  const scale = copy.width / small.width;
  const room = 0.12 * scale * Math.max(frame.right - frame.left, frame.foot - frame.top);
  // What fades close to an edge of the photo goes on to it.
  const reach = (from: number, to: number, size: number) => [
    (from < 0.15 * size ? 0 : from * scale) - room,
    (to > 0.85 * size ? size : to) * scale + room,
  ];
  const [left = 0, right = 0] = reach(frame.left, frame.right, small.width),
    [top = 0, foot = 0] = reach(frame.top, frame.foot, small.height);
  const pen = blank(copy.width, copy.height);
  const seen = foregroundOn(cropped(copy, { left, top, right, foot }));
  pen.drawImage(seen, left, top, right - left, foot - top);
  // With room around it a photo itself may be taken for a thing.
  const all = sharesOf(pen.canvas, small).reduce((sum, share) => sum + share, 0) * scale ** 2;
  const wide = Math.min(right, copy.width) - Math.max(left, 0),
    high = Math.min(foot, copy.height) - Math.max(top, 0);
  return all > 0.95 * wide * high ? copy : pen.canvas;
}

/** Where the network errs over an area, by the colours and someone's own body, and what belongs there. */
function mend(
  small: Canvas,
  front: Float32Array,
  own: Float32Array | undefined,
  isWeak: (dot: number) => boolean,
  isFull: boolean,
) {
  const { width, height } = small;
  // What the network sees faintly over an area is rather there than not.
  const guess = front.map((share, dot) =>
    shareOf(oddsOf(share) + 1 + (own ? oddsOf(own[dot]!, 0.05) : 0)),
  );
  // Beside what fills a photo too little ground is left to know its colours: only haze is mended.
  const least = isFull ? 0.1 : 0.25;
  const whole = filled(
    small,
    (isFull ? front : settle(small, guess)).map((share) => (share > 0.5 ? 1 : 0)),
  );
  // Dark cloth that the network didn't see is no stray part.
  const isStray = (dot: number) => isWeak(dot) && (front[dot]! > 0.3 || !whole[dot]);
  const reach = Math.round(Math.max(width, height) / 60);
  const near = (values: Float32Array) => meansOf(values, width, height, reach);
  const apart = near(whole.map((share, dot) => share - front[dot]!)),
    inside = near(whole.map((share, dot) => share * (own ?? front)[dot]!)),
    sure = near(guess.map((share) => (share > 0.9 || share < 0.1 ? 1 : 0)));
  const wrong = apart.map((by, dot) => {
    if (isStray(dot)) return 255;
    // Colours alone don't outvote what is sure.
    if (by < 0 && sure[dot]! > 0.8) return 0;
    // Arms and clothes are never half there; edges and hair may be.
    const half = smooth(0.05, 0.15, by) * smooth(0.6, 0.75, inside[dot]!) * whole[dot]!;
    return 255 * Math.max(half, smooth(least, 1.7 * least, Math.abs(by)));
  });
  const right = wrong.map((much, dot) => (isStray(dot) ? 0 : much * whole[dot]!));
  return { wrong: maskOf(wrong, width), right: maskOf(right, width) };
}

/** Fills gaps within a subject, also those at an edge of the photo, unless the ground has their colours. */
function filled(small: Canvas, whole: Float32Array): Float32Array {
  const { data, width } = pixelsOf(small);
  const { names, sizes } = gapsOf(
    Uint8Array.from(whole, (share) => (share ? 0 : 255)),
    width,
  );
  const isGround = sizes.map((size) => size > 0.015 * whole.length);
  if (!isGround.includes(true)) return whole;
  const tint = (dot: number) =>
    partsOf(data[dot]!).reduce((sum, part) => 10 * sum + Math.floor(part / 26), 0);
  const usual = new Uint32Array(1000);
  for (const [dot, name] of names.entries()) if (isGround[name]) usual[tint(dot)]!++;
  const strange = sizes.map(() => 0);
  for (const [dot, name] of names.entries())
    if (usual[tint(dot)]! < 0.001 * whole.length) strange[name]!++;
  return whole.map((share, dot) => {
    const name = names[dot]!;
    return name > 0 && !isGround[name] && strange[name]! > 0.7 * sizes[name]! ? 1 : share;
  });
}

/** Tells which dots belong to strangers, or to what is hardly seen, by itself or at a side beside someone. */
function strayOn(
  front: Float32Array,
  { width, height }: Canvas,
  own: Float32Array | undefined,
  strangers: readonly Dot[],
) {
  const isSeen = front.map((share) => (share > 0.05 ? 1 : 0));
  const { names, sizes } = gapsOf(
    Uint8Array.from(isSeen, (seen, dot) => (seen && !(own && own[dot]! > 0.3) ? 255 : 0)),
    width,
  );
  const sums = sizes.map(() => 0),
    isHeld = sizes.map(() => false),
    isBeside = sizes.map(() => false);
  for (const [dot, name] of names.entries()) {
    sums[name]! += front[dot]!;
    const x = dot % width;
    if (Math.min(x, width - 1 - x) < 0.03 * width) isBeside[name] = true;
    if ([1, -1, width, -width].some((step) => isSeen[dot + step] && !names[dot + step]))
      isHeld[name] = true;
  }
  const known = new Set(
    strangers.map(([x, y]) => names[Math.floor(y * height) * width + Math.floor(x * width)]!),
  );
  const least = own ? 0.8 : 0.6;
  const isStray = sizes.map((size, name) => {
    const isWeak = sums[name]! < least * size && (isBeside[name]! || !isHeld[name]);
    return name > 0 && (known.has(name) || isWeak);
  });
  return (dot: number) => isStray[names[dot]!]!;
}
