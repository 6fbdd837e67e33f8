/** The spectrum of as many values as `size`, a power of two, in place; gives its imaginary half back. */
export function createFourier(size: number) {
  const [cosines, sines] = [Math.cos, Math.sin].map((wave) =>
    Float64Array.from({ length: size / 2 }, (_, at) => wave((2 * Math.PI * at) / size)),
  ) as [Float64Array, Float64Array];
  const mirror = new Uint32Array(size);
  for (let at = 1; at < size; at++) mirror[at] = (mirror[at >> 1]! >> 1) | (at & 1 ? size / 2 : 0);

  return (real: Float64Array, imaginary = new Float64Array(size)) => {
    for (let at = 0; at < size; at++) {
      const other = mirror[at]!;
      if (other <= at) continue;
      const keptReal = real[at]!,
        keptImaginary = imaginary[at]!;
      real[at] = real[other]!;
      imaginary[at] = imaginary[other]!;
      real[other] = keptReal;
      imaginary[other] = keptImaginary;
    }
    for (let half = 1; half < size; half *= 2) {
      const stride = size / (2 * half);
      for (let turn = 0; turn < half; turn++) {
        const cosine = cosines[turn * stride]!,
          sine = sines[turn * stride]!;
        for (let low = turn; low < size; low += 2 * half) {
          const high = low + half,
            highReal = real[high]!,
            highImaginary = imaginary[high]!;
          const turnedReal = highReal * cosine + highImaginary * sine,
            turnedImaginary = highImaginary * cosine - highReal * sine;
          real[high] = real[low]! - turnedReal;
          imaginary[high] = imaginary[low]! - turnedImaginary;
          real[low]! += turnedReal;
          imaginary[low]! += turnedImaginary;
        }
      }
    }
    return imaginary;
  };
}

/** Weights that take a stretch of a sound in and out, so that its edges aren't heard. */
export const createWindow = (length: number) =>
  Float64Array.from(
    { length },
    (_, at) => 0.5 - 0.5 * Math.cos((2 * Math.PI * (at + 0.5)) / length),
  );

/** How much alike a stretch of a sound and the one `lag` values later are, up to 1; only each `step`th value counts. */
export function likeness(
  sound: Float32Array,
  start: number,
  length: number,
  lag: number,
  step = 1,
): number {
  let alike = 0,
    first = 1e-7,
    second = 1e-7;
  for (let at = start; at < start + length; at += step) {
    const now = sound[at] ?? 0,
      next = sound[at + lag] ?? 0;
    alike += now * next;
    first += now * now;
    second += next * next;
  }
  return alike / Math.sqrt(first * second);
}
