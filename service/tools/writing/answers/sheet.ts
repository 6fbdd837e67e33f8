import { cut } from "../../../../studio/studio";
import { readLists } from "./lists";
import { type Column, countedBy, inFigures } from "./words";

const { signOf, rewriterOf } = readLists("sheet.txt");
/** "A1到A10" is a part of a whole column. */
const withColumns = rewriterOf("格子");
const heading = new RegExp(signOf("标题"), "gu");
const [asking, target] = [signOf("不是标题，是问题"), signOf("结果放哪里")];
const [money, numbers] = [signOf("标题里的钱"), signOf("标题里的其他数")];

export const isMoney = ({ name }: Column) => money.test(name);
const isAmount = ({ name }: Column) => money.test(name) || numbers.test(name);

/** Who only names a column says nothing of it: "B列金额", but not "B列求和". */
const isNoun = (column: Column) =>
  isAmount(column) ||
  /^有的|[的月号期间]$/.test(column.name) ||
  cut(column.name).every(({ tag }) => /^(?:[nxtqsb]|vn|$)/.test(tag));

/** Formulas stand in the second row and look at whole columns, unless a wish names cells. */
const placedAs = (written: string) => (formula: string) => {
  const [, row = "2"] = /[A-Z](\d+)/i.exec(written) ?? [];
  const [, from, to] = /[A-Z](\d+)\s*(?:到|至|[-:：~])\s*[A-Z]+(\d+)/i.exec(written) ?? [];
  const isRange = from && from !== to;
  return formula
    .replace(/\b([A-Z]{1,2})2\b(?!:\1\d)/g, `$1${row}`)
    .replace(/\b([A-Z]{1,2})2?:\1(?:\d{3,4})?\b/g, isRange ? `$1${from}:$1${to}` : "$&");
};

export type Sheet = ReturnType<typeof readSheet>;

/** What a wish tells of its columns, and what it asks. */
export function readSheet(written: string) {
  const said = inFigures(written.toUpperCase()).replace(/\s+(?!列)/g, "，");
  const text = withColumns(said).replace(target, "，");
  let question = text;
  const columns = [...text.matchAll(heading)].flatMap(([said, before, is, told, other, after]) => {
    const column = { letter: before ?? after ?? "", name: told ?? other ?? "" };
    const isAsked = asking.test(column.name) || (text.endsWith(said) && /几|多少/.test(said));
    if (!other && (isAsked || !(is || isNoun(column)))) return [];
    question = question.replace(said, "");
    return column;
  });
  const amounts = columns.filter(isAmount);
  const times = columns.filter((each) => !isAmount(each) && /日|时间|月/.test(each.name));
  const labels = columns.filter((each) => !amounts.includes(each) && !times.includes(each));
  return { text, question, columns, amounts, times, labels, placed: placedAs(written) };
}

/** The column that counts what is said with its unit: "斤68" belongs to "买了几斤". A 数量 may be of anything. */
export function countedIn(columns: readonly Column[], said: string): Column | undefined {
  const units = [countedBy(said.slice(0, 2)), said.slice(0, 2), said.slice(0, 1)].filter(Boolean);
  const held = units.flatMap((unit) =>
    columns.filter((each) => isAmount(each) && each.name.includes(unit)),
  );
  const any = columns.find(({ name }) => /^(?:[数销]量|[件个份]数)$/.test(name));
  return held[0] ?? (/^[^人次天钱元块减，]/.test(said) ? any : undefined);
}
