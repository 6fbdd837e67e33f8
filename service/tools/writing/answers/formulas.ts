import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

const comparisons: [RegExp, string][] = [
  [/(?:大于等于|不低于|不少于|至少)\s*(\d+(?:\.\d+)?)/, ">="],
  [/(?:小于等于|不超过|不高于|至多)\s*(\d+(?:\.\d+)?)/, "<="],
  [/(?:大于|高于|超过|多于)\s*(\d+(?:\.\d+)?)/, ">"],
  [/(?:小于|低于|少于|不到)\s*(\d+(?:\.\d+)?)/, "<"],
  [/等于\s*(\d+(?:\.\d+)?)/, "="],
];

/** A condition on numbers, as in ">60". */
export function conditionIn(text: string): string | undefined {
  for (const [sign, mark] of comparisons) {
    const number = sign.exec(text)?.[1];
    if (number) return `${mark}${number}`;
  }
}

interface Formula {
  formula: string;
  meaning: string;
}

type Recipe = (wish: {
  text: string;
  first: string;
  second: string;
  condition?: string;
}) => Formula;

const withCondition =
  (name: string, what: string): Recipe =>
  ({ first, condition }) =>
    condition
      ? {
          formula: `=${name}IF(${first}:${first},"${condition}")`,
          meaning: `在${first}列中找出满足“${condition}”的数值，再计算${what}`,
        }
      : { formula: `=${name}(${first}:${first})`, meaning: `计算${first}列全部数值的${what}` };

const recipes: [RegExp, Recipe][] = [
  [
    /查找|匹配|对应|查询/,
    ({ first, second }) => ({
      formula: `=IFERROR(VLOOKUP(E2,${first}:${second},COLUMNS(${first}:${second}),FALSE),"未找到")`,
      meaning: `在${first}列中查找E2的内容，返回同一行${second}列的值；找不到时显示“未找到”`,
    }),
  ],
  [
    /排名|名次/,
    ({ first }) => ({
      formula: `=RANK(${first}2,$${first}$2:$${first}$100)`,
      meaning: `给出${first}2在${first}列中从高到低的名次，向下填充即可`,
    }),
  ],
  [
    /不重复|去重/,
    ({ first }) => ({
      formula: `=SUMPRODUCT(1/COUNTIF(${first}2:${first}100,${first}2:${first}100))`,
      meaning: `统计${first}2到${first}100中有多少个不重复的值（区域内不要有空白）`,
    }),
  ],
  [
    /年龄/,
    ({ first }) => ({
      formula: `=DATEDIF(${first}2,TODAY(),"Y")`,
      meaning: `根据${first}2的出生日期，计算到今天的周岁`,
    }),
  ],
  [
    /及格|判断|是否|如果|显示|标记|合格/,
    ({ text, first, condition = ">=60" }) => {
      const shown = /(?:显示|标记)(?:为|成)?[“"]?([^，。”"否]{1,6})/.exec(text)?.[1] ?? "是";
      return {
        formula: `=IF(${first}2${condition},"${shown}","${shown === "是" ? "否" : ""}")`,
        meaning: `${first}2满足“${condition}”时显示“${shown}”，否则${shown === "是" ? "显示“否”" : "留空"}`,
      };
    },
  ],
  [
    /合并|拼接|连接/,
    ({ first, second }) => ({
      formula: `=${first}2&" "&${second}2`,
      meaning: `把${first}2和${second}2连成一段文字，中间加一个空格`,
    }),
  ],
  [/平均/, withCondition("AVERAGE", "平均值")],
  [/多少个|个数|数量|几个|人数|计数/, withCondition("COUNT", "个数")],
  [/求和|总和|之和|的和|合计|总额|总数|相加|加起来/, withCondition("SUM", "总和")],
  [
    /最大|最高/,
    ({ first }) => ({ formula: `=MAX(${first}:${first})`, meaning: `找出${first}列的最大值` }),
  ],
  [
    /最小|最低/,
    ({ first }) => ({ formula: `=MIN(${first}:${first})`, meaning: `找出${first}列的最小值` }),
  ],
];

/** Nothing where the wish names nothing that can be calculated. */
export function writeFormula({ text }: Brief, dice: Dice): string | undefined {
  const recipe = recipes.find(([sign]) => sign.test(text))?.[1];
  if (!recipe) return undefined;
  const [first = "A", second = "B"] = [...text.toUpperCase().matchAll(/([A-Z]{1,2})\s*列/g)].map(
    ([, column]) => column,
  );
  const { formula, meaning } = recipe({ text, first, second, condition: conditionIn(text) });
  return [
    "📋 公式（直接复制到单元格）",
    formula,
    "",
    "🔎 它做了什么",
    `${meaning}。`,
    "",
    "✏️ 使用步骤",
    "1. 点一下要显示结果的空白单元格，不要放在参与计算的那一列里。",
    "2. 粘贴公式，按回车。",
    "3. 需要整列结果时，拖动单元格右下角的小方块向下填充。",
    "",
    "⚠️ 出错时先看",
    "· 数字是否被存成了文本（单元格左上角有绿色小三角）",
    "· 引号和括号是否为英文半角",
    dice.pick([
      "· 第一行如果是标题，可以把整列改成从第2行开始的区域",
      '· 条件中的数字可以改成单元格，例如 ">"&F1',
    ]),
  ].join("\n");
}
