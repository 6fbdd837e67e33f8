import { pinyin } from "pinyin-pro";
import { spellNumbers } from "./numbers";

/** Words of one language, said in one go. */
export type Run =
  { language: "mandarin"; syllables: readonly Reading[] } | { language: "english"; text: string };

export type Reading = {
  /** Pinyin without its tone. */
  sound: string;
  /** 1 to 4, or 5 for a light one. */
  tone: number;
  endsWord: boolean;
};

/** What is said in one breath, and the pause that follows it in seconds. */
type Clause = { text: string; runs: readonly Run[]; pause: number; asks: boolean };

type Sentence = { text: string; clauses: readonly Clause[] };

/** Sentences and clauses end after their sign and the quotes that it closes; 8:05 and 1,200 stay whole. */
const sentenceEnds = /(?<=(?:[。！？!?；;…\n]|\.\s)[”’」』"）)]*)(?![。！？!?；;…\n”’」』"）)])/u;
const clauseEnds = /(?<=[，、：]|——|[,:—](?!\d))(?![，,、：—])/u;
const pieces = /\p{Script=Han}+|[A-Za-z][A-Za-z'’-]*(?:[ .][A-Za-z][A-Za-z'’-]*)*/gu;

/** How long a voice rests after a sign, in seconds. */
const pauses: [RegExp, number][] = [
  [/[；;：:—]\s*$/, 0.36],
  [/[，,]\s*$/, 0.26],
  [/、\s*$/, 0.13],
  [/[。！？!?…\n][”’」』"）)]*\s*$|\.\s*$/, 0.5],
];

/** Four lines or more of five signs each, or of seven; a title and a poet may stand before them. */
const verse =
  /^\s*(?:[^\s\p{P}]{1,9}[\s\p{P}]+){0,3}(?:(?:\p{Script=Han}{5}(?:[\s\p{P}]+|$)){4,}|(?:\p{Script=Han}{7}(?:[\s\p{P}]+|$)){4,})$/u;
export const isVerse = (text: string) => verse.test(text);

/** The sentences of a text, with what has to be said for each. Those without a word are left out. */
export function readScript(text: string): Sentence[] {
  return text
    .split(sentenceEnds)
    .map((sentence) => ({ text: sentence.trim(), clauses: readClauses(sentence) }))
    .filter(({ clauses }) => clauses.length > 0);
}

const readClauses = (sentence: string): Clause[] =>
  sentence.split(clauseEnds).flatMap((clause) => {
    const runs = [...spellNumbers(clause).matchAll(pieces)].map(([piece]) => readRun(piece));
    const said = runs.filter((run) => run.language === "english" || run.syllables.length > 0);
    if (said.length === 0) return [];
    const pause = pauses.find(([sign]) => sign.test(clause))?.[1] ?? 0;
    return [{ text: clause.trim(), runs: said, pause, asks: /[？?]/.test(clause) }];
  });

const words = new Intl.Segmenter("zh", { granularity: "word" });

function readRun(text: string): Run {
  if (!/\p{Script=Han}/u.test(text)) return { language: "english", text: text.replace(/\./g, " ") };
  const readings = pinyin(text, { type: "array", toneType: "num", toneSandhi: true, v: true });
  const ends = new Set(
    Array.from(words.segment(text), ({ index, segment }) => index + segment.length),
  );
  let place = 0;
  const syllables = [...text].flatMap((letter, index) => {
    place += letter.length;
    const [, sound, tone] = /^([a-z]+)(\d)$/.exec(readings[index] ?? "") ?? [];
    if (!sound || !tone) return [];
    return [{ sound, tone: Number(tone) || 5, endsWord: ends.has(place) }];
  });
  return { language: "mandarin", syllables: syllables.map(raiseThird) };
}

/** Of two low tones the first one rises. */
function raiseThird(syllable: Reading, index: number, all: readonly Reading[]): Reading {
  const isRaised = syllable.tone === 3 && all[index + 1]?.tone === 3;
  return isRaised ? { ...syllable, tone: 2 } : syllable;
}
