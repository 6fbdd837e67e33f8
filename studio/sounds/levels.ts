import type { Sound } from "./sound";

type Hear = (value: number) => number;

/** The two filters that weigh tones as ears do, for any rate (ITU-R BS.1770). */
function createEars(rate: number): Hear {
  const shelf = createFilter(rate, 1681.974, 0.70717524, 10 ** (3.99984 / 20)),
    low = createFilter(rate, 38.13547, 0.50032704);
  return (value) => low(shelf(value));
}

/** How loud a sound is as a whole, in LUFS. Silence between its parts doesn't count. */
export function loudness(channels: readonly Sound[], rate: number): number {
  const step = Math.round(rate * 0.1);
  const count = Math.max(1, Math.ceil((channels[0]?.length ?? 0) / step));
  const power = new Float64Array(count);
  for (const sound of channels) {
    const hear = createEars(rate);
    for (let at = 0; at < sound.length; at++)
      power[Math.floor(at / step)]! += hear(sound[at]!) ** 2 / step;
  }
  const blocks = Array.from({ length: Math.max(1, count - 3) }, (_, at) => {
    const part = power.subarray(at, at + 4);
    return part.reduce((sum, value) => sum + value, 0) / part.length;
  });
  const loudAbove = (least: number) => {
    const loud = blocks.filter((block) => block > least);
    return loud.reduce((sum, block) => sum + block, 0) / (loud.length || 1);
  };
  // Blocks 10 LU below the mean of all that can be heard are pauses.
  return -0.691 + 10 * Math.log10(loudAbove(loudAbove(1e-7) / 10) + 1e-9);
}

/** Makes what is above a tone `high` times as strong; without that it leaves out what is below. */
function createFilter(rate: number, hertz: number, quality: number, high?: number): Hear {
  const place = Math.tan((Math.PI * hertz) / rate),
    width = place / quality,
    sum = 1 + width + place ** 2;
  const back = [(2 * (place ** 2 - 1)) / sum, (1 - width + place ** 2) / sum] as const;
  const slope = high === undefined ? 0 : high ** 0.49966677 * width;
  const ahead =
    high === undefined
      ? ([1, -2, 1] as const)
      : ([
          (high + slope + place ** 2) / sum,
          (2 * (place ** 2 - high)) / sum,
          (high - slope + place ** 2) / sum,
        ] as const);
  let one = 0,
    two = 0;
  return (value) => {
    const next = value - back[0] * one - back[1] * two;
    const heard = ahead[0] * next + ahead[1] * one + ahead[2] * two;
    two = one;
    one = next;
    return heard;
  };
}

/** Up to here a sound stays as it is; what is louder is bent, and never gets to the top. */
const KNEE = 0.58,
  TOP = 0.82;

export function soften(sound: Sound): Sound {
  for (let at = 0; at < sound.length; at++) {
    const value = sound[at]!,
      size = Math.abs(value);
    if (size > KNEE)
      sound[at] =
        Math.sign(value) * (KNEE + (TOP - KNEE) * Math.tanh((size - KNEE) / (TOP - KNEE)));
  }
  return sound;
}

/** How loud everything is on average that the studio makes, in LUFS. */
export const LEVEL = -16;

/** What brings a sound to a level. Near silence stays quiet: only noise would be heard. */
export const gainTo = (target: number, channels: readonly Sound[], rate: number) =>
  10 ** (Math.min(30, target - loudness(channels, rate)) / 20);

/** Brings a finished sound to the common level; one that ends fades out. */
export function level<Channels extends readonly Sound[]>(
  channels: Channels,
  rate: number,
  ends: boolean,
): Channels {
  const gain = gainTo(LEVEL, channels, rate);
  const fade = rate * 0.6;
  for (const sound of channels) {
    for (let at = 0; at < sound.length; at++)
      sound[at]! *= gain * (ends ? Math.min(1, (sound.length - 1 - at) / fade) : 1);
    soften(sound);
  }
  return channels;
}
