/*
 * Turns a wish in Chinese into one SELECT statement, with its parts listed beside it. The facts
 * come from readQuestion, and the rows of queries.txt rewrite them into fragments: conditions,
 * group columns and aggregates. writeQuery then sorts the fragments into clauses. Leftover words
 * become plain columns or are refused by name, and a combination that makes no single clear query
 * gives undefined.
 */
import type { Given } from "../../../texts/draft";
import { textOf } from "../../../texts/wish";
import { readLists } from "./lists";
import { type Fact, readQuestion, refuseFor, writerOf } from "./questions";
import { countedBy, isAmount, type Word } from "./words";

const { rowsOf, rewriterOf } = readLists("queries.txt");
const filterOf = writerOf(rowsOf("条件"));
const [groupOf, sumOf] = [rewriterOf("分组"), rewriterOf("算法")];

/** What a unit counts in this table: "20块以下" is a price, but not of an order. */
function columnOf({ column, unit }: Fact, table: string): string {
  const counted = countedBy(unit);
  if (column) return column;
  if (counted === "金额" && !table.includes("订单")) return "价格";
  return counted === "数量" && isAmount(table) ? table : counted;
}

/** "卖了多少钱" adds up money, and no 销量. */
function workedOut({ column, mark, value, unit }: Fact): string {
  // The unit decides first, then the value, and 金额 is the last resort. A fact with the column 销量,
  // no mark and a unit that counts 金额 gives the key "SUM|金额", since isMoney drops the column.
  const counted = countedBy(unit) || value || "金额";
  const isMoney = column === "销量" && unit && counted === "金额";
  return sumOf(
    `${mark || (counted === "金额" && unit && "SUM")}|${(!isMoney && column) || counted}`,
  );
}

/** What names neither a column nor the rows of its table can't be answered. */
function refuseUnknown({ left, table }: ReturnType<typeof readQuestion>, wish: string) {
  // 书 are what a table of 图书 has.
  const isRow = ({ kind, text }: Word) =>
    /[名动]/.test(kind) &&
    (text.startsWith(table) || [...text].every((sign) => table.includes(sign)));
  const isKnown = (word: Word) => /[列生额入号事行单件]/.test(word.kind) || isRow(word);
  // One unknown word is enough to refuse its whole phrase; with no such phrase refuseFor does
  // nothing.
  refuseFor(left.filter((run) => !run.every(isKnown)).map(textOf), "sql大师", wish);
}

export function writeQuery(wish: string): Given | undefined {
  const question = readQuestion(wish);
  const { table, limit, order } = question;
  refuseUnknown(question, wish);
  const group = groupOf(question.group);
  const shown = question.left.flat().filter(({ kind }) => /[列生额入号]/.test(kind));
  // What was earned in a month is all of it.
  const earned = group && shown.every(({ kind }) => kind === "入") ? shown.splice(0) : [];
  // The splice has emptied shown, so a summed column isn't also selected bare, where GROUP BY
  // wouldn't cover it.
  const added = earned.map(({ value }) => sumOf(`SUM|${value}`));
  const worked = [...question.asks.map(workedOut), ...added];
  // Only the first aggregate counts from here on: "SUM(金额) AS 总金额" gives the sum "SUM(金额)" and the
  // result "总金额".
  const [sum = "", result = ""] = worked[0]?.split(" AS ") ?? [];
  // writerOf passes no unit on, so the column has to be settled from it here. A bare number
  // without a column or known unit is compared with the aggregate, as in COUNT(*) > 5.
  const conditions = question.tests.map((each) =>
    filterOf(each.what === "number" ? { ...each, column: columnOf(each, table) || sum } : each),
  );
  // "每个客户的订单数量，只要大于5的"
  const ofGroup = conditions.filter((each) => sum && each.startsWith(sum));
  // SQL allows no aggregate in WHERE, so conditions that begin with it go to HAVING.
  const tests = conditions.filter((each) => !ofGroup.includes(each));
  const by = (order?.column || order?.value || "").replaceAll("和", ", ");
  // Prefers the alias of the aggregate named in the order, then that of the first aggregate, then
  // the named columns, and last the column of the first number test.
  const sorted =
    worked.find((each) => by && each.endsWith(by))?.split(" AS ")[1] ??
    (result || by || question.tests.find(({ what }) => what === "number")?.column);
  const isSorted = Boolean(order || (limit && sum));
  // Each case would give a misleading or invalid query: a group without an aggregate, a plain
  // column beside one, an order without a column, or a condition that starts with a blank.
  const isOpen =
    (group ? !sum : sum && isSorted) ||
    (sum && (shown[0] || (ofGroup[0] && !group))) ||
    (isSorted && !sorted) ||
    // An average of days isn't one of rows, and nothing is in two states at once.
    worked.some((each) => each.startsWith("EACH")) ||
    tests.some((each) => each.startsWith(" ")) ||
    tests.filter((each) => each.startsWith("状态 =")).length > 1;
  const isAll = !sum && !shown[0] && !tests[0] && !isSorted && !limit;
  if (isOpen || (isAll && !/所有|全部/.test(wish))) return undefined;
  // A limit without a stated direction means the top rows, so it sorts downwards.
  const way = order?.mark || (limit ? "DESC" : "ASC");
  const columns = [group, ...new Set(shown.map(({ value }) => value)), ...worked].filter(Boolean);
  const query = [
    `SELECT ${columns.join(", ") || "*"}`,
    `FROM ${table}`,
    tests[0] && `WHERE ${tests.join("\n  AND ")}`,
    group && `GROUP BY ${group}`,
    ofGroup[0] && `HAVING ${ofGroup.join(" AND ")}`,
    isSorted && `ORDER BY ${sorted} ${way}`,
    limit && `LIMIT ${limit}`,
  ].filter(Boolean);
  return {
    查询: [`${query.join("\n")};`],
    表: [table],
    条件: tests,
    分组: group ? [group] : [],
    算法: worked.map((each) => each.replace(/\(.*/, "")),
    排序: isSorted ? [`${sorted}${way === "ASC" ? "从低到高" : "从高到低"}`] : [],
  };
}
