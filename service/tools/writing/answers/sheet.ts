import { cut } from "../../../../studio/studio";
import { inFigures } from "./conditions";
import { listsIn, rewriter } from "./lists";

export interface Column {
  letter: string;
  name: string;
}

/** The same wish with whole columns in place of their cells, and without words that add nothing. */
const reword = rewriter(listsIn("formulas.txt")[0] ?? []);
const [heading = /$/, question = /$/, target = /$/, money = /$/, numbers = /$/] = listsIn(
  "sheet.txt",
).map((rows) => new RegExp(rows.join("|")));

export const isMoney = ({ name }: Column) => money.test(name);
const isAmount = ({ name }: Column) => money.test(name) || numbers.test(name);
const isTime = (column: Column) => !isAmount(column) && /日|时间|月/.test(column.name);
const isLabel = (column: Column) => !isAmount(column) && !isTime(column);

/** Who only names a column says nothing of it: "B列金额", but not "B列求和". */
const isNoun = (column: Column) =>
  isAmount(column) ||
  /^有的|[的月号期间]$/.test(column.name) ||
  cut(column.name).every(({ tag }) => /^(?:n|vn|x|t|q|s|$)/.test(tag));

function withoutTarget(wish: string): string {
  const [said = "", letter = ""] = target.exec(wish) ?? [];
  const isOther = wish.split(`${letter}列`).length === 2 && /[A-Z]列/.test(wish.replace(said, ""));
  return said && isOther ? wish.replace(said, "，") : wish;
}

/** The question with letters for the columns that it names, by a word of their headings too: "出勤满26天". */
function withLetters(question: string, columns: Column[]): string {
  // "有的写未交" tells what cells hold.
  const called = columns.filter(({ name }) => !name.startsWith("有的"));
  const inFull = (text: string, { name, letter }: Column) => text.replaceAll(name, `${letter}列`);
  const whole = called.filter((each) => !isLabel(each)).reduce(inFull, question);
  const words = cut(whole).map(({ text, tag }, at, all) => {
    // "每个班" is each 班级.
    const before = all[at - 1];
    const isName = tag !== "m" && (text.length > 1 || /^[每各]/.test(before?.text ?? ""));
    const [column, other] = called.filter(({ name }) => isName && name.includes(text));
    // 和平街道 is one of the 街道.
    const isPart = column && isLabel(column) && /^[nm]/.test(before?.tag ?? "");
    return column && !other && !isPart ? `${column.letter}列` : text;
  });
  return words.join("");
}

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
  const text = withoutTarget(reword(inFigures(written.toUpperCase()).replace(/\s+(?!列)/g, "，")));
  const found = [...text.matchAll(new RegExp(heading, "g"))].flatMap(
    ([said, before, is, told, other, after]) => {
      const column = { letter: before ?? after ?? "", name: told ?? other ?? "" };
      const isAsked = text.endsWith(said) && /几|多少/.test(column.name);
      const isNamed = !question.test(column.name) && !isAsked && (is || isNoun(column));
      return other || isNamed ? { ...column, said } : [];
    },
  );
  const without = (told: typeof found) =>
    told.reduce((rest, { said }) => rest.replace(said, ""), text);
  // Somebody has to ask something.
  const told = /[\p{L}\d]/u.test(without(found)) ? found : found.slice(0, -1);
  const rest = without(told);
  // "A列是上海，求B列的总和" tells what the cells hold.
  const columns = told.filter(
    (each) => told[1] || !isLabel(each) || !/[A-Z]列/.test(rest) || rest.includes(each.name),
  );
  const asked = without(columns);
  return {
    text,
    question: asked,
    lettered: withLetters(asked, columns),
    columns,
    amounts: columns.filter(isAmount),
    times: columns.filter(isTime),
    labels: columns.filter(isLabel),
    placed: placedAs(written),
  };
}

/** The column that counts what is said with its unit: "斤68" belongs to "买了几斤". A 数量 may be of anything. */
export function countedIn(columns: readonly Column[], said: string): Column | undefined {
  const held = (unit: string) =>
    columns.find((each) => unit && isAmount(each) && each.name.includes(unit));
  const any = columns.find(({ name }) => /^(?:[数销]量|[件个份]数)$/.test(name));
  return (
    held(said.slice(0, 2)) ??
    held(said.slice(0, 1)) ??
    (/^[^人次天钱元块减，]/.test(said) ? any : undefined)
  );
}
