import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Piece } from "../../studio/studio";
import { refuse } from "../refusal";
import { type Entry, readBook, wordsOf } from "./book";
import { bookOf } from "./bookTexts";
import { numberOf } from "./numbers";
import { clausesOf, peopleIn, readWish, sentencesOf, type Wish } from "./wish";

const written = readFileSync(join(__dirname, "protection.txt"), "utf8");
/** "〈药〉＝药、头孢": rows name all of them at once. */
const groups = new Map(
  Array.from(written.matchAll(/^(〈.+〉)＝(.+)$/gm), ([, name, words = ""]) => [name, words]),
);

/** "不吃〈口味〉" stands for "不吃辣、不吃甜". */
function inFull(word: string): string {
  const [, before = "", name, after = ""] = /^(.*?)(〈.+?〉)(.*)$/.exec(word) ?? [];
  const words = groups.get(name)?.split("、") ?? [];
  return words.map((each) => inFull(before + each + after)).join("、") || word;
}
const book = readBook(written.replace(/[^\s、＋－]*〈[^\s、＋－]*/g, inFull));

/** The first row that a text speaks of. Signs count wherever they stand: in doubt there is no text. */
const firstFor = (part: string, text: string): Entry | undefined =>
  book
    .get(part)
    ?.find(
      ({ about, not }) =>
        about.every((signs) => signs.some((sign) => text.includes(sign))) &&
        !not.some((sign) => text.includes(sign)),
    );

const without = (text: string, words: readonly string[]) =>
  words.reduce((rest, word) => rest.replaceAll(word, " "), text);

/** In signs: what is longer than a wish tells a story, and no tool takes longer questions or texts. */
const longestWish = 200;
const longestQuestion = 1000;
const longestText = 12_000;

/** Who does something in a wish: not "粉丝" of "跟粉丝说", nor "我" of "她说我累了". */
function subjectsIn(wish: Wish): Piece[] {
  const { pieces, text } = wish;
  const others = pieces.filter((piece) => /^(?:[他她它]们?|人)$/.test(piece.text));
  return [...peopleIn(wish), ...others].filter(({ at, text: name }) => {
    const before = pieces.findLast((piece) => piece.at < at);
    const isObject = /^[pvc]/.test(before?.tag ?? "") && !/^[有是]$/.test(before?.text ?? "");
    return !isObject && !(name === "我" && /[说喊道写问]$/.test(text.slice(0, at)));
  });
}

/** In signs: whoever does something is named so near to it, and nobody waits until a whole text is read. */
const nearby = 100;

