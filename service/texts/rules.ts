import { readFileSync } from "node:fs";
import { join } from "node:path";
import { type Book, type Entry, readBook, wordsOf as wordsIn } from "./book";

/** The kinds of tools that give advice. */
export const subjects = ["过日子", "拿主意", "谈心", "要吃饭", "要锻炼"];

/** What the service asks `protection.txt` for. */
const names = [
  ...["自己不想活", "告别", "骗人", "求助", "问法", "不答", "没事"],
  ...["替自己说话", "想", "旁的", "不算", "问了才出主意"],
  ...["要吃饭", "要锻炼", "要吃饭的标题", "要锻炼的标题"],
  ...subjects.map((subject) => `${subject}的工具`),
];
/** Signs that no wish has: the service adds them itself. */
const situations = ["〈身体〉", "〈说不准〉", "〈听不懂〉"];

/** "5-90分钟" is the only place for a narrow sign. */
const word = /^(?:[\p{L}\p{N}]|〈\p{L}+〉|(?<=\d)-(?=\d))+$/u;

/** The words of a row, of a list, or of what a name stands for. */
function wordsOfLine(line: string): string[] {
  const [, row] = /^# (.+)$/.exec(line) ?? [];
  const [, list] = /^(?:-\p{L}+ |〈\p{L}+〉＝)(.+)$/u.exec(line) ?? [];
  return row?.split(/[、＋－]/) ?? list?.split("、") ?? [];
}

const isRule = (line: string) => /^[=#-]/.test(line);
const definitionOf = (name: string, lines: readonly string[]) =>
  lines.find((line) => line.startsWith(`${name}＝`));

/** What its writer has to mend in a line. */
function mistakeIn(line: string, index: number, lines: readonly string[]): string | undefined {
  const words = wordsOfLine(line);
  const wrong = words.find((each) => !word.test(each));
  if (wrong !== undefined) return `“${wrong}”不是一个词，词之间只能用“、”，“#”后面也能用“＋”“－”`;
  const unknown = words
    .flatMap((each) => each.match(/〈.+?〉/g) ?? [])
    .find((name) => !situations.includes(name) && !definitionOf(name, lines));
  if (unknown) return `没有写${unknown}是哪些词`;
  const [name] = /^〈.+?〉(?=＝)/.exec(line) ?? [];
  if (name && definitionOf(name, lines) !== line) return `${name}写了两次`;

  const above = lines.slice(0, index).findLast(isRule) ?? "";
  const below = lines.slice(index + 1).find(isRule) ?? "";
  if (line.startsWith("# ") && !/^[#-]/.test(below)) return "这个“#”下面没有回答";
  if (line.startsWith("- ") && !above.startsWith("# ")) return "这个回答上面没有“#”";
  if (words.length > 0 || /^(?:|== \p{L}+|- .+)$/u.test(line)) return undefined;
  // A second line of an answer would look like a note.
  const isNote = /^(?:==|$)/.test(above) && /^[\p{L}“].*。$/u.test(line);
  if (isNote) return undefined;
  return "看不懂这一行，“==”“#”“-”“-名字”后面都要空一格；说明只能写在一部分的开头，用“。”结束";
}

/** "不吃〈口味〉" stands for "不吃辣、不吃甜". */
function inFull(sign: string, lines: readonly string[]): string {
  const [name = ""] = /〈.+?〉/.exec(sign) ?? [];
  const definition = definitionOf(name, lines);
  if (!definition) return sign;
  return wordsOfLine(definition)
    .map((each) => inFull(sign.replace(name, each), lines))
    .join("、");
}

/**
 * Reads what people who don't program write. It keeps others from harm, so nothing in it is guessed: the service doesn't
 * start until each line is understood.
 */
export function readRules(written: string): Book {
  // Some editors add a mark in front, and their own ends of lines.
  const lines = written.replace(/^\uFEFF|\r/g, "").split("\n");
  lines.forEach((line, index) => {
    const mistake = mistakeIn(line, index, lines);
    if (mistake) throw new Error(`protection.txt 第${index + 1}行：${mistake}`);
  });
  const rules = lines
    .filter(isRule)
    .map((line) => line.replace(/[^ 、＋－]*〈[^ 、＋－]+/g, (sign) => inFull(sign, lines)));
  const book = readBook(rules.join("\n"));

  const missing = names.find((name) => !book.has(name));
  const unknown = [...book.keys()].find((name) => !names.includes(name));
  if (missing)
    throw new Error(`protection.txt 少了“${missing}”${unknown ? `，多了“${unknown}”` : ""}`);
  if (unknown) throw new Error(`protection.txt 里的“${unknown}”没有用处`);
  return book;
}

const book = readRules(readFileSync(join(__dirname, "protection.txt"), "utf8"));

export const rowsOf = (part: string): readonly Entry[] => book.get(part) ?? [];
export const wordsOf = (part: string) => wordsIn(book, part);

/** What a tool gives advice on. */
export const subjectOf = (tool: string) =>
  subjects.find((subject) => wordsOf(`${subject}的工具`).includes(tool));

/** The first row that a text speaks of. Signs count wherever they stand: in doubt there is no text. */
export const firstFor = (part: string, text: string): Entry | undefined =>
  rowsOf(part).find(
    ({ about, not }) =>
      about.every((signs) => signs.some((sign) => text.includes(sign))) &&
      !not.some((sign) => text.includes(sign)),
  );

export const without = (text: string, words: readonly string[]) =>
  words.reduce((rest, each) => rest.replaceAll(each, " "), text);
