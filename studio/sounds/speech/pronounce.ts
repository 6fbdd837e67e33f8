import { createProgram } from "../../program";
import type { Sound } from "../sound";
import type { Reading, Run } from "./script";

/** Values in a second of what is pronounced, and the one pitch that all of it has. */
export const SPOKEN_RATE = 22050,
  SPOKEN_PITCH = 98;

/** Where a syllable lies in what was pronounced, in seconds. */
export type Syllable = {
  begins: number;
  /** Where its vowel begins, which is what a listener takes for its beat. */
  vowel: number;
  ends: number;
  /** 1 to 5; in English 1 stands for a stressed one and 5 for the others. */
  tone: number;
  endsWord: boolean;
};

/** What was pronounced, 16 bits a value. */
export type Pronounced = { sound: Int16Array; syllables: Syllable[] };

type SpeechEvent = {
  type: "samplerate" | "sentence" | "word" | "phoneme" | "mark" | "play" | "end";
  /** In milliseconds. */
  audio_position: number;
  id?: string | number;
};

const say = createProgram("pronounce");

/** Pronounces words that belong together. */
export async function pronounce(runs: readonly Run[]): Promise<Pronounced> {
  const parts: Uint8Array[] = [],
    syllables: Syllable[] = [];
  let length = 0;
  for (const run of runs) {
    const isEnglish = run.language === "english";
    const { told, content } = await say(
      isEnglish
        ? { language: "en-us", text: run.text }
        : { language: "cmn-latn-pinyin", text: run.syllables.map(spell).join(" ") },
    );
    const events = told.events as SpeechEvent[];
    const found = isEnglish ? englishSyllables(events) : mandarinSyllables(events, run.syllables);
    const begins = length / SPOKEN_RATE;
    for (const syllable of found)
      syllables.push({
        ...syllable,
        begins: begins + syllable.begins,
        vowel: begins + syllable.vowel,
        ends: begins + syllable.ends,
      });
    parts.push(content);
    length += content.length / 2;
  }
  return { sound: new Int16Array(new Uint8Array(Buffer.concat(parts)).buffer), syllables };
}

/** It as others work with it: from -1 to 1. */
export const soundOf = ({ sound }: Pronounced): Sound =>
  Float32Array.from(sound, (value) => value / 32768);

/** It has no xiong, and says the same for xong. */
const spell = ({ sound, tone }: Reading) => sound.replace(/^([jqx])iong$/, "$1ong") + tone;

const isVowel = ({ id }: SpeechEvent) => /[aeiouyæɑɐɒəɚɛɜɪɔʊʌ]/.test(String(id ?? ""));
const seconds = ({ audio_position }: SpeechEvent) => audio_position / 1000;

function mandarinSyllables(events: SpeechEvent[], readings: readonly Reading[]): Syllable[] {
  const marks = events.flatMap((event, index) => (event.type === "word" ? [index] : []));
  return marks.flatMap((mark, index) => {
    const reading = readings[index];
    if (!reading) return [];
    const phonemes = events.slice(mark + 1, marks[index + 1]).filter(isPhoneme);
    const word = seconds(events[mark]!),
      first = seconds(phonemes[0] ?? events[mark]!);
    const begins = first - word < CLOSED ? first : word;
    const end = endOf(events, marks[index + 1]) ?? begins + 0.25;
    return [
      {
        begins,
        vowel: Math.max(begins, seconds(phonemes.find(isVowel) ?? events[mark]!)),
        ends: index === marks.length - 1 ? end : end - FADED,
        tone: reading.tone,
        endsWord: reading.endsWord,
      },
    ];
  });
}

/** Each syllable is pronounced alone: it fades at its end, and a short silence follows. */
const FADED = 0.022;
/** A longer silence belongs to a consonant for which the mouth closes. */
const CLOSED = 0.02;

const isPhoneme = ({ type }: SpeechEvent) => type === "phoneme";

/** A syllable lasts until the next one, the last one until the silence. */
function endOf(events: SpeechEvent[], next: number | undefined): number | undefined {
  if (next !== undefined) return seconds(events[next]!);
  const last = events.findLastIndex((event) => isPhoneme(event) && event.id);
  const end = events[last + 1];
  return end && seconds(end);
}

/** A syllable begins with the consonant before its vowel, or with its word. */
function englishSyllables(events: SpeechEvent[]): Syllable[] {
  const starts: { begins: number; vowel: number; tone: number; endsWord: boolean }[] = [];
  let consonant: SpeechEvent | undefined;
  for (const event of events) {
    if (event.type === "word") {
      const last = starts.at(-1);
      if (last) last.endsWord = true;
      consonant = event;
    }
    if (!isPhoneme(event) || !event.id) continue;
    if (!isVowel(event)) {
      consonant ??= event;
      continue;
    }
    const isStressed = /ˈ/.test(String(event.id));
    const begins = seconds(consonant ?? event);
    starts.push({ begins, vowel: seconds(event), tone: isStressed ? 1 : 5, endsWord: false });
    consonant = undefined;
  }
  const end = endOf(events, undefined) ?? 0;
  return starts.map((start, index) => ({ ...start, ends: starts[index + 1]?.begins ?? end }));
}
