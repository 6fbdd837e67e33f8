import { leftOf } from "./conditions";
import { listsIn } from "./lists";
import { type Column, countedIn, isAmount, isLabel, isMoney, isTime, type Sheet } from "./sheet";

const [paid = [], changes = [], balances = [], lessened = []] = listsIn("charges.txt");
const isBalance = new RegExp(balances.join("|"));
const isTakenOff = new RegExp(lessened.join("|"));
const idle = listsIn("formulas.txt").at(-1) ?? [];

/** "每天伙食费18元", "一斤68": what one of the things costs that a column counts. */
const rate = /(?:每一?|一|1)个?([^，。\d]{1,8}?)(\d+(?:\.\d+)?)(?![\d.%折])[^\d，的]{0,2}/;
const isPrice = ({ name }: Column) => /单价|[售卖进]价|价格|[时日周月年]薪|[日月年]租|房价|工价/.test(name);

interface Amount {
  /** For one row, and for all. */
  each: string;
  all?: string;
  /** What it counts. */
  counted: string;
  used: string;
  told: string;
}

/** The columns of numbers, or the one that a wish gives no heading: "B列涨10%". */
function amountsIn({ columns, question }: Sheet): Column[] {
  const [, letter] = /([A-Z]{1,2})列(?!.*[A-Z]列)/.exec(question) ?? [];
  return letter && !columns[0] ? [{ letter, name: "" }] : columns.filter(isAmount);
}

function amountOf(sheet: Sheet): Amount | undefined {
  const { columns, question, row, cells } = sheet;
  const [used = "", unit = "", price] = rate.exec(question) ?? [];
  const amounts = amountsIn(sheet);
  const [first] = amounts;
  if (price) {
    const counted = countedIn(amounts, unit.slice(0, 2)) ?? countedIn(amounts, unit.slice(0, 1));
    const [from, to, ...others] = columns.filter(isTime);
    const isNight = /^[天晚夜]/.test(unit) && from && to && !others[0];
    const cell = counted ? counted.letter + row : isNight && `(${to.letter}${row}-${from.letter}${row})`;
    const all = counted && `SUM(${cells(counted.letter)})*${price}`;
    return cell ? { each: `${cell}*${price}`, all, counted: cell, used, told: `${cell}乘以${price}` } : undefined;
  }
  const [one, ...others] = amounts.filter(isPrice);
  const [count, ...more] = amounts.filter((column) => !isMoney(column));
  if (one && count && !others[0] && !more[0]) {
    const [price, counted] = [one.letter, count.letter];
    const all = `SUMPRODUCT(${price}2:${price}1000,${counted}2:${counted}1000)`;
    return { each: `${price}${row}*${counted}${row}`, all, counted: counted + row, used, told: `${price}${row}乘以${counted}${row}` };
  }
  const moneys = amounts.filter(isMoney).length;
  if (!first || (amounts[1] && (!isBalance.test(question) || (moneys > 0 && moneys < amounts.length)))) return undefined;
  const signed = [...amounts].sort((one, other) => Number(isTakenOff.test(one.name)) - Number(isTakenOff.test(other.name)));
  const each = signed
    .map(({ letter, name }, at) => (at === 0 ? "" : isTakenOff.test(name) ? "-" : "+") + letter + row)
    .join("");
  return { each, counted: each, used, told: each };
}

/** What has to be paid or is earned, row by row: an amount, and what is added or taken off. */
export function reckonCharge(sheet: Sheet) {
  const amount = amountOf(sheet);
  if (!amount) return undefined;
  const { each, all, counted, used } = amount;
  const steps: string[] = [];
  let rest = sheet.question.replace(used, "，");
  let formula = each;
  for (const [sign = "", change = ""] of changes.map((row) => row.split(" => ")))
    rest = rest.replace(new RegExp(sign), (found, ...parts) => {
      // "满5斤" is counted, "满100元" is money.
      const [, unit = ""] = /\d([^\d，的]{1,2})/.exec(found) ?? [];
      const isCounted = countedIn(sheet.columns, unit.slice(0, 2)) ?? countedIn(sheet.columns, unit.slice(0, 1));
      const sum = /[-+]/.test(formula) ? `(${formula})` : formula;
      formula = change
        .replaceAll("{满}", isCounted ? counted : sum)
        .replaceAll("{额}", sum)
        .replace(/\$(\d)/g, (_, at) => parts[at - 1])
        .replace(/([\d.]+)\/10\b/, (_, tenths) => String(tenths / 10));
      steps.push(found);
      return "，";
    });
  const amounts = amountsIn(sheet);
  const left = leftOf(rest, [...paid, ...balances, ...idle]).filter((word) => !amounts.some(({ name }) => name.includes(word)));
  if (formula === amounts[0]?.letter + sheet.row || left[0]) return undefined;
  const isMonth = /[本个]月/.test(rest);
  if (isMonth && sheet.columns.some(isTime)) return undefined;
  const isAll = all && !steps[0] && (isMonth || /[一总]共|合计|总和|加起来/.test(rest));
  // Who has a row for each customer asks what each has to pay.
  if (isAll && !sheet.isPlaced && !sheet.columns.some(isLabel))
    return { 公式: [`=${all}`], 说明: [`把所有行加起来；只要一行的，用 =${formula}`] };
  const told = [amount.told, ...steps.map((step) => `“${step}”`)].join("，再算上");
  return {
    公式: [`=${formula}`],
    说明: [`${told}，向下填充得到每一行。${isAll ? `全部加起来用 =${all}` : ""}`],
  };
}
