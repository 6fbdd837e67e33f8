import { cut } from "../../../../studio/studio";
import { bookOf } from "../../../texts/bookTexts";
import { matchesFor } from "../../../texts/choose";
import { createDice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { readWish } from "../../../texts/wish";
import { type Condition, readConditions, withMarks } from "./conditions";
import { listsIn, rewriter } from "./lists";

interface Asked {
  /** Without the conditions. */
  text: string;
  /** The same with them, and with the letter of each column in place of its heading. */
  lettered: string;
  /** The columns by their headings. */
  named: ReadonlyMap<string, string>;
  /** All that it names, in its order. */
  columns: string[];
  conditions: Condition[];
}
interface Wish extends Asked {
  /** The cells of a column, where the wish says from which to which. */
  cells(column: string): string;
  row: string;
}

/** Rows that are looked at where a whole column can't be. */
const last = 1000;
const rows = (column: string) => `${column}2:${column}${last}`;
const isDate = ({ kind }: Condition) => kind === "month" || kind === "year";

/** How a condition stands in a formula: a part of a text between stars, another cell without quotes. */
function criterion({ mark, value, kind }: Condition): string {
  if (kind === "cell") return value;
  if (mark.endsWith("*")) return `"${mark.slice(0, -1)}*${value}*"`;
  return mark === "=" && kind !== "number" ? `"${value}"` : `"${mark}${value}"`;
}

/** Months may be dates, or written as a text: "3月", "三月". */
function dateTest({ value, kind }: Condition, column: string): string {
  const cells = rows(column);
  if (kind === "year") return `(TEXT(${cells},"yyyy")="${value}")`;
  const written = ["", ..."一二三四五六七八九十", "十一", "十二"][Number(value)];
  return `((TEXT(${cells},"m月")="${value}月")+(${cells}="${written}月"))`;
}

function test(condition: Condition, column: string): string {
  if (isDate(condition)) return `(${rows(column)}<>"")*${dateTest(condition, column)}`;
  const { mark, value, kind } = condition;
  const found = `ISNUMBER(SEARCH("${value}",${rows(column)}))`;
  if (mark === "*") return `${found}`;
  if (mark === "<>*") return `NOT(${found})`;
  return `(${rows(column)}${mark}${kind === "number" ? value : `"${value}"`})`;
}

const bestFor = (part: string, text: string) =>
  matchesFor(bookOf("Excel公式生成"), part, readWish(text), createDice(0))[0];
/** What the book has for the words of a wish: a function, or a whole formula. */
const inBook = (part: string, text: string) => bestFor(part, text)?.entry.text;

const say = ({ column, mark, value }: Condition) => `${column ?? ""} ${mark} ${value}`.trim();

/** Works out one number from all rows that fit the conditions. */
function total(name: string, { columns, conditions, cells }: Wish): Given | undefined {
  const bound = conditions.flatMap(({ column }) => column ?? []);
  const value = [...columns, ...bound].find((column) => !bound.includes(column)) ?? bound[0];
  if (!value) return undefined;
  const isCount = name === "COUNT";
  const own = conditions.map((each) => ({ ...each, column: each.column ?? value }));
  const told = { 条件: own.map(say), 范围: [cells(value)], 算法: [name] };
  if (own.length === 0)
    return { ...told, 公式: [isCount ? `=COUNTA(${rows(value)})` : `=${name}(${cells(value)})`] };
  if (own.some(isDate)) {
    const tests = own.map((condition) => test(condition, condition.column)).join("*");
    const count = `SUMPRODUCT(${tests}*1)`;
    const sum = `SUMPRODUCT(${tests},${rows(value)})`;
    const formula = { COUNT: count, SUM: sum, AVERAGE: `${sum}/${count}` }[name];
    return formula ? { ...told, 公式: [`=${formula}`] } : undefined;
  }
  const criteria = own.map((each) => `${cells(each.column)},${criterion(each)}`);
  const formula = isCount ? `COUNTIFS(${criteria})` : `${name}IFS(${cells(value)},${criteria})`;
  return { ...told, 公式: [`=${formula}`] };
}

/** A formula of the book, with the columns of the wish: "{1}" is the first, "{目标：1}" rather the one that is called so, "{每}2" all of them. */
function recipe({ text, columns, named }: Wish): Given | undefined {
  const best = bestFor("配方", text);
  const known = [...(best?.words ?? []), ...named.keys()];
  const left = known.reduce((rest, word) => rest.replace(word, ""), text);
  if (!best || open.test(left)) return undefined;
  const called = (name = "") => name && [...named].find(([heading]) => heading.includes(name))?.[1];
  const filled = best.entry.text
    .split("\n")
    .map((part) =>
      part
        .replace(/\{每\}(\d)/g, (_, row) =>
          columns[1] ? columns.map((column) => column + row).join(",") : "?",
        )
        .replace(
          /\{(?:([^{}：]+)：)?(\d)\}/g,
          (_, name, place) => called(name) || (columns[place - 1] ?? "?"),
        ),
    );
  const [whole = "", told = ""] = filled;
  return !whole.includes("?") ? { 公式: [whole], 说明: [told] } : undefined;
}

const otherwise = /^(?:否则|不然|其他|其余|剩下)/;
const shown = /(?:就?(?:显示|标记|提醒|写|填|算)(?:为|成|上)?|标[为成上]|为|是)/g;
const labelIn = (text: string) =>
  text
    .replace(otherwise, "")
    .replace(shown, "")
    .replace(/如果|那么|的话|的?时候?|当|就|的|判断|[，,“”"\s]|成绩|分数/g, "");

/** What each cell is called: "90以上显示优秀，否则显示继续努力". */
function labelled(text: string, { columns: [first = "A"], row }: Wish): Given | undefined {
  const cell = `${first}${row}`;
  const clauses = text
    .replace(/[A-Z]{1,2}列(?:是|为|放的?是?)[^，,A-Z\d]{1,6}[，,]/g, "")
    .replace(/(\d+)(?:到|至|-|~)(\d+)(?!\d|之间)/g, "$1到$2之间")
    .replace(/(?<=\d)([以之][上下]|分)?[，,](?=就?(?:显示|标记|写))/g, "$1")
    .split(/[，,；;。]/)
    .filter((clause) => clause.trim() !== "");
  const cases: { tests: string[]; label: string }[] = [];
  let rest = "";
  for (const clause of clauses) {
    const { conditions, rest: left } = readConditions(clause);
    const label = labelIn(left.replace(/[A-Z]{1,2}列[^，,]{0,4}?(?=，|$)/g, ""));
    if (conditions.length > 0) {
      if (conditions.some((each) => isDate(each) || each.mark.endsWith("*"))) return undefined;
      const tests = conditions.map(
        ({ column = first, mark, value, kind }) =>
          `${column}${row}${mark}${kind === "number" ? value : `"${value}"`}`,
      );
      cases.push({ tests, label });
    } else if (otherwise.test(clause)) rest = label;
    else if (label !== "" && cases.length > 0) return undefined;
  }
  if (cases.length === 0) {
    if (!/及格|合格/.test(text)) return undefined;
    cases.push({ tests: [`${cell}>=60`], label: "及格" });
    rest = "不及格";
  }
  if (cases.some(({ label }) => label === "" || label.length > 12)) return undefined;
  const formula = cases.reduceRight((other, { tests, label }) => {
    const test = tests.length > 1 ? `AND(${tests})` : tests[0];
    return `IF(${test},"${label}",${other})`;
  }, `"${rest}"`);
  return {
    公式: [`=${formula}`],
    判断: cases.map(({ tests, label }) => `${tests.join("，")} → ${label}`),
  };
}

/** A wish that still says so names a condition that wasn't understood. */
const open =
  /条件|等于|包含|大于|小于|高于|低于|超过|不到|以[上下]|之间|月|或者?|除了|(?<!重复.{0,3})去掉(?!.{0,4}重复)|[只不]算|空(?!格)|隔|[正负奇偶]数|前[几\d一二两三四五六七八九十]|最近|今天|本[月周年]|每|[^A-Z\d]\d/;

/** "A列是日期", "B列分数，": what the columns of a sheet hold. */
const headings =
  /([A-Z]{1,2})列(是|为|放的?是?)?([^，,、；。A-Z的]{1,6}?)(?=[，,、；。]|[A-Z]{1,2}列|$)|(?<![^，,、；。])([^，,、；。A-Z是为在的]{2,6})在([A-Z]{1,2})列(?=[，,、；。]|$)/g;
const isHeading = (name: string) => cut(name).every(({ tag }) => /^(?:n|vn|x|t|q|$)/.test(tag));
const isAmount = (name: string) => /[额量价分钱资费款数绩时斤语理化]|收入|支出|提成/.test(name);
/** Whoever or whatever a question is about: "张伟一共卖了多少". */
const asked =
  /^[，,\s]*(?:我?想|我?要)?(?:求|算[算出]?|计算|统计|数|看看?|找出?|查)?(?:一?下)?(?![一总]共|合计|多少|[求算总])([^，,的]{1,8}?)(?=的|[一总]?共|有|[卖买花用加]了|平均|最|总|合计|多少|几)/;

/** Finds the columns of what is only named by its heading: "求销售部的平均工资"; nothing where one stays open. */
function bind(wish: string): Asked | undefined {
  const named = new Map<string, string>();
  const headed = [...wish.matchAll(headings)].filter(
    ([, , is, name, other = ""]) =>
      is || other || (isHeading(name ?? "") && !inBook("算法", name ?? "")),
  );
  // Who only says what one column is may mean its cells: "A列是上海".
  const told = headed.filter(
    ([whole, , , , , other]) =>
      other ||
      headed.length > 1 ||
      /[日额量价分号码]/.test(whole) ||
      asked.test(wish.replace(whole, "")),
  );
  const text = told.reduce((rest, [whole, column, , name, otherName = "", other = ""]) => {
    named.set(name ?? otherName, column ?? other);
    return rest.replace(whole, "");
  }, wish);
  const names = [...named.keys()]
    .map((name) => `|${name.replace(/[^\p{L}\d]/gu, "\\$&")}`)
    .join("");
  const [each = "", group = ""] = /每一?[个家位种名]?([^，,的]{1,6})的?/.exec(text) ?? [];
  const { conditions, rest } = readConditions(
    named.has(group) ? text.replace(each, "") : text,
    `([A-Z]{1,2}(?=列)${names})列?`,
  );
  const dates = [...named].find(([name]) => /日|时间|月/.test(name))?.[1];
  const bound = conditions.map((each) => ({
    ...each,
    column: isDate(each) && dates ? dates : (named.get(each.column ?? "") ?? each.column),
  }));
  const [, found = ""] = asked.exec(rest) ?? [];
  const value = [...named.keys(), /[“”"]/g].reduce<string>(
    (left, sign) => left.replace(sign, ""),
    found,
  );
  const isNamed = [...named.keys()].some((name) => name.includes(value));
  // "还有几天"
  const isIdle = cut(value).every(({ tag }) => /^d/.test(tag));
  const isValue =
    !isNamed && !isIdle && !/[最每谁哪找出满]|平均|[A-Z]列/.test(value) && !inBook("配方", value);
  const kinds = [...named.keys()].filter((name) => !isAmount(name));
  const isName = !cut(value).some(({ tag }) => /^[dv]/.test(tag));
  const kind =
    kinds.find((name) => [...value].some((sign) => name.includes(sign))) ??
    (kinds.length > 1 ? kinds.find((name) => isName && name.includes("名")) : kinds[0]);
  const holder = kind && !/[和与或及]/.test(value) ? named.get(kind) : undefined;
  if (isValue && named.size > 0 && !holder) return undefined;
  if (isValue && holder) bound.push({ column: holder, mark: "=", value, kind: "text" });
  const cell = named.get(group);
  if (cell) bound.push({ column: cell, mark: "=", value: `${cell}2`, kind: "cell" });
  const columnsOf = (isMeant: (name: string) => boolean) =>
    [...named].flatMap(([name, column]) => (isMeant(name) ? column : []));
  // What only stands in the sheet too needn't stand in the formula.
  const meant = columnsOf((name) => rest.includes(name));
  const others = columnsOf((name) => bound.length === 0 || isAmount(name));
  const letters = [...text.matchAll(/([A-Z]{1,2})列/g)].map(([, column = ""]) => column);
  const columns = [...new Set([...letters, ...(meant.length > 0 ? meant : others)])];
  const lettered = [...named].reduce(
    (left, [name, column]) => left.replaceAll(name, `${column}列`),
    text,
  );
  return { text: rest, lettered, named, columns, conditions: bound };
}

const [wordings = []] = listsIn("formulas.txt");
/** The same wish with whole columns in place of their cells, and without words that add nothing. */
const reword = rewriter(wordings);

/** Nothing where the wish names nothing that can be calculated, or a condition that no formula here holds. */
function solve(written: string): Given | undefined {
  const [, from, to] = /([A-Z]+\d+)\s*(?:到|至|[-:：~])\s*([A-Z]+\d+)/i.exec(written) ?? [];
  const row = /[A-Z](\d+)/i.exec(written)?.[1] ?? "2";
  const text = reword(
    (/多少|几[个人]|[个人]数/.test(written) ? withMarks(written) : written).toUpperCase(),
  );
  const asked = bind(text);
  if (!asked) return undefined;
  const cells = (column: string) =>
    from && to ? `${from}:${to}`.toUpperCase() : `${column}:${column}`;
  const wish = { ...asked, cells, row };
  if (
    /^(?!.*(?:相同|一致)).*(?:及格(?!率)|判断|是否|如果|显示(?!现在|当前|今天)|标记|合格(?!率))/s.test(
      text,
    )
  )
    return checked(labelled(asked.lettered, wish), asked);
  const said = asked.text.replaceAll("，", "");
  const name = inBook("算法", said) ?? (/多少|统计|求|(?<!换)算/.test(said) ? "SUM" : undefined);
  const named = [...text.matchAll(/([A-Z]{1,2})列/g)].flatMap(([, column]) => column ?? []);
  const columns = named.length > 0 ? [...new Set(named)] : ["A", "B"];
  const recipes = [asked.columns, columns].map((each) => recipe({ ...wish, text, columns: each }));
  const whole = recipes.find((each) => checked(each, asked));
  if (asked.conditions.length === 0 && whole) return whole;
  // A name or a number that no condition has taken is left out of any total.
  const left = asked.conditions.reduce((text, { value }) => text.replace(value, ""), asked.text);
  const isLeft = cut(left).some(
    ({ text, tag }) => /^n[rst]/.test(tag) || /[二两三四五六七八九十百折]/.test(text),
  );
  if (isLeft || open.test(asked.text)) return undefined;
  return checked(
    name ? total(name, wish) : undefined,
    name === "COUNT" && asked.conditions.length > 0 ? { ...asked, columns: [] } : asked,
  );
}

/** Every column and every value of the wish has to stand in its formula. */
function checked(answer: Given | undefined, { columns, conditions }: Asked): Given | undefined {
  const formula = answer?.公式?.[0] ?? "";
  const isWhole =
    columns.every((column) => new RegExp(`(?<![A-Z])${column}(?![A-Z(])`).test(formula)) &&
    conditions.every(({ value }) => formula.includes(value));
  return isWhole ? answer : undefined;
}

/** Another sheet can't be told from what stands in this one. */
const otherSheet = /sheet|工作表|另一?[个张]表|两[个张]表|跨表/i;

export function writeFormula(text: string): Given | undefined {
  if (otherSheet.test(text)) return undefined;
  const answer = solve(text);
  return answer && { 说明: [], 条件: [], 范围: [], 算法: [], 判断: [], ...answer };
}
