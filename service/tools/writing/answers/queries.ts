import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { numberOf } from "../../../texts/numbers";
import { type Condition, readConditions, withMarks } from "./conditions";
import { listsIn, pairsIn, rewriter } from "./lists";

const sums: [RegExp, string, string][] = [
  [/平均/, "AVG", "平均"],
  [/总(?!部|裁|经理|共)额?|合计/, "SUM", "总"],
  [/最高|最大/, "MAX", "最高"],
  [/最低|最小/, "MIN", "最低"],
  [/多少|几个|数量|[个人单次]数|(?<![分销])[数量]$/, "COUNT", "数量"],
];

/** What a row is asked for, where nothing is worked out. */
const name =
  "[商产]品名称?|姓名|名字|名称|编号|学号|工号|电话|手机号|邮箱|地址|部门|班级|年级|专业|岗位|职位|单位|城市|地区|性别|状态|类型|等级|日期";
const value =
  "金额|销售额|营业额|单价|成本|工资|薪资|价格|(?:语文|数学|英语|物理|化学)?成绩|分数|库存|年龄|消费|支出|收入|销量|利润|数量";
const columnNames = new RegExp(`${name}|${value}`, "g");
const names = new RegExp(name, "g");
const values = new RegExp(value);
const earned = /金额|销售额|营业额|收入|支出|利润|消费|销量/;
const order =
  "(?:[从由][高低大小多少早晚新旧]到[高低大小多少早晚新旧]|[升降]序|倒序|排[序列名行]?|前\\s*\\d)";
/** The column that rows are sorted by stands beside the word for it: "按价格排", "工资从高到低". */
const sorting = new RegExp(
  `按照?([\\p{Script=Han}\\w]{1,8}?)的?(?:高低|大小|多少|先后|早晚)?${order}|(${value})[^，。]{0,3}(?=${order})`,
  "u",
);
/** A wish that still says so names a condition that wasn't understood. */
const open =
  /大于|小于|高于|低于|超过|不到|以[上下]|之间|或者?|除了|没有?|不是|包含|最近|本[月周年]|上个?[月周]|今天|昨天|同时|[存售买]数量|最[高低大小]的[人员]/;

function filter({ column = "金额", mark, value: compared, kind }: Condition): string {
  if (kind === "month") return `EXTRACT(MONTH FROM 日期) = ${compared}`;
  if (kind === "year")
    return `日期 >= '${compared}-01-01' AND 日期 < '${Number(compared) + 1}-01-01'`;
  if (mark.endsWith("*")) return `${column} ${mark === "*" ? "" : "NOT "}LIKE '%${compared}%'`;
  return `${column} ${mark} ${kind === "number" ? compared : `'${compared}'`}`;
}

const [wordings = [], times = [], filters = [], spans = []] = listsIn("queries.txt");
const reword = rewriter(wordings);
/** "销量最高的前十名" as an order, with its number in figures, and "男女各有多少" as a group. */
const inDigits = (text: string) =>
  reword(text).replace(
    /(前|满|超过|大于)([一二三四五六七八九十]+)(?=[名个位条年])/g,
    (_, word, count) => word + numberOf(count),
  );

/** What says nothing of what the rows are like. */
const idle =
  /查询|还|查[一找看]?下?|注册|入职|下过?单|[买来]过|找出?来?|挑出?来?|列出|统计|汇总|分组|计算|算[一出]?下?|显示|看[一看]?下?|帮我|给我|我?想|要|只|知道|一共|总共|所有|全部|每一?[个位名种类]?|哪[些个位]|什么|分别|各自|各个?|名单|名字|重复|记录|数据|信息|情况|明细|列表|结果|学生|会员|员工|客户|顾客|用户|商品|产品|订单|同学|人员|店铺|门店|按照?|排[序列名行]?|[降升倒]序|[从由]?[高低大小多少早晚新旧]到[高低大小多少早晚新旧]|高低|大小|前\s*\d+|[里中内的是有新和与及并且以出人把来个名位条种吗呢从订]/g;

/** What of a wish no part of the query answers. */
function unansweredIn(rest: string, answered: (string | undefined)[]): string {
  const known = [...answered, ...sums.map(([sign]) => sign), columnNames, idle, /[^\p{L}\d]/gu];
  return known.reduce<string>((left, each) => (each ? left.replace(each, "") : left), rest);
}

