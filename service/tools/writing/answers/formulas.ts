import type { Given } from "../../../texts/draft";
import { type Condition, readConditions } from "./conditions";

interface Formula {
  formula: string;
  meaning: string;
}

interface Wish {
  /** Without the conditions. */
  text: string;
  /** All that it names, in its order. */
  columns: string[];
  conditions: Condition[];
  /** The cells of a column, where the wish says from which to which. */
  cells(column: string): string;
  row: string;
}

/** Rows that are looked at where a whole column can't be. */
const last = 1000;
const rows = (column: string) => `${column}2:${column}${last}`;
const isDate = ({ kind }: Condition) => kind === "month" || kind === "year";

/** How a condition stands in quotes: a part of a text between stars. */
function criterion({ mark, value, kind }: Condition): string {
  if (mark.endsWith("*")) return `${mark.slice(0, -1)}*${value}*`;
  return mark === "=" && kind !== "number" ? value : `${mark}${value}`;
}

/** Months may be dates, or written as a text: "3月", "三月". */
function dateTest({ value, kind }: Condition, column: string): string {
  const cells = rows(column);
  if (kind === "year") return `(TEXT(${cells},"yyyy")="${value}")`;
  const written = ["", ..."一二三四五六七八九十", "十一", "十二"][Number(value)];
  return `((TEXT(${cells},"m月")="${value}月")+(${cells}="${written}月"))`;
}

function test(condition: Condition, column: string): string {
  if (isDate(condition)) return `(${rows(column)}<>"")*${dateTest(condition, column)}`;
  const { mark, value, kind } = condition;
  const found = `ISNUMBER(SEARCH("${value}",${rows(column)}))`;
  if (mark === "*") return `${found}`;
  if (mark === "<>*") return `NOT(${found})`;
  return `(${rows(column)}${mark}${kind === "number" ? value : `"${value}"`})`;
}

const said = ({ column, mark, value, kind }: Condition) => {
  const words: Record<string, string> = { "=": "是", "<>": "不是", "*": "包含", "<>*": "不包含" };
  const ending = { month: "月", year: "年", number: "", text: "" }[kind];
  return `${column ? `${column}列` : ""}${words[mark] ?? mark}${value}${ending}`;
};

/** Works out one number from all rows that fit the conditions. */
const total =
  (name: string, what: string) =>
  ({ columns, conditions, cells }: Wish): Formula | undefined => {
    const bound = conditions.flatMap(({ column }) => column ?? []);
    const value = columns.find((column) => !bound.includes(column)) ?? columns[0];
    if (!value) return undefined;
    const isCount = name === "COUNT";
    if (conditions.length === 0)
      return {
        formula: isCount ? `=COUNTA(${rows(value)})` : `=${name}(${cells(value)})`,
        meaning: isCount
          ? `数出${rows(value)}中有内容的单元格（第1行是标题，不算在内）`
          : `计算${cells(value)}全部数值的${what}`,
      };
    const own = conditions.map((condition) => ({
      ...condition,
      column: condition.column ?? value,
    }));
    const meaning = `只看${own.map(said).join("、")}的行，计算${isCount ? "" : `${value}列的`}${what}`;
    if (own.some(isDate)) {
      const tests = own.map((condition) => test(condition, condition.column)).join("*");
      if (own.some(({ kind, column }) => kind !== "number" && !isCount && column === value))
        return undefined;
      if (isCount) return { formula: `=SUMPRODUCT(${tests}*1)`, meaning };
      const sum = `SUMPRODUCT(${tests},${rows(value)})`;
      if (name === "SUM") return { formula: `=${sum}`, meaning };
      return name === "AVERAGE"
        ? { formula: `=${sum}/SUMPRODUCT(${tests}*1)`, meaning }
        : undefined;
    }
    const criteria = own.map((each) => `${cells(each.column)},"${criterion(each)}"`);
    const isOwn = own.length === 1 && own[0]?.column === value;
    if (isCount) return { formula: `=COUNTIF${own.length > 1 ? "S" : ""}(${criteria})`, meaning };
    if (isOwn && /SUM|AVERAGE/.test(name)) return { formula: `=${name}IF(${criteria})`, meaning };
    return { formula: `=${name}IFS(${cells(value)},${criteria})`, meaning };
  };

