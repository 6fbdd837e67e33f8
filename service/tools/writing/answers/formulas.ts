import { cut } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Entry } from "../../../texts/book";
import { adviceIn, bookOf } from "../../../texts/bookTexts";
import type { Given } from "../../../texts/draft";
import { lengthOf } from "../../../texts/length";
import { numberOf } from "../../../texts/numbers";
import { type Condition, leftOf, readConditions, withMarks } from "./conditions";
import { listsIn, rewriter } from "./lists";

type Asked = ReturnType<typeof bind>;
type Bound = Condition & { column: string };
interface Wish extends Asked {
  /** The cells of a column, where the wish says from which to which. */
  cells(column: string, otherwise?: string): string;
  row: string;
}

/** Rows that are looked at where a whole column can't be. */
const last = 1000;
const rows = (column: string) => `${column}2:${column}${last}`;
/** "苹果和梨" */
const partsOf = (value: string) => value.split(/[和与]/);
const isDate = ({ kind }: Condition) => kind === "month" || kind === "year";

/** How a condition stands in a formula: a part of a text between stars, another cell without quotes. */
function criterion({ mark, value, kind }: Condition): string {
  if (kind === "cell") return value;
  if (kind === "list") return `{${partsOf(value).map((part) => `"${part}"`)}}`;
  if (mark.endsWith("*")) return `"${mark.slice(0, -1)}*${value}*"`;
  return mark === "=" && kind !== "number" ? `"${value}"` : `"${mark}${value}"`;
}

function operand({ value, kind }: Condition, cellOf: (column: string) => string): string {
  if (kind === "column") return cellOf(value);
  return kind === "number" ? value : `"${value}"`;
}

/** A test of each row; months may be dates or texts such as "3月". */
function test({ mark, value, kind, column = "" }: Condition): string {
  const cells = rows(column);
  if (kind === "month") return `(${cells}<>"")*(TEXT(${cells},"m月")="${value}月")`;
  if (kind === "year") return `(TEXT(${cells},"yyyy")="${value}")`;
  if (mark === "*") return `ISNUMBER(SEARCH("${value}",${cells}))`;
  if (mark === "<>*") return `ISERROR(SEARCH("${value}",${cells}))`;
  return `(${cells}${mark}${operand({ mark, value, kind }, rows)})`;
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

const [wordings = [], clauses = [], labels = [], idle = []] = listsIn("formulas.txt");
/** The same wish with whole columns in place of their cells, and without words that add nothing. */
const reword = rewriter(wordings);
const escaped = (word: string) => word.replace(/[$()*+.?[\\\]^{|}]/g, "\\$&");

/** What of a wish these words don't answer. */
const unansweredIn = (text: string, answered: string[]) =>
  leftOf(text, [...answered.sort((one, other) => other.length - one.length).map(escaped), ...idle]);

function refuseFor(words: string[]): never {
  refuse(400, `公式里还写不进“${words.join("、")}”。${adviceIn(title)}`);
}

const say = ({ column, mark, value }: Condition) => `${column ?? ""} ${mark} ${value}`.trim();

/** The formula for one number from the rows that fit all conditions. */
function reckon(name: string, value: string, own: Bound[], wish: Wish): string | undefined {
  const { cells } = wish;
  const all = cells(value, rows(value));
  const isCount = name === "COUNT";
  if (own.length === 0) return isCount ? `COUNTA(${all})` : `${name}(${cells(value)})`;
  if (own.some((each) => isDate(each) || each.kind === "column")) {
    const tests = own.map(test).join("*");
    const count = `SUMPRODUCT(${tests}*1)`;
    const sum = `SUMPRODUCT(${tests}*1,${rows(value)})`;
    return { COUNT: count, SUM: sum, AVERAGE: `${sum}/${count}` }[name];
  }
  const criteria = own.map((each) => `${cells(each.column)},${criterion(each)}`);
  const formula = isCount ? `COUNTIFS(${criteria})` : `${name}IFS(${cells(value)},${criteria})`;
  if (own.every(({ kind }) => kind !== "list")) return formula;
  return isCount || name === "SUM" ? `SUM(${formula})` : undefined;
}

function total(name: string, wish: Wish): Given | undefined {
  const { columns, conditions, cells } = wish;
  const bound = conditions.flatMap(({ column }) => column ?? []);
  const value = [...columns, ...bound].find((column) => !bound.includes(column)) ?? bound[0];
  if (!value) return undefined;
  const own = conditions.map((each) => ({ ...each, column: each.column ?? value }));
  // No cell holds two texts, nor a text and a number.
  const held = [name === "COUNT" ? "" : value, ...own.map(({ column }) => column)];
  const wrong = own.find(
    ({ column, mark, kind }) =>
      kind === "text" && mark === "=" && held.indexOf(column) < held.lastIndexOf(column),
  );
  if (wrong) refuseFor([wrong.value]);
  const formula = reckon(name, value, own, wish);
  const told = { 条件: own.map(say), 范围: [cells(value)], 算法: [name] };
  return formula ? { ...told, 公式: [`=${formula}`] } : undefined;
}

const isNumber = (text: string) =>
  /^(?:\d+(?:\.\d+)?万?|[一二两三四五六七八九十百千万]+)$/.test(text);

/** The formulas of the book that answer each word, with the columns of the wish: "{1}" is the first, "{目标：1}" rather the one that is called so, "{每}2" all of them; "{数1}" is its first number. */
function recipes({ text: wish, columns, named, cells, row }: Wish): Given[] {
  // Each row has its own formula.
  const text = wish.replace(
    /每一?[个件]?(?:[人行家天件样种]|[商产]品|员工|学生)(?![^，]{0,3}\d)的?/g,
    "",
  );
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
      .replace(/\b([A-Z]{1,2})2\b(?!:\1\d)/g, `$1${row}`)
      .replace(/\b([A-Z]{1,2})2?:\1(?:\d{3,4})?\b/g, (whole, column) => cells(column, whole))
      .split("\n");
    const isPartLost = /\d%/.test(text) && !formula.includes("%");
    return isPartLost || /\?|NaN/.test(formula + does) ? [] : { 公式: [formula], 说明: [does] };
  });
}

