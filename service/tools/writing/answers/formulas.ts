import { cut } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Entry } from "../../../texts/book";
import { adviceIn, bookOf } from "../../../texts/bookTexts";
import type { Given } from "../../../texts/draft";
import { lengthOf } from "../../../texts/length";
import { numberOf } from "../../../texts/numbers";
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

const title = "Excel公式生成";
/** What the book has for the words of a wish, the most exact first: functions, or whole formulas. */
function inBook(part: string, text: string): Entry[] {
  const isSaid = (word: string) => text.includes(word);
  const exactness = ({ about }: Entry) =>
    about.reduce((sum, group) => sum + Math.max(...group.filter(isSaid).map(lengthOf)), 0);
  return (bookOf(title).get(part) ?? [])
    .filter(({ about, not }) => about.every((group) => group.some(isSaid)) && !not.some(isSaid))
    .sort((one, other) => exactness(other) - exactness(one));
}

const [wordings = [], idle = []] = listsIn("formulas.txt");
/** The same wish with whole columns in place of their cells, and without words that add nothing. */
const reword = rewriter(wordings);
const escaped = (word: string) => word.replace(/[$()*+.?[\\\]^{|}]/g, "\\$&");

/** What of a wish these words don't answer. */
function unansweredIn(text: string, answered: string[]): string[] {
  const longest = answered.sort((one, other) => other.length - one.length).map(escaped);
  return text.split(new RegExp([...longest, ...idle].join("|"), "u")).filter(Boolean);
}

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

const isNumber = (text: string) =>
  /^(?:\d+(?:\.\d+)?万?|[一二两三四五六七八九十百千万]+)$/.test(text);

/** The formulas of the book that answer each word, with the columns of the wish: "{1}" is the first, "{目标：1}" rather the one that is called so, "{每}2" all of them; "{数1}" is its first number. */
function recipes({ text: wish, columns, named, cells }: Wish): Given[] {
  // Each row has its own formula.
  const text = wish.replace(/每一?[个件]?(?:[人行家天件]|[商产]品|员工|学生)的?/g, "");
  const called = (name: string) => {
    const beside = `([A-Z]{1,2})列[^，A-Z]{0,4}?(?:${name})|(?:${name})[^，A-Z]{0,4}?([A-Z]{1,2})列`;
    const [, before, after] = new RegExp(beside).exec(text) ?? [];
    return before ?? after;
  };
  return inBook("配方", text).flatMap((entry) => {
    const left = unansweredIn(text, [...entry.about.flat(), ...named.keys()]);
    const isWhole = left.every((each, at) => isNumber(each) && entry.text.includes(`数${at + 1}`));
    if (!isWhole) return [];
    const [formula = "", does = ""] = entry.text
      .replace(/\{数(\d)\}/g, (_, at) => String(numberOf(left[at - 1] ?? "?")))
      .replace(/\{每\}2/g, columns[1] ? columns.map((column) => `${column}2`).join() : "?")
      .replace(
        /\{(?:([^{}：]+)：)?(\d)\}/g,
        (_, name, place) => (name && called(name)) ?? columns[place - 1] ?? "?",
      )
      .replace(/\b([A-Z]{1,2}):\1\b/g, (_, column) => cells(column))
      .split("\n");
    return /\?|NaN/.test(formula) ? [] : { 公式: [formula], 说明: [does] };
  });
}