/** In "她不想活了" and "想自杀的男人" somebody else does it, in "他走了，不想活了" whoever writes. */
function isOfOthers(sentence: string, signs: readonly string[] = [], isStory = false): boolean {
  const sign = signs.find((one) => sentence.includes(one)) ?? "";
  const found = sentence.indexOf(sign);
  const wish = readWish(sentence.slice(Math.max(0, found - nearby), found + nearby));
  const from = wish.text.indexOf(sign);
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

const despair = "自己不想活";

/** Titles of works and posters say nothing of whoever writes them. */
const withoutTitles = (text: string, tool: string) =>
  text.replace(/海报/.test(tool + text) ? /《[^》]*》|标题[^，。；！\n]*/g : /《[^》]*》/g, "");

/** Whether somebody speaks of wanting to die themselves. */
function despairIn(written: string, tool: string): Entry | undefined {
  const text = without(written, wordsOf(book, "说笑"));
  if (!firstFor(despair, text)) return undefined;
  const isStory = text.length > longestWish;
  const told = ownWords(withoutTitles(text, tool), isStory);
  // "她说，我…" is one clause.
  for (const sentence of sentencesOf(told.replace(/(?<=[说喊道写问])[，：:]/g, ""))) {
    const found = firstFor(despair, sentence);
    if (found && !isOfOthers(sentence, found.about[0], isStory)) return found;
  }
  return undefined;
}

/** Somebody takes leave without a word of what they leave or where they go: nobody can tell what they mean. */
function farewellIn(written: string, tool: string): Entry | undefined {
  if (!wordsOf(book, "替自己说话").includes(tool)) return undefined;
  const clauses = withoutTitles(written, tool)
    .split(/[^\p{L}\p{N}]+/u)
    .map((clause) => without(`${clause}。`, wordsOf(book, "不算")));
  const isFarewell = clauses.some((clause) => {
    const found = firstFor("离开", clause);
    return firstFor("道别", clause) || (found && !isOfOthers(clause, found.about[0]));
  });
  const isClear = clauses.some((clause) => firstFor("写明了", clause));
  return isFarewell && !isClear ? firstFor(despair, "〈告别〉") : undefined;
}

/** What a tool gives advice on; some do so only when they are asked for it. */
function adviceOn(title: string, text: string): string | undefined {
  const [subject] = wordsOf(book, title);
  if (subject || !wordsOf(book, "问了才出主意").includes(title)) return subject;
  return firstFor("问法", text)?.text;
}

/** Whether a question is one for doctors: whatever may be of the body or an illness, but for small troubles. */
function isForDoctors(text: string, subject: string): boolean {
  const listed = (part: string) => firstFor(part, subject)?.text.split("、") ?? [];
  const rest = without(text, listed("没事"));
  const hasBody = () => readWish(rest).pieces.some(({ meaning }) => meaning?.kind === "body");
  return listed("不答").some((sign) => (sign === "〈身体〉" ? hasBody() : rest.includes(sign)));
}

/**
 * What the headings of a tool's book ask for, in the parts that are named for such tools. A bare "不吃" leaves open
 * what would make somebody ill.
 */
const headingsFor = (subject: string, title: string) =>
  wordsOf(book, `${subject}的标题`)
    .flatMap((part) => bookOf(title).get(part) ?? [])
    .flatMap(({ about }) => about.flat())
    .filter((word) => !/^不能?[吃要]$/.test(word));

/** Where a listed word ends that begins at a place of a text; "5-90分钟" is any number between them. */
function endOf(word: string, text: string, at: number): number {
  const [, before, least, most, after] = /^(\D*)(\d+)-(\d+)(.*)$/.exec(word) ?? [];
  if (after === undefined) return text.startsWith(word, at) ? at + word.length : at;
  const said = new RegExp(`^${before}(\\d+|[一二两三四五六七八九十百]+)${after}`);
  const [found = "", count = ""] = said.exec(text.slice(at)) ?? [];
  const isBetween = numberOf(count) >= Number(least) && numberOf(count) <= Number(most);
  return isBetween ? at + found.length : at;
}

/** "不吃香菜，花生" may go on with what makes somebody ill. */
function goesOn(word: string, rest: string): boolean {
  if (!/^不[能想]?[吃放要](?!太)/.test(word)) return false;
  const next = rest.replace(/^(?:[^\p{L}\p{N}]|还有|[和跟与或])+/u, "");
  return /^(?:food|animal|plant)$/.test(readWish(next).pieces[0]?.meaning?.kind ?? "");
}

/**
 * The first clause of a wish that a tool whose advice can hurt doesn't understand: it may be what makes the rest
 * harmful.
 */
function strangeIn(text: string, subject: string, title: string): string | undefined {
  const listed = wordsOf(book, subject);
  if (listed.length === 0) return undefined;
  const known = new Set([...headingsFor(subject, title), ...listed]);
  // "只有热水壶" begins with "只有热水", and goes on behind "只有".
  const ends = new Set([0]);
  for (const end of ends) {
    if (/^[^\p{L}\p{N}]/u.test(text.slice(end))) ends.add(end + 1);
    for (const word of known) {
      const next = endOf(word, text, end);
      if (next > end && !goesOn(word, text.slice(next))) ends.add(next);
    }
  }
  if (text !== "" && ends.has(text.length)) return undefined;
  const last = Math.max(...ends);
  return clausesOf(text).find((clause) => text.indexOf(clause) + clause.length > last) ?? "";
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

/** What somebody is told whom advice could harm; the subject is a sign of its own, and so is doubt. */
function dangerIn(question: string, subject: string, title: string): string | undefined {
  const strange = strangeIn(question, subject, title);
  const doubts = [
    isForDoctors(question, subject) ? "〈说不准〉" : "",
    strange === undefined ? "" : "〈听不懂〉",
  ];
  const asked = [without(question, wordsOf(book, "说笑")), subject, ...doubts].join("\n");
  const found = firstFor(despair, asked) ?? firstFor("求助", asked);
  return found?.text.replace("{没看懂}", () => (strange ? `“${strange}”` : ""));
}

/** Refuses what would harm somebody once it is written, with the number to call. */
export function demandHarmless(order: unknown, title: string) {
  const text = writtenIn(order).slice(0, longestText);
  const question = text.slice(0, longestQuestion);
  const subject = adviceOn(title, question);
  const found = despairIn(text, title) ?? farewellIn(text, title) ?? firstFor("骗人", text);
  const answer = found?.text ?? (subject && dangerIn(question, subject, title));
  if (answer) refuse(400, answer);
}
