import { Impossible } from "../../refusal";
import { createRandom, seedOf } from "../../renderer/random";
import { gainTo, LEVEL } from "../levels";
import type { Sound } from "../sound";
import { deliver } from "./deliver";
import { pronounce, SPOKEN_RATE, soundOf } from "./pronounce";
import { isVerse, readScript } from "./script";
import { STEPS, traceMouth } from "./trace";
import type { Voice } from "./voice";
import { createVoicebox, type Line } from "./voicebox";
import { voiceOf } from "./voices";

export type Speech = {
  text: string;
  /** Whose: what it is called or described with, or a voice that was listened to. */
  voice: string | Voice;
  /** 0.5 to 2. */
  speed?: number;
  /** How much higher than usual, in hundredths of a semitone. */
  pitch?: number;
  /** More of the text follows: it ends with the pause of its last sign. */
  goesOn?: boolean;
};

/** When words are heard, in seconds. */
export type Cue = { text: string; begins: number; ends: number };

/** A sentence and its clauses, which are short enough for subtitles. */
type SentenceCue = Cue & { clauses: readonly Cue[] };

export type Spoken = {
  seconds: number;
  cues: readonly SentenceCue[];
  /** How far the mouth stands open at a second, 0 to 1. */
  mouth(time: number): number;
  /** The whole speech, a piece at a time, so that a long one needs little room. */
  play(rate: number): Generator<Sound>;
};

/** Silence before the first word and after the last one, in steps. */
const EDGE = 24;
/** Even where no pause is wanted, a clause rings out, in steps. */
const RINGING = 6;
/** Verse is read slower, with a breath after each line, in seconds. */
const VERSE = { speed: 0.75, breath: 0.6 };

/** Speaks a text; how it sounds is worked out when it is played. */
export async function speak(speech: Speech): Promise<Spoken> {
  const { text, pitch = 0, goesOn = false } = speech;
  const { speed: calm, breath } = isVerse(text) ? VERSE : { speed: 1, breath: 0 };
  const speed = (speech.speed ?? 1) * calm;
  const usual = typeof speech.voice === "string" ? voiceOf(speech.voice) : speech.voice;
  const voice = { ...usual, pitch: usual.pitch * 2 ** (pitch / 1200) };
  const script = await pronounced(text);
  if (script.length === 0) throw new Impossible("文字里没有可以朗读的内容");

  const say = (sentence: Sentence) =>
    sentence.clauses.map(({ text, said, asks, pause }, place) => {
      const random = createRandom(seedOf(sentence.text) + place);
      const line = deliver(said.syllables, { voice, speed, asks, random });
      const isLast = sentence === script.at(-1) && place === sentence.clauses.length - 1;
      const rest = Math.round((Math.max(pause, breath) * STEPS) / Math.sqrt(speed * voice.pace));
      // What follows begins with an edge of its own.
      const last = goesOn ? rest - EDGE : EDGE;
      return { text, sound: soundOf(said), line, rest: Math.max(RINGING, isLast ? last : rest) };
    });

  function* play(rate: number): Generator<Sound> {
    const sing = createVoicebox(voice, rate);
    const lengthOf = (steps: number) => Math.round((steps * rate) / STEPS);
    yield new Float32Array(lengthOf(EDGE));
    for (const sentence of script) {
      const clauses = say(sentence).map(({ sound, line, rest }, place) => {
        const clause = new Float32Array(lengthOf(line.pitch.length + rest));
        clause.set(sing(traceMouth(sound), line, place).subarray(0, clause.length));
        return clause;
      });
      yield even(join(clauses), rate);
    }
  }

  const { cues, open } = follow(script, say);
  const mouth = (time: number) => open[Math.round(time * STEPS)] ?? 0;
  return { seconds: open.length / STEPS, cues, mouth, play };
}

/** The sentences of a text, with how each clause is pronounced. */
const pronounced = (text: string) =>
  Promise.all(
    readScript(text).map(async ({ text, clauses }) => ({
      text,
      clauses: await Promise.all(
        clauses.map(async ({ runs, ...clause }) => ({ ...clause, said: await pronounce(runs) })),
      ),
    })),
  );

type Sentence = Awaited<ReturnType<typeof pronounced>>[number];

type Said = { text: string; sound: Sound; line: Line; rest: number };

/** When everything is said, and how far the mouth stands open at each step. */
function follow(script: readonly Sentence[], say: (sentence: Sentence) => readonly Said[]) {
  const open = new Array<number>(EDGE).fill(0),
    cues: SentenceCue[] = [];
  for (const sentence of script) {
    const clauses = say(sentence).map(({ text, sound, line, rest }) => {
      const begins = open.length / STEPS;
      openMouthWith(open, sound, line);
      const ends = open.length / STEPS;
      for (let step = 0; step < rest; step++) open.push(0);
      return { text, begins, ends };
    });
    const [first, last] = [clauses[0]!, clauses.at(-1)!];
    cues.push({ text: sentence.text, begins: first.begins, ends: last.ends, clauses });
  }
  return { cues, open };
}

/** Every sentence is as loud as the others. */
function even(sound: Sound, rate: number): Sound {
  const gain = gainTo(LEVEL, [sound], rate);
  return sound.map((value) => value * gain);
}

/** A mouth stands open as far as it is loud. */
function openMouthWith(open: number[], sound: Sound, { source }: Line) {
  const reach = Math.round(SPOKEN_RATE * 0.012);
  for (const second of source) {
    const middle = Math.round(second * SPOKEN_RATE);
    let power = 0;
    for (let at = middle - reach; at < middle + reach; at++) power += (sound[at] ?? 0) ** 2;
    open.push(Math.min(1, Math.sqrt(power / (2 * reach)) * 4.5));
  }
}

export function join(sounds: readonly Sound[]): Sound {
  const whole = new Float32Array(sounds.reduce((sum, { length }) => sum + length, 0));
  let place = 0;
  for (const sound of sounds) {
    whole.set(sound, place);
    place += sound.length;
  }
  return whole;
}
