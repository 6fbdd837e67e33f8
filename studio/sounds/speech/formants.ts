import { createFourier } from "../fourier";

/** Heights are told in steps of an octave, from the lowest formant that counts to the highest. */
const STEPS = 36,
  LOWEST = 300,
  HIGHEST = 5200;
export const HEIGHTS = Math.ceil(Math.log2(HIGHEST / LOWEST) * STEPS);

const SIZE = 512;
const fourier = createFourier(SIZE);

/** How many values before it tell the next one of a sound that a mouth shapes. */
const ORDER = 18;

/** Adds the peaks of the mouth's shape at a moment, whose spectrum is given up to half its rate. */
export function countFormants(counts: Float32Array, power: Float64Array, rate: number) {
  const real = Float64Array.from(
    { length: SIZE },
    (_, tone) => power[Math.min(tone, SIZE - tone)]!,
  );
  fourier(real);
  const shape = predict(real);
  real.fill(0).set(shape);
  const imaginary = fourier(real);
  const open = (tone: number) => -Math.log(real[tone]! ** 2 + imaginary[tone]! ** 2);
  for (let tone = 2; tone < SIZE / 2 - 1; tone++) {
    const [before, here, after] = [open(tone - 1), open(tone), open(tone + 1)];
    if (here < before || here <= after) continue;
    const hertz = ((tone + top(before, here, after)) * rate) / SIZE;
    const height = Math.round(Math.log2(hertz / LOWEST) * STEPS);
    if (height >= 0 && height < HEIGHTS) counts[height]!++;
  }
}

/** Where between three values their curve has its top. */
const top = (before: number, here: number, after: number) =>
  (before - after) / (2 * (before - 2 * here + after) || 1);

/** What each value follows from those before it (the recursion of Levinson and Durbin). */
function predict(alike: Float64Array): number[] {
  let shape = [1],
    error = alike[0]!;
  for (let order = 1; order <= ORDER; order++) {
    const turn = -shape.reduce((sum, part, at) => sum + part * alike[order - at]!, 0) / error;
    shape = [...shape, 0].map((part, at) => part + turn * (shape[order - at] ?? 0));
    error *= 1 - turn ** 2;
  }
  return shape;
}

/** How many times higher the formants of one voice stand than those of another. */
export function compareFormants(one: Float32Array, other: Float32Array): number {
  const [first, second] = [soften(one), soften(other)];
  const alike = (shift: number) => {
    let product = 0,
      power = 1e-9;
    for (const [at, count] of second.entries()) {
      const here = first[at + shift] ?? 0;
      product += here * count;
      power += here ** 2;
    }
    return product / Math.sqrt(power);
  };
  const shifts = Array.from({ length: 2 * 18 + 1 }, (_, at) => at - 18);
  const best = shifts.reduce((best, shift) => (alike(shift) > alike(best) ? shift : best));
  return 2 ** ((best + top(alike(best - 1), alike(best), alike(best + 1))) / STEPS);
}

/** Formants wander, so that their neighbours count as well. */
const soften = (counts: Float32Array) =>
  counts.map((_, at) => {
    let sum = 0;
    for (let near = -5; near <= 5; near++)
      sum += (counts[at + near] ?? 0) * Math.exp(-(near ** 2) / 8);
    return sum;
  });
