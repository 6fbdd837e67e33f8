import { cut } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Entry } from "../../../texts/book";
import { adviceIn, bookOf } from "../../../texts/bookTexts";
import type { Given } from "../../../texts/draft";
import { lengthOf } from "../../../texts/length";
import { numberOf } from "../../../texts/numbers";
import { reckonCharge } from "./charges";
import { type Condition, leftOf, readConditions, withMarks } from "./conditions";
import { listsIn } from "./lists";
import { type Column, countedIn, readSheet, type Sheet } from "./sheet";

type Bound = Condition & { column: string };
type CellsOf = (letter: string) => string;

const title = "Excel公式生成";
const [, results = [], idle = []] = listsIn("formulas.txt");
const escaped = (word: string) => word.replace(/[$()*+.?[\\\]^{|}]/g, "\\$&");
const lettersIn = (text: string) => [...new Set(text.match(/[A-Z]{1,2}(?=列)/g))];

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
  leftOf(text, [...answered.map(escaped).sort((one, other) => other.length - one.length), ...idle]);

const number = /^(?:\d+(?:\.\d+)?万?|[一二两三四五六七八九十百千万]+)$/;
/** Each row has its own formula. */
const eachRow = /每一?[个件]?(?:[人行家天件样种]|[商产]品|员工|学生)(?![^，]{0,3}\d)的?/g;

/** The formulas of the book that answer each word: "{1}" is the first column, "{目标：1}" rather the one that is called so, "{每}2" all of them; "{数1}" is the first number. */
function recipes(sheet: Sheet, letters: string[]): Given[] {
  const names = sheet.columns.map(({ name }) => name);
  const letterOf = (_: string, called = "(?!)", place = 1) =>
    sheet.columns.find(({ name }) => new RegExp(called).test(name))?.letter ??
    letters[Number(place) - 1] ??
    "?";
  const summed = letters.filter((each) => !sheet.times.some(({ letter }) => letter === each));
  return inBook("配方", sheet.text.replace(eachRow, "")).flatMap((entry) => {
    const question = sheet.question.replace(eachRow, "");
    const left = unansweredIn(question, [...entry.about.flat(), ...names]);
    const isMeant = (each: string, at: number) =>
      number.test(each) && entry.text.includes(`数${at + 1}`);
    if (!left.every(isMeant)) return [];
    const [formula = "", does = ""] = entry.text
      .replace(/\{数(\d)\}/g, (_, at) => String(numberOf(left[at - 1] ?? "?")))
      .replace("{每}2", summed[1] ? summed.map(cellOf).join() : "?")
      .replace(/\{(?:([^{}：]+)：)?(\d)\}/g, letterOf)
      .split("\n");
    const isPartLost = /\d%/.test(question) && !formula.includes("%");
    const isOpen = isPartLost || /\?|NaN/.test(formula + does) || !holds(formula, letters);
    return isOpen ? [] : { 公式: [formula], 说明: [does] };
  });
}

const cellOf: CellsOf = (letter) => `${letter}2`;
const whole: CellsOf = (letter) => `${letter}:${letter}`;
/** Rows that are looked at where a whole column can't be. */
const rows: CellsOf = (letter) => `${letter}2:${letter}1000`;

