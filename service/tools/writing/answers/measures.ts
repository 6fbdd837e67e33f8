/*
 * Makes a monthly score card for a post out of what the user says matters in it. The user's points
 * are cut into parts, and each part takes the first row of the table whose sign fits, or else a
 * measure under its own name. Up to four of these come first and carry 75 or 80 percent of the
 * weight together, and a few general measures follow. Nothing comes back where no part can be
 * read.
 */
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { sortPhrases } from "../../../texts/sortPhrases";
import { isUnwelcome } from "../../../texts/tone";

/** How a piece of work is measured, by the words for it: its name, the goal, and where the number comes from. */
const measures: [sign: RegExp, name: string, goal: string, source: string][] = [
  [/签单|成单/, "签单率", "比上月高（签单数÷见面数）", "客户登记表"],
  [/出图|出稿|交稿/, "按期出图率", "≥95%（按说好的日期交出）", "项目排期表"],
  [/花样|菜品|新品/, "新花样", "每周换两样，一个月不重复", "菜单或上新记录"],
  [/剩饭|剩菜/, "剩饭量", "比上个月少，每天称一次", "厨余登记表"],
  [/丢件|丢失|遗失/, "丢件率", "低于万分之一，丢一件查清一件", "出入库扫描记录"],
  [/营业额|销售|业绩|成交|卖/, "销售额完成率", "≥100%（实际÷本月目标）", "收银或订单系统"],
  [/损耗|浪费|报损/, "损耗率", "比上月低，且不超过定好的上限（报损金额÷进货金额）", "盘点表"],
  [
    /出[餐菜货单].{0,2}(?:速度|快|慢|及时|时间)/,
    "按时完成率",
    "≥95%（按时单数÷总单数）",
    "出单和取走的时间",
  ],
  [
    /响应|回复|(?<!派.?)速度|(?<!派.?)及时/,
    "首次响应时间",
    "定好的时限内达到95%",
    "聊天或工单记录",
  ],
  [/满意|好评|服务|评价/, "顾客满意度", "好评占比逐月上升，差评当天处理", "评价和回访"],
  [/复购|回头|老客|会员/, "回头客占比", "比上月高", "会员记录"],
  [
    /准时|送达|配送|派[送件]|交付|交期|工期/,
    "按时完成率",
    "≥98%（按时单数÷总单数）",
    "签收或交付记录",
  ],
  [/质量|合格|次品|返工|差错|出错|准确/, "差错率", "低于定好的上限（出错件数÷总件数）", "抽检记录"],
  [/安全|事故|消防/, "安全事故", "0次，隐患当天上报", "巡查记录"],
  [/粉丝|涨粉|播放|阅读|流量|内容|更新/, "有效内容", "按计划发布，互动率不低于上月", "平台后台"],
  [/场观|在线|人气/, "平均在线人数", "比上月高", "直播后台"],
  [/转化/, "下单转化率", "比上月高（下单人数÷进来的人数）", "直播或店铺后台"],
  [/拓客|新客|开发客户|获客/, "新客户数", "完成本月目标", "客户登记表"],
  [/回款|催款|收款/, "按期回款率", "≥95%（到账÷应收）", "财务对账单"],
  [/招聘|入职|到岗/, "到岗及时率", "空缺岗位在期限内补齐", "招聘台账"],
  [/培训|带教|新人|团队/, "新人上手率", "带教的新人按期独立上岗", "带教记录"],
  [/走访|入户|家访|拜访/, "走访完成率", "100%，每户每季度至少一次", "走访记录"],
  [/调解|矛盾|纠纷/, "纠纷办结率", "七天内有结果，办完回访一次", "调解登记表"],
  [/库存|盘点|仓/, "账物相符率", "≥99.5%", "盘点表"],
  [/退货|投诉|售后/, "投诉处理", "24小时内有答复，七天内结清", "售后记录"],
  [/出勤|考勤|迟到|缺勤/, "出勤率", "≥98%，迟到每月不超过两次", "考勤记录"],
  [/晨检|检查|巡[检查逻]|消毒/, "检查完成率", "100%，漏一次当天补上并说明", "检查登记表"],
  [/成本|费用|预算|节约/, "费用控制", "不超出本月预算，超出提前说明", "费用明细"],
  [/产量|件数|工作量|出货/, "完成量", "完成当月计划", "生产或出货记录"],
  [/客单价|连带/, "客单价", "比上月高", "收银系统"],
  [/卫生|整洁|陈列/, "卫生检查", "每次检查合格，问题当天改", "检查表"],
  [/成绩|学生|教学|课/, "学员进步", "每位学员每月有一次前后对比", "作业和测验"],
];
/** What nearly every post is measured by too. */
const usual = [/质量/, /满意/, /培训/];

