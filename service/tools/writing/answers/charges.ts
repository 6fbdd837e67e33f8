import type { Given } from "../../../texts/draft";
import { textOf } from "../../../texts/wish";
import { pairsIn, readLists } from "./lists";
import { readQuestion } from "./questions";
import { countedIn, isMoney, type Sheet } from "./sheet";
import type { Column } from "./words";

const { rowsOf, signOf } = readLists("charges.txt");
const idle = rowsOf("空话");
const [prices, expenses] = [signOf("单价"), signOf("扣掉")];
const isPrice = ({ name }: Column) => prices.test(name);
const isTakenOff = ({ name }: Column) => expenses.test(name);

/**
 * What several columns come to: a price times a number or the days between two dates, or what is left of some after
 * others.
 */
function start(amounts: Column[], question: string, [from, to]: Column[]): string | undefined {
  const [rate, more] = amounts;
  if (rate && !more && to && /^每?[晚夜天日]/.test(rate.name))
    return `(${to.letter}2-${from?.letter}2)*${rate.letter}2`;
  const moneys = amounts.filter(isMoney);
  const isProduct = amounts.length === 2 && moneys.length === 1 && moneys.every(isPrice);
  if (!isProduct && moneys[0] && moneys.length < amounts.length) return undefined;
  // What is left needs something that is taken off.
  const isLeft = /[剩余赚欠差退涨降]|利润|毛利/.test(question) && amounts[1] && !isProduct;
  if (isLeft && !amounts.some(isTakenOff)) return undefined;
  const sorted = [...amounts].sort((one, other) => +isTakenOff(one) - +isTakenOff(other));
  const signs = sorted.map((each) => (isProduct ? "*" : isTakenOff(each) ? "-" : "+"));
  return sorted.map(({ letter }, at) => `${at ? signs[at] : ""}${letter}2`).join("");
}

/** What has to be paid, is earned or is left, row by row: an amount, and all that changes it. */
export function reckonCharge(sheet: Sheet): Given | undefined {
  const { columns, question } = sheet;
  // "B列涨10%" gives no heading.
  const [, letter = ""] = /([A-Z]{1,2})列(?!.*[A-Z]列)/.exec(columns[0] ? "" : question) ?? [];
  const amounts = letter ? [{ letter, name: "" }] : sheet.amounts;
  let formula = start(amounts, question, sheet.times);
  let rest = question;
  const steps: string[] = [];
  for (const [sign, change] of pairsIn(rowsOf("加减"), " => "))
    rest = rest.replace(new RegExp(sign), (step, ...parts) => {
      // "满5斤" is counted, "满100元" is money, and "一晚268" goes from one date to the other.
      const unit = parts.slice(0, 2).find((part) => /^\D/.test(part)) ?? "";
      const [from, to] = /^[天晚夜]/.test(unit) ? sheet.times : [];
      const span = to && `(${to.letter}2-${from?.letter}2)`;
      const counted = countedIn(columns, unit)?.letter.concat("2") ?? span;
      const sum = /[-+]/.test(formula ?? "") ? `(${formula})` : (formula ?? "?");
      formula = change
        .replace("{量}", counted ?? "?")
        .replace("{满}", counted ?? sum)
        .replaceAll("{额}", sum)
        .replace(/\$(\d)/g, (_, at) => parts[at - 1])
        .replace(/([\d.]+)\/10\b/, (_, tenths) => String(tenths / 10));
      steps.push(`“${step}”`);
      return "，";
    });
  const names = amounts.map(({ name }) => name).join();
  const asked = readQuestion(rest.replace(/[这本]个?月/, ""), sheet);
  const isKnown = asked.left.every(
    (run) =>
      run.every(({ kind, text }) => /[额入事行栏干单件]/.test(kind) || idle.includes(text)) ||
      (run[1] && names.includes(textOf(run))),
  );
  const isOpen = asked.tests[0] || asked.order || /几|平均/.test(rest);
  const isWhole = amounts.every(({ letter }) => formula?.includes(`${letter}2`));
  const isMonth = /[本个]月/.test(rest);
  if (isOpen || !isKnown || !isWhole || (isMonth && sheet.times[0])) return undefined;
  if (!formula || /\?|^[A-Z]+2$/.test(formula)) return undefined;
  const all = `=SUMPRODUCT(${formula.replace(/([A-Z]+)2\b/g, "$12:$11000")})`;
  const isStepped = /IF|M[AI]/.test(formula);
  // Who has a row for each customer asks what each has to pay.
  const isAll = !rest.includes("每") && (isMonth || /[一总]共|合计|总和|加起来/.test(rest));
  if (isAll && !isStepped && !sheet.labels[0])
    return { 公式: [all], 说明: [`把所有行加起来；只要一行的，用 =${formula}`] };
  const does = steps[0] ? `按${steps.join("")}算` : "用同一行的数算";
  const sum = isStepped ? "" : `；全部加起来用 ${all}`;
  return { 公式: [`=${formula}`], 说明: [`${does}，向下填充得到每一行${sum}`] };
}
