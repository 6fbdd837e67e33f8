import { createBackground, toMono } from "./background";
import { type Format, readSound, saveSound } from "./files";
import { level, soften } from "./levels";
import { playMusic, type Tune } from "./music/music";
import type { Sound } from "./sound";
import { type Speech, speak } from "./speech/speech";

/** Values in a second of speech and of music. */
export const SPEECH_RATE = 24000,
  MUSIC_RATE = 44100;

/** What lies under a sound, and the kind of file that it becomes. */
export type Finish = {
  format?: Format;
  music?: Tune;
  /** 0 to 1. */
  musicVolume?: number;
};

/** Music stays this much behind, where nobody says how loud it shall be. */
const QUIET = 0.3;

export function backgroundOf(
  { music, musicVolume = QUIET }: Finish,
  rate: number,
  seconds: number,
  depth?: number,
) {
  if (!music || musicVolume === 0) return (channels: readonly Sound[]) => channels;
  // It lasts as long as what it lies under, so it must not come to its own end.
  const sound = toMono(playMusic({ ...music, isLoop: true }, rate));
  return createBackground({ music: sound, volume: musicVolume, rate, seconds, depth });
}

/** Speech is one channel. */
export async function recordSpeech(order: Speech & Pick<Finish, "format">): Promise<Buffer> {
  const { play } = await speak(order);
  function* pieces() {
    for (const piece of play(SPEECH_RATE)) yield [soften(piece)];
  }
  return saveSound(pieces(), SPEECH_RATE, order.format);
}

export type Mix = Finish & {
  /** The bytes of files that are heard one after the other. */
  sounds: readonly Uint8Array[];
  /** They are spoken, and so is the whole: one channel is enough. */
  isSpeech?: true;
};

/** Joins sounds, each at the common level, and lays music under them. */
export async function mixSounds(order: Mix): Promise<Buffer> {
  const { sounds, format, isSpeech } = order;
  const [rate, channels] = isSpeech ? ([SPEECH_RATE, 1] as const) : ([MUSIC_RATE, 2] as const);
  const parts: Sound[][] = [];
  for (const file of sounds) parts.push(level(await readSound(file, rate, channels), rate, false));
  const length = parts.reduce((sum, [left]) => sum + left!.length, 0);
  const underlay = backgroundOf(order, rate, length / rate);
  // Where two meet, neither begins or ends with a click.
  const edge = rate * 0.004;
  function* pieces() {
    for (const part of parts) {
      const smooth = part.map((sound) =>
        sound.map((value, at) => value * Math.min(1, at / edge, (sound.length - 1 - at) / edge)),
      );
      yield underlay(smooth).map(soften);
    }
  }
  return saveSound(pieces(), rate, format);
}
