import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { blank, copyOf, type Dot, type Picture } from "../renderer/paint";
import { closeLook, mirrored } from "./closeLook";
import { expectForeground, foregroundOn } from "./foreground";
import { findBody } from "./joints";
import { isAtEdge, maskOf, sharesOf } from "./mask";
import { meansOf } from "./means";
import { once } from "./once";
import { partsOf as gapsOf, partsWhere } from "./parts";
import { peopleOn } from "./people";
import { oddsOf, settle, shareOf } from "./settle";
import { strangeIn } from "./strange";
import { thingOn } from "./things";
import { gapsIn, hipsOf, joined, limbOf, lostOf } from "./wholeBody";

/** The longer side at which colours are compared, and at which a subject is cut out. */
export const rough = 600,
  fine = 1600;

/**
 * Covers the subject of a photo on a copy of it; nothing if it shows a mere place, or if too much stays unsure.
 * To look from near, too, takes twice as long.
 */
export const coverOn = once((photo, isExact: boolean): Canvas | undefined => {
  const copy = copyOf(photo, isExact ? fine : rough);
  const small = copyOf(copy, rough);
  expectForeground(photo);
  const { someone, body, strangers } = peopleOn(photo);
  const own = someone && sharesOf(someone, small);
  const look = foregroundOn(photo);
  const glance = sharesOf(look, small);
  const isVague = doubtOf(glance) > 1;
  // Without a face, a body in a haze or where nothing is seen may be anything.
  const isReal = !isVague && body && isSeen(sharesOf(body, small), glance);
  const known = someone ?? (isReal ? body : undefined);
  const pet = known ? undefined : petOn(photo, copy, small, glance);
  // Each look loses other parts of a body.
  const lost = known && lostOf(look, known, small);
  const whole = (seen: Canvas) => {
    if (pet) return joined(seen, pet);
    if (!known || !lost) return seen;
    return joined(joined(seen, lost), seen === look ? lost : lostOf(seen, known, small));
  };
  const far = whole(look);
  const first = sharesOf(far, small);
  const isUnclear = (shares: Float32Array) =>
    !own && doubtOf(shares) > (sizeOf(shares) > 0.1 ? 2 : 0.8);
  // Where next to nothing is seen at first, no second look finds more.
  if (isUnclear(first) && first.reduce((sum, share) => sum + share, 0) < 0.05 * first.length)
    return undefined;
  const near = isExact || isUnclear(first) ? whole(closeLook(copy, first, small, isVague)) : far;
  const again = sharesOf(near, small);
  const [edges, seen] = doubtOf(again) < 1.5 * doubtOf(first) ? [near, again] : [far, first];
  // Whoever was clearly seen is rather there than not, where they are faint.
  const front = agreed(first, again).map((share) => shareOf(oddsOf(share) + (isVague ? 0 : 0.8)));
  if (isUnclear(seen) || (!own && isNew(seen, first))) return undefined;
  const pen = blank(copy.width, copy.height);
  const draw = (cover: Canvas) => pen.drawImage(cover, 0, 0, copy.width, copy.height);
  draw(edges);
  const isStray = strayOn(front, small, own, strangers);
  const isBeside = own ? besideOn(front, small, own) : () => false;
  const { wrong, right } = mend(small, seen, front, own, (dot) => isStray(dot) || isBeside(dot));
  pen.globalCompositeOperation = "destination-out";
  draw(wrong);
  pen.globalCompositeOperation = "lighter";
  draw(right);
  if (!own) return pen.canvas;
  draw(limbOf(small, own, sharesOf(pen.canvas, small)));
  const joints = findBody(photo);
  if (joints) draw(hipsOf(photo, joints));
  pen.globalCompositeOperation = "destination-out";
  draw(gapsIn(small, own, sharesOf(pen.canvas, small)));
  return pen.canvas;
});

/** Covers a cat or a dog from head to tail, where a near face hides from a look that there is more. */
function petOn(
  photo: Picture,
  copy: Canvas,
  small: Canvas,
  seen: Float32Array,
): Canvas | undefined {
  if (!/[猫狗]/.test(thingOn(photo)?.name ?? "")) return undefined;
  const pet = mirrored(copy, 1, -1);
  const whole = sharesOf(pet, small);
  const names = new Int32Array(
    whole.map((share, dot) => (share > 0.5 && seen[dot]! < 0.5 ? 1 : 0)),
  );
  const more = names.reduce((sum, name) => sum + name, 0);
  const [, other = 1] = strangeIn(small, names, [0, more], (dot) => seen[dot]! > 0.9);
  // Ground is less, of other colours, or hardly told from what lies beside it.
  const isBody = more > 0.2 * sizeOf(seen) * names.length && other < 0.4;
  return isBody && doubtOf(whole) < 0.25 ? pet : undefined;
}

