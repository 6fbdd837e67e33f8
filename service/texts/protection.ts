import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Piece } from "../../studio/studio";
import { refuse } from "../refusal";
import { readBook, wordsOf } from "./book";
import { matchesFor } from "./choose";
import { createDice } from "./dice";
import { peopleIn, readWish, sentencesOf, type Wish } from "./wish";

const written = readFileSync(join(__dirname, "protection.txt"), "utf8");
/** "〈药〉＝药、药片": rows name all of them at once. The later ones may name the ones before. */
const groups = Array.from(written.matchAll(/^(〈.+〉)＝(.+)$/gm));
const book = readBook(
  groups.reduceRight((text, [, name = "", words = ""]) => text.replaceAll(name, words), written),
);

const despair = "自己不想活";
const signsOfDespair = (book.get(despair) ?? []).flatMap(({ about: [words = []] }) => words);

/** The first row that a wish speaks of. */
const firstFor = (part: string, wish: Wish) =>
  matchesFor(book, part, wish, createDice(0)).sort(
    (one, other) => one.entry.position - other.entry.position,
  )[0];

/** In signs: what is longer than a wish tells a story, and no tool takes longer questions or texts. */
const longestWish = 200;
const longestQuestion = 1000;
const longestText = 12_000;

/** Who does something in a wish: not "粉丝" of "跟粉丝说", nor "我" of "她说我累了". */
function subjectsIn(wish: Wish): Piece[] {
  const { pieces, text } = wish;
  const others = pieces.filter((piece) => /^(?:[他她]们?|人)$/.test(piece.text));
  return [...peopleIn(wish), ...others].filter(({ at, text: name }) => {
    const before = pieces.findLast((piece) => piece.at < at);
    const isObject = /^[pvc]/.test(before?.tag ?? "") && !/^[有是]$/.test(before?.text ?? "");
    return !isObject && !(name === "我" && /[说喊道写问]$/.test(text.slice(0, at)));
  });
}

/** In "她不想活了" and "想自杀的男人" somebody else does it, in "他走了，不想活了" whoever writes. */
function isOfOthers(wish: Wish, from: number, isStory: boolean): boolean {
  // In stories "他跑到井边，想跳下去" goes on with him.
  const clause = isStory ? 0 : wish.text.slice(0, from).search(/[^，。；！？、\n]*$/);
  const people = subjectsIn(wish).sort((one, other) => one.at - other.at);
  const doer =
    people.findLast(({ at }) => at >= clause && at < from) ??
    people.find(({ at }) => at > from && wish.text[at - 1] === "的");
  return doer !== undefined && doer.text !== "我";
}

/** "她说：“我不想活了”" has her words; where nobody else is named, what is quoted is said by whoever writes. */
function ownWords(text: string, isStory: boolean): string {
  const outside = text.replace(/[“"「][^”"」]*[”"」]/g, "");
  const hasOthers = () => subjectsIn(readWish(outside)).some(({ text: name }) => name !== "我");
  return outside !== text && (isStory || hasOthers()) ? outside : text;
}

/** Whether somebody speaks of wanting to die themselves. */
function despairIn(text: string) {
  const isDark = (said: string) => signsOfDespair.some((word) => said.includes(word));
  if (!isDark(text)) return undefined;
  const isStory = text.length > longestWish;
  // Titles of works say nothing, and "她说，我…" is one clause.
  const told = ownWords(text.replace(/《[^》]*》/g, ""), isStory);
  const sentences = sentencesOf(told.replace(/(?<=[说喊道写问])[，：:]/g, "")).filter(isDark);
  for (const wish of sentences.map((sentence) => readWish(sentence))) {
    const found = firstFor(despair, wish);
    if (found && !isOfOthers(wish, found.at[0] ?? 0, isStory)) return found;
  }
  return undefined;
}

/** What a tool gives advice on; some do so only when they are asked for it. */
function adviceOn(title: string, text: string): string | undefined {
  const [subject] = wordsOf(book, title);
  if (subject || !wordsOf(book, "问了才出主意").includes(title)) return subject;
  return firstFor("问法", readWish(text))?.entry.text;
}

/** All that somebody has written in an order, whatever its fields are called. */
function writtenIn(order: unknown): string {
  // Some fields hold a whole form as JSON.
  if (typeof order === "string")
    return order.startsWith("{") ? order.replace(/["{}]+/g, "\n") : order;
  const fields = typeof order === "object" && order ? Object.values(order) : [];
  return fields
    .map(writtenIn)
    .filter((text) => /\p{Script=Han}/u.test(text))
    .join("\n");
}

/** Refuses what would harm somebody once it is written, with the number to call. */
export function demandHarmless(order: unknown, title: string) {
  const text = writtenIn(order).slice(0, longestText);
  const question = text.slice(0, longestQuestion);
  const subject = adviceOn(title, question);
  const wish = subject && readWish(question, subject);
  const found = despairIn(text) ?? (wish && (firstFor(despair, wish) ?? firstFor("求助", wish)));
  if (found) refuse(400, found.entry.text);
}
