import { cut } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import { adviceIn } from "../../../texts/bookTexts";
import type { Given } from "../../../texts/draft";
import { numberOf } from "../../../texts/numbers";
import { type Condition, leftOf, readConditions, withMarks } from "./conditions";
import { namedListsIn, pairsIn, rewriter } from "./lists";

const lists = namedListsIn("queries.txt");
const rowsOf = (list: string) => lists.get(list) ?? [];
const oneOf = (list: string) => rowsOf(list).join("|");
const sums = rowsOf("算法").map((row) => {
  const [sign = "", aggregate = "", word = ""] = row.split(" ");
  return { sign: new RegExp(sign), aggregate, word };
});
/** What a row is asked for, where nothing is worked out. */
const name = oneOf("列名");
const value = oneOf("数目");
const earned = new RegExp(oneOf("进出"));
/** A wish that still says so names a condition that wasn't understood. */
const open = new RegExp(oneOf("没读懂"));
/** These change the table, or count from a day that the wish leaves open. */
const others = new RegExp(oneOf("不写"));
const columnNames = new RegExp(`${name}|${value}`, "g");
const names = new RegExp(name, "g");
const values = new RegExp(value);
const order =
  "(?:[从由][高低大小多少早晚新旧]到[高低大小多少早晚新旧]|[升降]序|倒序|排[序列名行]?|前\\s*\\d)";
/** The column that rows are sorted by stands beside the word for it: "按价格排", "工资从高到低". */
const sorting = new RegExp(
  `按照?([\\p{Script=Han}\\w]{1,8}?)的?(?:高低|大小|多少|先后|早晚)?${order}|(${value})[^，。]{0,3}(?=${order})`,
  "u",
);

function filter({ column, mark, value: compared, kind }: Condition, other: string): string {
  if (kind === "month") return `EXTRACT(MONTH FROM ${column ?? "日期"}) = ${compared}`;
  if (kind === "year")
    return `日期 >= '${compared}-01-01' AND 日期 < '${Number(compared) + 1}-01-01'`;
  if (mark.endsWith("*"))
    return `${column ?? other} ${mark === "*" ? "" : "NOT "}LIKE '%${compared}%'`;
  return `${column ?? other} ${mark} ${kind === "number" ? compared : `'${compared}'`}`;
}

const reword = rewriter(rowsOf("说法"));
/** "销量最高的前十名" as an order, with its number in figures, and "男女各有多少" as a group. */
const inDigits = (text: string) =>
  reword(text).replace(
    /(前|满|超过|大于)([一二三四五六七八九十]+)(?=[名个位条年])/g,
    (_, word, count) => word + numberOf(count),
  );

const refuseFor = (words: string) =>
  refuse(400, `查询里还写不进“${words}”。${adviceIn("sql大师")}`);

const times = rowsOf("时间");
/** When rows are from may stand before the name of their table. */
const span = new RegExp(`\\d{4}年|${times.map((row) => row.split(" => ")[0]).join("|")}`);
/** What rows have to be like where the wish has a word for it. */
const fixedTests = [...rowsOf("条件"), ...times].map((row) => {
  const [sign = "", test = ""] = row.split(" => ");
  return { sign: new RegExp(sign.replaceAll("{列}", `(${name})`), "u"), test };
});

/** What rows have to be like, and what a wish says beside that and the name of their table. */
function readFilters(text: string, table: string) {
  let about = text;
  const fixed = fixedTests.flatMap(({ sign, test }) => {
    const found = sign.exec(about);
    about = about.replace(sign, "");
    return found ? test.replace(/\$(\d)/g, (_, at) => found[at] ?? "") : [];
  });
  const places = cut(about).flatMap(({ text, tag }) =>
    tag === "ns" && text !== "城市" && !about.includes(`“${text}`) ? text : [],
  );
  for (const place of places) about = about.replace(place, "");
  if (places.length > 0) fixed.push(`城市 IN (${places.map((place) => `'${place}'`).join(", ")})`);
  about = about.replace(table, "");
  return { fixed, ...readConditions(about.replace("名单", "姓名"), `(${name}|生日|${value})`) };
}

const falling = /[从由](?:高到低|大到小|多到少|晚到早|新到旧)|降序|倒序|最多|排[名行]/;
const rising = /[从由](?:低到高|小到大|少到多|早到晚|旧到新)|升序/;