/** What two looks know together. The surer one counts more, but what the first is sure of stays. */
function agreed(first: Float32Array, again: Float32Array): Float32Array {
  const trust = (shares: Float32Array) => 1 / (0.02 + doubtOf(shares)) + 1e-9;
  const most = trust(again) / (trust(first) + trust(again));
  return first.map((share, dot) => {
    const part = most * (1 - smooth(0.3, 0.7, share));
    return shareOf((1 - part) * oddsOf(share, 0.01) + part * oddsOf(again[dot]!, 0.01));
  });
}

/** Whether a look sees most of a body. */
const isSeen = (body: Float32Array, seen: Float32Array) =>
  body.reduce((sum, share, dot) => sum + share * (seen[dot]! - 0.5), 0) > 0;

/** Whether one look covers what another saw hardly anything of: then both merely guess. */
const isNew = (seen: Float32Array, first: Float32Array) =>
  seen.reduce((sum, share, dot) => sum + share * (first[dot]! - 0.3), 0) < 0;

/** How much is half covered, for each dot that surely is; endless if next to nothing or everything is covered. */
function doubtOf(shares: Float32Array): number {
  const size = sizeOf(shares);
  const unsure = shares.filter((share) => share > 0.1 && share <= 0.9).length / shares.length;
  return size < 0.004 || size > 0.95 ? Number.POSITIVE_INFINITY : unsure / size;
}

/** How much of a photo is surely covered. */
const sizeOf = (shares: Float32Array, least = 0.9) =>
  shares.filter((share) => share > least).length / shares.length;

/** Where a look errs over an area, and what belongs there: nobody is half there but at their edges. */
function mend(
  small: Canvas,
  seen: Float32Array,
  front: Float32Array,
  own: Float32Array | undefined,
  isStray: (dot: number) => boolean,
) {
  const { width, height } = small;
  const reach = Math.round(Math.max(width, height) / 60);
  const even = meansOf(front, width, height, Math.ceil(reach / 2));
  const belongs = even.map((share, dot) =>
    !isStray(dot) && oddsOf(share) + (own ? 0.3 * oddsOf(own[dot]!, 0.05) : 0) > 0 ? 1 : 0,
  );
  // Between an arm and a waist, a chair behind them is half seen as well.
  const trusted = seen.map((share, dot) =>
    own && own[dot]! < 0.5 && belongs[dot] ? share - 0.3 : share,
  );
  const whole = filled(small, withDetails(small, belongs, trusted));
  const apart = meansOf(
    whole.map((share, dot) => (Math.abs(share - seen[dot]!) > 0.15 ? 1 : 0)),
    width,
    height,
    reach,
  );
  const wrong = apart.map((by, dot) => 255 * (isStray(dot) ? 1 : smooth(0.35, 0.6, by)));
  // What was mended ends where the colours do.
  const settled = settle(small, meansOf(whole, width, height, reach));
  const right = wrong.map((much, dot) =>
    isStray(dot) ? 0 : much * smooth(0.3, 0.7, settled[dot]!),
  );
  return { wrong: maskOf(wrong, width), right: maskOf(right, width) };
}

/** Small parts in which a look differs from what both know belong to the subject if the ground has no such colours. */
function withDetails(small: Canvas, belongs: Float32Array, seen: Float32Array): Float32Array {
  const isOther = new Uint8Array(
    seen.map((share, dot) => (share > 0.5 === belongs[dot]! > 0 ? 0 : 255)),
  );
  const { names, sizes } = gapsOf(isOther, small.width);
  const least = 0.1 * belongs.reduce((sum, share) => sum + share, 0);
  const strange = strangeIn(small, names, sizes, (dot) => !belongs[dot] && !isOther[dot]);
  return belongs.map((share, dot) => {
    const name = names[dot]!;
    if (name === 0 || sizes[name]! > least) return share;
    return strange[name]! > 0.5 ? 1 : 0;
  });
}

