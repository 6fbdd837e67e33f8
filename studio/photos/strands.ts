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

/** Grains of a photo are smaller than this. */
const GRAIN = 0.015;

/** Hair before the dark fills so much around each dot. */
const DENSE = 0.05;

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
  // Eyes tell dark hair from darker ground, and so does this.
  const light = Float32Array.from(pixelsOf(canvas).data, (dot) => 16 * Math.sqrt(luma(dot)));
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
  // What is dark is grainy.
  const calm = mean(light, GRAIN);
  const strands = light.map((own, dot) => {
    const apart = ground[dot]! - hair[dot]!;
    return apart > 0
      ? smooth(0.08, 0.85, (ground[dot]! - own) / apart)
      : smooth(0.08, 0.6, (ground[dot]! - calm[dot]!) / apart);
  });
  const dense = mean(strands, DENSE);
  const ears = earsOn(near, unit);
  const clothesAt = clothesOn(near, unit);
  return seen.map((share, dot) => {
    const apart = ground[dot]! - hair[dot]!;
    const far = Math.abs(apart);
    // A dark shoulder before a dark wall is there or not: half of it would be haze.
    if (!(far > 30)) return smooth(0.3, 0.5, share);
    const isDark = apart < 0;
    const solid = isDark ? smooth(0.3, 0.5, share) : smooth(0.2, 0.85, share);
    if (inner[dot]! > 0.995 || share < 0.02) return solid;
    // Single hairs are lost in the dark, where shoulders begin beside a chin.
    const strand = strands[dot]! * (isDark ? smooth(0.35, 0.65, dense[dot]!) : 1);
    const cloth = clothesAt(Math.floor(dot / width) + (isDark ? unit : 0));
    // Clothes and ears end where they seem to.
    const isHair = smooth(30, 60, far) * (1 - cloth) * (1 - ears[dot]! / 255);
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
