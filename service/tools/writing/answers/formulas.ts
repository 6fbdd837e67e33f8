import { bookOf } from "../../../texts/bookTexts";
import { matchesFor } from "../../../texts/choose";
import { createDice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { readWish } from "../../../texts/wish";
import { type Condition, readConditions } from "./conditions";

interface Wish {
  /** Without the conditions. */
  text: string;
  /** All that it names, in its order. */
  columns: string[];
  conditions: Condition[];
  /** The cells of a column, where the wish says from which to which. */
  cells(column: string): string;
  row: string;
}

/** Rows that are looked at where a whole column can't be. */
const last = 1000;
const rows = (column: string) => `${column}2:${column}${last}`;
const isDate = ({ kind }: Condition) => kind === "month" || kind === "year";

/** How a condition stands in quotes: a part of a text between stars. */
function criterion({ mark, value, kind }: Condition): string {
  if (mark.endsWith("*")) return `${mark.slice(0, -1)}*${value}*`;
  return mark === "=" && kind !== "number" ? value : `${mark}${value}`;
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

/** What the book has for the words of a wish: a function, or a whole formula. */
const inBook = (part: string, text: string) =>
  matchesFor(bookOf("Excel公式生成"), part, readWish(text), createDice(0))[0]?.entry.text;

const say = ({ column, mark, value }: Condition) => `${column ?? ""} ${mark} ${value}`.trim();

/** Works out one number from all rows that fit the conditions. */
function total(name: string, { columns, conditions, cells }: Wish): Given | undefined {
  const bound = conditions.flatMap(({ column }) => column ?? []);
  const value = columns.find((column) => !bound.includes(column)) ?? columns[0];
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
  const criteria = own.map((each) => `${cells(each.column)},"${criterion(each)}"`);
  const isOwn = own.length === 1 && own[0]?.column === value;
  const formula = isCount
    ? `COUNTIF${own.length > 1 ? "S" : ""}(${criteria})`
    : isOwn && /SUM|AVERAGE/.test(name)
      ? `${name}IF(${criteria})`
      : `${name}IFS(${cells(value)},${criteria})`;
  return { ...told, 公式: [`=${formula}`] };
}

/** A formula of the book, with the columns of the wish. */
function recipe({ text, columns }: Wish): Given | undefined {
  const [formula = "", meaning = ""] = inBook("配方", text)?.split("\n") ?? [];
  const filled = [formula, meaning].map((part) =>
    part.replace(/\{(\d)\}/g, (_, place) => columns[place - 1] ?? "?"),
  );
  const [whole = "", told = ""] = filled;
  return formula && !whole.includes("?") ? { 公式: [whole], 说明: [told] } : undefined;
}

const otherwise = /^(?:否则|不然|其他|其余|剩下)/;
const shown = /(?:就?(?:显示|标记|标|写|填|算)(?:为|成|上)?|为|是)/g;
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
      if (conditions.some(isDate) || conditions.some(({ mark }) => mark.endsWith("*")))
        return undefined;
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
  /条件|等于|包含|大于|小于|高于|低于|超过|不到|以[上下]|之间|月|或者?|除了|(?<!重复.{0,3})去掉(?!.{0,4}重复)|[只不]算|空|[正负奇偶]数|前[几\d一二两三四五六七八九十]|最近|今天|本[月周年]|每|[^A-Z\d]\d/;

const heading =
  "(?:[^，,、；。A-Z是为在的]{2,4}(?=日期|时间))?(日期|时间|生日|出生年月|月份|金额|总额|销售额|销量|数量|价格|单价|姓名|名字|城市|地区|部门|产品|商品|类别|状态|性别|成绩|分数|工资)";
/** Columns that a wish only gives a name: "A列是日期", "金额在B列". */
const headings = new RegExp(
  `([A-Z]{1,2})列(?:是|为|放的?是?)?${heading}(?=[，,、；。]|[A-Z]+列|$)|(?<![^，,、；。])${heading}在([A-Z]{1,2})列(?=[，,、；。]|$)`,
  "g",
);

const defined =
  /(?<![^，,、；。])([A-Z]{1,2})列(?:是|为|放的?是?)([^，,、；。A-Z]{1,6})(?=[，,、；。])/g;

/** Finds the columns of what is only named by its heading: "求销售部的平均工资". */
function bind(wish: string): Pick<Wish, "text" | "columns" | "conditions"> {
  const named = new Map<string, string>();
  // Who says of several columns what they are gives them names.
  const isTable = (wish.match(defined) ?? []).length > 1;
  const text = wish.replace(isTable ? defined : headings, (_, first, name, otherName, other) => {
    named.set(name ?? otherName, first ?? other);
    return "";
  });
  const { conditions, rest } = readConditions(text);
  const dates = named.get("日期") ?? named.get("时间") ?? named.get("月份");
  const bound = conditions.map((each) =>
    isDate(each) && dates ? { ...each, column: dates } : each,
  );
  const [, value] = /^[，,\s]*(?:求|计算|统计)?([^的，,A-Z]{1,8})的/.exec(rest) ?? [];
  const open = [...named].filter(
    ([name, column]) => !rest.includes(name) && !bound.some((each) => each.column === column),
  );
  const [unused] = open;
  const isValue = value && !/最|多少|平均/.test(value) && !named.has(value);
  if (isValue && unused && open.length < named.size)
    bound.push({ column: unused[1], mark: "=", value, kind: "text" });
  const columns = [...text.matchAll(/([A-Z]{1,2})列/g)].map(([, column = ""]) => column);
  // What only stands in the sheet too needn't stand in the formula.
  const asked = [...named].flatMap(([name, column]) => (rest.includes(name) ? column : []));
  const meant = asked.length > 0 && !isValue ? asked : named.values();
  return { text: rest, columns: [...new Set([...columns, ...meant])], conditions: bound };
}

/** The same wish with whole columns in place of their cells, and without words that add nothing. */
const plain = (written: string) =>
  written
    .toUpperCase()
    .replace(/([A-Z]+)\d+\s*(?:到|至|[-:：~])\s*\1\d+/g, "$1列")
    .replace(/(?<![A-Z])([A-Z]{1,2})\d+(?:单元格)?/g, "$1列")
    .replace(/([A-Z]{1,2})\s+列/g, "$1列")
    .replace(/(?<=合并|拼接|连接|结果|放|写|填|显示)(?:到|在|进)[A-Z]{1,2}列[里中]?/g, "")
    .replace(/列的(?:姓|名|姓名|名字|内容)(?=[和与到合])/g, "列")
    // "A列里出现“已付款”" and "C列有多少个迟到"
    .replace(/(?<=列)[里中]?(?:面|出现|写着?|填了?|的)*(?=[“"「])/g, "是")
    .replace(/(?<=列)[里中]?有?(多少个?|几个)([^，,。的]{2,6})$/g, "是$2的有$1")
    .replace(/每个?[人家店](?:的|(?=[到几多]))|[到离距]今天?(?:的|为止)?/g, "")
    .replace(/(?:条件|要求)(?:是|为)?[：:]?|[只仅][算看要]/g, "");

/** Nothing where the wish names nothing that can be calculated, or a condition that no formula here holds. */
function solve(written: string): Given | undefined {
  const [, from, to] = /([A-Z]+\d+)\s*(?:到|至|[-:：~])\s*([A-Z]+\d+)/i.exec(written) ?? [];
  const row = /[A-Z](\d+)/i.exec(written)?.[1] ?? "2";
  const text = plain(written);
  const asked = bind(text);
  const cells = (column: string) =>
    from && to ? `${from}:${to}`.toUpperCase() : `${column}:${column}`;
  const wish = { ...asked, cells, row };
  if (/及格|判断|是否|如果|显示|标记|合格/.test(text)) return checked(labelled(text, wish), asked);
  if (open.test(asked.text)) return undefined;
  const name = inBook("算法", asked.text);
  const named = [...text.matchAll(/([A-Z]{1,2})列/g)].flatMap(([, column]) => column ?? []);
  const columns = [...new Set(named)];
  const whole = asked.conditions.length === 0 ? recipe({ ...wish, text, columns }) : undefined;
  return checked(whole, asked) ?? checked(name ? total(name, wish) : undefined, asked);
}

/** Every column and every value of the wish has to stand in its formula. */
function checked(
  answer: Given | undefined,
  { columns, conditions }: Pick<Wish, "columns" | "conditions">,
): Given | undefined {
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
