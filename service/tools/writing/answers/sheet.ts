import { cut } from "../../../../studio/studio";
import { numberOf } from "../../../texts/numbers";
import { listsIn, rewriter } from "./lists";

export interface Column {
  letter: string;
  name: string;
}

/** The same wish with whole columns in place of their cells, and without words that add nothing. */
const reword = rewriter(listsIn("formulas.txt")[0] ?? []);

const digit = "[\\d一二两三四五六七八九]";
const partial = new RegExp(
  `(${digit}[\\d十百千]*)块(${digit})(?![\\d个月天])|(${digit})毛(${digit})?|(${digit})(${digit})?折|(${digit})成(?![绩本员])`,
  "g",
);
/** "3块5", "六毛五", "八五折" and "三成" in figures. */
const inFigures = (wish: string) =>
  wish.replace(partial, (_, whole, tenth, dime, cent = "", one, other = "", tens) => {
    if (whole) return `${numberOf(whole)}.${numberOf(tenth)}元`;
    if (dime) return `0.${numberOf(dime)}${cent && numberOf(cent)}元`;
    return tens ? `${numberOf(tens)}0%` : `${numberOf(one)}${other && `.${numberOf(other)}`}折`;
  });

/** "A列是日期", "B列买了几斤，", "成绩在C列，": what the columns of a sheet hold. */
const heading =
  /([A-Z]{1,2})列(是|为|[放记]的?是?)?([^，。；A-Z“”\d]{1,14}?)(?=[，。；]|[A-Z]{1,2}列|$)|(?<![^，。；])([^，。；A-Z是为在的]{2,8})在([A-Z]{1,2})列(?=[，。；]|$)/g;
const isOpen = /[和与跟到或且减加乘除以比占在]$|(?<![出进掉]去?)的$|^(?:有(?!的)|里|中)|的有|的人$|^(?:总|平均|最|求|合计)/;

/** What headings say of the numbers below them: "工资" and "欠款" are money, "出勤天数" and "买了几斤" aren't. */
export const isMoney = ({ name }: Column) =>
  /价|[钱费款额薪租账金]$|工资|收入|支出|成本|提成|业绩|折扣|[应实已未][收付交发]/.test(name);
export const isAmount = (column: Column) =>
  isMoney(column) ||
  /多少|几|[入出]库|库存|里程|[面体]积|[数化]学|[量分数绩时斤文语理龄高重长宽厚温湿度]$|[出进掉]去?的?$/.test(
    column.name,
  );
export const isTime = (column: Column) => !isAmount(column) && /日|时间|月/.test(column.name);
export const isLabel = (column: Column) => !isAmount(column) && !isTime(column);

/** Who only names a column says nothing of it: "B列金额", but not "B列求和". */
const isNoun = (name: string) =>
  /多少|几|^有的|[的月号]$/.test(name) || isAmount({ letter: "", name }) || cut(name).every(({ tag }) => /^(?:n|vn|x|t|q|s|$)/.test(tag));

/** Where the result is to stand: "C列算出来要交多少". */
const target =
  /(?:在|到|放|写)?([A-Z]{1,2})列[里中]?(?=就?(?:要|想|算(?!总|平均|合计)|得出|给出|显示|写(?![着的了])|填(?![的了])|标(?![着的了])|打[\d.]+折|还?剩))/;

function withoutTarget(wish: string): string {
  const [said = "", letter = ""] = target.exec(wish) ?? [];
  const isOther = wish.split(`${letter}列`).length === 2 && /[A-Z]列/.test(wish.replace(said, ""));
  return said && isOther ? wish.replace(said, "，") : wish;
}

export type Sheet = ReturnType<typeof readSheet>;

/** What a wish tells of its columns, and what it asks. */
export function readSheet(written: string) {
  const [, from, to] = /[A-Z](\d+)\s*(?:到|至|[-:：~])\s*[A-Z]+(\d+)/i.exec(written) ?? [];
  const row = /[A-Z](\d+)/i.exec(written)?.[1] ?? "2";
  const worded = reword(inFigures(written.toUpperCase()).replace(/\s+/g, "，"));
  const text = withoutTarget(worded);
  const found = [...text.matchAll(heading)].flatMap(([said, before, is, name, other, after]) => {
    const column = { letter: before ?? after ?? "", name: name ?? other ?? "" };
    const isLast = text.endsWith(said);
    const isNamed = other || (!isOpen.test(column.name) && (is ? !isLast || !/几|多少/.test(column.name) : isNoun(column.name) && !(isLast && /几|多少/.test(column.name))));
    return isNamed ? { said, column } : [];
  });
  const without = (told: typeof found) =>
    told.reduce((rest, { said }) => rest.replace(said, ""), text);
  // Somebody has to ask something.
  const told = /[\p{L}\d]/u.test(without(found)) ? found : found.slice(0, -1);
  const rest = without(told);
  // "A列是上海，求B列的总和" tells what the cells hold.
  const [only] = told;
  const isValue =
    told.length === 1 && only && isLabel(only.column) && /[A-Z]列/.test(rest) && !rest.includes(only.column.name);
  const columns = isValue ? [] : told.map(({ column }) => column);
  return {
    text,
    columns,
    question: isValue ? text : rest,
    row,
    isPlaced: text !== worded,
    /** The cells of a column, where the wish says from which to which. */
    cells: (letter: string, otherwise = `${letter}:${letter}`) =>
      from && from !== to ? `${letter}${from}:${letter}${to}` : otherwise,
  };
}

/** The question with letters for the columns that it names, by a word of their headings too: "出勤满26天". */
export function withLetters({ columns, question }: Sheet): string {
  const byName = [...columns].sort((one, other) => other.name.length - one.name.length);
  const whole = byName.reduce(
    (text, { name, letter }) => text.replaceAll(name, `${letter}列`),
    question,
  );
  return cut(whole)
    .map(({ text, tag }, at, words) => {
      // "每个班" is each 班级, and "有的写未交" tells what cells hold.
      const isNamed = tag !== "m" && (text.length > 1 || /^[每各]/.test(words[at - 1]?.text ?? ""));
      const named = columns.filter(({ name }) => isNamed && name.includes(text) && !/^有的/.test(name));
      return named.length === 1 ? `${named[0]?.letter}列` : text;
    })
    .join("");
}

/** The column that counts in a unit: "一斤68" speaks of "买了几斤". A 数量 may be of anything. */
export const countedIn = (columns: readonly Column[], unit: string) =>
  columns.find((column) => isAmount(column) && column.name.includes(unit)) ??
  columns.find(({ name }) => !/[人次天钱元块]/.test(unit) && /^(?:数量|销量|件数|个数|份数)$/.test(name));
