import type { Canvas } from "@napi-rs/canvas";
import { largeParts } from "../photos/parts";
import { copyOf, redraw } from "../renderer/paint";

/** Between the dots at which the ground is looked at. */
const gap = 3;

type Surface = (x: number, y: number) => readonly number[];
type Tones = (x: number, y: number) => Uint8ClampedArray;

/** A photo as if light fell on its ground evenly: a bright spot would look like light cloth. */
export function evenlyLit(photo: Canvas): Canvas {
  const { width, height } = photo;
  return redraw(copyOf(photo), (data) => {
    const toneAt: Tones = (x, y) => data.subarray(4 * (y * width + x), 4 * (y * width + x) + 3);
    const surface = groundOf(photo, toneAt);
    const middle = surface(width / 2, height / 2);
    for (let y = 0; y < height; y++)
      for (let x = 0; x < width; x++) {
        const level = surface(x, y);
        const own = toneAt(x, y);
        for (const part of [0, 1, 2]) own[part]! += middle[part]! - level[part]!;
      }
  });
}

/** The light on the ground of a photo, also where something lies on it. */
function groundOf({ width, height }: Canvas, toneAt: Tones): Surface {
  const ring = 0.06 * Math.min(width, height);
  const [wide, tall] = [Math.floor(width / gap), Math.floor(height / gap)];
  const places = Array.from(
    { length: wide * tall },
    (_, at) => [gap * (at % wide), gap * Math.floor(at / wide)] as const,
  );
  let ground = places.filter(([x, y]) => Math.min(x, y, width - x, height - y) < ring);
  const place = (x: number, y: number) => [(2 * x) / width - 1, (2 * y) / height - 1] as const;
  const surfaceOf = (degree: number): Surface => {
    const surface = surfaceThrough(
      degree,
      ground.map(([x, y]) => [...place(x, y), ...toneAt(x, y)]),
    );
    return (x, y) => surface(...place(x, y));
  };
  const apart = (surface: Surface, x: number, y: number) => {
    const own = toneAt(x, y);
    return surface(x, y).reduce((sum, level, part) => sum + Math.abs(own[part]! - level), 0);
  };
  let surface = surfaceOf(2);
  const usual = ground.map(([x, y]) => apart(surface, x, y)).sort((one, other) => one - other);
  const limit = 4 + usual[Math.floor(usual.length * 0.8)]!;
  // What is ground shows itself from the edges inwards.
  for (const degree of [2, 3, 4, 4, 4]) {
    const near = Uint8Array.from(places, ([x, y]) => (apart(surface, x, y) < limit ? 255 : 0));
    // Cloth as light as the ground lies apart from it, by its shadow.
    const around = largeParts(near, wide, 0.5, 0);
    ground = places.filter((_, at) => around[at]);
    surface = surfaceOf(degree);
  }
  return surface;
}

/** The smooth surface that lies closest to some dots: across, down, and three values each. */
function surfaceThrough(degree: number, dots: readonly (readonly number[])[]): Surface {
  const powers = Array.from({ length: degree + 1 }, (_, sum) =>
    Array.from({ length: sum + 1 }, (_power, across) => [across, sum - across] as const),
  ).flat();
  const termsAt = (x: number, y: number) => powers.map(([across, down]) => x ** across * y ** down);
  const size = powers.length;
  const rows = powers.map((_, row) => {
    const sums = new Float64Array(size + 3);
    sums[row] = 0.01;
    return sums;
  });
  for (const [x = 0, y = 0, ...values] of dots) {
    const line = [...termsAt(x, y), ...values];
    for (let row = 0; row < size; row++)
      for (let at = 0; at < line.length; at++) rows[row]![at]! += line[row]! * line[at]!;
  }
  for (const [row, own] of rows.entries())
    for (const other of rows) {
      if (other === own) continue;
      const share = other[row]! / own[row]!;
      for (let at = row; at < size + 3; at++) other[at]! -= share * own[at]!;
    }
  const weights = [0, 1, 2].map((part) => rows.map((own, row) => own[size + part]! / own[row]!));
  return (x, y) => {
    const terms = termsAt(x, y);
    return weights.map((own) => own.reduce((sum, weight, at) => sum + weight * terms[at]!, 0));
  };
}
