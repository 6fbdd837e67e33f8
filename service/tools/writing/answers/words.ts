import { cut, type Piece } from "../../../../studio/studio";
import { numberOf } from "../../../texts/numbers";
import { textOf } from "../../../texts/wish";
import { readLists } from "./lists";

/**
 * A word or a fixed phrase. Its kind is the first sign of its heading; no list has names (名), deeds (动, or 干 if short)
 * and what can't be answered (疑).
 */
export type Word = Record<"kind" | "text" | "value", string>;

export type Column = Record<"letter" | "name", string>;
export type Columns = { columns: readonly Column[]; labels: readonly Column[] };

const lexicon = new Map<string, Word>();
for (const [heading, rows] of readLists("words.txt").lists)
  for (const row of rows) {
    const [, value, words = ""] = /^(?:([^：]*)：)?(.*)$/.exec(row) ?? [];
    for (const text of words.split(" "))
      lexicon.set(text, { text, kind: heading.charAt(0), value: value ?? text });
  }

/** "平均工资" is one word to dictionaries, "三班" tells that it is a 班级, and what ends in 费 is money. */
function explain(text: string, tag: string): Word[] {
  const known = lexicon.get(text);
  if (known || !text) return known ? [known] : [];
  const [, count, unit = ""] = /^([零一二两三四五六七八九十百千万]+)(.*)$/.exec(text) ?? [];
  if (count && /^$|[单件期月]/.test(lexicon.get(unit)?.kind ?? unit))
    return [{ text: count, kind: "数", value: `${numberOf(count)}` }, ...explain(unit, "")];
  for (let at = text.length - 1; at > 0; at--) {
    const [begin, end] = [text.slice(0, at), text.slice(at)].map((part) => lexicon.get(part));
    if (begin && ((end && begin.kind !== "疑") || at > 1 || /[几每没姓]/.test(begin.kind)))
      return [begin, ...explain(text.slice(at), tag)];
    if (end?.kind === "表") return [...explain(text.slice(0, at), tag), end];
    if (end?.kind === "属" && (tag === "m" || text.length > 2))
      return [{ text, kind: "有", value: `${end.value}|=|${text}` }];
  }
  const end = lexicon.get(text.slice(-1));
  if (/[额量]/.test(end?.kind ?? "") || end?.value === "金额")
    return [{ text, kind: "额", value: text }];
  if (tag === "ns") return [{ text, kind: "有", value: `城市|=|${text}` }];
  const verb = text.length > 1 ? "动" : "干";
  const other = /^[cpdrfuy]/.test(tag) || text.startsWith("第") ? "疑" : "名";
  return [{ text, kind: /^v(?!n)/.test(tag) ? verb : other, value: text }];
}

/** Some words are what they are only beside others. */
function inPlace(word: Word, at: number, words: readonly Word[]): Word {
  const is = (place: number, kinds: string) => kinds.includes(words[at + place]?.kind ?? "？");
  // In "没来" and "还没还" they are what was not done.
  if (is(-1, "没无已") && is(0, "闲到疑")) return { ...word, kind: "干" };
  // 张 counts paper after a number, but not in 张三; nor is 三 a number there, 班 a class in 夜班, or 南山 a town before 店.
  const isName =
    (is(0, "单件") && !is(-1, "数几每哪最算单件")) ||
    (/^[一-龥]+\d+$/.test(word.text + word.value) && !is(-1, "比到前") && !is(1, "以单件期月到")) ||
    (is(0, "属") && is(-1, "名")) ||
    (word.value.startsWith("城市|") && is(1, "名"));
  return isName ? { ...word, kind: "名", value: word.text } : word;
}

const counted =
  /(?<![每哪这那上下第各某一])(?:一(?=个月|[天次]|年(?!利))|两(?=个月|[天次年块毛倍])|[一二三四五六七八九](?=[一二三四五六七八九]?折|成(?![绩本员])|[毛块米])|[二三四五六七八九十]{1,3}(?=[个天次名位条种块]|年(?!级)))|(?<=[块毛米])[一二三四五六七八九](?![个月天])/g;
const tidy = readLists("figures.txt").rewriterOf("数目");
/** "3块5", "一米六", "六毛五", "八五折" and "三成" in figures. */
export const inFigures = (wish: string) =>
  tidy(wish.replace(counted, (count) => String(numberOf(count))));

const literal =
  /(“[^”]*”|[A-Z]{1,2}列|\d+(?:\.\d+)?[万千]?|按(?=时间)|岁(?!数)|[，。；？！：,|\s]+)/;

function explainLiteral(text: string): Word {
  const value = text.replace(/[“”列|]/g, "");
  if (/^\d/.test(text)) return { text, kind: "数", value: `${numberOf(text)}` };
  const kind = text.startsWith("“") ? "文" : /^[A-Z]/.test(text) ? "栏" : "句";
  return lexicon.get(text) ?? { text: value, kind, value };
}

function explainAll(pieces: Piece[]): Word[] {
  const words: Word[] = [];
  while (pieces[0]) {
    const long = [5, 4, 3, 2].find((each) => lexicon.has(textOf(pieces.slice(0, each)))) ?? 1;
    const [{ tag }] = pieces;
    words.push(...explain(textOf(pieces.splice(0, long)), tag));
  }
  return words;
}

/** The words of a wish. Those that name a column of its sheet, by a part of its heading too, stand for its letter. */
export function wordsOf(wish: string, { columns, labels }: Columns = { columns: [], labels: [] }) {
  const inFull = (text: string, { name, letter }: Column) => text.replaceAll(name, `${letter}列`);
  return columns
    .filter((each) => !labels.includes(each))
    .sort((one, other) => other.name.length - one.name.length)
    .reduce(inFull, inFigures(wish))
    .split(literal)
    .flatMap((part, at) => (at % 2 ? explainLiteral(part) : explainAll(cut(part))))
    .map(inPlace)
    .map((word, at, words): Word => {
      const [column, other] = columns.filter(({ name }) => name.includes(word.value));
      const isName = /[名动事行列生额入量属]/.test(word.kind) && word.value.length > 1;
      // 和平街道 is one of the 街道.
      const isPart = column && labels.includes(column) && /[名数]/.test(words[at - 1]?.kind ?? "");
      return isName && column && !other && !isPart
        ? { ...word, kind: "栏", value: column.letter }
        : word;
    });
}

/** What several words name: of "订单金额" and "员工姓名" only the column. */
export function nameOf(words: readonly Word[]): string {
  const isMore = words[1] && /[事行]/.test(words[0]?.kind ?? "");
  return isMore ? nameOf(words.slice(1)) : words.map(({ value }) => value).join("");
}

/** The column that a unit counts, if it has one. */
export function countedBy(unit: string): string {
  const word = lexicon.get(unit);
  return word?.kind === "件" ? word.value : "";
}

/** Whether a name is of something that can be reckoned with, such as 工资. */
export const isAmount = (name: string) => explain(name, "").some(({ kind }) => /[额入]/.test(kind));
