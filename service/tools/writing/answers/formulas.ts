import { cut } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Entry } from "../../../texts/book";
import { adviceIn, bookOf } from "../../../texts/bookTexts";
import type { Given } from "../../../texts/draft";
import { lengthOf } from "../../../texts/length";
import { numberOf } from "../../../texts/numbers";
import { reckonCharge } from "./charges";
import { type Condition, leftOf, readConditions, withMarks } from "./conditions";
import { listsIn, rewriter } from "./lists";
import { countedIn, isAmount, isLabel, isTime, readSheet, type Sheet, withLetters } from "./sheet";

type Bound = Condition & { column: string };
type CellsOf = (letter: string) => string;

const title = "Excel公式生成";
const [, clauses = [], idle = []] = listsIn("formulas.txt");
const escaped = (word: string) => word.replace(/[$()*+.?[\\\]^{|}]/g, "\\$&");
const lettersIn = (text: string) => [
  ...new Set([...text.matchAll(/([A-Z]{1,2})列/g)].map(([, letter = ""]) => letter)),
];

/** What the book has for the words of a wish, the most exact first: functions, or whole formulas. */
function inBook(part: string, text: string): Entry[] {
  const isSaid = (word: string) => text.includes(word);
  const exactness = ({ about }: Entry) =>
    about.reduce((sum, group) => sum + Math.max(...group.filter(isSaid).map(lengthOf)), 0);
  return (bookOf(title).get(part) ?? [])
    .filter(({ about, not }) => about.every((group) => group.some(isSaid)) && !not.some(isSaid))
    .sort((one, other) => exactness(other) - exactness(one));
}

/** What of a wish these words don't answer. */
const unansweredIn = (text: string, answered: readonly string[]) =>
  leftOf(text, [
    ...[...answered].sort((one, other) => other.length - one.length).map(escaped),
    ...idle,
  ]);

const isNumber = (text: string) =>
  /^(?:\d+(?:\.\d+)?万?|[一二两三四五六七八九十百千万]+)$/.test(text);
/** Each row has its own formula. */
const eachRow =
  /每一?[个件]?(?:[人行家天件样种]|[商产]品|员工|学生)(?![^，]{0,3}\d)的?/g;

/** The formulas of the book that answer each word: "{1}" is the first column, "{目标：1}" rather the one that is called so, "{每}2" all of them; "{数1}" is the first number. */
function recipes(sheet: Sheet, letters: string[]): Given[] {
  const { cells, row, columns } = sheet;
  const names = columns.map(({ name }) => name);
  const called = (name: string) =>
    columns.find((column) => new RegExp(name).test(column.name))?.letter;
  return inBook("配方", sheet.text.replace(eachRow, "")).flatMap((entry) => {
    const question = sheet.question.replace(eachRow, "");
    const left = unansweredIn(question, [...entry.about.flat(), ...names]);
    const isWhole = left.every((each, at) => isNumber(each) && entry.text.includes(`数${at + 1}`));
    if (!isWhole) return [];
    const [formula = "", does = ""] = entry.text
      .replace(/\{数(\d)\}/g, (_, at) => String(numberOf(left[at - 1] ?? "?")))
      .replace(/\{每\}2/g, letters[1] ? letters.map((letter) => `${letter}2`).join() : "?")
      .replace(
        /\{(?:([^{}：]+)：)?(\d)\}/g,
        (_, name, place) => (name && called(name)) ?? letters[place - 1] ?? "?",
      )
      .replace(/\b([A-Z]{1,2})2\b(?!:\1\d)/g, `$1${row}`)
      .replace(/\b([A-Z]{1,2})2?:\1(?:\d{3,4})?\b/g, (whole, letter) => cells(letter, whole))
      .split("\n");
    const isPartLost = /\d%/.test(question) && !formula.includes("%");
    return isPartLost || /\?|NaN/.test(formula + does) ? [] : { 公式: [formula], 说明: [does] };
  });
}

/** Rows that are looked at where a whole column can't be. */
const rows = (letter: string) => `${letter}2:${letter}1000`;
/** "苹果和梨" */
const partsOf = (value: string) => value.split("和");

/** How a condition stands in a formula: a part of a text between stars, another cell without quotes. */
function criterion({ mark, value, kind }: Condition): string {
  if (kind === "cell") return value;
  if (kind === "list") return `{${partsOf(value).map((part) => `"${part}"`)}}`;
  if (mark.endsWith("*")) return `"${mark.slice(0, -1)}*${value}*"`;
  return mark === "=" && kind !== "number" ? `"${value}"` : `"${mark}${value}"`;
}

