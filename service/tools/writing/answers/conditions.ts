import { numberOf } from "../../../texts/numbers";
import { listsIn, rewriter } from "./lists";

/** What a row has to be like, as in "A列是上海" or "大于60". */
export interface Condition {
  /** The column that is named with it, if any. */
  column?: string;
  mark: string;
  value: string;
  kind: "number" | "text" | "month" | "year" | "cell";
}

/** How sheets name their columns. */
const letters = "([A-Z]{1,2})列";
const amount = "\\s*(\\d+(?:\\.\\d+)?)\\s*([万千]?)";
const unit = "(?:元|块钱?|分|岁|个|件|天|斤|%)?";

const [comparisons = [], equals = [], marks = []] = listsIn("conditions.txt");

/** What cells hold is said until the sentence goes on. */
const text =
  "[“\"「']([^”\"」']*)[”\"」']|((?!多少|什么|几|否|不是|空|谁|哪|[他她它]们?)[^，,。；的且并和与或、时A-Z\\s]{1,12}?)(?=$|[，,。；的且并和与或、时\\s]|[A-Z]|显示|标记|有多少|有几)";

/** "库存为0" is a number, but a telephone number isn't. */
const kindOf = (value: string) => (/^(?:0|[1-9]\d{0,5})$/.test(value) ? "number" : "text");

/** Takes the conditions out of a wish; what is left of it says what is to be done with the rows. */
export function readConditions(wish: string, columns = letters) {
  const named = `(?:${columns}(?:里面?|中|内|的)*[^，,。；A-Z\\d]{0,4}?)`;
  const column = `${named}?`;
  const conditions: Condition[] = [];
  let rest = wish;
  const take = (sign: string, read: (found: (string | undefined)[]) => Condition[]) => {
    rest = rest.replace(new RegExp(sign, "g"), (...found: (string | undefined)[]) => {
      conditions.push(...read(found));
      return "，";
    });
  };
  const number = (value = "", multiple = "") => String(numberOf(value + multiple));
  take(`${column}(?:在|介于)?${amount}${unit}(?:到|至|-|~|和)${amount}${unit}之间`, (found) => {
    const [, name, least, thousands, most, others] = found;
    return [
      { column: name, mark: ">=", value: number(least, thousands), kind: "number" },
      { column: name, mark: "<=", value: number(most, others), kind: "number" },
    ];
  });
  for (const [before, after, mark = ""] of comparisons.map((row) => row.split(/…| /)))
    take(`${column}${before}${amount}${unit}${after}`, ([, name, value, multiple]) => [
      { column: name, mark, value: number(value, multiple), kind: "number" },
    ]);
  take(
    `${column}(?:等于|是|为|在|=)?(?:(\\d{4})年)?(1[0-2]|[1-9]|十[一二]?|[一二三四五六七八九])月(?:份)?(?!\\d)`,
    ([, name, year, month = ""]) => [
      ...(year ? [{ column: name, mark: "=", value: year, kind: "year" } as const] : []),
      { column: name, mark: "=", value: String(numberOf(month)), kind: "month" },
    ],
  );
  take(`${column}(?:等于|是|为|在|=)?(\\d{4})年`, ([, name, value = ""]) => [
    { column: name, mark: "=", value, kind: "year" },
  ]);
  for (const [sign, mark = ""] of equals.map((row) => row.split(" ")))
    take(`${named}${sign}(?:${text})`, ([, name, quoted, plain = ""]) => [
      { column: name, mark, value: quoted ?? plain, kind: kindOf(plain) },
    ]);
  return { conditions, rest };
}

/** Who fails has less than 60. */
export const withMarks = rewriter(marks);
