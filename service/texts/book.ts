/** Something a book can say, and what a wish has to speak of for it. */
export interface Entry {
  /** A word of each group has to be in the wish. */
  about: readonly string[][];
  /** None of these may be. */
  not: readonly string[];
  text: string;
  /** The texts under one heading are equals: chance decides between them. */
  heading: number;
  /** Several texts of a part are said in the order in which the book has them. */
  position: number;
}

/** Texts by the name of the part that they stand in. */
export type Book = ReadonlyMap<string, readonly Entry[]>;

type Heading = Pick<Entry, "about" | "not">;

const anybody = "都可以";
const listOf = (written: string) => written.split("、").filter(Boolean);

/** Headings that ask for children mean grandchildren too. */
const children = listOf("孩子、孙女、孙子、外孙、外孙女");
const withAlike = (word: string) => (word === children[0] ? children : word);

/** What these words exclude stands for more: what isn't for a shop isn't for a "饺子馆" either. */
const excluded: Record<string, string[] | undefined> = {
  店: listOf("店、馆、铺"),
  拿不动的: listOf(
    "车、汽车、货车、卡车、火车、船、轮船、飞机、井、古井、桥、石狮子、雕像、水缸、钢琴、冰箱、洗衣机、电视、沙发、床、衣柜、柜子",
  ),
  不上班的: listOf("小偷、强盗、骗子、凶手、杀手、犯人、逃犯、乞丐、流浪汉、病人"),
};

/** "雨、雪＋伞－婚礼": rain or snow, an umbrella, and no wedding. */
function readHeading(written: string): Heading {
  const [wanted = "", ...not] = written.trim().split("－");
  const about =
    wanted === anybody ? [] : wanted.split("＋").map((group) => listOf(group).flatMap(withAlike));
  return { about, not: not.flatMap(listOf).flatMap((word) => excluded[word] ?? word) };
}

/** "- " begins a text, "-名字 " one for the part of that name. */
const beginning = /^-(\S*) (.*)$/;

/** Reads what `books/README.md` explains to those who write the books. Several files can be one book. */
export function readBook(...files: string[]): Book {
  const book = new Map<string, Entry[]>();
  let part = "";
  let headings: Heading[] = [];
  let texts: { part: string; text: string }[] = [];
  let count = 0;
  function close() {
    const meant = headings.length > 0 ? headings : [readHeading(anybody)];
    for (const { part, text } of texts) {
      const entries = book.get(part) ?? [];
      book.set(part, entries);
      const entry = { text: text.trim(), heading: count, position: entries.length };
      entries.push(...meant.map((each) => ({ ...each, ...entry })));
    }
    if (texts.length > 0) headings = [];
    texts = [];
    count += 1;
  }
  // What stands before the first part of a file is for its readers.
  for (const line of files.flatMap((file) => ["== 序", ...file.split("\n")])) {
    const [, name, text] = beginning.exec(line) ?? [];
    const last = texts.at(-1);
    if (line.startsWith("== ")) {
      close();
      headings = [];
      part = line.slice(3);
    } else if (line.startsWith("# ")) {
      if (texts.length > 0) close();
      headings.push(readHeading(line.slice(2)));
    } else if (text !== undefined) texts.push({ part: name || part, text });
    else if (last) last.text += `\n${line}`;
  }
  close();
  return book;
}

const lists = new WeakMap<readonly Entry[], readonly string[]>();

/** The words of a part that only lists some. Whoever writes asks for them thousands of times. */
export function wordsOf(book: Book, part: string): readonly string[] {
  const entries = book.get(part);
  if (!entries) return [];
  const words = lists.get(entries) ?? entries.flatMap(({ text }) => listOf(text));
  lists.set(entries, words);
  return words;
}
