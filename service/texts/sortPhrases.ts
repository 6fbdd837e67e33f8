import { cut } from "../../studio/studio";
import type { Brief } from "./brief";
import { isUnwelcome, takesBack } from "./tone";

const signs = {
  /** What is still to come. */
  plan: /^(?:下周|下个?月|明天|接下来|准备|计划|打算|想(?:再?[换招添改]|增加|申请|调整))/,
  /** What a job gives, and where it is. */
  gain: /月入|^计件|^早.晚.$|底薪|保底|^日结|包教|转正|^每天(?:上午|下午|晚上|半天)$|[单双两三]班倒|不上夜班|不加班|[单双]休|[单每一][场次单节]\d|^(?:周末|晚上|白天)为主$|每月\d{3,5}|\d点[到至]|包(?:吃|住|食宿|[早午晚中一两三]?[餐饭])|管.{0,3}[吃住饭]|薪|五险|宿舍|食堂|班车|社保|双休|提成|补贴|奖金|餐补|工资|月.{0,2}休|远程|每[天月时小]+\d+元|^一[晚天月]\d+|时薪|每天.{0,3}小时|[早中晚]班|点到.*点|朝九晚|^\d+元$|^\d{4,5}(?!人)/,
  duty: /^(?:主要)?负责|^工作内容/,
  place: /地点|地址|^在.{2,12}(?:路|街|区|市|县|店|号|附近|商场)$/,
  /** Where, when and for how much. */
  term: /地点|(?:薪资|工资)(?:\d|是|要|$)|(?<![超等缺]出?)预算(?!.{0,2}超)|^只有|只有.{0,4}[壶锅炉灶]|^每[天周](?:练|学|能)?[\d一两几半]/,
};

/** "苏州平江路" is one, "会走路" isn't. */
const isStreet = (phrase: string) =>
  (/^在.{2,4}$/.test(phrase) && /^n/.test(cut(phrase).at(-1)?.tag ?? "")) ||
  (/[路街巷区镇]$/.test(phrase)
    ? cut(phrase).every(({ tag }) => /^(?:n|j|$)/.test(tag))
    : cut(phrase).every(({ tag }) => /^(?:n[rs]|q|$)/.test(tag)) && cut(phrase)[0]?.tag === "ns") ||
  // "武汉光谷"
  (phrase.length < 9 &&
    cut(phrase).length === 2 &&
    cut(phrase)[0]?.tag === "ns" &&
    (cut(phrase)[1]?.meaning?.kind === "place" || /^.{4}$(?<![口人话籍])/.test(phrase)));

/** How a point that was jotted down is said: "人均90", "送男朋友". */
const jotted: [sign: RegExp, said: string][] = [
  [/^(\d+(?:小时|[次节天个]))(\d{2,4})$/, "$1$2元"],
  [/^(人均|每人|[只才]要)(\d+)$/, "$1$2元"],
  [/(\d)(一[晚位斤份杯])$/, "$1元$2"],
  [/^(送(?:给)?(?:[男女]朋友|老[公婆师人]|[爸妈].{0,2}|长辈|朋友|闺蜜|孩子|客户|礼))$/, "$1正合适"],
  [/^(.{2,8}[^使有作能以会天在就直])用$/, "$1用正合适"],
];
/** A number by itself is what something costs, unless sizes are told. */
const said = (point: string, text: string) =>
  /^\d{2,4}$/.test(point) && !/身高|[小高]个|尺码|cm|岁/i.test(text)
    ? `${point}元`
    : jotted.reduce((phrase, [sign, full]) => phrase.replace(sign, full), point);

const turns = ["但是", "不过", "可是", "但"];

const bareStep = (point: string) =>
  point.replace(/^(?:(?:流程|环节|节目)?[是有]|包括|首先|先|然后|接着|再|最后)是?/, "");

const isOf = (name: keyof typeof signs) => (phrase: string) =>
  signs[name].test(phrase) || (name === "place" && isStreet(phrase));
const isPlain = (phrase: string) => !isOf("plan")(phrase) && !isOf("term")(phrase);
const isAsked = (phrase: string) =>
  !isOf("gain")(phrase) && !isOf("place")(phrase) && !isOf("duty")(phrase);

/** Whether somebody minds it, by itself or by how they come to it: "就是有股味道". */
function isMinded(phrase: string, text: string): boolean {
  const follows = (words: string[]) => words.some((word) => text.includes(word + phrase));
  if (isUnwelcome(phrase) || follows(["，就是", "，可惜", "，美中不足的是"])) return true;
  // Who warns of something means every point that no "但是" stands before.
  if (/避雷|踩雷|吐槽/.test(text)) return !follows(turns);
  return turns.some((turn) => {
    const [before, after] = text.split(`，${turn}${phrase}`);
    return after !== undefined && takesBack(phrase, before?.split("，").at(-1) ?? "");
  });
}

/** The parts of an event, in their order. */
function agendaOf(points: string[]): string[] {
  const begin = points.findIndex((point) => /^(?:首?先|有|流程|环节|包括)/.test(point));
  return points.slice(Math.max(0, begin)).map(bareStep);
}

/** The user's phrases by what they are good for. */
export function sortPhrases({ text, subject, points, speaker, company }: Brief) {
  const isBad = (phrase: string) => isMinded(phrase, text);
  // "上半年业绩汇报" is what the report is called.
  const isTitled = points.length > 0 && /(?:汇报|总结|情况|[周日月]报)$/.test(subject);
  const all = (isTitled ? points : [subject, ...points]).filter(isPlain);
  const items = all.filter((phrase) => !isBad(phrase));
  const bad = points.filter(isBad);
  const good = points
    .filter((point) => isPlain(point) && !isBad(point))
    .map((point) => said(point, text));
  return {
    point: points.map((point) => said(point, text)),
    item: items.length > 0 ? items : all,
    trouble: items.length > 0 ? all.filter(isBad) : [],
    plan: points.filter(isOf("plan")),
    term: points.filter(isOf("term")),
    good,
    liked: good,
    bad,
    minded: bad,
    agenda: agendaOf(points),
    // Whose daughter speaks is known to all who came.
    speaker: speaker && !/^(?:女儿|儿子|外?孙[女子]?)$/.test(speaker) ? [speaker] : [],
    company: company ? [company] : [],
    suited: points.flatMap((point) => /^(?:很|最)?适合(.{2,12})$/.exec(point)?.[1] ?? []),
    offered: points.filter(isOf("gain")),
    where: points.filter(isOf("place")),
    duties: points.filter(isOf("duty")),
    asked: points.filter(isAsked),
  };
}