/** Works out each row from two cells of it. */
const between =
  (sign: string, what: string) =>
  ({ columns: [one, other], row }: Wish): Formula | undefined =>
    one && other
      ? {
          formula: `=${one}${row}${sign}${other}${row}`,
          meaning: `${one}${row}${what}${other}${row}，向下填充得到每一行`,
        }
      : undefined;

const found = ({ columns: [first = "A", second = "B", third] }: Wish): Formula => {
  const [known, keys, values] = third ? [`${first}2`, second, third] : ["E2", first, second];
  return {
    formula: `=IFERROR(INDEX(${values}:${values},MATCH(${known},${keys}:${keys},0)),"未找到")`,
    meaning: `在${keys}列中查找${known}的内容，返回同一行${values}列的值；找不到时显示“未找到”`,
  };
};

const recipes: [RegExp, (wish: Wish) => Formula | undefined][] = [
  [/查找|匹配|对应|查询/, found],
  [
    /排名|名次/,
    ({ columns: [first = "A"] }) => ({
      formula: `=RANK(${first}2,$${first}$2:$${first}$100)`,
      meaning: `给出${first}2在${first}列中从高到低的名次，向下填充即可`,
    }),
  ],
  [
    /(?:去掉|去除|删|剔除).{0,4}重复|重复.{0,4}(?:去掉|去除|删|剔除)/,
    ({ columns: [first = "A"] }) => ({
      formula: `=UNIQUE(${first}2:${first}100)`,
      meaning: `列出${first}列的内容，每样只留一次；旧版没有这个函数，可选中${first}列，点“数据”里的“删除重复项”`,
    }),
  ],
  [
    /不重复|去重|(?:多少|几)[个种家位]不(?:同|一样)/,
    ({ columns: [first = "A"] }) => ({
      formula: `=SUMPRODUCT(1/COUNTIF(${first}2:${first}100,${first}2:${first}100))`,
      meaning: `统计${first}2到${first}100中有多少个不重复的值（区域内不要有空白）`,
    }),
  ],
  [
    /年龄|周岁|几岁|多大|工龄|司龄|教龄|店龄|(?:入职|开业|注册|加入).{0,8}(?:几|多少|满)年/,
    ({ columns: [first = "A"], row }) => ({
      formula: `=DATEDIF(${first}${row},TODAY(),"Y")`,
      meaning: `从${first}${row}的日期算到今天，满几年就是几，不满一年的部分不算`,
    }),
  ],
  [
    /(?:到期|截止|还[有剩]|过去?了).{0,8}(?:几|多少)天|(?:几|多少)天.{0,4}到期|剩余天数/,
    ({ columns: [first = "A"], row, text }) => ({
      formula: /到期|截止|还[有剩]|剩余/.test(text)
        ? `=${first}${row}-TODAY()`
        : `=TODAY()-${first}${row}`,
      meaning: `算出${first}${row}的日期和今天相差几天；显示成日期时，把单元格格式改成“常规”`,
    }),
  ],
  [
    /合并|拼接|连接/,
    ({ columns: [first = "A", second = "B"], row }) => ({
      formula: `=${first}${row}&" "&${second}${row}`,
      meaning: `把${first}${row}和${second}${row}连成一段文字，中间加一个空格`,
    }),
  ],
  [/平均/, total("AVERAGE", "平均值")],
  [/最大|最高/, total("MAX", "最大值")],
  [/最小|最低/, total("MIN", "最小值")],
  [/列(?:乘以?|[×*])|相乘/, between("*", "乘以")],
  [/列(?:除以|[÷/])|相除/, between("/", "除以")],
  [/列(?:减去?|-)|相减|差额/, between("-", "减去")],
  [/列加上?[A-Z]|列和[A-Z]+列(?:相加|加起来)/, between("+", "加上")],
  [/总和|求和|合计|之和/, total("SUM", "总和")],
  [/多少[个人次单条行]|次数|[个人]数|数量|几[个人次单条]|计数/, total("COUNT", "个数")],
  [/求和|总|之和|的和|合计|相加|加起来|求/, total("SUM", "总和")],
];

