import { cut } from "../../../../studio/studio";
import { bookOf } from "../../../texts/bookTexts";
import type { Given } from "../../../texts/draft";
import { textOf } from "../../../texts/wish";
import { reckonCharge } from "./charges";
import { readLists } from "./lists";
import { type Fact, factOf, readQuestion, refuseFor, writerOf } from "./questions";
import { countedIn, readSheet, type Sheet } from "./sheet";
import { type Column, isAmount, type Word, wordsOf } from "./words";

const title = "Excel公式生成";
const { rowsOf, signOf, rewriterOf } = readLists("formulas.txt");
const [shown, given, otherwise] = [signOf("显示什么"), signOf("给多少"), signOf("其他的")];
const [testOf, rangeOf] = [writerOf(rowsOf("条件")), writerOf(rowsOf("范围"))];
const [methodOf, sayingOf] = [rewriterOf("算法"), writerOf(rowsOf("说明"))];
const lettersIn = (text: string) => [...new Set(text.match(/[A-Z]{1,2}(?=列)/g))];

/** Each row has its own formula. */
const eachRow = /每一?[个件]?(?:[人行家天件样种]|[商产]品|员工|学生)(?![^，]{0,3}\d)的?/g;

/**
 * The formulas of the book that answer each word: "{1}" is the first column, "{目标：1}" rather the one that is called so,
 * "{每}2" all of them; "{数1}" is the first number.
 */