/** When rows are from may stand before the name of their table. */
const span = new RegExp(`\\d{4}年|${times.map((row) => row.split(" => ")[0]).join("|")}`);
/** What rows have to be like where the wish has a word for it. */
const fixedTests = [...filters, ...times].map((row) => {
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
  const places = cut(about).flatMap((piece) =>
    piece.tag === "ns" && piece.text !== "城市" ? piece.text : [],
  );
  for (const place of places) about = about.replace(place, "");
  if (places.length > 0) fixed.push(`城市 IN (${places.map((place) => `'${place}'`).join(", ")})`);
  about = about.replace(table, "");
  return { fixed, ...readConditions(about.replace("名单", "姓名"), `(${name}|${value})`) };
}

const falling = /[从由](?:高到低|大到小|多到少|晚到早|新到旧)|降序|倒序|最多|排[名行]/;
const rising = /[从由](?:低到高|小到大|少到多|早到晚|旧到新)|升序/;

/** "每个月" groups rows by a part of their date. */
const periods = new Map(pairsIn(spans, " => "));

/** These change the table, or count from a day that the wish leaves open. */
const others =
  /删除|删掉|清空|修改|更新|改成|改为|插入|新增|添加|之前|之后|以前|以后|[人个次]数[超大小多少高低不满]/;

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

/** Nothing where the wish leaves open what is to be worked out for each group. */
export function writeQuery(written: string): Given | undefined {
  if (others.test(written)) return undefined;
  const text = withMarks(inDigits(written));
  const table = tableIn(text);
  const { fixed, conditions, rest } = readFilters(text.replace("表", ""), table);
  const [, each, by] =
    /(?:每一?|各)(?:[个位名种类]|(?![个位名种类]))([^，。的有]{0,6}?)(?=[，。的有]|平均|总|最|一共|各|订单|[语数英]|$)|按照?([^，。的]{1,6}?)(?:来|分别|分组)?(?:统计|汇总|合计|计算|算)/.exec(
      rest,
    ) ?? [];
  const [, one, other] = new RegExp(`(${name})[有是]?重复|重复的?(${name})`).exec(rest) ?? [];
  const twice = one ?? other;
  const unit = twice ?? (each === "" ? `${table}编号` : (each ?? by));
  const period = periods.get(unit?.replace("份", "") ?? "");
  const group = period ?? unit;
  // Whoever asks for more than can be answered gets no query that leaves it out.
  if (open.test(rest)) return undefined;
  const [, asks = "", word = ""] = sums.find(([sign]) => sign.test(rest)) ?? [];
  // What was sold in a month is all of it.
  const aggregate =
    (twice ? "COUNT" : asks) || (group && (period ? values : earned).test(rest) ? "SUM" : "");
  if (group && !aggregate) return undefined;
  const sumOf = values.exec(rest)?.[0] ?? values.exec(text)?.[0] ?? "金额";
  const result = aggregate === "COUNT" ? "数量" : `${word}${sumOf}`;
  const sum = aggregate && `${aggregate}(${aggregate === "COUNT" ? "*" : sumOf}) AS ${result}`;
  const tests = [
    ...fixed,
    ...conditions.map((condition) => filter({ ...condition, column: condition.column ?? sumOf })),
  ];
  const limit = /前\s*(\d+)/.exec(text)?.[1];
  const isFalling = falling.test(text);
  const isRising = rising.test(text) || (!isFalling && !limit && /按[^，。]{1,8}排/.test(text));
  const [beside = "", sorted, before] = sorting.exec(rest) ?? [];
  const named = sorted ?? before ?? values.exec(text)?.[0];
  // "数学成绩大于90，按成绩排": it is the same column.
  const column = conditions.find((each) => named && each.column?.endsWith(named))?.column;
  const sortedBy = sum ? result : (column ?? named);
  // The first rows of a table need no order, but who asks for one has to say of what.
  const isSorted = isFalling || isRising || Boolean(limit && (sum || beside));
  if (isSorted && !sortedBy) return undefined;
  const asked = group
    ? []
    : [...new Set(rest.replace(beside, "").match(sum ? names : columnNames))];
  if (unansweredIn(rest, [beside, unit, table, period && sumOf]) !== "") return undefined;
  const columns = [group, ...asked, sum].filter(Boolean).join(", ") || "*";
  const query = [
    `SELECT ${columns}`,
    `FROM ${table}`,
    tests.length > 0 && `WHERE ${tests.join("\n  AND ")}`,
    group && `GROUP BY ${group}`,
    twice && "HAVING COUNT(*) > 1",
    isSorted && `ORDER BY ${sortedBy} ${isRising ? "ASC" : "DESC"}`,
    limit && `LIMIT ${limit}`,
  ].filter(Boolean);
  return {
    查询: [`${query.join("\n")};`],
    表: [table],
    条件: tests,
    分组: group ? [group] : [],
    算法: sum ? [aggregate] : [],
    排序: isSorted ? [`${sortedBy}${isRising ? "从低到高" : "从高到低"}`] : [],
  };
}