const otherwise = /^(?:否则|不然|其他|其余|剩下)/;
const shows = /显示|标[记成为]|提醒/;
const labelIn = rewriter(labels);

/** What each cell is called: "90以上显示优秀，否则显示继续努力". */
function labelled(text: string, { columns: [first = "A"], row, named }: Wish): Given | undefined {
  // Days from today aren't what stands in the cell.
  if (text.includes("距今")) return undefined;
  const cases: { tests: string[]; label: string }[] = [];
  let rest = "";
  for (const clause of rewriter(clauses)(text).split(/[，,；;。]/)) {
    const { conditions, rest: told } = readConditions(clause);
    const at = Math.max(0, told.search(shows));
    // "退货超过3件的显示异常", where a column is 退货数量.
    const before = labelIn(told.slice(0, at));
    if (before && ![...named.keys()].some((name) => name.includes(before))) return undefined;
    const label = labelIn(told.slice(at));
    if (conditions.length > 0) {
      if (conditions.some((each) => isDate(each) || each.mark.endsWith("*"))) return undefined;
      const cellOf = (column: string) => column + row;
      const tests = conditions.map(
        (each) => `${cellOf(each.column ?? first)}${each.mark}${operand(each, cellOf)}`,
      );
      cases.push({ tests, label });
    } else if (otherwise.test(clause)) rest = /^(?:空|不[显写填])/.test(label) ? "" : label;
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
const isAmount = (name: string) =>
  /(?:[额量价分钱资费款数绩时斤文语理龄高重]|[数化]学|[奖租佣本押]金|价格|费用|里程|[面体]积|[长宽高厚温湿]度|收入|支出|提成)$/.test(
    name,
  );
/** "身高" may be taken for a verb. */
const isHeading = (name: string) =>
  cut(name).every(
    ({ text, tag }) => /^(?:n|vn|x|t|q|$)/.test(tag) || (text === name && isAmount(name)),
  );
const isTime = (name: string) => !isAmount(name) && /日|时间|月/.test(name);
const isLabel = (name: string) =>
  !isAmount(name) && /[名品店班]|部门|客户|员工|学生|[工编]号|城市|地区|项目/.test(name);
/** Whoever or whatever a question is about: "张伟一共卖了多少". */
const asked =
  /^[，,\s]*(?:我?想|我?要)?(?:求|算[算出]?|计算|统计|数|看看?|找出?|查)?(?:一?下)?(?![一总]共|合计|多少|[求算总])([^，,的]{1,8}?)(?=的|[一总]?共|有|[卖买花用加收交付]了|平均|最|总|合计|加起来|多少|几)/;

/** Finds the columns of what is only named by its heading: "求销售部的平均工资". */
function bind(wish: string) {
  /** The columns by their headings. */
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
      isAmount(name) ||
      /[日号码]/.test(name) ||
      asked.test(wish.replace(whole, "")),
  );
  const text = told.reduce((rest, [whole, column, , name, otherName = "", other = ""]) => {
    named.set(name ?? otherName, column ?? other);
    return rest.replace(whole, "");
  }, wish);
  const longest = [...named.keys()].sort((one, other) => other.length - one.length);
  const names = longest.map((name) => `|${escaped(name)}`).join("");
  const [each = "", group = ""] =
    new RegExp(`(?:每一?[个家位种名]?|按照?|各个?)((?!)${names})的?`).exec(text) ?? [];
  const columnNames = `([A-Z]{1,2}(?=列)${names})列?`;
  const { conditions, rest } = readConditions(text.replace(each, ""), columnNames);
  const dates = [...named].find(([name]) => isTime(name))?.[1];
  const bound = conditions.map((each) => ({
    ...each,
    column: isDate(each) && dates ? dates : (named.get(each.column ?? "") ?? each.column),
  }));
  const [, found = ""] = asked.exec(rest) ?? [];
  // "客户张三", "销售部工资", "金卡会员", but not "三年级"
  const amounts = ["(?!)", ...longest.filter(isAmount).map(escaped)].join("|");
  const beside = `[“”"]|^(?:(?!)${names})|${amounts}|(?<=..)(?:会员|客户|员工|学生|[商产]品)$`;
  const value = found.replace(new RegExp(beside, "g"), "");
  const isNamed = partsOf(value).some((part) => [...named.keys()].join().includes(part));
  const isValue =
    !isNamed && !/^[有还没]|[最每各谁哪找出满除不这]|平均|[A-Z]列|本[周月年]|[今昨]天/.test(value);
  const kinds = [...named.keys()].filter(
    (name) => !isAmount(name) && !isTime(name) && !name.endsWith("号"),
  );
  const isName = !cut(value).some(({ tag }) => /^[dv]/.test(tag));
  const kind =
    kinds.find((name) => [...value].some((sign) => name.includes(sign))) ??
    (kinds.length > 1 ? kinds.find((name) => isName && name.includes("名")) : kinds[0]);
  const holder = kind && !/[或及]/.test(value) ? named.get(kind) : undefined;
  const isList = cut(value).some(({ tag }) => tag === "c");
  if (isValue && holder)
    bound.push({ column: holder, mark: "=", value, kind: isList ? "list" : "text" });
  const cell = named.get(group);
  if (cell) bound.push({ column: cell, mark: "=", value: `${cell}2`, kind: "cell" });
  const columnsOf = (isMeant: (name: string) => boolean) =>
    [...named].flatMap(([name, column]) => (isMeant(name) ? column : []));
  // What only stands in the sheet too needn't stand in the formula.
  const meant = columnsOf((name) => rest.includes(name));
  const used = meant[0] ? meant : columnsOf((name) => !isLabel(name));
  /** All that the wish names, in its order. */
  const columns = columnsIn(wish).filter((each) => [...columnsIn(text), ...used].includes(each));
  // With the conditions, and with the letter of each column in place of its heading.
  const heading = new RegExp(`(?!)${names}`, "g");
  const lettered = text.replace(heading, (name) => `${named.get(name)}列`);
  return { text: rest, lettered, named, columns, conditions: bound };
}

/** Nothing where the wish names nothing that can be calculated; what no formula here holds is named. */
function solve(written: string): Given | undefined {
  const [, from, to] = /[A-Z](\d+)\s*(?:到|至|[-:：~])\s*[A-Z]+(\d+)/i.exec(written) ?? [];
  const row = /[A-Z](\d+)/i.exec(written)?.[1] ?? "2";
  const text = reword(
    (/多少|几[个人]|[个人]数/.test(written) ? withMarks(written) : written).toUpperCase(),
  );
  const asked = bind(text);
  const cells = (column: string, otherwise = `${column}:${column}`) =>
    from && from !== to ? `${column}${from}:${column}${to}` : otherwise;
  const wish = { ...asked, cells, row };
  const whole = [asked.columns, columnsIn(/[A-Z]列/.test(text) ? text : "A列B列")]
    .flatMap((each) => recipes({ ...wish, text, columns: each }))
    .find((each) => checked(each, { ...asked, conditions: [] }));
  if (whole) return whole;
  const { conditions, named } = asked;
  const used = [...named].filter(([, column]) => asked.columns.includes(column));
  // "入职超过30天" isn't what stands in the cell.
  const isOfDays = used.length > 0 && used.every(([name]) => isTime(name));
  if (isOfDays && conditions.some(({ kind }) => kind === "number")) return undefined;
  const isLabelled = /及格|判断|是否|如果|显示|标[记成为]|提醒|合格/.test(text);
  const label = isLabelled ? checked(labelled(asked.lettered, wish), asked) : undefined;
  if (label) return label;
  const heading = new RegExp(["，", ...named.keys()].map(escaped).join("|"), "g");
  const said = asked.text.replace(heading, "");
  const [method] = inBook("算法", said);
  const amounts = [...named].filter(([name]) => isAmount(name));
  const [[what = "", amount = ""] = []] = amounts;
  // "苹果一共多少个" adds up what a column has counted.
  const isPiled = /(?:人数，.*(?:多少|几)人|[数量]，.*(?:多少|几)[个件单份])$/.test(
    `${what}，${said}`,
  );
  const isSummed = isPiled && conditions.every(({ column }) => column && column !== amount);
  const isSum = method ? method.text === "COUNT" && isSummed : /多少|统计|求|算/.test(said);
  const name = isSum ? "SUM" : method?.text;
  // Beside a column of days there is one to be calculated.
  const columns = amounts.length === 1 ? [amount] : asked.columns;
  const values = conditions.flatMap(({ value, kind }) => (kind === "number" ? [] : value));
  const answered = [...(method?.about.flat() ?? []), ...named.keys(), ...values];
  // "出勤满26天的", where the only number is 出勤天数.
  const isShort = (word: string) => amounts.length === 1 && what.includes(word);
  const left = unansweredIn(asked.text, answered).filter((word) => !isShort(word));
  if (left.length > 0) refuseFor(left);
  return checked(name && !isLabelled ? total(name, { ...wish, columns }) : undefined, {
    ...asked,
    columns: name === "COUNT" && conditions.length > 0 ? [] : columns,
  });
}

/** Every column and every value of the wish has to stand in its formula. */
function checked(answer: Given | undefined, { columns, conditions }: Asked): Given | undefined {
  const formula = answer?.公式?.[0] ?? "";
  const isWhole =
    columns.every((column) => new RegExp(`(?<![A-Z])${column}(?![A-Z(])`).test(formula)) &&
    conditions.every(({ value, kind }) => kind === "list" || formula.includes(value));
  return isWhole ? answer : undefined;
}

/** Another sheet can't be told from what stands in this one. */
const otherSheet = /sheet|工作表|另一?[个张]表|两[个张]表|跨表/i;

export function writeFormula(text: string): Given | undefined {
  if (otherSheet.test(text)) return undefined;
  const answer = solve(text);
  return answer && { 说明: [], 条件: [], 范围: [], 算法: [], 判断: [], ...answer };
}
