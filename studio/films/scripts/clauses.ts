import { join } from "node:path";
import { cut } from "../../words/cut";
import { listsIn } from "../../words/lists";
import type { Telling, Word } from "../../words/readWish";
import { meaningOf } from "../../words/vocabulary";

/** One or more words of a clause that are one to its grammar; `word` is the one that the others only describe. */
export interface Phrase {
  sign: string;
  text: string;
  at: number;
  word?: Word;
  /** What a text goes on to call them: of "卖鱼的阿姨" the last word, but "两只小猫" and "妈妈和女儿" are some. */
  name: string;
}

/** The lists of clauses.txt by the first sign of what stands above each. */
const lists = new Map(
  [...listsIn(join(__dirname, "clauses.txt"))].map(([heading, rows]) => [
    heading.replace(/[，、].*/, ""),
    rows,
  ]),
);
const rowsOf = (heading: string) => (lists.get(heading) ?? []).map((row) => row.split(" => "));
const signs = new Map(
  [...lists]
    .filter(([heading]) => heading.length === 1)
    .flatMap(([heading, rows]) =>
      rows.flatMap((row) => row.split(" ").map((word) => [word, heading] as const)),
    ),
);
const grammar = rowsOf("语法").map(([sign = "", as = ""]) => ({
  sign: new RegExp(sign, "dg"),
  as,
}));

/** "走路：回家 出门": each word of a list with what stands for all of them. */
const alike = (heading: string) =>
  rowsOf(heading).flatMap(([row = ""]) => {
    const [as = "", words = ""] = row.split("：");
    return words.split(" ").map((word) => [word, as] as const);
  });

/** What is seen of a deed that no picture shows by itself: whoever leaves walks. */
const plays = new Map(alike("演成"));
export const playedAs = (text: string) => meaningOf(plays.get(text) ?? "");

const plainWords = new Map(alike("换成").sort(([one], [other]) => other.length - one.length));
const replaced = new RegExp([...plainWords.keys()].join("|"), "g");
/** A text in words for the same that pictures know: "果园" for "橘子园". */
export const plainly = (text: string) =>
  text.replace(replaced, (word) => plainWords.get(word) ?? word);
/** The same in the words of that text. */
export const asTold = (name: string, text: string) =>
  [...plainWords].reduce(
    (told, [word, as]) => (text.includes(word) ? told.replace(as, word) : told),
    name,
  );

// biome-ignore format: a short table
const kinds: Partial<Record<string, string>> = {
  person: "人", animal: "兽", thing: "物", food: "物", plant: "物", clothing: "物", place: "地", hour: "时", season: "时", occasion: "时",
  weather: "天", body: "身", hair: "身", feeling: "感", colour: "饰", view: "饰", style: "饰", idea: "饰",
};

/** Someone may hold themselves so and do something else meanwhile. */
export const faint = /^(?:glance|aside|away|upward|lowered|think|rest|show)$/;

/** Whoever sits or kneels does so, too, while they do something else. */
const posture = /^(?:sit|squat|kneel|climb|meditate)$/;

/** "宜宾" only tells where that is, and of "新疆" one sees no clothes either. */
export const isPlaceName = ({ kind = "clothing", text }: Word) =>
  kind === "clothing" && cut(text).every(({ tag }) => tag === "ns");

function signOf(word: Word, next: string): string {
  if (isPlaceName(word)) return "地";
  const { kind = "thing", text, draws, what, by } = word;
  const known = signs.get(text) ?? (kind === "person" && signs.get(text.slice(-2)));
  if (known) return known;
  if (!/^(?:act|feat)$/.test(kind)) return kinds[kind] ?? "物";
  if (/.给$/.test(text)) return "递";
  const { pose, play, dance, thing, sleeps } = draws;
  const isUndrawn = Object.keys(draws).length === 0 && meaningOf(text) !== undefined;
  if (sleeps || isUndrawn) return "动";
  if (/.[着在]$/.test(text) || /^[着在]/.test(next)) return "静";
  if (play === "stride" || play === "run") return "行";
  if (play ?? dance) return "动";
  if (pose) return posture.test(pose) ? "坐" : faint.test(pose) ? "静" : "动";
  const isHandling = thing ?? (what?.kind === "thing" && what.draws.thing);
  return isHandling && by?.kind !== "animal" ? "动" : "虚";
}

