import { cut } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import { adviceIn } from "../../../texts/bookTexts";
import type { Given } from "../../../texts/draft";
import { type Condition, inFigures, leftOf, readConditions, withMarks } from "./conditions";
import { namedListsIn, pairsIn, rewriter } from "./lists";

const lists = namedListsIn("queries.txt");
const rowsOf = (list: string) => lists.get(list) ?? [];
const oneOf = (list: string) => rowsOf(list).join("|");
const sums = rowsOf("算法").map((row) => {
  const [sign = "", aggregate = "", word = ""] = row.split(" ");
  return { sign: new RegExp(sign), aggregate, word };
});
const signs = rowsOf("算法").map((row) => row.replace(/ .*/, ""));
/** What a row is asked for, where nothing is worked out. */
const name = oneOf("列名");
const value = oneOf("数目");
const idle = [...signs, name, value, oneOf("空话"), "[^\\p{L}\\d]"];
const earned = new RegExp(oneOf("进出"));
/** These change the table, or count from a day that the wish leaves open. */
const others = new RegExp(oneOf("不写"));
const values = new RegExp(value);
/** What tables are about; whom rows are counted for is a column. */
const things = new RegExp(`(?<!每一?个?|各个?)(?:${oneOf("表")})`);
const order =
  "(?:[从由][高低大小多少早晚新旧]到[高低大小多少早晚新旧]|[升降]序|倒序|排[序列名行]?|前\\s*\\d)";
/** The column that rows are sorted by stands beside the word for it: "按价格排", "工资从高到低". */
const sorting = new RegExp(
  `按照?([\\p{Script=Han}\\w]{1,8}?)的?(?:高低|大小|多少|先后|早晚)?${order}|(${value})[^，。]{0,3}(?=${order})`,
  "u",
);

function filter({ column, mark, value: compared, kind }: Condition, other: string): string {
  if (kind === "month" || kind === "year")
    return `EXTRACT(${kind.toUpperCase()} FROM ${column ?? "日期"}) = ${compared}`;
  const part = mark.endsWith("*") ? `%${compared}%` : compared.replace("*", "%");
  const sign = mark.startsWith("<>") ? "NOT LIKE" : "LIKE";
  if (part.includes("%")) return `${column ?? other} ${sign} '${part}'`;
  return `${column ?? other} ${mark} ${kind === "number" ? compared : `'${compared}'`}`;
}

const reword = rewriter(rowsOf("说法"));
const times = rowsOf("时间");
/** When rows are from may stand before the name of their table. */
const span = new RegExp(`\\d{4}年|${times.map((row) => row.split(" => ")[0]).join("|")}`);
/** "昨天签收的" asks for the day of that. */
const dated = times.map((row) =>
  row.replace(" => ", "(?=[一-龥]{2,3}的){动}(?=的) => ").replaceAll("日期", "{动}日期"),
);
/** What a table calls its columns and states is the user's business: "没签收的", "血压高于140". */
const word = "(?:(?![的里中在是为和与且过有没未不或了都乘一二两三四五六七八九十])[一-龥])";
/** What rows have to be like where the wish has a word for it. */
const fixedTests = [...rowsOf("条件"), ...dated, ...times].map((row) => {
  const [sign = "", test = ""] = row.split(" => ");
  const named = sign.replace("{名}", `(${name})`);
  const open = named.replace("{列}", `(${name}|(?<!${word})${word}{2,6}?)`);
  return { sign: new RegExp(open.replace("{动}", `(?<verb>${word}{1,5}?)`), "u"), test };
});
const spans = new Map(pairsIn(rowsOf("期间"), " "));
/** "交学费" is a noun to dictionaries, but not its first sign. */
const isVerb = (word: string): boolean =>
  /^[vd]/.test(cut(word)[0]?.tag ?? "") || (word.length > 2 && isVerb(word.slice(0, 1)));

