import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { numberOf } from "../../../texts/numbers";
import { type Condition, readConditions, withMarks } from "./conditions";

const sums: [RegExp, string, string][] = [
  [/平均/, "AVG", "平均"],
  [/总(?!部|裁|经理)|合计/, "SUM", "总"],
  [/最高|最大/, "MAX", "最高"],
  [/最低|最小/, "MIN", "最低"],
  [/多少|几个|数量|[个人单次]数/, "COUNT", "数量"],
];

/** What a row is asked for, where nothing is worked out. */
const name =
  "[商产]品名称?|姓名|名字|名称|编号|学号|工号|电话|手机号|邮箱|地址|部门|班级|年级|专业|岗位|职位|单位|城市|地区|性别|状态|类型|等级|日期";
const value =
  "金额|销售额|工资|薪资|价格|(?:语文|数学|英语|物理|化学)?成绩|分数|库存|年龄|消费|支出|收入|销量|利润|数量";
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
/** A wish that still says so names a condition that wasn't understood. */
const open =
  /大于|小于|高于|低于|超过|不到|以[上下]|之间|或者?|除了|没有?|不是|包含|最近|本[月周年]|上个?[月周]|今天|昨天|同时/;

function filter({ column = "金额", mark, value: compared, kind }: Condition): string {
  if (kind === "month") return `EXTRACT(MONTH FROM 日期) = ${compared}`;
  if (kind === "year")
    return `日期 >= '${compared}-01-01' AND 日期 < '${Number(compared) + 1}-01-01'`;
  if (mark.endsWith("*")) return `${column} ${mark === "*" ? "" : "NOT "}LIKE '%${compared}%'`;
  return `${column} ${mark} ${kind === "number" ? compared : `'${compared}'`}`;
}

/** "销量最高的前十名" as an order, with its number in figures, and "男女各有多少" as a group. */
const inDigits = (text: string) =>
  text
    .replace(/卖得?最[好多]/, "销量最高")
    .replace(/男女/, "每个性别的")
    .replace(/平均分(?!数)|(?<=[语数英].)(?=前)/g, (whole) => `${whole.slice(0, 2)}成绩`)
    .replace(/哪一?[个位种](.+?最[高大多])$/, "$1的前1个")
    .replace(/最([高大多])的?那?一[个位单笔]/, "最$1的前1个")
    .replace(/前([一二三四五六七八九十]+)(?=[名个位条])/, (_, count) => `前${numberOf(count)}`)
    .replace(/最[高大多]的?前?(?=\d)/, "从高到低前")
    .replace(/最([高低])分/, "成绩最$1")
    .replace(/最高的(?=[商产]品|[客用]户|员工|学生|订单)/, "从高到低前1个");

/** What says nothing of what the rows are like. */
const idle =
  /查询|还|查[一找看]?下?|注册|入职|下过?单|[买来]过|找出?来?|挑出?来?|列出|统计|汇总|分组|计算|算[一出]?下?|显示|看[一看]?下?|帮我|给我|我?想|要|只|知道|一共|总共|所有|全部|每一?[个位名种类]?|哪[些个位]|什么|分别|各自|各个?|名单|名字|重复|记录|数据|信息|情况|明细|列表|结果|学生|会员|员工|客户|顾客|用户|商品|产品|订单|同学|人员|店铺|门店|按照?|排[序列名行]?|[降升倒]序|[从由]?[高低大小多少早晚新旧]到[高低大小多少早晚新旧]|高低|大小|前\s*\d+|[里中内的是有和与及并且以出人把来个名位条种吗呢从订]/g;

/** What of a wish no part of the query answers. */
function unansweredIn(rest: string, answered: (string | undefined)[]): string {
  const known = [...answered, ...sums.map(([sign]) => sign), columnNames, idle, /[^\p{L}\d]/gu];
  return known.reduce<string>((left, each) => (each ? left.replace(each, "") : left), rest);
}

const inMonth = (day: string) =>
  ["YEAR", "MONTH"].map((part) => `EXTRACT(${part} FROM 日期) = EXTRACT(${part} FROM ${day})`);