/** How a condition stands in a formula: a part of a text between stars, another cell without quotes. */
function criterion({ mark, value, kind }: Condition): string {
  if (kind === "cell") return value;
  if (kind === "list") return `{"${value.replaceAll("、", '","')}"}`;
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
const [shown = /$/, given = /$/, otherwise = /$/] = results.map((sign) => new RegExp(sign));

function outcome(clause: string, cell: string): string {
  const [, sum, part] = given.exec(clause) ?? [];
  if (sum) return part ? `${cell}*${sum}%` : sum;
  if (/不[给发奖扣罚补]|没有$/.test(clause)) return "0";
  const [, label = ""] = shown.exec(clause) ?? [];
  const text = label.replace(/^空.*|^不[显写填].*/, "");
  return /^$|多少|几|谁|哪|^[红黄绿]/.test(label) ? "" : `"${text}"`;
}

/** "90以上显示优秀，否则显示继续努力", "满一万的奖励500": each cell by what stands beside it. */
function cases({ question, lettered, columns, amounts }: Sheet): Given | undefined {
  const [amount = columns[0], other] = amounts;
  const first = other ? "?" : (amount?.letter ?? lettersIn(question)[0] ?? "?");
  const clauses = lettered.split("，");
  const found = question.split("，").map((clause, at) => {
    const { conditions, rest } = readConditions(clauses[at] ?? "");
    const result = outcome(clause, cellOf(first));
    const tests = conditions.map((each) => test({ ...each, column: each.column ?? first }, cellOf));
    const said = result ? rest.replace(shown, "").replace(given, "") : clause;
    const isRest = otherwise.test(clause) && result !== "";
    const isKnown = isRest || unansweredIn(said, []).length === 0;
    const [{ mark = "", value = "" } = {}] = conditions;
    // Of "满5年" and "满10年" the narrower one comes first.
    const width = Number(value) * (mark.startsWith(">") ? -1 : 1);
    return { result, isRest, isKnown, mark, width, test: tests[1] ? `AND(${tests})` : tests[0] };
  });
  const told = found
    .filter(({ result, isRest, test }) => result && test && !isRest)
    .sort((one, other) => (one.mark === other.mark ? one.width - other.width || 0 : 0));
  const rest = found.find(({ isRest }) => isRest)?.result;
  const formula = told.reduceRight(
    (other, { test, result }) => `IF(${test},${result},${other})`,
    rest ?? (told[0]?.result.startsWith('"') ? '""' : "0"),
  );
  if (!told[0] || !found.every(({ isKnown }) => isKnown)) return undefined;
  const shownAs = [...told, { test: "其他", result: rest ?? "空着" }];
  const 判断 = shownAs.map(({ test, result }) => `${test} → ${result.replaceAll('"', "")}`);
  return { 公式: [`=${formula}`], 判断 };
}

/** The formula for one number from the rows that fit all conditions. */
function reckon(name: string, value: string, own: Bound[]) {
  const isCount = name === "COUNT";
  if (own.length === 0) return isCount ? `COUNTA(${rows(value)})` : `${name}(${whole(value)})`;
  if (own.some(({ kind }) => /month|year|column/.test(kind))) {
    const tests = own.map((each) => test(each, rows).replace(/^[^(].*/, "($&)")).join("*");
    const count = `SUMPRODUCT(${tests}*1)`;
    const sum = `SUMPRODUCT(${tests}*1,${rows(value)})`;
    return { COUNT: count, SUM: sum, AVERAGE: `${sum}/${count}` }[name];
  }
  const criteria = own.map((each) => `${whole(each.column)},${criterion(each)}`);
  const formula = isCount ? `COUNTIFS(${criteria})` : `${name}IFS(${whole(value)},${criteria})`;
  if (own.every(({ kind }) => kind !== "list")) return formula;
  return isCount || name === "SUM" ? `SUM(${formula})` : undefined;
}

/** The column that can hold a name which no other word explains: 三班 is a 班级, 张伟 no 产品. */
function holderOf(value: string, { columns, labels }: Sheet): Column | undefined {
  const words = cut(value);
  const tags = words.map(({ tag }) => tag).join(" ");
  const isState = /^[已未待]/.test(value);
  const state = columns.find(
    ({ name }) => /状态|情况|^有的/.test(name) && (isState || name.includes(value)),
  );
  if (state || /(?:^| )[cdiprtuv]/.test(tags)) return state;
  // 李师傅 is nobody's 工地, and 本科 nobody's 姓名.
  const [only, other] = labels.filter(({ name }) =>
    /姓名|名字|人|员|学生/.test(name) ? tags !== "n" : !tags.includes("nr") || !labels[1],
  );
  const kind = labels.find(({ name }) => name.includes(value.slice(-1)));
  return kind ?? (other || /^[\d一二三四五六七八九十]|^.$/.test(value) ? undefined : only);
}

/** Counts, sums and the like: of all rows, of those that fit, or of each group. */
function total(sheet: Sheet): Given | undefined {
  const { lettered, amounts } = sheet;
  const [each = "", group] =
    /(?:每一?[个家位种名]?|按照?|各个?)([A-Z]{1,2})列的?/.exec(lettered) ?? [];
  const { conditions, rest } = readConditions(lettered.replace(each, ""));
  if (group) conditions.push({ column: group, mark: "=", value: `${group}2`, kind: "cell" });
  const [method] = inBook("算法", rest);
  // "苹果一共多少个" adds up what a column has counted.
  const [, unit = ""] = /(?:多少|几)个?([^，。的]?)/.exec(rest) ?? [];
  const isCounted = conditions.some(({ kind }) => kind === "number");
  const piled = isCounted ? undefined : countedIn(amounts, unit)?.letter;
  const isSum = /多少|统计|求|算/.test(rest) && "SUM";
  const asked = method?.text ?? (/几/.test(rest) ? "COUNT" : isSum);
  const name = asked === "COUNT" && piled ? "SUM" : asked;
  const quoted = [...rest.matchAll(/“([^”]+)”/g)].map(([, value = ""]) => value);
  const others = rest.replace(/“[^”]+”|[A-Z]+列/g, "，");
  const left = [...quoted, ...unansweredIn(others, ["几", ...(method?.about.flat() ?? [])])];
  const isBoth = left[1] && rest.includes(left.join("和"));
  const values = (isBoth ? [left.join("、")] : left).map((value): Condition => {
    // "算利润" names what is to be worked out.
    const isResult = new RegExp(`[算求要][^，]*${escaped(value)}(?:，|$)`).test(rest);
    const column = isResult ? undefined : holderOf(value, sheet)?.letter;
    if (!column) refuse(400, `公式里还写不进“${left.join("、")}”。${adviceIn(title)}`);
    return { column, mark: "=", value, kind: isBoth ? "list" : "text" };
  });
  const only = amounts[1] ? undefined : amounts[0]?.letter;
  const label = name === "COUNT" ? sheet.labels[0]?.letter : undefined;
  const value = lettersIn(rest)[0] ?? piled ?? only ?? conditions[0]?.column ?? label;
  if (!name || !value) return undefined;
  const own = [...conditions, ...values].map((each): Bound => {
    const date = /month|year/.test(each.kind) ? sheet.times[0]?.letter : undefined;
    // "90分以上" may be of any of several subjects.
    const isOpen = each.kind === "number" && amounts[1];
    return { ...each, column: each.column ?? date ?? (isOpen ? "?" : value) };
  });
  const texts = own.filter(({ mark, kind }) => mark === "=" && kind === "text");
  const isTwice = new Set(texts.map(({ column }) => column)).size < texts.length;
  const formula = isTwice ? undefined : reckon(name, value, own);
  if (!formula) return undefined;
  const told = own.map(({ column, mark, value }) => `${column} ${mark} ${value}`);
  return { 公式: [`=${formula}`], 条件: told, 范围: [whole(value)], 算法: [name] };
}

/** Every column that is asked about has to stand in the formula. */
const holds = (formula: string, letters: string[]) =>
  letters.every((letter) => new RegExp(`(?<![A-Z])${letter}(?![A-Z(])`).test(formula));

/** Another sheet can't be told from what stands in this one. */
const otherSheet = /sheet|工作表|另一?[个张]表|两[个张]表|跨表/i;

export function writeFormula(written: string): Given | undefined {
  if (otherSheet.test(written)) return undefined;
  const sheet = readSheet(/多少|几[个人]|[个人]数/.test(written) ? withMarks(written) : written);
  const all = lettersIn(sheet.text);
  const asked = lettersIn(sheet.lettered);
  const amounts = sheet.amounts.map(({ letter }) => letter);
  const numbers = [...amounts, ...sheet.times.map(({ letter }) => letter)];
  const used = all.filter((letter) => (asked[0] ? asked : numbers).includes(letter));
  const choices = [used, all[0] ? all : ["A", "B"], amounts];
  const [recipe] = choices.flatMap((letters) => (letters[0] ? recipes(sheet, letters) : []));
  const answer = recipe ?? reckonCharge(sheet) ?? cases(sheet) ?? total(sheet);
  const [formula = ""] = answer?.公式 ?? [];
  if (/^$|\?/.test(formula) || !holds(formula, asked)) return undefined;
  const 公式 = [sheet.placed(formula)];
  return { 说明: [], 条件: [], 范围: [], 算法: [], 判断: [], ...answer, 公式 };
}