function recipes(sheet: Sheet, letters: string[]): Given[] {
  const letterOf = (_: string, called = "(?!)", place = 1) =>
    sheet.columns.find(({ name }) => new RegExp(called).test(name))?.letter ??
    letters[Number(place) - 1] ??
    "?";
  const summed = letters.filter((each) => !sheet.times.some(({ letter }) => letter === each));
  const text = sheet.text.replace(eachRow, "");
  const question = sheet.question.replace(eachRow, "");
  // In "谁考得最高" and "哪个牌子" the column tells what is meant.
  const words = wordsOf(question, sheet).filter(
    ({ kind, text }, at, all) =>
      !/^[闲的和句行事列是栏单件填到]|几多少/.test(kind + text) &&
      !(/[额入量名]/.test(kind) && all[at - 1]?.kind === "栏") &&
      all[at - 1]?.kind !== "哪",
  );
  const names = sheet.columns.map(({ name }) => name).join();
  const isSaid = (word: string) => text.includes(word);
  return (bookOf(title).get("配方") ?? []).flatMap((entry) => {
    const isMet = entry.about.every((group) => group.some(isSaid)) && !entry.not.some(isSaid);
    const answered = [names, ...entry.about.flat().filter(isSaid)].join();
    const left = words.filter(({ text }) => !answered.includes(text));
    const isMeant = ({ kind }: Word, at: number) =>
      kind === "数" && entry.text.includes(`数${at + 1}`);
    if (!isMet || !left.every(isMeant)) return [];
    const [formula = "", does = ""] = entry.text
      .replace(/\{数(\d)\}/g, (_, at) => left[at - 1]?.value ?? "?")
      .replace("{每}2", summed[1] ? summed.map(cellOf).join() : "?")
      .replace(/\{(?:([^{}：]+)：)?(\d)\}/g, letterOf)
      .split("\n");
    // Nobody's name stands in the column of the highest number.
    const isSame = /INDEX\((\w+):.*M[AI].\(\1:/.test(formula);
    const isOpen = isSame || /\?/.test(formula + does) || !holds(formula, letters);
    return isOpen ? [] : { 公式: [formula], 说明: [does] };
  });
}

const cellOf = (letter: string) => `${letter}2`;
const whole = (letter: string) => `${letter}:${letter}`;
/** Rows that are looked at where a whole column can't be. */
const rows = (letter: string) => `${letter}2:${letter}1000`;
const placed = (formula: string, cellsOf: typeof cellOf) =>
  formula.replace(/\{([A-Z?]{1,2})\}/g, (_, letter) => cellsOf(letter));

/** What a cell is to show or hold: a text, a sum, or a share of another cell. */
function outcome(clause: string, cell: string): string {
  const [, sum, part] = given.exec(clause) ?? [];
  if (sum) return part ? `${cell}*${sum}%` : sum;
  if (/不[给发奖扣罚补]|没有$/.test(clause)) return "0";
  const [, label = ""] = shown.exec(clause) ?? [];
  const text = label.replace(/^空.*|^不[显写填].*/, "");
  return /^$|多少|几|谁|哪|^[红黄绿]/.test(label) ? "" : `"${text}"`;
}

/** A column has its letter, and what rows are about needs no answer. */
const isNamed = ({ kind }: Word) => !/[栏行事单件]/.test(kind);
const letterIn = (name: string) => /^[A-Z]{1,2}(?![A-Z])/.exec(name)?.[0];

/** Gives each test the letter of its column, or "?" where none can be meant. */
const boundTo = (sheet: Sheet, usual: string) => (each: Fact) => {
  const { what, column, value, unit } = each;
  const isText = what === "text";
  const named = sheet.columns.find(({ name }) => column && name.includes(column));
  const counted = column ? undefined : countedIn(sheet.amounts, unit);
  const date = /time|since/.test(what) ? sheet.times[0] : undefined;
  const found = named ?? (isText ? holderOf(value, sheet) : (date ?? counted));
  const isOpen = isText ? sheet.columns[0] : column && !isAmount(column);
  return { ...each, column: letterIn(column) ?? found?.letter ?? (isOpen ? "?" : usual) };
};

/** "90以上显示优秀，否则显示继续努力", "满一万的奖励500": each cell by what stands beside it. */
function cases(sheet: Sheet): Given | undefined {
  const { question, columns, amounts } = sheet;
  const [amount = columns[0], other] = amounts;
  const first = other ? "?" : (amount?.letter ?? lettersIn(question)[0] ?? "?");
  const found = question.split("，").map((clause) => {
    const result = outcome(clause, cellOf(first));
    const said = result ? clause.replace(shown, "").replace(given, "") : clause;
    const { tests, asks, group, order, left } = readQuestion(said, sheet);
    const own = tests.map(boundTo(sheet, first)).map((each) => placed(testOf(each), cellOf));
    const isRest = otherwise.test(clause) && result !== "";
    // "算扣多少" adds nothing.
    const isOpen = group || order || asks.some(({ mark, column }) => mark || column || own[0]);
    const isKnown = isRest || !(isOpen || left.flat().some(isNamed));
    // Of "满5年" and "满10年" the narrower one comes first.
    const [{ mark = "", value = "" } = {}] = tests;
    const width = Number(value) * (mark.startsWith(">") ? -1 : 1);
    return { result, isRest, isKnown, mark, width, test: own[1] ? `AND(${own})` : own[0] };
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
function reckon(name: string, value: string, own: Fact[]): string | undefined {
  const isCount = name === "COUNT";
  if (!own[0]) return isCount ? `COUNTA(${rows(value)})` : `${name}(${whole(value)})`;
  if (own.some(({ what }) => /time|since|column/.test(what))) {
    const tests = own.map((each) => placed(testOf(each).replace(/^[^(].*/, "($&)"), rows));
    const count = `SUMPRODUCT(${tests.join("*")}*1)`;
    const sum = count.replace(/.$/, `,${rows(value)})`);
    return { COUNT: count, SUM: sum, AVERAGE: `${sum}/${count}` }[name];
  }
  const criteria = own.map((each) => placed(rangeOf(each), whole));
  const formula = isCount ? `COUNTIFS(${criteria})` : `${name}IFS(${whole(value)},${criteria})`;
  // Lists give a number for each of their texts.
  if (!formula.includes("{")) return formula;
  return isCount || name === "SUM" ? `SUM(${formula})` : undefined;
}

/** The column that can hold a name which no other word explains: 三班 is a 班级, 张伟 no 产品. */
function holderOf(value: string, { columns, labels }: Sheet): Column | undefined {
  const tags = cut(value).map(({ tag }) => tag);
  const state = columns
    .filter(({ name }) => /状态|情况|^有的/.test(name))
    .find(({ name }) => /^[已未待]/.test(value) || name.includes(value));
  if (tags.some((tag) => /^[cdiprtuv]/.test(tag))) return state;
  // 李师傅 is nobody's 工地, and 本科 nobody's 姓名.
  const [only, other] = labels.filter(({ name }) =>
    /姓名|名字|人|员|学生/.test(name) ? tags.join() !== "n" : !tags.includes("nr") || !labels[1],
  );
  const kind = labels.find(({ name }) => name.includes(value.slice(-1)));
  return state ?? kind ?? (other ? undefined : only);
}

type Question = ReturnType<typeof readQuestion>;

/** Names that no other word explains are what some column holds; what none can hold is refused. */
function heldIn(sheet: Sheet, { tests, asks, ...question }: Question): Fact[] {
  const { columns, labels } = sheet;
  // Who "做了10个以上" did what the column counts.
  const left = question.left.filter((run) => !tests[0] || run.some(({ kind }) => kind !== "干"));
  const isName = (run: Word[]) => run.every(({ kind }) => /[名动干号栏行事单件额入]/.test(kind));
  // 店 are what a column of 店名 has, and 成绩 one without a name.
  const isRow = (said: string) =>
    columns[0] ? labels.some(({ name }) => [`${said}名`, said].includes(name)) : isAmount(said);
  const isUnbound = ({ column }: Fact) => column && !letterIn(column) && !isAmount(column);
  const names = [
    ...left.filter(isName).map((run) => textOf(run.filter(isNamed))),
    ...asks.filter(isUnbound).map(({ column }) => column),
  ].filter((said) => said && !isRow(said));
  // "苹果和梨" are two of a kind.
  const isBoth = names[1] && sheet.question.includes(names.join("和"));
  const held = (isBoth ? [names.join("、")] : names).map((each) => factOf(`text||=|${each}`));
  const isLost = ({ column, value }: Fact) =>
    column === "?" || /率$/.test(value) || isAmount(value);
  const lost = held.map(boundTo(sheet, "")).filter(isLost);
  const open = left.filter((run) => !isName(run));
  refuseFor([...open.map(textOf), ...lost.map(({ value }) => value)], title, sheet.question);
  return held;
}

/** Counts, sums and the like: of all rows, of those that fit, or of each group. */
function total(sheet: Sheet): Given | undefined {
  const { amounts, labels } = sheet;
  const question = readQuestion(sheet.question, sheet);
  const { asks, tests, order, limit, group } = question;
  const told = [...tests, ...heldIn(sheet, question)];
  const [ask = factOf(""), other] = asks.filter(({ mark }, at) => mark || !at);
  const isOpen = order || limit || !asks[0] || (other && other.mark !== ask.mark);
  const isCounted = tests.some(({ what }) => what === "number");
  // "苹果一共多少个" adds up what a column has counted.
  const piled = isCounted ? undefined : countedIn(amounts, ask.unit)?.letter;
  const isSum = piled || (ask.mark !== "COUNT" && amounts[0] && !isCounted);
  const name = /^(?:COUNT)?$/.test(ask.mark) ? (isSum ? "SUM" : "COUNT") : methodOf(ask.mark);
  const only = amounts[1] ? undefined : amounts[0]?.letter;
  const tested = letterIn(tests[0]?.column ?? "") ?? (name === "COUNT" && labels[0]?.letter);
  const [named = only] = question.left
    .flat()
    .flatMap(({ kind, value }) => (kind === "栏" ? value : []));
  const value = letterIn(ask.column) ?? piled ?? named ?? tested;
  if (isOpen || !value || (group && !letterIn(group))) return undefined;
  const own = told.map(boundTo(sheet, amounts[1] ? "?" : value));
  if (group) own.push(factOf(`cell|${group}|=|${group}2`));
  const texts = own.filter(({ what, mark }) => what === "text" && mark === "=");
  const isTwice = new Set(texts.map(({ column }) => column)).size < texts.length;
  const formula = isTwice ? undefined : reckon(name, value, own);
  const 条件 = own.map((each) =>
    sayingOf(each.what === "time" ? { ...each, value: each.unit } : each),
  );
  return formula ? { 公式: [`=${formula}`], 条件, 范围: [whole(value)], 算法: [name] } : undefined;
}

/** Every column that is asked about has to stand in the formula. */
const holds = (formula: string, letters: string[]) =>
  letters.every((letter) => new RegExp(`(?<![A-Z])${letter}(?![A-Z(])`).test(formula));

/** Another sheet can't be told from what stands in this one. */
const otherSheet = /sheet|工作表|另一?[个张]表|两[个张]表|跨表/i;

export function writeFormula(written: string): Given | undefined {
  if (otherSheet.test(written)) return undefined;
  const sheet = readSheet(written);
  const all = lettersIn(sheet.text);
  // "每个班" may be any row.
  const asked = wordsOf(sheet.question, sheet).flatMap(({ kind, value }, at, words) =>
    kind === "栏" && ![at - 1, at - 2].some((place) => words[place]?.kind === "每") ? value : [],
  );
  const numbers = [...sheet.amounts, ...sheet.times].map(({ letter }) => letter);
  const used = all.filter((letter) => (asked[0] ? asked : numbers).includes(letter));
  const choices = [used, all, numbers.slice(0, sheet.amounts.length)];
  const [recipe] = choices.flatMap((letters) => (letters[0] ? recipes(sheet, letters) : []));
  const answer = recipe ?? reckonCharge(sheet) ?? cases(sheet) ?? total(sheet);
  const [formula = ""] = answer?.公式 ?? [];
  if (/^$|\?/.test(formula) || !holds(formula, asked)) return undefined;
  return { ...answer, 公式: [sheet.placed(formula)] };
}
