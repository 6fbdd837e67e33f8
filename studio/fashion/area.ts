import { canvasOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { meansOf } from "../photos/means";
import { largeParts } from "../photos/parts";
import { smooth } from "../renderer/curves";
import { copyOf, type Picture } from "../renderer/paint";
import { foldsOn } from "./fit";
import { chest, waist } from "./hanging";
import type { Piece } from "./piece";
import { sleeveLength } from "./sleeves";
import { type Sides, type Spot, sidesOf, spotsOn } from "./spots";
import type { Covers } from "./undressing";
import type { Wearer } from "./wearer";

/** The longer side at which the edges of clothes are found. */
const fine = 1000;

/** Brings values of the dots of a small copy onto a larger one. */
export const enlarged = (values: Float32Array, width: number, picture: Picture) =>
  sharesOf(canvasOf(values, { width }), picture);

/** Where a garment lies on someone: over all that they wore there, as long and as wide as it was cut. */
export function areaOf(piece: Piece, wearer: Wearer) {
  const { photo, seen, old, body } = wearer;
  const end = endOf(piece, wearer);
  const own = sleeveLength(piece);
  const isSleeve = ({ arm }: Spot) =>
    arm !== undefined && arm.along < Math.max(own, old.sleeves[arm.side]!);
  const below = withoutHoles(hiddenBy(wearer, end, isSleeve), seen);
  const near = copyOf(photo, fine);
  const onPhoto = (cover: Float32Array) =>
    enlarged(edged(near, enlarged(cover, seen.width, near)), near.width, photo);
  const worn = onPhoto(below).map((share, dot) => Math.max(share, old.cover[dot]!));
  const [covered, hiding] = [worn, old.cover].map((share) =>
    softened(share, photo.width, 0.006 * body.metre),
  );
  const before = onPhoto(seen.someone.map((share, dot) => Math.max(0, share - below[dot]!)));
  const sides = hangingOf(piece, trunkOf(wearer, below, isSleeve));
  const folds = foldsOn(piece, sides, end);
  const spotOf = spotsOn(body);
  const around = spread(worn, photo.width, 0.015 * body.metre);
  const partOf = (inside: number) => Math.min(1, Math.max(0, 0.5 + (inside * body.metre) / 100));
  const insideTrunk = ({ aside, down }: Spot) => sides(down)[aside < 0 ? 0 : 1] - Math.abs(aside);
  const cover = covered!.map((most, dot) => {
    const spot = spotOf([(dot % photo.width) + 0.5, Math.floor(dot / photo.width) + 0.5]);
    const trunk = spot.down > chest + 4 ? partOf(insideTrunk(spot)) : 0;
    const beside = isSleeve(spot)
      ? Math.max(trunk, onSleeve(spot, old, around[dot]!))
      : trunk * (1 - before[dot]!);
    // The shadow of someone on a wall is easily taken for them.
    const share =
      spot.down > chest + 4 && !isSleeve(spot) ? most * partOf(insideTrunk(spot) + 0.7) : most;
    const hem = end + HEM * folds(spot);
    const own =
      Math.max(share, beside) * partOf(hem - spot.down) * partOf(spot.down - shoulderAt(spot));
    return Math.max(hiding![dot]!, own);
  });
  return {
    /** How much of each dot of the photo it covers. */
    cover: withoutCracks(cover, photo.width),
    /** How much of each dot is somebody's face, hair or bare skin. */
    before,
    sides,
    folds,
    /** In centimetres below the neck. */
    end,
    isSleeve,
  };
}

/** How far to its sides someone's trunk reaches below a garment. */
function trunkOf(
  { spots, old }: Wearer,
  below: Float32Array,
  isSleeve: (spot: Spot) => boolean,
): Sides {
  // Of a trunk behind an arm one sees what is on the inside of that.
  const isHidden = (spot: Spot) => isSleeve(spot) || (spot.arm?.out ?? 0) > 0;
  const trunk = below.map((share, dot) =>
    isHidden(spots[dot]!) ? 0 : Math.max(share, old.dots[dot]!),
  );
  return sidesOf(trunk, spots, old.shoulders);
}

/** Cloth stands off from a bare arm; where there was an old sleeve, that shows how far. */
function onSleeve({ arm }: Spot, { sleeves }: Wearer["old"], near: number): number {
  const end = arm ? sleeves[arm.side]! : 1;
  const least = 0.35 - 0.32 * smooth(end - 0.15, end, arm?.along ?? 0);
  return smooth(least, least + 0.09, near);
}

/** Old cloth in the sun may look like skin, of which nobody shows such small pieces. */
function withoutHoles(cover: Float32Array, { someone, width }: Covers) {
  const whole = largeParts(likely(cover), width, 0, HOLE);
  return cover.map((share, dot) => (whole[dot] ? Math.max(share, someone[dot]!) : share));
}

/** Between a sleeve and its trunk no crack stays open. */
function withoutCracks(cover: Float32Array, width: number) {
  const whole = largeParts(likely(cover), width, 0, HOLE);
  return cover.map((share, dot) => (whole[dot] && share < 0.5 ? 1 : share));
}

const likely = (cover: Float32Array) => Uint8Array.from(cover, (share) => (share > 0.5 ? 255 : 0));

/** As a part of all that it covers. */
const HOLE = 0.006;

/** Where a garment ends, in centimetres: nobody wants to see a finger's breadth of the old skirt below a new one. */
function endOf({ kind, long }: Piece, { photo, body, old }: Wearer): number {
  const end = Math.max(long, old.hem + 1, waist + 5);
  const foot = spotsOn(body)([body.waist[0], photo.height]).down;
  return kind === "dress" && Math.abs(foot - end) < 8 ? Math.max(end, foot + 3) : end;
}

/** So many centimetres a hem goes up and down with its folds. */
const HEM = 1.6;

/** Of how wide a skirt lies flat so much is seen on somebody. */
const WIDE = 0.52;

/** A dress hangs from the waist as wide as it was cut, and never closer than its wearer is wide. */
const hangingOf =
  ({ kind, half }: Piece, body: Sides): Sides =>
  (down) => {
    const [left, right] = body(down);
    const cut = kind === "dress" ? WIDE * half(down) * smooth(waist - 16, waist + 8, down) : 0;
    // Where the sun falls on a side, it is easily missed.
    return [Math.max(left, 0.85 * right, cut), Math.max(right, 0.85 * left, cut)];
  };

/** Above this there is no cloth: beside the neck the shoulders begin. */
const shoulderAt = ({ aside }: Spot) => (Math.abs(aside) < 10 ? -4 : 0.6 * Math.abs(aside) - 6.5);

/** No bare arm or hand is farther from its middle, in centimetres. */
const THICK = 7;

/** No watch is farther from the bones of its arm, in centimetres, and none is worn on a hand. */
const watchAt = (along: number) => 4.5 - 2.5 * smooth(0.8, 0.95, along);

/** What of someone lies below a garment, for each dot of a small copy: not head, hair and hands, nor what they hold. */
const hiddenBy = (
  { seen, spots, isHead }: Wearer,
  end: number,
  isSleeve: (spot: Spot) => boolean,
): Float32Array =>
  seen.someone.map((cover, dot) => {
    // Their shadow on a wall is half theirs.
    const share = smooth(0.4, 0.8, cover);
    const spot = spots[dot]!;
    const { arm, down } = spot;
    if (down < shoulderAt(spot) || down > end + 4 || isHead(dot) || seen.held.has(dot)) return 0;
    if (arm && !isSleeve(spot)) {
      // A watch stays on, but not the cloth beside it.
      if (arm.along > 0.7 && arm.far < watchAt(arm.along)) return 0;
      const aside = arm.along < 1 ? arm.far : Math.abs(arm.out);
      // In the sun or the shade cloth may look like skin, but seldom is an arm as thick.
      const least = 0.5 - 0.4 * smooth(5, THICK, aside);
      if (aside < THICK) return share * smooth(least, least + 0.3, seen.clothes[dot]!);
    }
    return share * (1 - smooth(0.3, 0.7, seen.hair[dot]!));
  });

/** With an edge that is a smooth curve, a little beyond the old one, whose colour would be seen. */
const softened = (cover: Float32Array, width: number, reach: number): Float32Array =>
  spread(cover, width, reach).map((share) => smooth(0.15, 0.55, share));

function spread(cover: Float32Array, width: number, reach: number): Float32Array {
  const mean = (values: Float32Array) =>
    meansOf(values, width, values.length / width, Math.max(1, Math.round(reach)));
  return mean(mean(cover));
}
