import { createBackground, toMono } from "./background";
import { type Format, readSound, saveSound } from "./files";
import { level, soften } from "./levels";
import { playMusic, type Tune } from "./music/music";
import type { Sound } from "./sound";
import { openSpeech, type Speech } from "./speech/speech";

/** Values in a second of speech and of music. */
export const SPEECH_RATE = 24000,
  MUSIC_RATE = 44100;

/** What lies under a sound, and the kind of file that it becomes. */
export type Finish = {
  format?: Format;
  /** 0 to 1. */
  volume?: number;
  /** Music that is made for it, or the bytes of a file. */
  music?: Tune | Uint8Array;
  musicVolume?: number;
};

/** Music stays this much behind, where nobody says how loud it shall be. */
const QUIET = 0.3;

export async function backgroundOf(
  { music, musicVolume = QUIET }: Finish,
  rate: number,
  seconds: number,
) {
  if (!music || musicVolume === 0) return (channels: readonly Sound[]) => channels;
  const sound =
    music instanceof Uint8Array
      ? level(await readSound(music, rate), rate, false)
      : toMono(playMusic(music, rate));
  return createBackground({ music: sound, volume: musicVolume, rate, seconds });
}

/** Speech is one channel. */
export async function recordSpeech(order: Speech & Finish): Promise<Buffer> {
  const { format, volume = 1 } = order;
  const speak = await openSpeech();
  const { seconds, play } = speak(order);
  const underlay = await backgroundOf(order, SPEECH_RATE, seconds);
  function* pieces() {
    for (const piece of play(SPEECH_RATE))
      yield underlay([piece.map((value) => value * volume)]).map(soften);
  }
  return saveSound(pieces(), SPEECH_RATE, format);
}

export type Mix = Finish & {
  /** The bytes of files that are heard one after the other. */
  sounds: readonly Uint8Array[];
  /** Seconds of silence between them. */
  gap?: number;
  /** They are spoken, and so is the whole: one channel is enough. */
  isSpeech?: true;
};

/** Joins sounds, each at the common level, and lays music under them. */
export async function mixSounds(order: Mix): Promise<Buffer> {
  const { sounds, gap = 0, format, volume = 1, isSpeech } = order;
  const [rate, channels] = isSpeech ? ([SPEECH_RATE, 1] as const) : ([MUSIC_RATE, 2] as const);
  const parts: Sound[][] = [];
  for (const file of sounds) parts.push(level(await readSound(file, rate, channels), rate, false));
  const pause = Math.round(gap * rate);
  const length = parts.reduce((sum, [left]) => sum + left!.length + pause, -pause);
  const underlay = await backgroundOf(order, rate, length / rate);
  function* pieces() {
    for (const [index, part] of parts.entries()) {
      if (index > 0 && pause > 0) yield underlay(part.map(() => new Float32Array(pause)));
      const edge = rate * 0.004;
      const loud = part.map((sound) =>
        sound.map(
          (value, at) => value * volume * Math.min(1, at / edge, (sound.length - 1 - at) / edge),
        ),
      );
      yield underlay(loud).map(soften);
    }
  }
  return saveSound(pieces(), rate, format);
}
