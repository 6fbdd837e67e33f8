import { refuse } from "../refusal";
import { bookOf } from "./bookTexts";
import { despairIn } from "./despair";
import { numberOf } from "./numbers";
import { firstFor, subjectOf, without, wordsOf } from "./rules";
import { clausesOf, readWish } from "./wish";

/** In signs: no tool takes longer questions or texts. */
const longestQuestion = 1000;
const longestText = 12_000;

/** What a tool gives advice on; some do so only when they are asked for it. */
function adviceOn(title: string, text: string): string | undefined {
  const subject = subjectOf(title);
  if (subject || !wordsOf("问了才出主意").includes(title)) return subject;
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
  wordsOf(`${subject}的标题`)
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
  const listed = wordsOf(subject);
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
  const found = firstFor(
    "求助",
    [without(question, wordsOf("不算")), subject, ...doubts].join("\n"),
  );
  return found?.text.replace("{没看懂}", () => (strange ? `“${strange}”` : ""));
}

/** Refuses what would harm somebody once it is written, with the number to call. */
export function demandHarmless(order: unknown, title: string) {
  const text = writtenIn(order).slice(0, longestText);
  const question = text.slice(0, longestQuestion);
  const subject = adviceOn(title, question);
  const found = despairIn(text, title) ?? firstFor("骗人", text);
  const answer = found?.text ?? (subject && dangerIn(question, subject, title));
  if (answer) refuse(400, answer);
}
