import { type FieldName, fieldOf } from "./fields";

/** What the user wants written, taken apart. */
export interface Brief {
  /** All that they wrote. */
  text: string;
  /** What it is about, short enough to stand in a sentence. */
  subject: string;
  /** What else they said, in their own words and order. */
  points: string[];
  /** How many characters they asked for. */
  length?: number;
  field: FieldName;
}

/** What stands between two marks. The marks in a title belong to it. */
const anyPhrase = /(?:《[^》]*》|[^。！!？?；;，,、：:\s])+/g;
/** Says how it is to be written, not what about. */
const manner =
  /^(?:字数|时长|语气|风格|大约|大概|不超过|控制在)|^\d+\s*个?(?:字|秒|分钟)(?:左右|以内|以上)?的?(?:短?视频|口播)?$|写[一1两]?(?:[篇份封则段首]|[条句个](?:朋友圈|文案|脚本|标题|笔记|广告)$)|(?:发言|演讲|致辞|讲话)稿?$|(?:班会|讲座|分享会|公开课)$|^(?:[感谢表扬道致歉邀请]{2,3}[信函]|申请书?|通知|公告)$/;
/** Before or around what it is about. */
const themes = [
  /写.*(?:信|卡片)给(.+)/,
  /主题(?:是|为)(.+)/,
  /以(.+?)为(?:主?题|背景)/,
  /(?:关于|有关|围绕)(.+?)(?:的?(?:小红书|短视频|朋友圈|民谣|流行|古风|说唱)?(?:文章|文案|作文|演讲稿?|脚本|诗歌?|故事|笔记|歌词?)|$)/,
  /^一[部个](?:讲述|关于)?(.+)的(?:电影|影片|片子|故事)$/,
  /《([^》]+)》/,
];
const kind =
  /的?(?:小红书|短视频|朋友圈|推广|宣传)?(?:文章|文案|作文|脚本|笔记|通知|公告|合同|协议)$/;
const politeness =
  /^(?:请(?![假客教])|麻烦你?|能不能|可以|帮我|帮忙|给我|替我|我想要?|我要|需要|我认为|我觉得|写给|应聘)+/;
const order =
  /^(?:写|创作|生成|设计|制定|编写|起草|做|来)[一1两]?(?:篇|份|个|段|首|条|封|些|套|则)/;
const lead =
  /^(?:(?:冰箱|家|厨房)里?(?:只|还)?(?:有|剩下?)了?|要求|重点是|重点|关心|包括|想知道|希望|推广|宣传|介绍|推荐(?:一[款个部本])?|夸夸|但是|不过|就是|只是|但|有(?![\d一两几]))/;

export function readBrief(written: string): Brief {
  const text = written.trim();
  const phrases =
    text.replace(/(?<=班会|讲座|分享会|公开课)[：:]/, "，主题是").match(anyPhrase) ?? [];
  const themed = phrases.find((phrase) => themeOf(phrase));
  const own = phrases.filter((phrase) => phrase !== themed && !manner.test(phrase));
  const [opening = text, ...points] = themed ? [themed, ...own] : own;
  const length = askedLength(text);
  return {
    text,
    subject: themeOf(opening) ?? bare(opening),
    points: points.map((point) => point.replace(lead, "")).filter((point) => point.length > 1),
    ...(length && { length }),
    field: fieldOf(text),
  };
}

const themeOf = (phrase: string) =>
  themes
    .map((theme) => theme.exec(phrase)?.[1])
    .find((theme) => theme)
    ?.replace(/^《(.+)》$/, "$1");

const bare = (phrase: string) =>
  phrase.replace(politeness, "").replace(order, "").replace(lead, "").replace(kind, "") || phrase;

/** Who speaks for a minute says some 220 characters. */
function askedLength(text: string): number | undefined {
  const characters = /(\d{2,4})\s*个?字/.exec(text)?.[1];
  if (characters) return Number(characters);
  const minutes = /演讲|致辞|发言/.test(text) && /(\d+)\s*分钟/.exec(text)?.[1];
  return minutes ? Number(minutes) * 220 : undefined;
}

const signs = {
  /** What is still to come. */
  plan: /^(?:下周|下个?月|明天|接下来|准备|计划)/,
  /** Where, when and for how much. */
  term: /地点|薪资|工资|预算|^只有|^每[天周](?:练|学|能)?[\d一两几半]/,
  bad: /(?<![不没])(?:慢|错|坏|破|拖|缺|漏|差$|难$)|很少|不足|偏贵|有点|不够|下降|延期|延误|故障|投诉|失败|流失|迟到|早退|马虎|粗心|还没|尚未|一般$|退货率?上升|成本上升|[太很][贵久吵咸油腻挤小脏]/,
};

/** Good news that is told in the words of bad. */
const relief =
  /解决|修复|修好|包赔|包退|包换|(?:投诉|退货|差错|故障|流失|成本).{0,3}(?:下降|减少|降低)/;

/** The user's phrases by what they are good for. */
export function sortPhrases({ subject, points }: Brief) {
  const isOf = (name: keyof typeof signs) => (phrase: string) => signs[name].test(phrase);
  const isPlain = (phrase: string) => !isOf("plan")(phrase) && !isOf("term")(phrase);
  const isBad = (phrase: string) => isOf("bad")(phrase) && !relief.test(phrase);
  const all = [subject, ...points].filter(isPlain);
  const items = all.filter((phrase) => !isBad(phrase));
  return {
    point: points,
    item: items.length > 0 ? items : all,
    trouble: items.length > 0 ? all.filter(isBad) : [],
    plan: points.filter(isOf("plan")),
    term: points.filter(isOf("term")),
    good: points.filter((point) => isPlain(point) && !isBad(point)),
    bad: points.filter(isBad),
  };
}