function wordsIn({ text, words }: Telling): Phrase[] {
  const between = (from: number, to: number) =>
    cut(text.slice(from, to)).map((piece): Phrase => {
      const isEnd = /^[，。；！？：、\s]+$/.test(piece.text);
      const isCount = /^[mq]/.test(piece.tag);
      // Dictionaries have "轻轨" and "高铁" for what describes others.
      const isName = /^[bj]/.test(piece.tag) && piece.text.length > 1;
      const other = isEnd ? "句" : isCount ? "数" : isName ? "物" : "饰";
      return {
        sign: signs.get(piece.text) ?? other,
        text: piece.text,
        name: piece.text,
        at: from + piece.at,
      };
    });
  let at = 0;
  const phrases = words.flatMap((word) => {
    if (word.at < at) return [];
    const before = between(at, word.at);
    at = word.at + word.text.length;
    const sign = signOf(word, text.slice(at));
    if (sign === "饰" && word.kind === "act") word.draws = { isPlain: true };
    return [...before, { sign, text: word.text, name: word.text, at: word.at, word }];
  });
  return [...phrases, ...between(at, text.length)];
}

export const signsOf = (phrases: readonly Phrase[]) => phrases.map(({ sign }) => sign).join("");

/** The phrases of a clause: of "戴草帽的老人在果园里摘橘子" somebody, a place and what is done. */
export function phrasesOf(telling: Telling): Phrase[] {
  const phrases = wordsIn(telling);
  for (const { sign, as } of grammar)
    for (const { 0: found, index, indices } of [...signsOf(phrases).matchAll(sign)].reverse()) {
      const parts = phrases.slice(index, index + found.length);
      const head = phrases[indices?.slice(1).find(Boolean)?.[0] ?? index]!;
      const text = parts.map((part) => part.text).join("");
      const isMany = /[和们]/.test(found) || (head.word?.count ?? 1) > 1;
      const name = isMany && found.length < 4 ? text : head.name;
      // Nobody dances in "一双舞鞋", or wraps anything in "从包里".
      if (/[数地物人时]/.test(as))
        for (const { word } of parts) if (word?.kind === "act") word.draws = { isPlain: true };
      const whole = { ...head, sign: as === "$1" ? head.sign : as, text, name, at: parts[0]!.at };
      phrases.splice(index, found.length, whole);
    }
  return phrases;
}

/** One thing that happens, or a place, or someone who is there. */
export interface Step {
  text: string;
  signs: string;
  phrases: readonly Phrase[];
  /** Whom or what it tells of by itself. */
  own?: Phrase;
}

/** After one thing is done the next begins, but "坐着看书" is one. */
const next = /动[人兽物身天数]?地?了*(?=(?:给人|把物|[饰感在地])*动)|动[物身]?后|空+句?|句/g;

export function stepsIn(telling: Telling): Step[] {
  const phrases = phrasesOf(telling);
  const all = signsOf(phrases);
  const ends = [...all.matchAll(next)].map(({ 0: found, index }) => index + found.length);
  const places = [0, ...ends, phrases.length];
  return places.slice(1).flatMap((end, index) => {
    const own = phrases.slice(places[index], end).filter(({ sign }) => sign !== "空");
    return own.some(({ sign }) => sign !== "句") ? stepOf(own) : [];
  });
}

function stepOf(phrases: readonly Phrase[]): Step {
  const signs = signsOf(phrases);
  const [before = ""] = /^[时地天饰旁在近感了]*(?=[人兽物身])/.exec(signs) ?? [];
  const own = phrases[before.length];
  const text = phrases.map((phrase) => phrase.text).join("");
  return { text, signs, phrases, ...(own && /[人兽物身]/.test(own.sign) && { own }) };
}

export const isSomeone = ({ sign }: Phrase) => /[人兽]/.test(sign);