const otherwise = /^(?:否则|不然|其他|其余|剩下)/;
const shown = /(?:就?(?:显示|标记|标|写|填|算)(?:为|成|上)?|为|是)/g;
const labelIn = (text: string) =>
  text
    .replace(otherwise, "")
    .replace(shown, "")
    .replace(/如果|那么|的话|的?时候?|当|就|的|判断|[，,“”"\s]|成绩|分数/g, "");

/** What each cell is called: "90以上显示优秀，否则显示继续努力". */
function labelled(text: string, { columns: [first = "A"], row }: Wish): Formula | undefined {
  const cell = `${first}${row}`;
  const clauses = text
    .replace(/[A-Z]{1,2}列(?:是|为|放的?是?)[^，,A-Z\d]{1,6}[，,]/g, "")
    .replace(/(\d+)(?:到|至|-|~)(\d+)(?!\d|之间)/g, "$1到$2之间")
    .replace(/(?<=\d)([以之][上下]|分)?[，,](?=就?(?:显示|标记|写))/g, "$1")
    .split(/[，,；;。]/)
    .filter((clause) => clause.trim() !== "");
  const cases: { tests: string[]; label: string }[] = [];
  let rest = "";
  for (const clause of clauses) {
    const { conditions, rest: left } = readConditions(clause);
    const label = labelIn(left.replace(/[A-Z]{1,2}列[^，,]{0,4}?(?=，|$)/g, ""));
    if (conditions.length > 0) {
      if (conditions.some(isDate) || conditions.some(({ mark }) => mark.endsWith("*")))
        return undefined;
      const tests = conditions.map(
        ({ column = first, mark, value, kind }) =>
          `${column}${row}${mark}${kind === "number" ? value : `"${value}"`}`,
      );
      cases.push({ tests, label });
    } else if (otherwise.test(clause)) rest = label;
    else if (label !== "" && cases.length > 0) return undefined;
  }
  if (cases.length === 0) {
    if (!/及格|合格/.test(text)) return undefined;
    cases.push({ tests: [`${cell}>=60`], label: "及格" });
    rest = "不及格";
  }
  if (cases.some(({ label }) => label === "" || label.length > 12)) return undefined;
  const formula = cases.reduceRight((other, { tests, label }) => {
    const test = tests.length > 1 ? `AND(${tests})` : tests[0];
    return `IF(${test},"${label}",${other})`;
  }, `"${rest}"`);
  const meaning = cases.map(({ tests, label }) => `${tests.join("并且")}时显示“${label}”`);
  return {
    formula: `=${formula}`,
    meaning: `${meaning.join("，")}，否则${rest ? `显示“${rest}”` : "留空"}`,
  };
}

/** A wish that still says so names a condition that wasn't understood. */
const open =
  /条件|等于|包含|大于|小于|高于|低于|超过|不到|以[上下]|之间|月|或者?|除了|(?<!重复.{0,3})去掉(?!.{0,4}重复)|[只不]算|空|[正负奇偶]数|前[几\d一二两三四五六七八九十]|最近|今天|本[月周年]|每|[^A-Z\d]\d/;

const heading =
  "(?:[^，,、；。A-Z是为在的]{2,4}(?=日期|时间))?(日期|时间|生日|出生年月|月份|金额|总额|销售额|销量|数量|价格|单价|姓名|名字|城市|地区|部门|产品|商品|类别|状态|性别|成绩|分数|工资)";
/** Columns that a wish only gives a name: "A列是日期", "金额在B列". */
const headings = new RegExp(
  `([A-Z]{1,2})列(?:是|为|放的?是?)?${heading}(?=[，,、；。]|[A-Z]+列|$)|(?<![^，,、；。])${heading}在([A-Z]{1,2})列(?=[，,、；。]|$)`,
  "g",
);

const defined =
  /(?<![^，,、；。])([A-Z]{1,2})列(?:是|为|放的?是?)([^，,、；。A-Z]{1,6})(?=[，,、；。])/g;

/** Finds the columns of what is only named by its heading: "求销售部的平均工资". */
function bind(wish: string): Pick<Wish, "text" | "columns" | "conditions"> {
  const named = new Map<string, string>();
  // Who says of several columns what they are gives them names.
  const isTable = (wish.match(defined) ?? []).length > 1;
  const text = wish.replace(isTable ? defined : headings, (_, first, name, otherName, other) => {
    named.set(name ?? otherName, first ?? other);
    return "";
  });
  const { conditions, rest } = readConditions(text);
  const dates = named.get("日期") ?? named.get("时间") ?? named.get("月份");
  const bound = conditions.map((each) =>
    isDate(each) && dates ? { ...each, column: dates } : each,
  );
  const [, value] = /^[，,\s]*(?:求|计算|统计)?([^的，,A-Z]{1,8})的/.exec(rest) ?? [];
  const open = [...named].filter(
    ([name, column]) => !rest.includes(name) && !bound.some((each) => each.column === column),
  );
  const [unused] = open;
  const isValue = value && !/最|多少|平均/.test(value) && !named.has(value);
  if (isValue && unused && open.length < named.size)
    bound.push({ column: unused[1], mark: "=", value, kind: "text" });
  const columns = [...text.matchAll(/([A-Z]{1,2})列/g)].map(([, column = ""]) => column);
  // What only stands in the sheet too needn't stand in the formula.
  const asked = [...named].flatMap(([name, column]) => (rest.includes(name) ? column : []));
  const meant = asked.length > 0 && !isValue ? asked : named.values();
  return { text: rest, columns: [...new Set([...columns, ...meant])], conditions: bound };
}

const keyed =
  /([A-Z]{1,2})列(?:是|为|放的?是?)?(?:姓名|名字|员工|人名|产品|商品|门店|店名|学生|客户|同学|城市|部门)/;
const leading =
  /最([高低大小多少好差])[^，。]{0,4}(?:人|谁|名字|姓名|员工|产品|商品|门店|店|同学|学生|客户|城市|部门)|(?:谁|哪[个家位])[^，。]{0,8}最([高低大小多少好差])/;

/** Who or what has the highest value: "找出业绩最高的人". */
function leader(text: string): Formula | undefined {
  const keys = keyed.exec(text)?.[1];
  const [, degree, other = degree] = leading.exec(text) ?? [];
  const values = [...text.matchAll(/([A-Z]{1,2})列/g)].find(([, column]) => column !== keys)?.[1];
  if (!keys || !values || !other) return undefined;
  const isLeast = /[低小少差]/.test(other);
  return {
    formula: `=INDEX(${keys}:${keys},MATCH(${isLeast ? "MIN" : "MAX"}(${values}:${values}),${values}:${values},0))`,
    meaning: `先找出${values}列${isLeast ? "最小" : "最大"}的数，再给出同一行${keys}列的内容；有并列时给出最上面的一个`,
  };
}

/** What stands under such a heading: "销售部" is a "部门". */
const groups = [
  ["部门", "\\p{Script=Han}{1,4}部"],
  ["班级", "[一二三四五六七八九十\\d]+班"],
  ["性别", "[男女]"],
  ["门店|店名", "\\p{Script=Han}{1,5}店"],
];

/** How many belong to a group: "统计销售部有几个人". */
function headcount(text: string): Formula | undefined {
  for (const [heading, name] of groups) {
    const [, column = ""] =
      new RegExp(`([A-Z]{1,2})列(?:是|为|放的?是?)?(?:${heading})`, "i").exec(text) ?? [];
    const [, group] =
      new RegExp(
        `(?:统计|数|算|求|，)(?:一?下)?(${name})[生员]?(?:里|一共|总共)?有?(?:几|多少)个?[人名位]`,
        "u",
      ).exec(text) ?? [];
    if (column && group)
      return {
        formula: `=COUNTIF(${column}:${column},"${group}")`.toUpperCase(),
        meaning: `数出${column}列里写着“${group}”的有几行`,
      };
  }
  return undefined;
}

/** What the number of an identity card tells of its owner. */
function identity(text: string): Formula | undefined {
  if (!/身份证/.test(text)) return undefined;
  const cell = `${/([A-Z]{1,2})列/i.exec(text)?.[1]?.toUpperCase() ?? "A"}2`;
  const born = `DATE(MID(${cell},7,4),MID(${cell},11,2),MID(${cell},13,2))`;
  if (/年龄|几岁|多大/.test(text))
    return {
      formula: `=DATEDIF(${born},TODAY(),"Y")`,
      meaning: `取${cell}的第7到14位作生日，算到今天满几岁`,
    };
  if (/性别|男女/.test(text))
    return {
      formula: `=IF(MOD(MID(${cell},17,1),2)=1,"男","女")`,
      meaning: `看${cell}的第17位，单数是男，双数是女`,
    };
  return /生日|出生/.test(text)
    ? {
        formula: `=${born}`,
        meaning: `取${cell}的第7到14位，拼成出生日期；显示成数字时，把格式改成“日期”`,
      }
    : undefined;
}

/** The first few by their values: "前三名的平均值". */
function best(text: string): Formula | undefined {
  const [, count = "", what = ""] =
    /前(\d|[二两三四五])(?:名|个|位)?的?.{0,4}(平均|总和|合计|之和)/.exec(text) ?? [];
  const most = Number(count) || "零一二三四五".indexOf(count.replace("两", "二"));
  const column = /([A-Z]{1,2})列/i.exec(text)?.[1]?.toUpperCase();
  if (!count || !column || (text.match(/[A-Z]{1,2}列/gi) ?? []).length > 1) return undefined;
  const ranks = Array.from({ length: most }, (_, index) => index + 1);
  return {
    formula: `=${what === "平均" ? "AVERAGE" : "SUM"}(LARGE(${rows(column)},{${ranks}}))`,
    meaning: `取出${column}列最大的${most}个数，计算它们的${what === "平均" ? "平均值" : "总和"}`,
  };
}

/** What each row costs: "B列是单价，C列是数量，算总价". */
function amount(text: string): Formula | undefined {
  const named = (words: string) =>
    new RegExp(`([A-Z]{1,2})列(?:是|为|放的?是?)?(?:${words})`, "i").exec(text)?.[1]?.toUpperCase();
  const price = named("单价|价格|时薪|售价");
  const count = named("数量|件数|个数|工时|小时数|斤数|重量");
  if (!price || !count || !/总价|金额|小计|总额|多少钱|工资/.test(text)) return undefined;
  return {
    formula: `=${price}2*${count}2`,
    meaning: `用${price}2乘以${count}2，向下填充得到每一行`,
  };
}

/** The same wish with whole columns in place of their cells, and without words that add nothing. */
const plain = (written: string) =>
  written
    .toUpperCase()
    .replace(/([A-Z]+)\d+\s*(?:到|至|[-:：~])\s*\1\d+/g, "$1列")
    .replace(/(?<![A-Z])([A-Z]{1,2})\d+(?:单元格)?/g, "$1列")
    .replace(/([A-Z]{1,2})\s+列/g, "$1列")
    .replace(/(?<=合并|拼接|连接|结果|放|写|填|显示)(?:到|在|进)[A-Z]{1,2}列[里中]?/g, "")
    .replace(/列的(?:姓|名|姓名|名字|内容)(?=[和与到合])/g, "列")
    // "A列里出现“已付款”" and "C列有多少个迟到"
    .replace(/(?<=列)[里中]?(?:面|出现|写着?|填了?|的)*(?=[“"「])/g, "是")
    .replace(/(?<=列)[里中]?有?(多少个?|几个)([^，,。的]{2,6})$/g, "是$2的有$1")
    .replace(/每个?[人家店](?:的|(?=[到几多]))|[到离距]今天?(?:的|为止)?/g, "")
    .replace(/(?:条件|要求)(?:是|为)?[：:]?|[只仅][算看要]/g, "");

/** Nothing where the wish names nothing that can be calculated, or a condition that no formula here holds. */
function solve(written: string): Formula | undefined {
  const [, from, to] = /([A-Z]+\d+)\s*(?:到|至|[-:：~])\s*([A-Z]+\d+)/i.exec(written) ?? [];
  const row = /[A-Z](\d+)/i.exec(written)?.[1] ?? "2";
  const text = plain(written);
  const asked = bind(text);
  const cells = (column: string) =>
    from && to ? `${from}:${to}`.toUpperCase() : `${column}:${column}`;
  const wish = { ...asked, cells, row };
  const isOpen = open.test(asked.text);
  const isLabel = /及格|判断|是否|如果|显示|标记|合格/.test(text);
  const recipe = isOpen ? undefined : recipes.find(([sign]) => sign.test(asked.text))?.[1];
  const answer =
    (isOpen ? undefined : leader(text)) ?? (isLabel ? labelled(text, wish) : recipe?.(wish));
  const isWhole =
    answer &&
    asked.columns.every((column) =>
      new RegExp(`(?<![A-Z])${column}(?![A-Z(])`).test(answer.formula),
    ) &&
    asked.conditions.every(({ value }) => answer.formula.includes(value));
  return isWhole ? answer : undefined;
}

/** Another sheet can't be told from what stands in this one. */
const otherSheet = /sheet|工作表|另一?[个张]表|两[个张]表|跨表/i;

export function writeFormula(text: string): Given | undefined {
  if (otherSheet.test(text)) return undefined;
  const answer = identity(text) ?? best(text) ?? headcount(text) ?? amount(text) ?? solve(text);
  return answer && { 公式: [answer.formula], 说明: [`${answer.meaning}。`] };
}
