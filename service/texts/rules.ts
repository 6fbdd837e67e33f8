import { readFileSync } from "node:fs";
import { join } from "node:path";
import { type Book, type Entry, readBook, wordsOf as wordsIn } from "./book";

/** The kinds of tools that give advice. */
export const subjects = ["过日子", "拿主意", "谈心", "要吃饭", "要锻炼"] as const;

/** What the service asks `protection.txt` for. */
const names = [
  ...["自己不想活", "告别", "骗人", "求助", "问法", "不答", "没事"],
  ...["替自己说话", "想", "旁的", "不算", "问了才出主意"],
  ...["要吃饭", "要锻炼", "要吃饭的标题", "要锻炼的标题"],
  ...subjects.map((subject) => `${subject}的工具`),
];
/** Signs that no wish has: the service adds them itself. */
const situations = ["〈身体〉", "〈说不准〉", "〈听不懂〉"];

const definition = /^(〈\p{L}+〉)＝(.+)$/u;
/** A list for the part of its name, or a row of signs. */
const listed = /^(?:-\p{L}+|#) (.+)$/u;
/** "5-90分钟" is the only place for a narrow sign. */
const word = /^(?:[\p{L}\p{N}]|〈\p{L}+〉|(?<=\d)-(?=\d))+$/u;

function refuseLine(what: string): never {
  throw new Error(what);
}

/**
 * Reads what people who don't program write. It keeps others from harm, so nothing in it is guessed: the service doesn't
 * start until each line is understood.
 */
export function readRules(written: string): Book {
  // Some editors add a mark in front, and their own ends of lines.
  const lines = `${written.replace(/^\uFEFF|\r/g, "")}\n== 完`.split("\n");
  const groups = new Map(
    lines.flatMap((line) => {
      const [, name, words = ""] = definition.exec(line) ?? [];
      return name ? [[name, words.split("、")] as const] : [];
    }),
  );

  /** "不吃〈口味〉" stands for "不吃辣、不吃甜". */
  function inFull(sign: string): string[] {
    const [, before = "", name = "", after = ""] = /^(.*?)(〈.+?〉)(.*)$/.exec(sign) ?? [];
    if (name === "" || situations.includes(name)) return [sign];
    const words = groups.get(name) ?? refuseLine(`没有写${name}是哪些词`);
    return words.flatMap((each) => inFull(before + each + after));
  }

  /** A line as books have it. */
  function read(line: string, above: string): string {
    const [, name, defined] = definition.exec(line) ?? [];
    const words = defined ?? listed.exec(line)?.[1];
    const wrong = words?.split(/[、＋－]/).find((each) => !word.test(each));
    if (wrong !== undefined) refuseLine(`“${wrong}”不是一个词，词之间只能用“、”“＋”“－”`);
    const full = words?.replace(/[^、＋－]+/g, (each) => inFull(each).join("、"));
    if (name && lines.filter((each) => each.startsWith(`${name}＝`)).length > 1)
      refuseLine(`${name}写了两次`);
    if (name || line === "") return "";

    const isBelowRow = above.startsWith("# ");
    if (isBelowRow && !/^[#-]/.test(line)) refuseLine("上面的“#”没有回答");
    if (!isBelowRow && line.startsWith("- ")) refuseLine("这个回答上面没有“#”");
    if (words && full) return line.replace(words, () => full);
    if (/^(?:== \p{L}+|- .+)$/u.test(line)) return line;
    // Notes are for its readers, and stand above what they explain.
    const isNote = /^(?:==|$)/.test(above) && /^[\p{L}“].*。$/u.test(line);
    return isNote ? "" : refuseLine("看不懂这一行；说明只能写在一部分的开头，用“。”结束");
  }

  let above = "";
  const rules = lines.map((line, index) => {
    try {
      return read(line, above);
    } catch (error) {
      throw new Error(`protection.txt 第${index + 1}行：${(error as Error).message}`);
    } finally {
      if (/^[#=-]/.test(line)) above = line;
    }
  });
  const book = readBook(rules.join("\n"));
  const missing = names.find((name) => !book.has(name));
  const unknown = [...book.keys()].find((name) => !names.includes(name));
  if (missing) throw new Error(`protection.txt 少了“${missing}”`);
  if (unknown) throw new Error(`protection.txt 里的“${unknown}”没有用处`);
  return book;
}

const book = readRules(readFileSync(join(__dirname, "protection.txt"), "utf8"));

export const rowsOf = (part: string): readonly Entry[] => book.get(part) ?? [];
export const wordsOf = (part: string) => wordsIn(book, part);

/** The first row that a text speaks of. Signs count wherever they stand: in doubt there is no text. */
export const firstFor = (part: string, text: string): Entry | undefined =>
  rowsOf(part).find(
    ({ about, not }) =>
      about.every((signs) => signs.some((sign) => text.includes(sign))) &&
      !not.some((sign) => text.includes(sign)),
  );

export const without = (text: string, words: readonly string[]) =>
  words.reduce((rest, each) => rest.replaceAll(each, " "), text);