/** When rows are from. */
const [thisMonth, lastMonth] = ["CURRENT_DATE", "CURRENT_DATE - INTERVAL '1' MONTH"].map(inMonth);
const spans: Record<string, string[] | undefined> = {
  上个月: lastMonth,
  上月: lastMonth,
  这个月: thisMonth,
  本月: thisMonth,
  今年: ["EXTRACT(YEAR FROM 日期) = EXTRACT(YEAR FROM CURRENT_DATE)"],
  今天: ["日期 = CURRENT_DATE"],
  昨天: ["日期 = CURRENT_DATE - INTERVAL '1' DAY"],
};
const named = Object.keys(spans).join("|");
/** It may stand before the name of their table. */
const span = new RegExp(`\\d{4}年|(?:最近|近|过去)\\s*\\d+\\s*天|${named}`);
/** What rows have to be like where the wish has a word for it. */
const filters: [sign: RegExp, testsFor: (found: string, other: string) => string[]][] = [
  [new RegExp(`(${named})的?`), (word) => spans[word] ?? []],
  [
    /(?:最近|近|过去|超过)?\s*(\d+)\s*天[内都]?(?:没有?|未)(登录|下单|消费|购买)过?/,
    (days, deed) => [`最后${deed}时间 < CURRENT_DATE - INTERVAL '${days}' DAY`],
  ],
  [new RegExp(`(?:没有?|未)[填写留登记有]*(${name})`), (column) => [`${column} IS NULL`]],
  [/(?:最近|近|过去)\s*(\d+)\s*天/, (days) => [`日期 >= CURRENT_DATE - INTERVAL '${days}' DAY`]],
  [/(?:没有?|未)(付款|发货|收货|退款|完成)/, (deed) => [`状态 = '未${deed}'`]],
  [/姓(?!名)(\p{Script=Han})/u, (family) => [`姓名 LIKE '${family}%'`]],
  [
    /入职(?:时间)?(?:超过|满|大于)([\d一二三四五六七八九十]+)年/,
    (years) => [`入职时间 <= CURRENT_DATE - INTERVAL '${numberOf(years)}' YEAR`],
  ],
  [
    /((?:[一二三四五六七八九]年级|[初高][一二三])?[一二三四五六七八九十\d]+班)/,
    (form) => [`班级 = '${form}'`],
  ],
  [/([男女])(?:[生性]|(?=[员学顾客会用的]))/, (sex) => [`性别 = '${sex}'`]],
];

/** What rows have to be like, and what a wish says beside that and the name of their table. */
function readFilters(text: string, table: string) {
  let about = text;
  const fixed = filters.flatMap(([sign, testsFor]) => {
    const [whole, found = "", other = ""] = sign.exec(about) ?? [];
    if (whole === undefined) return [];
    about = about.replace(whole, "");
    return testsFor(found, other);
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
const periods: Record<string, string | undefined> = {
  月: "EXTRACT(YEAR FROM 日期), EXTRACT(MONTH FROM 日期)",
  年: "EXTRACT(YEAR FROM 日期)",
  天: "日期",
};

/** These change the table, or count from a day that the wish leaves open. */
const others = /删除|删掉|清空|修改|更新|改成|改为|插入|新增|添加|之前|之后|以前|以后/;

/** A name in Latin letters is the table's own: "表student", "user表". */
const latinName = /(?:表\s*([a-z_]\w*))|([a-z_]\w*)\s*表/i;

function tableIn(text: string): string {
  const [, after, before] = latinName.exec(text) ?? [];
  const [, named] = /(?:从|在|查询)?([^，。从在查询]{1,8}?)表/.exec(text) ?? [];
  const [name = ""] = (named ?? "").split(span).slice(-1);
  const told = name.replace(/^.*(?:统计|计算|列出|找出|一下)|^出|^[份内里]?的?/, "");
  const [thing = "数据"] = /订单|客户|顾客|会员|用户|员工|学生|[商产]品|店铺|门店/.exec(text) ?? [];
  return after ?? before ?? (told || thing);
}

/** Nothing where the wish leaves open what is to be worked out for each group. */
export function writeQuery(written: string): Given | undefined {
  if (others.test(written)) return undefined;
  const text = withMarks(inDigits(written));
  const table = tableIn(text);
  const { fixed, conditions, rest } = readFilters(text.replace("表", ""), table);
  const [, each, by] =
    /每一?[个位名种类]?([^，。的有]{1,6}?)(?=[，。的有]|平均|总|最|一共|各|订单|[语数英]|$)|按照?([^，。的]{1,6}?)(?:来|分别|分组)?(?:统计|汇总|合计|计算|算)/.exec(
      rest,
    ) ?? [];
  const [, twice] = new RegExp(`(${name})[有是]?重复`).exec(rest) ?? [];
  const unit = twice ?? each ?? by;
  const period = periods[unit?.[0] ?? ""];
  const group = period ?? unit;
  // Whoever asks for more than can be answered gets no query that leaves it out.
  if (open.test(rest)) return undefined;
  const [, asks = "", word = ""] = sums.find(([sign]) => sign.test(rest)) ?? [];
  // What was sold in a month is all of it.
  const aggregate = (twice ? "COUNT" : asks) || (period && values.test(rest) ? "SUM" : "");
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
