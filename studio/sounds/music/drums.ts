import type { Random } from "../../renderer/random";
import type { Sound } from "../sound";
import { shape } from "./instruments";

/** Something that is beaten, and how it sounds. */
type Beaten = {
  seconds: number;
  /** A tone that falls from the first pitch to the second. */
  tone?: readonly [from: number, to: number, loud: number];
  /** Noise: how loud, and whether only its high part is heard. */
  noise?: readonly [loud: number, isHigh: boolean];
  /** How quickly it dies away. */
  fall: number;
};

const beaten = {
  kick: { seconds: 0.3, tone: [150, 48, 1], noise: [0.03, false], fall: 14 },
  boom: { seconds: 0.9, tone: [110, 55, 1], noise: [0.12, false], fall: 5.5 },
  tom: { seconds: 0.4, tone: [190, 110, 0.8], noise: [0.06, false], fall: 10 },
  snare: { seconds: 0.22, tone: [230, 180, 0.35], noise: [1.1, false], fall: 20 },
  brush: { seconds: 0.2, noise: [0.7, true], fall: 16 },
  clap: { seconds: 0.2, noise: [0.9, true], fall: 22 },
  hat: { seconds: 0.07, noise: [0.5, true], fall: 60 },
  shaker: { seconds: 0.09, noise: [0.55, true], fall: 34 },
  block: { seconds: 0.09, tone: [900, 860, 0.9], fall: 48 },
  cymbal: { seconds: 1.7, noise: [0.45, true], fall: 3 },
} satisfies Record<string, Beaten>;

export type DrumName = keyof typeof beaten;

export function beat(name: DrumName, rate: number, random: Random): Sound {
  const { seconds, tone, noise, fall } = beaten[name] as Beaten;
  let phase = 0,
    last = 0,
    low = 0;
  const sound = Float32Array.from({ length: Math.ceil(seconds * rate) }, (_, at) => {
    const time = at / rate,
      left = Math.exp(-fall * time);
    let value = 0;
    if (tone) {
      phase += (tone[1] + (tone[0] - tone[1]) * Math.exp(-time * 28)) / rate;
      value += tone[2] * Math.sin(2 * Math.PI * phase);
    }
    if (noise) {
      const gust = random.between(-1, 1);
      low += (gust - low) * Math.min(1, 22000 / rate);
      value += noise[0] * (noise[1] ? low - last : low);
      last = low;
    }
    return value * left;
  });
  return shape(sound, rate, 0.001, seconds * 0.3);
}
