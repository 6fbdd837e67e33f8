import { readFileSync } from "node:fs";
import { join } from "node:path";
import { refusalIn, refuse } from "../refusal";
import { addresseeIn } from "./addressee";
import { adviceFor } from "./advice";
import { type Book, readBook, wordsOf } from "./book";
import { matchesFor } from "./choose";
import { createDice } from "./dice";
import type { Options } from "./draft";
import { closestTo, lengthOf } from "./length";
import { lightIn } from "./told";
import { clausesOf, isAsking, isOnlyNamed, readRequest, readWish, unwantedIn } from "./wish";
import { Unwritable, writeFrom } from "./write";

/** Those that were used last; the others are read again when they are needed. */
const books = new Map<string, Book>();
const mostBooks = 10;

/** The book of a tool, with those that it names under "== 另见" and the words that all have in common. */
export function bookOf(title: string): Book {
  const read = (name: string) => readFileSync(join(__dirname, "books", `${name}.txt`), "utf8");
  const others = () => wordsOf(readBook(read(title)), "另见");
  const book = books.get(title) ?? readBook(...[title, ...others(), "常用"].map(read));
  books.delete(title);
  books.set(title, book);
  const [oldest = title] = books.keys();
  if (books.size > mostBooks) books.delete(oldest);
  return book;
}

/** What users are told whose wish a tool can't work out. */
export const adviceIn = (title: string, wish: string) => adviceFor(bookOf(title), readWish(wish));

/** Books can ask how much was told. */
function detailOf(matter: string, book: Book): string {
  const clauses = clausesOf(matter);
  const forms = lightIn(book);
  if (clauses.every((clause) => isOnlyNamed(clause) || forms.includes(clause)))
    return "只有题目 说得少";
  const { length } = clauses.flatMap((clause) => clause.split("、"));
  if (length > 6) return "有细节 说得多 说得细";
  return length > 2 ? "有细节 说得多" : "有细节 说得少";
}

/** Who has told little gets no long text. */
const longEnough = 0.6;

const tooShort = "这几句还写不满一篇。请再写两三件具体的事，例如时间、地点、谁说了什么。";
const tooLong = (text: string) =>
  `这些内容够写${Math.max(50, Math.floor(lengthOf(text) / 50) * 50)}字左右。请再写几件具体的事，或把篇幅改短一点。`;

const leastKnown = 0.4;

/** The clause that can be written by itself, if it is a fair part of what was asked for, or all of the question. */
export function knownIn(matter: string, isKnown: (clause: string) => boolean) {
  const clauses = clausesOf(matter);
  const asking = clauses.filter(isAsking);
  const isFair = ({ length }: string) =>
    length < matter.length - 1 && length > matter.length * leastKnown;
  // Who "她" is was told before.
  const whole = (asking.length > 0 ? asking : clauses).filter((each) => !/^[他她它]/.test(each));
  return whole.find((clause) => isFair(clause) && isKnown(clause));
}

/** Writes what was asked for with the book of a tool. What can't be written is refused with what to add. */
export function writeByBook(title: string, topic: string, options: Options): string {
  const { room, around = "", given } = options;
  const book = bookOf(title);
  const request = given ? { matter: topic, manner: "", length: 0 } : readRequest(topic, book);
  const { matter, manner } = request;
  const length = book.has("不论长短") ? 0 : request.length;
  const isShort = wordsOf(book, "要短").some((word) => manner.includes(word));
  const addressee = addresseeIn(topic);
  const [kind] = matchesFor(book, addressee && "对谁", readWish(addressee), createDice(0));
  const known = [around, detailOf(matter, book), manner, kind?.entry.text];
  const wish = readWish(matter, known.join(" "), addressee);
  const write = (size: number) => writeFrom(book, wish, { ...options, room: size });
  try {
    const text = length ? closestTo(length, write) : write(isShort ? 0 : room);
    const wanted = length || Number(wordsOf(book, "最短")[0] ?? 0);
    if (lengthOf(text) < wanted * longEnough) refuse(400, length ? tooLong(text) : tooShort);
    return text;
  } catch (error) {
    if (!(error instanceof Unwritable)) throw error;
    const [next] = wordsOf(book, "再试");
    if (next) return writeByBook(next, topic, options);
    const isKnown = (clause: string) =>
      !isOnlyNamed(clause) && !refusalIn(() => writeByBook(title, clause, options));
    // Whoever can't eat shrimps isn't told to leave that out.
    const part = unwantedIn(wish).length > 0 ? undefined : knownIn(given ? "" : matter, isKnown);
    if (!part) return refuse(400, error.message);
    return refuse(400, `这些还写不到一起，不收您的点数。只写“${part}”，现在就能写。`);
  }
}