/** Fills gaps within a subject, also those at an edge of the photo, unless the ground has their colours. */
function filled(small: Canvas, whole: Float32Array): Float32Array {
  const { names, sizes } = partsWhere(whole, small.width, (share) => !share);
  const isLarge = sizes.map((size) => size > 0.015 * whole.length);
  // Coffee within a cup is as large as ground, but never reaches the edge of the photo.
  const isGround = sizes.map(() => false);
  for (const [dot, name] of names.entries())
    if (isLarge[name] && isAtEdge(dot, small)) isGround[name] = true;
  if (!isGround.includes(true)) return whole;
  const strange = strangeIn(small, names, sizes, (dot) => isGround[names[dot]!]!);
  return whole.map((share, dot) => {
    const name = names[dot]!;
    return name > 0 && !isGround[name] && strange[name]! > (isLarge[name] ? 0.95 : 0.7) ? 1 : share;
  });
}

/** How much is seen of each part, and whether it reaches a side of the photo. */
function placesOf(names: Int32Array, sizes: number[], front: Float32Array, width: number) {
  const sums = sizes.map(() => 0),
    isAtSide = sizes.map(() => false);
  for (const [dot, name] of names.entries()) {
    sums[name]! += front[dot]!;
    const x = dot % width;
    if (Math.min(x, width - 1 - x) < 0.03 * width) isAtSide[name] = true;
  }
  return { sums, isAtSide };
}

/**
 * Tells which dots show a chair, a neighbour or a pattern behind someone: what is farther from them than their hair,
 * and reaches a side of the photo or is faint.
 */
function besideOn(front: Float32Array, small: Canvas, own: Float32Array) {
  const { width, height } = small;
  // Where two views of someone differ over much of them, neither tells where they end.
  if (sizeOf(own, 0.3) > 1.15 * sizeOf(own, 0.6)) return () => false;
  const reach = Math.ceil(0.025 * width);
  const around = (cover: Float32Array) => meansOf(cover, width, height, reach);
  const body = own.map((share) => (share > 0.6 ? 1 : 0));
  const near = around(body);
  const { names, sizes } = partsWhere(front, width, (share, dot) => share > 0.5 && near[dot] === 0);
  const { sums, isAtSide } = placesOf(names, sizes, front, width);
  // A shoulder or an arm that one look missed has the colours of the rest, and is more than faint.
  const strange = strangeIn(small, names, sizes, (dot) => body[dot] === 1);
  const isOther = sizes.map(
    (size, name) =>
      name > 0 &&
      (strange[name]! > 0.5 || sums[name]! < 0.6 * size) &&
      ((isAtSide[name]! && size > 0.01 * front.length) || sums[name]! < 0.85 * size),
  );
  const others = around(new Float32Array(names.map((name) => (isOther[name] ? 1 : 0))));
  return (dot: number) => others[dot]! > 0 && body[dot] === 0;
}

/** Tells which dots belong to strangers, or to what is hardly seen, by itself or at a side beside someone. */
function strayOn(
  front: Float32Array,
  { width, height }: Canvas,
  own: Float32Array | undefined,
  strangers: readonly Dot[],
) {
  const isSeen = front.map((share) => (share > 0.05 ? 1 : 0));
  const { names, sizes } = partsWhere(
    isSeen,
    width,
    (seen, dot) => seen > 0 && !(own && own[dot]! > 0.3),
  );
  const { sums, isAtSide } = placesOf(names, sizes, front, width);
  const isHeld = sizes.map(() => false);
  for (const [dot, name] of names.entries())
    if ([1, -1, width, -width].some((step) => isSeen[dot + step] && !names[dot + step]))
      isHeld[name] = true;
  const known = new Set(
    strangers.map(([x, y]) => names[Math.floor(y * height) * width + Math.floor(x * width)]!),
  );
  const least = own ? 0.8 : 0.6;
  const crumb = 0.02 * Math.max(...sizes);
  const isStray = sizes.map((size, name) => {
    const isWeak = sums[name]! < least * size && (isAtSide[name]! || !isHeld[name]);
    const isCrumb = !isHeld[name] && size < crumb;
    return name > 0 && (known.has(name) || isWeak || isCrumb);
  });
  return (dot: number) => isStray[names[dot]!]!;
}
