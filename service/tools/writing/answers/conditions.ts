import { cut } from "../../../../studio/studio";
import { numberOf } from "../../../texts/numbers";
import { listsIn, rewriter } from "./lists";

/** What a row has to be like, as in "A列是上海" or "大于60". */
export interface Condition {
  /** The column that is named with it, if any. */
  column?: string;
  mark: string;
  value: string;
  kind: "number" | "text" | "list" | "month" | "year" | "cell" | "column";
}

/** How sheets name their columns. */
const letters = "([A-Z]{1,2})列";
const amount = "\\s*(\\d+(?:\\.\\d+)?[万千]?|[一二两三四五六七八九十百千万]+)\\s*";
const unit = "(?:元|块钱?|分钟?|[岁件天次度人单份杯台吨米]|个月?|公?斤|公里|小时|%)?";

const [comparisons = [], equals = [], marks = []] = listsIn("conditions.txt");

/** What cells hold is said until the sentence goes on. */
const text =
  "[“\"「']([^”\"」']*)[”\"」']|((?!多少|什么|几|每|否|不是|空|谁|哪|[他她它]们?)[^，,。；的且并和与或、时A-Z\\s]{1,12}?)(?=$|[，,。；的且并和与或、时\\s]|[A-Z]|显示|标记|有多少|有几)";

/** "库存为0" is a number, but a telephone number isn't. */
const kindOf = (value: string) => (/^(?:0|[1-9]\d{0,5})$/.test(value) ? "number" : "text");

/** Takes the conditions out of a wish; what is left of it says what is to be done with the rows. */
export function readConditions(wish: string, columns = letters) {
  const named = `(?:${columns}(?:里面?|中|内|的)*[^，,。；A-Z\\d]{0,4}?)`;
  const column = `${named}?`;
  const conditions: Condition[] = [];
  let rest = wish;
  type Test = [mark: string, value: string, kind: Condition["kind"]];
  const take = (sign: string, read: (...parts: string[]) => Test[]) => {
    rest = rest.replace(new RegExp(sign, "g"), (_, column?: string, ...parts: string[]) => {
      for (const [mark, value, kind] of read(...parts))
        conditions.push({ column, mark, value, kind });
      return "，";
    });
  };
  const number = (value: string) => String(numberOf(value));
  take(
    `${column}(?:在|介于)?${amount}${unit}(?:到|至|-|~|和)${amount}${unit}之间`,
    (least, most) => [
      [">=", number(least), "number"],
      ["<=", number(most), "number"],
    ],
  );
  for (const [before, after, mark = ""] of comparisons.map((row) => row.split(/…| /))) {
    const other = `${letters}(?:[^，,。；A-Z\\d的]{1,4}(?=的))?`;
    take(`${column}${before}${other}${after}`, (value) => [[mark, value, "column"]]);
    take(`${column}${before}${amount}${unit}${after}`, (value) => [
      [mark, number(value), "number"],
    ]);
  }
  const is = `${column}(?:等于|是|为|在|=)?`;
  const month = "(1[0-2]|[1-9]|十[一二]?|[一二三四五六七八九])月(?:份)?(?!\\d)";
  take(`${is}(\\d{4})年${month}`, (year, value) => [
    ["=", year, "year"],
    ["=", number(value), "month"],
  ]);
  take(`${is}${month}`, (value) => [["=", number(value), "month"]]);
  take(`${is}(\\d{4})年`, (value) => [["=", value, "year"]]);
  for (const [sign, mark = ""] of equals.map((row) => row.split(" ")))
    take(`${named}${sign}(?:${text})`, (quoted, plain = "") => [
      [mark, quoted ?? plain, kindOf(plain)],
    ]);
  return { conditions, rest };
}

/** Who fails has less than 60. */
export const withMarks = rewriter(marks);

/** What of a wish none of these signs stands for, in whole words: 人民路店, though 人 needs no answer. */
export function leftOf(text: string, signs: readonly string[]): string[] {
  const known = new RegExp(signs.filter(Boolean).join("|"), "gu");
  const rest = text.replace(known, (found) => " ".repeat(found.length));
  return cut(text)
    .reduce((left, { text: word, at, tag }) => {
      const end = at + word.length;
      const isKnown = tag.startsWith("m") || /^ *[\d.一二两三四五六七八九十百千万]* *$/.test(left.slice(at, end));
      return isKnown ? left : left.slice(0, at) + word + left.slice(end);
    }, rest)
    .split(/ +/)
    .filter(Boolean);
}
