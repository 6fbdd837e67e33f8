import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { conditionIn } from "./formulas";

const sums: [RegExp, string, string][] = [
  [/平均/, "AVG", "平均"],
  [/总(?!部|裁|经理)|合计/, "SUM", "总"],
  [/最高|最大/, "MAX", "最高"],
  [/最低|最小/, "MIN", "最低"],
  [/多少|几个|数量|[个人单次]数/, "COUNT", "数量"],
];

/** What a row is asked for, where nothing is worked out. */
const names = /姓名|名字|名称|编号|学号|工号|电话|手机号|邮箱|地址|部门|城市/g;
const values = /金额|销售额|工资|价格|成绩|分数|库存|年龄|消费|支出|收入|销量|利润/;

/** Nothing where the wish names no table, or not what is to be worked out for each group. */
export function writeQuery({ text }: Brief, dice: Dice): string | undefined {
  const table = /(?:从|在|查询)?([^，。从在查询]{1,8}?)表/
    .exec(text)?.[1]
    ?.replace(/^.*(?:统计|计算|列出)/, "");
  if (!table) return undefined;
  const group = /每一?[个位名种类]?([^，。的有]{1,6})/.exec(text)?.[1];
  const [, name = "", word = ""] = sums.find(([sign]) => sign.test(text)) ?? [];
  if (group && !name) return undefined;
  const value = values.exec(text)?.[0] ?? "金额";
  const result = name === "COUNT" ? "数量" : `${word}${value}`;
  const sum = name && `${name}(${name === "COUNT" ? "*" : value}) AS ${result}`;
  const year = /(\d{4})\s*年/.exec(text)?.[1];
  const days = /(?:最近|近|过去)\s*(\d+)\s*天/.exec(text)?.[1];
  const condition = conditionIn(text);
  const filters = [
    days && `日期 >= CURRENT_DATE - INTERVAL '${days}' DAY`,
    year && `日期 >= '${year}-01-01' AND 日期 < '${Number(year) + 1}-01-01'`,
    condition && `${value} ${condition.replace(/(?<=\D)(?=\d)/, " ")}`,
  ].filter(Boolean);
  const limit = /前\s*(\d+)/.exec(text)?.[1];
  const isSorted = limit || /从高到低|降序|从大到小|最多/.test(text);
  const isRising = /从低到高|升序|从小到大/.test(text);
  const asked = group ? [] : [...new Set(text.slice(text.indexOf("表")).match(names))];
  const columns = [group, ...asked, sum].filter(Boolean).join(", ") || "*";
  const query = [
    `SELECT ${columns}`,
    `FROM ${table}`,
    filters.length > 0 && `WHERE ${filters.join("\n  AND ")}`,
    group && `GROUP BY ${group}`,
    (isSorted || isRising) && `ORDER BY ${sum ? result : value} ${isRising ? "ASC" : "DESC"}`,
    limit && `LIMIT ${limit}`,
  ].filter(Boolean);
  return [
    "🧾 查询语句",
    `${query.join("\n")};`,
    "",
    "🔎 逐行解释",
    `· 从“${table}”表读取数据`,
    ...(year ? [`· 只保留${year}年的记录，写成范围可以用上日期索引`] : []),
    ...(days ? [`· 只保留最近${days}天的记录`] : []),
    ...(condition ? [`· 只保留${value}满足“${condition}”的记录`] : []),
    ...(group ? [`· 按“${group}”分组，每组得到一行`] : []),
    ...(sum ? [`· 用 ${name} 计算${result}`] : []),
    ...(isSorted || isRising ? [`· 按结果${isRising ? "从低到高" : "从高到低"}排列`] : []),
    "",
    "⚙️ 使用前",
    "把中文的表名和列名换成数据库里的真实名称；先加上 LIMIT 10 试跑，确认无误再去掉。",
    "",
    dice.pick([
      "💡 数据量大时，给筛选用的列建立索引，会快很多。",
      "💡 只读账号执行更安全，避免误改数据。",
    ]),
  ].join("\n");
}
