import type { Age } from "../figures/person";
import { readBrief, type Wish } from "../picture/brief";
import { createBackground } from "../sounds/background";
import { saveSound } from "../sounds/files";
import { soften } from "../sounds/levels";
import { backgroundOf, type Finish, MUSIC_RATE, recordSpeech } from "../sounds/mix";
import { playMusic, type Tune } from "../sounds/music/music";
import { sing } from "../sounds/music/song";
import type { Sound } from "../sounds/sound";
import { type Spoken, speak } from "../sounds/speech/speech";
import { BEATS } from "./acting";
import type { Caption } from "./captions";
import type { Action } from "./order";

export interface Soundtrack {
  seconds: number;
  /** How far the mouths stand open at a second, 0 to 1. */
  mouth(time: number): number;
  said?: readonly Caption[];
  /** A wav file of all that is heard. */
  record(): Promise<Uint8Array>;
}

export const voices: Record<Age, string> = {
  woman: "女士",
  man: "先生",
  girl: "女童",
  boy: "男童",
  grandmother: "奶奶",
  grandfather: "爷爷",
};

export async function soundtrackOf(film: Wish & Action): Promise<Soundtrack> {
  const { text, seed, seconds, speech, sings = false } = film;
  const { subject } = readBrief(text, seed);
  const who = subject.kind === "person" ? voices[subject.person.age] : "萌";
  if (speech !== undefined) {
    const order = { text: speech, voice: `${who} ${seed}` };
    const spoken = await speak(order);
    return { ...spoken, said: sentencesOf(spoken), record: () => recordSpeech(order) };
  }
  if (sings) {
    const lyrics = "啦啦啦啦啦啦啦\n".repeat(Math.ceil(seconds / 4));
    const song = await sing({ lyrics, text: `流行 ${text}`, voice: who, seed, beats: BEATS });
    return {
      seconds,
      mouth: song.mouth,
      record: () => saveSound([song.play(MUSIC_RATE)], MUSIC_RATE),
    };
  }
  const tune = { text, seed, seconds, beats: BEATS };
  return {
    seconds,
    mouth: () => 0,
    record: () => playOn(tune),
  };
}

/** What someone says who begins at that second. */
export const sentencesOf = ({ cues }: Spoken, at = 0): Caption[] =>
  cues.map(({ text, begins, ends }) => ({ text, begins: at + begins, ends: at + ends }));

/** Music that goes on until the film is over, and then fades out; it lies under other sounds, if there are any. */
export function playOn(tune: Tune, sounds?: readonly Sound[]) {
  const rate = MUSIC_RATE,
    { seconds } = tune;
  const music = playMusic({ ...tune, isLoop: true }, rate);
  const silence = music.map(() => new Float32Array(Math.round(seconds * rate)));
  const heard = createBackground({ music, volume: 1, rate, seconds })(sounds ?? silence);
  return saveSound([heard], rate);
}

/** What is said from some seconds on, a piece after the other, over music that steps back for it. */
export function recordOver(
  finish: Finish,
  cues: readonly { begins: number; pieces: Iterable<Sound> }[],
  rate: number,
  seconds: number,
  depth?: number,
) {
  const said = new Float32Array(Math.ceil(seconds * rate));
  for (const { begins, pieces } of cues) {
    let at = Math.round(begins * rate);
    for (const piece of pieces) {
      said.set(piece.subarray(0, Math.max(0, said.length - at)), Math.min(at, said.length));
      at += piece.length;
    }
  }
  const underlay = backgroundOf(finish, rate, seconds, depth);
  return saveSound([underlay([said]).map(soften)], rate);
}