/** Who is served by a post. */
const served: [sign: RegExp, who: string][] = [
  [/幼儿园|学校|托管|老师|保育/, "家长"],
  [/物业|保安|社区/, "住户"],
  [/护士|护工|医院/, "病人"],
];

type Measure = (typeof measures)[number];
/**
 * Cuts one phrase into the things it lists: "签单、回款和培训" gives three parts.
 */
const asked = /[，、]|和|以及/;

/** What the user weighs that no table knows is measured by its own name. */
const ownMeasure = (name: string): Measure => [
  /$^/,
  name,
  isUnwelcome(name) || /丢|漏|坏|损|错/.test(name)
    ? "比上个月低，每一次都写明原因"
    : "先记满一个月，再在这个数上定目标",
  "日常登记表",
];

/** A score card for a post: first what its user weighs most. */
export function writeScoreCard(brief: Brief, dice: Dice): string | undefined {
  const { point } = sortPhrases(brief);
  // Parts of a single sign are dropped, as they say too little to be looked up or to name a
  // measure.
  const focus = point.flatMap((phrase) => phrase.split(asked)).filter((part) => part.length > 1);
  // The order of the table decides: "出菜速度" fits the row for serving on time before it gets to the
  // general one for "速度". The set compares rows by identity, so "服务" and "好评", which find the same
  // row, count once.
  const first = [
    ...new Set(focus.map((part) => measures.find(([sign]) => sign.test(part)) ?? ownMeasure(part))),
  ].slice(0, 4);
  // Must come before the weights, which divide by this count.
  if (first.length === 0) return undefined;
  // "质量" and "培训" stand in no row's name or source, so those two rows are added by their signs.
  // The slice fills the card up to four measures, but asks for one more even when there are four
  // already.
  const others = usual
    .flatMap((sign) => measures.filter(([, name, , source]) => sign.test(`${name}${source}`)))
    .concat(measures.filter(([sign]) => sign.test("质量") || sign.test("团队")))
    .filter((measure, index, all) => !first.includes(measure) && all.indexOf(measure) === index)
    .slice(0, Math.max(1, 4 - first.length));
  const who = served.find(([sign]) => sign.test(brief.text))?.[1] ?? "顾客";
  // Rounded down to a multiple of five: one measure gets 80, two get 40 each, three get 25 and
  // four get 20.
  const share = Math.floor(80 / first.length / 5) * 5;
  const rest = 100 - share * first.length;
  // The first of the others takes what rounding leaves over, so that with others on the card the
  // sum is 100. One measure and three others give 80, 10, 5 and 5.
  const weightOf = (index: number) =>
    index < first.length
      ? share
      : index === first.length
        ? rest - Math.floor(rest / others.length / 5) * 5 * (others.length - 1)
        : Math.floor(rest / others.length / 5) * 5;
  return [
    `${brief.subject} KPI 考核表（按月）`,
    "",
    ...[...first, ...others].flatMap(([, name, goal, source], index) => [
      `${index + 1}. ${name.replace("顾客", who)}　权重${weightOf(index)}%`,
      `　目标：${goal}`,
      `　数据来源：${source}`,
    ]),
    "",
    "【计分】每项得分＝权重×完成程度，最高算到120%。90分以上优秀，80分以上良好，70分以下一起找原因。",
    "",
    dice.pick([
      "先用最近三个月的真实数据定目标，再和本人谈一次，两边都认可才算数。",
      "他管不了的事别放进考核，例如天气和总部的价格。",
    ]),
  ].join("\n");
}
