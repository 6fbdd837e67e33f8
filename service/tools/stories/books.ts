import { readFileSync } from "node:fs";
import { join } from "node:path";
import { type Book, readBook, wordsOf } from "../../texts/book";

const books = new Map<string, Book>();

/** The tales of one kind of story; `tales/README.md` tells how they are written. */
export function taleBook(name: string): Book {
  const fileOf = () => readFileSync(join(__dirname, "tales", `${name}.txt`), "utf8");
  const book = books.get(name) ?? readBook(fileOf());
  books.set(name, book);
  return book;
}

/** Words that stories of all kinds have in common. */
export const commonWords = (part: string) => wordsOf(taleBook("常用"), part);
