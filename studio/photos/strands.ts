import { smooth } from "../renderer/curves";
import { blank } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { foregroundOn } from "./foreground";
import { alphaOf, sharesOf } from "./mask";
import { meansOf } from "./means";
import type { Near } from "./near";

/** Hair may be thin so far within its edge, in parts of the way from the eyes to the mouth. */
const THIN = 0.14;
/** So far around each dot hair and the ground are looked for. */
const AROUND = 0.5;

/** Less than this part of what is around a dot says little. */
const FEW = 0.02;

const sumOf = (values: Float32Array) => values.reduce((sum, value) => sum + value, 0);

/** Tells by the height of a dot how surely clothes end there and not hair, from 0 to 1. */
export function clothesOn({ marks }: Near, unit: number): (y: number) => number {
  const chin = marks.heights[3]![1];
  return (y) => smooth(chin + 0.5 * unit, chin + unit, y);
}

/**
 * How much of each dot covers the ground behind someone, seen from near. Bright ground shines through between strands
 * of dark hair; dark ground looks like the shade within hair.
 */
export function strandsOn(near: Near, unit: number): Float32Array {
  const { canvas } = near;
  const { width, height } = canvas;
  const seen = sharesOf(foregroundOn(canvas), canvas);
  const mean = (values: Float32Array, far: number) =>
    meansOf(values, width, height, Math.ceil(far * unit));
  const light = Float32Array.from(pixelsOf(canvas).data, luma);
  const inner = mean(seen, THIN);
  const lightWhere = (counts: (share: number) => boolean) => {
    const sure = inner.map((share) => (counts(share) ? 1 : 0));
    const lights = sure.map((one, dot) => one * light[dot]!);
    const usual = sumOf(lights) / (sumOf(sure) + 1);
    const many = mean(sure, AROUND);
    // Where hardly any is near, it is like all of it.
    return mean(lights, AROUND).map((all, dot) => (all + FEW * usual) / (many[dot]! + FEW));
  };
  const hair = lightWhere((share) => share > 0.99),
    ground = lightWhere((share) => share < 0.01);
  const ears = earsOn(near, unit);
  const clothesAt = clothesOn(near, unit);
  return seen.map((share, dot) => {
    const apart = ground[dot]! - hair[dot]!;
    // A dark shoulder before a dark wall is there or not: half of it would be haze.
    if (!(apart > 30)) return smooth(0.3, 0.5, share);
    const solid = smooth(0.2, 0.85, share);
    if (inner[dot]! > 0.995 || share < 0.02) return solid;
    const strand = smooth(0.08, 0.85, (ground[dot]! - light[dot]!) / apart);
    // Clothes and ears end where they seem to.
    const isHair =
      smooth(30, 90, apart) * (1 - clothesAt(Math.floor(dot / width))) * (1 - ears[dot]! / 255);
    return solid + (Math.min(strand, 2 * share) - solid) * isHair;
  });
}

/** Covers where ears are: they are as bright as many a ground. */
function earsOn({ canvas, marks }: Near, unit: number): Uint8Array {
  const pen = blank(canvas.width, canvas.height);
  pen.filter = `blur(${0.05 * unit}px)`;
  for (const [x, y] of marks.sides) {
    pen.beginPath();
    pen.arc(x, y, 0.45 * unit, 0, 7);
    pen.fill();
  }
  return alphaOf(pen);
}