const otherwise = /^(?:否则|不然|其他|其余|剩下)/;
const shown = /(?:就?(?:显示|标记|提醒|写|填|算)(?:为|成|上)?|标[为成上]|为|是)/;
const labelIn = (text: string) =>
  text
    .replace(otherwise, "")
    .replace(shown, "")
    .replace(/如果|那么|的话|的?时候?|当|就|的|判断|[，,“”"\s]|成绩|分数/g, "");

/** What each cell is called: "90以上显示优秀，否则显示继续努力". */
function labelled(text: string, { columns: [first = "A"], row }: Wish): Given | undefined {
  const clauses = text
    .replace(/[A-Z]{1,2}列(?:是|为|放的?是?)[^，,A-Z\d]{1,6}[，,]/g, "")
    .replace(/(\d+)(?:到|至|-|~)(\d+)(?!\d|之间)/g, "$1到$2之间")
    .replace(/(?<=\d)([以之][上下]|分)?[，,](?=就?(?:显示|标记|写))/g, "$1")
    .split(/[，,；;。]/)
    .filter((clause) => clause.trim() !== "");
  // Days from today aren't what stands in the cell.
  if (text.includes("距今")) return undefined;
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
    else if (unansweredIn(label, []).length > 0) return undefined;
  }
  if (cases.length === 0 || cases.some(({ label }) => label === "" || label.length > 12))
    return undefined;
  const formula = cases.reduceRight((other, { tests, label }) => {
    const test = tests.length > 1 ? `AND(${tests})` : tests[0];
    return `IF(${test},"${label}",${other})`;
  }, `"${rest}"`);
  return {
    公式: [`=${formula}`],
    判断: cases.map(({ tests, label }) => `${tests.join("，")} → ${label}`),
  };
}

const columnsIn = (text: string) => [
  ...new Set([...text.matchAll(/([A-Z]{1,2})列/g)].map(([, column = ""]) => column)),
];

/** "A列是日期", "B列分数，": what the columns of a sheet hold. */
const headings =
  /([A-Z]{1,2})列(是|为|放的?是?)?([^，,、；。A-Z的且“"]{1,6}?)(?=[，,、；。]|[A-Z]{1,2}列|$)|(?<![^，,、；。])([^，,、；。A-Z是为在的]{2,6})在([A-Z]{1,2})列(?=[，,、；。]|$)/g;
const isHeading = (name: string) => cut(name).every(({ tag }) => /^(?:n|vn|x|t|q|$)/.test(tag));
const isAmount = (name: string) => /[额量价分钱资费款数绩时斤语理化]|收入|支出|提成/.test(name);
const isLabel = (name: string) =>
  /[名品店班]|部门|客户|员工|学生|[工编]号|城市|地区|项目/.test(name);
/** Whoever or whatever a question is about: "张伟一共卖了多少". */
const asked =
  /^[，,\s]*(?:我?想|我?要)?(?:求|算[算出]?|计算|统计|数|看看?|找出?|查)?(?:一?下)?(?![一总]共|合计|多少|[求算总])([^，,的]{1,8}?)(?=的|[一总]?共|有|[卖买花用加]了|平均|最|总|合计|多少|几)/;

/** Finds the columns of what is only named by its heading: "求销售部的平均工资". */
function bind(wish: string): Asked {
  const named = new Map<string, string>();
  const headed = [...wish.matchAll(headings)].filter(
    ([whole, , is, name = "", other]) =>
      is || other || (isHeading(name) && !(wish.endsWith(whole) && inBook("算法", name)[0])),
  );
  // Who only says what one column is may mean its cells: "A列是上海".
  const told = headed.filter(
    ([whole, , , name = "", , other]) =>
      other ||
      wish.split(name).length > 2 ||
      headed.length > 1 ||
      /[日额量价分号码]/.test(whole) ||
      asked.test(wish.replace(whole, "")),
  );
  const text = told.reduce((rest, [whole, column, , name, otherName = "", other = ""]) => {
    named.set(name ?? otherName, column ?? other);
    return rest.replace(whole, "");
  }, wish);
  const names = [...named.keys()].map((name) => `|${escaped(name)}`).join("");
  const [each = "", group = ""] =
    new RegExp(`(?:每一?[个家位种名]?|按照?|各个?)((?!)${names})的?`).exec(text) ?? [];
  const columnNames = `([A-Z]{1,2}(?=列)${names})列?`;
  const { conditions, rest } = readConditions(text.replace(each, ""), columnNames);
  const dates = [...named].find(([name]) => /日|时间|月/.test(name))?.[1];
  const bound = conditions.map((each) => ({
    ...each,
    column: isDate(each) && dates ? dates : (named.get(each.column ?? "") ?? each.column),
  }));
  const [, found = ""] = asked.exec(rest) ?? [];
  const value = found.replace(new RegExp(`[“”"]${names}`, "g"), "");
  const isNamed = [...named.keys()].some((name) => name.includes(value));
  // "还有几天"
  const isIdle = cut(value).every(({ tag }) => /^d/.test(tag));
  const isValue =
    !isNamed && !isIdle && !/[最每谁哪找出满除不这]|平均|[A-Z]列|本[周月年]|[今昨]天/.test(value);
  const kinds = [...named.keys()].filter((name) => !isAmount(name));
  const isName = !cut(value).some(({ tag }) => /^[dv]/.test(tag));
  const kind =
    kinds.find((name) => [...value].some((sign) => name.includes(sign))) ??
    (kinds.length > 1 ? kinds.find((name) => isName && name.includes("名")) : kinds[0]);
  const holder = kind && !/[和与或及]/.test(value) ? named.get(kind) : undefined;
  if (isValue && holder) bound.push({ column: holder, mark: "=", value, kind: "text" });
  const cell = named.get(group);
  if (cell) bound.push({ column: cell, mark: "=", value: `${cell}2`, kind: "cell" });
  const columnsOf = (isMeant: (name: string) => boolean) =>
    [...named].flatMap(([name, column]) => (isMeant(name) ? column : []));
  // What only stands in the sheet too needn't stand in the formula.
  const meant = columnsOf((name) => rest.includes(name));
  const others = columnsOf(bound.length === 0 ? (name) => !isLabel(name) : isAmount);
  const used = [meant, others, columnsOf((name) => !isLabel(name))].find(([first]) => first) ?? [];
  const columns = columnsIn(wish).filter((each) => [...columnsIn(text), ...used].includes(each));
  const heading = new RegExp(`(?!)${names}`, "g");
  const lettered = text.replace(heading, (name) => `${named.get(name)}列`);
  return { text: rest, lettered, named, columns, conditions: bound };
}

/** Nothing where the wish names nothing that can be calculated; what no formula here holds is named. */
function solve(written: string): Given | undefined {
  const [, from, to] = /([A-Z]+\d+)\s*(?:到|至|[-:：~])\s*([A-Z]+\d+)/i.exec(written) ?? [];
  const row = /[A-Z](\d+)/i.exec(written)?.[1] ?? "2";
  const text = reword(
    (/多少|几[个人]|[个人]数/.test(written) ? withMarks(written) : written).toUpperCase(),
  );
  const asked = bind(text);
  const cells = (column: string) =>
    from && to ? `${from}:${to}`.toUpperCase() : `${column}:${column}`;
  const wish = { ...asked, cells, row };
  const whole = [asked.columns, columnsIn(/[A-Z]列/.test(text) ? text : "A列B列")]
    .flatMap((each) => recipes({ ...wish, text, columns: each }))
    .find((each) => checked(each, { ...asked, conditions: [] }));
  if (whole) return whole;
  if (/及格|判断|是否|如果|显示|标记|合格/.test(text))
    return checked(labelled(asked.lettered, wish), asked);
  const said = asked.text.replaceAll("，", "");
  const [method] = inBook("算法", said);
  const name = method?.text ?? (/多少|统计|求|算/.test(said) ? "SUM" : undefined);
  const values = asked.conditions.map(({ value }) => value);
  const answered = [method?.about.flat() ?? [], [...asked.named.keys()], values].flat();
  const left = unansweredIn(asked.text, answered);
  if (left.length > 0) refuse(400, `公式里还写不进“${left.join("、")}”。${adviceIn(title)}`);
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
