import { cut } from "../../studio/studio";
import { advises, type Brief } from "./brief";
import { isPraise, isUnwelcome, takesBack } from "./tone";

const signs = {
  /** Not done yet, because of others. */
  pending:
    /还在.{1,8}$|还没|等(?:配件|货|料|零件)|等.{1,8}(?:回复|审批|通知|接口|结果|盖章)|待(?:审|批|定)|^.{1,8}该.{1,6}了$/,
  /** What is still to come. */
  plan: /^(?:(?:下半年|明年|下季度|下学期)(?=想|要|准备|计划|打算)|[\d一二三四五六七八九十]+月(?=(?:想|要|准备|计划|打算|加|增|招|换|开|做|搞)(?!.*了))|下周|下个?月|明[天早晚]|后天|接下来|需要|建议|申请|要(?:准备|写|做|买|联系|去|安排|提前|交)|准备|计划|打算|想(?:.{0,4}(?:开放|办|改)|再?[换招添改加买装开]|在.{2,8}[招换加添]|增加|申请|调整))/,
  /** What a job gives, and where it is. */
  gain: /^每?周.{1,3}(?:节|上[课班])$|^一[间套单]\d+元?$|^\d+元?一(?:[节场次单天]|小时)|月入|^有.{0,4}(?:停车位|空调)|^不收|^周.休|^上.休|^[白夜]班$|^计件|^早.晚.$|底薪|保底|^日结|包教|转正|^每天(?:上午|下午|晚上|半天)$|[单双两三]班倒|不上夜班|不加班|[单双]休|[单每一][场次单节]\d|^为主$|^一对一|课时费|每月\d{3,5}|\d点半?[到至]|包(?:吃|住|食宿|[早午晚中一两三]{0,2}[餐饭])|管.{0,3}[吃住饭]|薪|五险|宿舍|食堂|班车|社保|双休|提成|补贴|奖金|餐补|工资|月.{0,2}休|远程|每[天月时小]+\d+元|^一(?:[晚天月次]|小时)\d+|^(?:月|每月)?休\d天|^[旺淡]季.{0,6}[千\d]|^免费(?!.*优先)|个月\d{3,}$|^一[单件]|^每天\d+[单件]|能拿.{0,4}[千万\d]|^住家$|^一斤.{0,4}\d|时薪|每天.{0,3}小时|[早中晚]班|点半?到.*点|朝九晚|^\d+元$|^\d{4,5}(?!人)/,
  duty: /^(?:主要)?负责|^工作内容|^(?:照顾|看护|做[一两三]顿|打扫|接送|辅导)/,
  place:
    /地点|地址|^(?:工地|公司|工厂|单位|学校|店|厂)?在.{2,12}(?:路|街|区|市|县|店|号|附近|商场)$/,
  /** Where, when and for how much. */
  term: /地点|(?:薪资|工资)(?:\d|是|要|$)|(?<![超等缺]出?)预算(?!.{0,2}超)|^只有|只有.{0,4}[壶锅炉灶]|^每[天周](?:练|学|能)?[\d一两几半]/,
};

/** "苏州平江路" is one, "会走路" isn't. */
const isStreet = (phrase: string) =>
  (/^在.{2,4}$/.test(phrase) && /^n/.test(cut(phrase).at(-1)?.tag ?? "")) ||
  (/[路街巷区镇]$/.test(phrase)
    ? cut(phrase).every(({ tag }) => /^(?:n|j|$)/.test(tag))
    : cut(phrase).every(({ tag }) => /^(?:n[rs]|q|$)/.test(tag)) && cut(phrase)[0]?.tag === "ns") ||
  /^(?:北京|上海|广州|深圳|杭州|成都|武汉|重庆|南京|西安|长沙|苏州|济南|青岛|合肥|郑州|福州|厦门|昆明|天津|沈阳|大连|宁波|无锡|佛山|东莞|大理|丽江)..{1,3}$/.test(
    phrase,
  ) ||
  /^(?:石家庄|哈尔滨|呼和浩特|乌鲁木齐)/.test(phrase) ||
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
  [
    /^(给?(?:我?[爸妈]|老人|孩子|学生|宿舍|办公室|家里|新手|[男女]生|上班|出差|送礼).{0,4}(?<![能可以]))用$/,
    "$1用正合适",
  ],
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
  (signs[name].test(phrase) && !(name === "gain" && /优先$/.test(phrase))) ||
  (name === "place" && isStreet(phrase));
