import { readFileSync } from "node:fs";
import { join } from "node:path";
import { type Book, readBook, wordsOf } from "../../texts/book";

const books: Record<string, Book> = {};

/** The tales of one kind of story; `tales/README.md` tells how they are written. */
export function taleBook(name: string): Book {
  books[name] ??= readBook(readFileSync(join(__dirname, "tales", `${name}.txt`), "utf8"));
  return books[name];
}

/** Words that stories of all kinds have in common. */
export const commonWords = (part: string) => wordsOf(taleBook("常用"), part);