/** What rows have to be like, and what a wish says beside that and the name of their table. */
function readFilters(text: string, table: string) {
  let about = text;
  const fixed = fixedTests.flatMap(({ sign, test }) => {
    const found = sign.exec(about);
    const verb = found?.groups?.verb ?? "";
    if (!found || (verb && !isVerb(verb))) return [];
    about = about.replace(found[0], "");
    return test
      .replaceAll("{动}", verb)
      .replace(/\$(\d)/g, (_, at) => spans.get(found[at] ?? "") ?? found[at] ?? "");
  });
  const places = cut(about).flatMap(({ text, tag, at }) =>
    tag === "ns" && text !== "城市" && !/[“是为]$/.test(about.slice(0, at)) ? text : [],
  );
  if (places[0]) fixed.push(`城市 IN (${places.map((place) => `'${place}'`).join(", ")})`);
  const left = [...places, table].reduce((rest, known) => rest.replace(known, ""), about);
  const columns = `(${name}|生日|${value}|(?<!${word})${word}{2,8}?)[都的]?`;
  const { conditions, rest } = readConditions(left.replace("名单", "姓名"), columns);
  const named = conditions.map((each) => {
    const own = leftOf(each.column ?? "", [oneOf("空话")]).find((word) => word.length > 1);
    // "只要大于5的" names no column, but "订货人是王姐" does.
    return { ...each, column: own ?? (each.kind === "text" ? each.column : undefined) };
  });
  return { fixed, conditions: named, rest };
}

const falling = /[从由](?:高到低|大到小|多到少|晚到早|新到旧)|降序|倒序|最多|排[名行]/;
const rising = /[从由](?:低到高|小到大|少到多|早到晚|旧到新)|升序/;

/** "每个月" groups rows by a part of their date. */
const periods = new Map(pairsIn(rowsOf("周期"), " => "));

function tableIn(text: string): string {
  // A name in Latin letters is the table's own: "表student", "user表".
  const [, after, before = after] = /表\s*([a-z_]\w*)|([a-z_]\w*)\s*表/i.exec(text) ?? [];
  const [, named = ""] = /(?:从|在|查询)?([^，。从在查询]{1,8}?)表/.exec(text) ?? [];
  const [name = ""] = named.split(span).slice(-1);
  const told = name.replace(/^.*(?:统计|计算|列出|找出|一下|的)|^[出把将]|^[份内里]?/, "");
  const [thing] = things.exec(text) ?? [];
  return before ?? (told || (thing ?? "数据"));
}

/** What rows are grouped by: "每个部门", "按城市统计". */
const grouping = new RegExp(
  `(?:每一?|各)(?:[个位名种类]|(?![个位名种类]))([^，。的有]{0,6}?)(?=[，。的有]|平均|总|最|一共|各|订单|[语数英]|多少|几|$|${value})|按照?([^，。的]{1,6}?)(?:来|分别|分组)?(?:统计|汇总|合计|计算|算)`,
);