const isPlain = (phrase: string) => !isOf("plan")(phrase) && !isOf("term")(phrase);
const isAsked = (phrase: string) =>
  !isOf("gain")(phrase) &&
  !isOf("place")(phrase) &&
  !isOf("duty")(phrase) &&
  !/^[\d一二两三四五六七八九十]+[名人位]$/.test(phrase);

/** Whether somebody minds it, by itself or by how they come to it: "就是有股味道". */
function isMinded(phrase: string, text: string): boolean {
  // A step of a lesson may be hot or slow.
  if (advises(text) || /^讲/.test(phrase)) return false;
  const follows = (words: string[]) => words.some((word) => text.includes(word + phrase));
  if (isUnwelcome(phrase) || follows(["，就是", "，可惜", "，美中不足的是"])) return true;
  // "环境倒是不错" leaves little good in all else.
  const granted = /倒[是还挺也不]/;
  if (granted.test(text) && !granted.test(phrase) && !isPraise(phrase)) return true;
  // Who warns of something means every point that no "但是" stands before.
  if (/避雷|踩雷|吐槽/.test(text)) return !follows(turns);
  return turns.some((turn) => {
    const [before, after] = text.split(`，${turn}${phrase}`);
    return after !== undefined && takesBack(phrase, before?.split("，").at(-1) ?? "");
  });
}

/** The parts of an event, in their order. */
function agendaOf(points: string[]): string[] {
  // Who comes and when is no part of it.
  const parts = points.filter(
    (point) =>
      !/参加|出席|到场|[位名个\d]人?$|^一?共|^每[队组人]|^[\d一两三四五六七八九十]+[支个](?:队|组)|[点半]钟?$/.test(
        point,
      ),
  );
  const begin = parts.findIndex((point) => /^(?:首?先|有|流程|环节|包括)/.test(point));
  return parts
    .slice(Math.max(0, begin))
    .flatMap((point) => point.split(/(?<=^先.+)(?:再|然后)(?=..)/))
    .map(bareStep);
}

/** The user's phrases by what they are good for. */
export function sortPhrases({ text, subject, points, speaker, company }: Brief) {
  const isBad = (phrase: string) => isMinded(phrase, text);
  // "上半年业绩汇报" is what the report is called.
  const isTitled = points.length > 0 && /(?:汇报|总结|^.{0,6}情况|[周日月]报)$/.test(subject);
  const all = (isTitled ? points : [subject, ...points]).filter(isPlain);
  const isOpen = (phrase: string) => isBad(phrase) || isOf("pending")(phrase);
  const items = all.filter((phrase) => !isOpen(phrase));
  const bad = points.filter(isBad);
  const good = points
    .filter((point) => isPlain(point) && !isBad(point))
    .map((point) => said(point, text));
  return {
    point: points.map((point) => said(point, text)),
    item: items.length > 0 ? items : all,
    trouble: items.length > 0 ? all.filter(isOpen) : [],
    plan: points.filter(isOf("plan")),
    term: points.filter(isOf("term")),
    good,
    liked: good,
    bad,
    minded: bad,
    agenda: agendaOf(points),
    // Whose daughter speaks is known to all who came.
    speaker:
      speaker &&
      !/^(?:[大小]?(?:女儿|儿子|外?孙[女子]?)|[爸妈]{1,2}|[父母]亲|[爷奶]{2}|外[公婆])$/.test(
        speaker,
      )
        ? [speaker]
        : [],
    company: company ? [company] : [],
    skilled: points.filter((point) =>
      /^(?:还?会(?!不会)|懂|(?:以前|原来)?(?:做|干|学|开)过|有.{1,8}证)/.test(point),
    ),
    suited: points.flatMap((point) => /^(?:很|最)?适合(.{2,12})$/.exec(point)?.[1] ?? []),
    offered: points.filter(isOf("gain")),
    where: points.filter(isOf("place")),
    duties: points.filter(isOf("duty")),
    asked: points.filter(isAsked),
  };
}
