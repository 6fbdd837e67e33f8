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

const [tests = [], marks = [], figures = []] = listsIn("conditions.txt");

const amount = "\\d+(?:\\.\\d+)?[万千]?|[一二两三四五六七八九十百千万]+";
const unit =
  "(?:元|块钱?|分钟?|[岁件天次度人单份杯台吨米年节名箱瓶盒袋辆只条张户]|个月?|公?斤|公里|小时|%)?";
/** How values are written; what cells hold is said until the sentence goes on. */
const values: Record<string, string> = {
  比: `\\s*([A-Z]{1,2}(?=列)|${amount})\\s*(?:列(?:[^，。；A-Z\\d的]{1,4}(?=的))?|${unit})`,
  年: "(\\d{4})",
  月: "(1[0-2]|[1-9]|十[一二]?|[一二三四五六七八九])",
  文: "([“\"「'][^”\"」']*[”\"」']|(?!多少|什么|几|每|否|不是|空|谁|哪|[他她它]们?)[^，。；的且并和与或、时A-Z\\s]{1,12}?(?=$|[，。；的且并和与或、时\\s]|[A-Z]|显示|标记|有多少|有几))",
};

function readValue(place: string, said: string): Pick<Condition, "value" | "kind"> {
  const value = said.replace(/[“”"「」']/g, "").replace(/(.+)开头$/, "$1*");
  if (place === "年") return { value, kind: "year" };
  // "库存为0" is a number, but a telephone number isn't.
  const isText = place === "文" && !/^(?:0|[1-9]\d{0,5})$/.test(value);
  if (isText || /^[A-Z]/.test(value)) return { value, kind: isText ? "text" : "column" };
  return { value: String(numberOf(value)), kind: place === "月" ? "month" : "number" };
}

/** "C列实际花费" */
const byLetter = "([A-Z]{1,2})列[^，。；A-Z\\d]{0,5}?";

/** Takes the conditions out of a wish; what is left of it says what is to be done with the rows. */
export function readConditions(wish: string, columns = byLetter) {
  const named = `(?:${columns})`;
  const conditions: Condition[] = [];
  const rest = tests.reduce((left, row) => {
    const [sign = "", ...marks] = row.split(" ");
    const places = [...sign.matchAll(/\{(.)\}/g)].map(([, place = ""]) => place);
    const whole = sign.replace(/\{(.)\}/g, (_, place) => values[place] ?? "");
    const pattern = new RegExp(named + (places[0] === "文" ? "" : "?") + whole, "g");
    return left.replace(pattern, (_, column?: string, ...said: string[]) => {
      for (const [at, mark] of marks.entries())
        conditions.push({ column, mark, ...readValue(places[at] ?? "", said[at] ?? "") });
      return "，";
    });
  }, wish);
  return { conditions, rest };
}

/** Who fails has less than 60. */
export const withMarks = rewriter(marks);

const counted =
  /(?<![每哪这那上下第各某一])(?:一(?=个月|[天次]|年(?!利))|两(?=个月|[天次年块毛倍])|[一二三四五六七八九](?=[一二三四五六七八九]?折|[成毛块米])|[二三四五六七八九十]{1,3}(?=[个天次名位条种块]|年(?!级)))|(?<=[块毛米])[一二三四五六七八九](?![个月天])/g;
const tidy = rewriter(figures);
/** "3块5", "一米六", "六毛五", "八五折" and "三成" in figures. */
export const inFigures = (wish: string) =>
  tidy(wish.replace(counted, (count) => String(numberOf(count))));

/** What of a wish none of these signs stands for, in whole words: 人民路店, though 人 needs no answer. */
export function leftOf(text: string, signs: readonly string[]): string[] {
  const known = new RegExp(signs.filter(Boolean).join("|"), "gu");
  const rest = text.replace(known, (found) => " ".repeat(found.length));
  const whole = cut(text).reduce((left, { text: word, at, tag }) => {
    const end = at + word.length;
    const isKnown =
      tag.startsWith("m") || /^[ \d.一二两三四五六七八九十百千万]*$/.test(left.slice(at, end));
    return isKnown ? left : left.slice(0, at) + word + left.slice(end);
  }, rest);
  return whole.split(/ +/).filter(Boolean);
}
