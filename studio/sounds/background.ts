import type { Sound } from "./sound";

type Background = {
  /** Begins anew whenever it is over. */
  music: readonly Sound[];
  /** 0 to 1; at 1 it is as loud as what it lies under. */
  volume: number;
  rate: number;
  /** How far it steps back; 1 would be silence. */
  depth?: number;
  /** How long the whole is, so that the music fades out at its end. */
  seconds: number;
};

/** In seconds: so long music takes to fade out. */
const FADE = 2;

/** Lays music under a sound that comes in pieces. It steps back while the sound is heard. */
export function createBackground({ music, volume, rate, seconds, depth = 0.45 }: Background) {
  const length = music[0]!.length,
    end = seconds * rate;
  /** How quickly it steps back, and comes again. */
  const back = 1 - Math.exp(-1 / (0.08 * rate)),
    again = 1 - Math.exp(-1 / (0.9 * rate));
  let place = 0,
    heard = 0;
  return (channels: readonly Sound[]) => {
    for (let at = 0; at < channels[0]!.length; at++) {
      const size = Math.min(1, Math.abs(channels[0]![at]!) * 6);
      heard += (size - heard) * (size > heard ? back : again);
      const edge = Math.min(1, place / (0.3 * rate), Math.max(0, end - place) / (FADE * rate));
      const loud = volume * edge * (1 - depth * heard);
      const here = place % length;
      for (const [side, sound] of channels.entries())
        sound[at]! += loud * (music[side] ?? music[0]!)[here]!;
      place++;
    }
    return channels;
  };
}

export const toMono = ([left, right]: readonly [Sound, Sound]): [Sound] => [
  left.map((value, at) => (value + right[at]!) / 2),
];