/** Nothing where the wish leaves open what is to be worked out for each group. */
export function writeQuery(written: string): Given | undefined {
  const text = withMarks(reword(inFigures(written)));
  if (others.test(`${written}，${text}`)) return undefined;
  const table = tableIn(text);
  const { fixed, conditions, rest } = readFilters(text.replace(/表[里中]?面?/, "，"), table);
  const [, each, by] = grouping.exec(rest) ?? [];
  const unit = each === "" ? `${table}编号` : (each ?? by);
  const period = periods.get(unit?.replace("份", "") ?? "");
  const group = period ?? unit;
  const [beside = "", sorted, before] = sorting.exec(rest) ?? [];
  const usual = /\d(?:[件箱瓶盒袋只条张个份斤]|公斤)/.test(text) ? "数量" : "金额";
  const sumOf = values.exec(rest)?.[0] ?? values.exec(text)?.[0] ?? usual;
  // "订单数量和总金额"
  const parts = (sorted ? rest.replace(beside, "") : rest).split(/[和与、]/);
  const asks = parts.map((part) => {
    const { aggregate: asked, word = "" } = sums.find(({ sign }) => sign.test(part)) ?? {};
    // What was sold in a month is all of it.
    const aggregate = asked ?? (group && (period ? values : earned).test(part) ? "SUM" : "");
    const of = values.exec(part)?.[0] ?? sumOf;
    const sum = `${aggregate}(${aggregate === "COUNT" ? "*" : of})`;
    return { aggregate, part, sum, result: aggregate === "COUNT" ? "数量" : `${word}${of}` };
  });
  const worked = asks.filter(({ aggregate }) => aggregate);
  const sum = worked.map((each) => `${each.sum} AS ${each.result}`).join(", ");
  const isMixed = asks.some(({ aggregate, part }) => !aggregate && values.test(part));
  if (sum ? isMixed : group) return undefined;
  // "每个客户的订单数量，只要大于5的"
  const isOfRow = ({ column, kind }: Condition) => !group || column || kind !== "number";
  const tests = [...fixed, ...conditions.filter(isOfRow).map((each) => filter(each, sumOf))];
  const groupTests = conditions
    .filter((each) => !isOfRow(each))
    .map((each) => filter(each, worked[0]?.sum ?? ""));
  const limit = /前\s*(\d+)/.exec(text)?.[1];
  const isFalling = falling.test(text);
  const isRising = rising.test(text) || (!isFalling && !limit && /按[^，。]{1,8}排/.test(text));
  const named = sorted?.replace(/[和与、]/g, ", ") ?? before ?? values.exec(text)?.[0] ?? "";
  // "数学成绩大于90，按成绩排": it is the same column.
  const column = conditions.find((each) => named && each.column?.endsWith(named))?.column;
  const result = worked.find((each) => named && each.result.endsWith(named)) ?? worked[0];
  const sortedBy = result?.result ?? column ?? named;
  // The first rows of a table need no order, but who asks for one has to say of what.
  const isSorted = isFalling || isRising || Boolean(limit && (sum || beside));
  if (isSorted && (!sortedBy || (sum && !group))) return undefined;
  const wanted = new RegExp(group ? "(?!)" : sum ? name : `${name}|${value}`, "g");
  const asked = [...new Set(rest.replace(beside, "").match(wanted))];
  if (sum && asked[0]) return undefined;
  // 书 are what a table of 图书 has.
  const isRow = (word: string) =>
    /^(?:n|zg)/.test(cut(word)[0]?.tag ?? "") && [...word].every((sign) => table.includes(sign));
  const left = leftOf(rest, [beside, unit ?? "", table, period ? sumOf : "", ...idle]);
  // Whoever asks for more than can be answered gets no query that leaves it out.
  const isOdd = !period && cut(unit ?? "").some(({ tag }) => /^[dmrpu]/.test(tag));
  const unknown = [isOdd && unit, ...left.filter((word) => !isRow(word))];
  const said = [...new Set(unknown)].filter(Boolean).join("、");
  if (said) refuse(400, `查询里还写不进“${said}”。${adviceIn("sql大师")}`);
  const columns = [group, ...asked, sum].filter(Boolean).join(", ") || "*";
  const isAll = columns === "*" && !tests[0] && !isSorted && !limit;
  if (isAll && !/所有|全部/.test(written)) return undefined;
  const query = [
    `SELECT ${columns}`,
    `FROM ${table}`,
    tests.length > 0 && `WHERE ${tests.join("\n  AND ")}`,
    group && `GROUP BY ${group}`,
    groupTests[0] && `HAVING ${groupTests.join(" AND ")}`,
    isSorted && `ORDER BY ${sortedBy} ${isRising ? "ASC" : "DESC"}`,
    limit && `LIMIT ${limit}`,
  ].filter(Boolean);
  return {
    查询: [`${query.join("\n")};`],
    表: [table],
    条件: tests,
    分组: group ? [group] : [],
    算法: worked.map(({ aggregate }) => aggregate),
    排序: isSorted ? [`${sortedBy}${isRising ? "从低到高" : "从高到低"}`] : [],
  };
}