/** The same as a test of one cell, or of each; months may be dates or texts such as "3月". */
function test({ mark, value, kind, column }: Bound, cellsOf: CellsOf): string {
  const cells = cellsOf(column);
  if (kind === "month") return `(${cells}<>"")*(TEXT(${cells},"m月")="${value}月")`;
  if (kind === "year") return `TEXT(${cells},"yyyy")="${value}"`;
  if (mark === "*") return `ISNUMBER(SEARCH("${value}",${cells}))`;
  if (mark === "<>*") return `ISERROR(SEARCH("${value}",${cells}))`;
  const other = kind === "column" ? cellsOf(value) : kind === "number" ? value : `"${value}"`;
  return cells + mark + other;
}

/** What a cell is to show or hold: a text, a sum, or a share of another cell. */
const shown =
  /(?:显示|标[记成为注]?|提醒我?|写|填|评|记为|(?<=\d[分岁]?|[上下间的则余他])就?(?:是|为|算|叫))[成为上作个]*[“"]?([^“”"，]{1,12})[”"]?$/;
const given = /(?:奖励?|奖金|给|发|扣|罚款?|补贴?|提成?|减|收)[^\d，]{0,3}(\d+(?:\.\d+)?)(%?)(?:元|块钱?)?$/;
const otherwise = /^(?:就|那)?(?:否则|不然|其他|其余|剩下|中间|没有?[到满达]|不[到满够]|达不到)/;

function outcome(clause: string, cell: string): string | undefined {
  const [, sum, part] = given.exec(clause) ?? [];
  if (sum) return part ? `${cell}*${sum}%` : sum;
  if (/不[给发奖扣罚补]|没有$/.test(clause)) return "0";
  const [, label = ""] = shown.exec(clause) ?? [];
  if (/多少|几|谁|哪/.test(label)) return undefined;
  return label && `"${/^空|^不[显写填]/.test(label) ? "" : label}"`;
}

/** "90以上显示优秀，否则显示继续努力", "满一万的奖励500": each cell by what stands beside it. */
function cases(sheet: Sheet): Given | undefined {
  const question = rewriter(clauses)(sheet.question);
  const lettered = withLetters({ ...sheet, question }).split("，");
  const [amount = sheet.columns[0], other] = sheet.columns.filter(isAmount);
  const first = other ? undefined : (amount?.letter ?? lettersIn(question)[0]);
  const cellOf: CellsOf = (letter) => letter + sheet.row;
  const found: { tests: string[]; result: string }[] = [];
  let rest = '""';
  for (const [at, clause] of question.split("，").entries()) {
    const { conditions, rest: beside } = readConditions(lettered[at] ?? "");
    const result = outcome(clause, cellOf(first ?? ""));
    if (otherwise.test(clause) && result) rest = result;
    else if (conditions[0] && result) {
      const tests = conditions.map((each) =>
        test({ ...each, column: each.column ?? first ?? "?" }, cellOf),
      );
      found.push({ tests, result });
      const said = beside.replace(shown, "").replace(given, "");
      if (unansweredIn(said, []).length > 0) return undefined;
    } else if (unansweredIn(clause, []).length > 0) return undefined;
  }
  if (rest === '""' && found[0] && !found[0].result.startsWith('"')) rest = "0";
  const formula = found.reduceRight((other, { tests, result }) => {
    const test = tests.length > 1 ? `AND(${tests})` : tests[0];
    return `IF(${test},${result},${other})`;
  }, rest);
  if (!found[0] || formula.includes("?")) return undefined;
  const told = found.map(({ tests, result }) => `${tests.join("，")} → ${result.replace(/"/g, "")}`);
  return { 公式: [`=${formula}`], 判断: told };
}

/** The formula for one number from the rows that fit all conditions. */
function reckon(name: string, value: string, own: Bound[], cells: Sheet["cells"]) {
  const isCount = name === "COUNT";
  if (own.length === 0)
    return isCount ? `COUNTA(${cells(value, rows(value))})` : `${name}(${cells(value)})`;
  if (own.some(({ kind }) => /month|year|column/.test(kind))) {
    const tests = own.map((each) => test(each, rows).replace(/^[^(].*/, "($&)")).join("*");
    const count = `SUMPRODUCT(${tests}*1)`;
    const sum = `SUMPRODUCT(${tests}*1,${rows(value)})`;
    return { COUNT: count, SUM: sum, AVERAGE: `${sum}/${count}` }[name];
  }
  const criteria = own.map((each) => `${cells(each.column)},${criterion(each)}`);
  const formula = isCount ? `COUNTIFS(${criteria})` : `${name}IFS(${cells(value)},${criteria})`;
  if (own.every(({ kind }) => kind !== "list")) return formula;
  return isCount || name === "SUM" ? `SUM(${formula})` : undefined;
}

/** The column that can hold a name which no other word explains: 三班 is a 班级, 张伟 no 产品. */
function holderOf(value: string, { columns }: Sheet): string | undefined {
  const words = cut(value);
  const told = columns.find(({ name }) => /状态|情况|^有的/.test(name) && /^[已未待]/.test(value));
  if (told) return told.letter;
  if (words.some(({ tag }) => /^[vdprcut]/.test(tag))) return undefined;
  const labels = columns.filter(isLabel);
  const kind = labels.find(({ name }) => name.includes(value.slice(-1)));
  if (kind) return kind.letter;
  const [only, other] = labels;
  const isPerson = /姓名|名字|人|员|学生/.test(only?.name ?? "");
  const isCommon = words.length === 1 && /^[nm]$/.test(words[0]?.tag ?? "");
  return other || (isPerson && isCommon) || /^[\d一二三四五六七八九十]/.test(value) ? undefined : only?.letter;
}

/** Counts, sums and the like: of all rows, of those that fit, or of each group. */
function total(sheet: Sheet): Given | undefined {
  const lettered = withLetters(sheet);
  const [each = "", group] =
    /(?:每一?[个家位种名]?|按照?|各个?)([A-Z]{1,2})列的?/.exec(lettered) ?? [];
  const { conditions, rest } = readConditions(lettered.replace(each, ""));
  const [method] = inBook("算法", rest);
  const amounts = sheet.columns.filter(isAmount);
  const [, unit = ""] = /(?:多少|几)个?([^，。的]?)/.exec(rest) ?? [];
  // "苹果一共多少个" adds up what a column has counted.
  const piled = unit && conditions.every(({ kind }) => kind !== "number") && countedIn(amounts, unit)?.letter;
  const isSum = method ? method.text === "COUNT" && piled : /多少|统计|求|算/.test(rest);
  const name = isSum ? "SUM" : method?.text;
  const quoted = [...rest.matchAll(/“([^”]+)”/g)].map(([, value = ""]) => value);
  const answered = [...(method?.about.flat() ?? []), ...lettersIn(rest).map((letter) => `${letter}列`)];
  const left = [...quoted, ...unansweredIn(rest.replace(/“[^”]+”/g, "，"), answered)];
  // "算利润" names what is to be worked out.
  const isResult = (value: string) => new RegExp(`[算求要]出?来?${escaped(value)}(?:，|$)`).test(rest);
  const holders = left.map((value) => (isResult(value) ? undefined : holderOf(value, sheet)));
  if (holders.some((holder) => !holder))
    refuse(400, `公式里还写不进“${left.join("、")}”。${adviceIn(title)}`);
  const [said] = lettersIn(rest);
  const only = amounts[1] ? undefined : amounts[0]?.letter;
  const dates = sheet.columns.find(isTime)?.letter;
  const label = sheet.columns.find(isLabel)?.letter;
  const value = said ?? (piled || only) ?? conditions[0]?.column ?? (name === "COUNT" ? label : undefined);
  if (!name || !value) return undefined;
  const own: Bound[] = conditions.map((each) => ({
    ...each,
    column: each.column ?? (/month|year/.test(each.kind) ? dates : undefined) ?? value,
  }));
  for (const column of new Set(holders)) {
    const values = left.filter((_, at) => holders[at] === column);
    if (column) own.push({ column, mark: "=", value: values.join("和"), kind: values[1] ? "list" : "text" });
  }
  if (group) own.push({ column: group, mark: "=", value: `${group}2`, kind: "cell" });
  const formula = reckon(name, value, own, sheet.cells);
  const say = ({ column, mark, value }: Condition) => `${column} ${mark} ${value}`;
  return formula
    ? { 公式: [`=${formula}`], 条件: own.map(say), 范围: [sheet.cells(value)], 算法: [name] }
    : undefined;
}

/** Every column that is asked about has to stand in the formula. */
const holds = (answer: Given | undefined, letters: string[]) =>
  letters.every((letter) =>
    new RegExp(`(?<![A-Z])${letter}(?![A-Z(])`).test(answer?.公式?.[0] ?? ""),
  );

/** Another sheet can't be told from what stands in this one. */
const otherSheet = /sheet|工作表|另一?[个张]表|两[个张]表|跨表/i;

export function writeFormula(written: string): Given | undefined {
  if (otherSheet.test(written)) return undefined;
  const sheet = readSheet(/多少|几[个人]|[个人]数/.test(written) ? withMarks(written) : written);
  const all = lettersIn(sheet.text);
  const asked = lettersIn(withLetters(sheet));
  const numbers = sheet.columns.filter((column) => !isLabel(column)).map(({ letter }) => letter);
  const used = all.filter((letter) => (asked[0] ? asked : numbers).includes(letter));
  const whole = [used, all[0] ? all : ["A", "B"]].flatMap((letters) =>
    recipes(sheet, letters).filter((answer) => holds(answer, letters)),
  );
  const answer = whole[0] ?? reckonCharge(sheet) ?? cases(sheet) ?? total(sheet);
  return answer && holds(answer, asked)
    ? { 说明: [], 条件: [], 范围: [], 算法: [], 判断: [], ...answer }
    : undefined;
}