/** "每个月" groups rows by a part of their date. */
const periods = new Map(pairsIn(rowsOf("周期"), " => "));

/** A name in Latin letters is the table's own: "表student", "user表". */
const latinName = /(?:表\s*([a-z_]\w*))|([a-z_]\w*)\s*表/i;

function tableIn(text: string): string {
  const [, after, before] = latinName.exec(text) ?? [];
  const [, named] = /(?:从|在|查询)?([^，。从在查询]{1,8}?)表/.exec(text) ?? [];
  const [name = ""] = (named ?? "").split(span).slice(-1);
  const told = name.replace(/^.*(?:统计|计算|列出|找出|一下)|^出|^[份内里]?的?/, "");
  const [thing = "数据"] =
    /订单|客户|顾客|会员|用户|员工|学生|[商产]品|店铺|门店|供应商/.exec(text) ?? [];
  return after ?? before ?? (told || thing);
}

/** What rows are grouped by: "每个部门", "按城市统计". */
const grouping = new RegExp(
  `(?:每一?|各)(?:[个位名种类]|(?![个位名种类]))([^，。的有]{0,6}?)(?=[，。的有]|平均|总|最|一共|各|订单|[语数英]|多少|几|$|${value})|按照?([^，。的]{1,6}?)(?:来|分别|分组)?(?:统计|汇总|合计|计算|算)`,
);

/** Nothing where the wish leaves open what is to be worked out for each group. */
export function writeQuery(written: string): Given | undefined {
  if (others.test(written)) return undefined;
  const text = withMarks(inDigits(written));
  const table = tableIn(text);
  const { fixed, conditions, rest } = readFilters(text.replace("表", ""), table);
  const [, each, by] = grouping.exec(rest) ?? [];
  const [, one, other] = new RegExp(`(${name})[有是]?重复|重复的?(${name})`).exec(rest) ?? [];
  const twice = one ?? other;
  const unit = twice ?? (each === "" ? `${table}编号` : (each ?? by));
  const period = periods.get(unit?.replace("份", "") ?? "");
  const group = period ?? unit;
  // Whoever asks for more than can be answered gets no query that leaves it out.
  const [unread] = open.exec(rest) ?? [];
  if (unread) refuseFor(unread);
  if (unit && !period && cut(unit).some(({ tag }) => /^[dmrpu]/.test(tag))) refuseFor(unit);
  const [beside = "", sorted, before] = sorting.exec(rest) ?? [];
  const sumOf = values.exec(rest)?.[0] ?? values.exec(text)?.[0] ?? "金额";
  // "订单数量和总金额"
  const parts = twice ? ["数量"] : (sorted ? rest.replace(beside, "") : rest).split(/[和与、]/);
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
  const named = sorted?.replace(/[和与、]/g, ", ") ?? before ?? values.exec(text)?.[0];
  // "数学成绩大于90，按成绩排": it is the same column.
  const column = conditions.find((each) => named && each.column?.endsWith(named))?.column;
  const sortedBy =
    (worked.find(({ result }) => named && result.endsWith(named)) ?? worked[0])?.result ??
    column ??
    named;
  // The first rows of a table need no order, but who asks for one has to say of what.
  const isSorted = isFalling || isRising || Boolean(limit && (sum || beside));
  if (isSorted && (!sortedBy || (sum && !group))) return undefined;
  const asked = group
    ? []
    : [...new Set(rest.replace(beside, "").match(sum ? names : columnNames))];
  if (sum && asked[0]) return undefined;
  const answered = [
    beside,
    unit ?? "",
    table,
    period ? sumOf : "",
    ...sums.map(({ sign }) => sign.source),
  ];
  const left = leftOf(rest, [...answered, name, value, oneOf("空话"), "[^\\p{L}\\d]"]);
  if (left[0]) refuseFor(left.join("、"));
  const columns = [group, ...asked, sum].filter(Boolean).join(", ") || "*";
  const query = [
    `SELECT ${columns}`,
    `FROM ${table}`,
    tests.length > 0 && `WHERE ${tests.join("\n  AND ")}`,
    group && `GROUP BY ${group}`,
    (twice || groupTests[0]) && `HAVING ${groupTests.join(" AND ") || "COUNT(*) > 1"}`,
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
