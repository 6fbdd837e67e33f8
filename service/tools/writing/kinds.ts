import { gridIdOf } from "@/writing/catalog/writingCatalog";
import { refuse } from "../../refusal";
import { type Brief, readBrief, unnamed } from "../../texts/brief";
import { NothingToSay } from "../../texts/compose";
import { createDice, type Dice } from "../../texts/dice";
import { withFacts } from "../../texts/facts";
import type { FieldName } from "../../texts/fields";
import { type Form, readForm, type Tables } from "../../texts/form";
import { isWho } from "../../texts/hero";
import { requestOf } from "../../texts/request";
import { isPraise, isUnwelcome } from "../../texts/tone";
import { hasAim, tradeOf } from "../../texts/trades";
import { writeText } from "../../texts/writeText";
import { writeAcrostic } from "./answers/acrostics";
import { toClassical } from "./answers/classical";
import { matchCouplet } from "./answers/couplets";
import { cookDish, cookFromLittle } from "./answers/dishes";
import { writeFormula } from "./answers/formulas";
import { explainIdiom } from "./answers/idioms";
import { writeSong } from "./answers/lyrics";
import { reckonMarket } from "./answers/markets";
import { writeScoreCard } from "./answers/measures";
import { writeNovel } from "./answers/novels";
import { gatherPoem } from "./answers/oldPoems";
import { writeTalk } from "./answers/outlines";
import {
  cheerTeam,
  writeDoorCouplets,
  writePoem,
  writeProsePoem,
  writeShortPoems,
} from "./answers/poems";
import { writePraise } from "./answers/praise";
import { writeQuery } from "./answers/queries";
import { writeReview } from "./answers/reviews";
import { polish, rewrite } from "./answers/rework";
import { makeSentences } from "./answers/sentences";
import { writeShots } from "./answers/shots";
import { summarize, takeNotes } from "./answers/summaries";
import { clipTitles, filmTitles, postTitles } from "./answers/titles";
import { translate } from "./answers/translations";
import { essays } from "./forms/accounts";
import { feelings } from "./forms/feelings";
import { letters } from "./forms/letters";
import { life } from "./forms/life";
import { office } from "./forms/office";
import { posts } from "./forms/posts";
import { speeches } from "./forms/speeches";
import { thinking } from "./forms/thinking";
import { longEnough, refuseAs, refuseUnfit, refuseUntaught, refuseUntold } from "./refusals";
import { toldIn } from "./tellings";

const forms: Record<number, string | undefined> = {
  ...posts,
  ...office,
  ...thinking,
  ...life,
  ...feelings,
  ...letters,
};

/** What is worked out from the user's words. Where that isn't possible, a form writes it if there is one. */
const answers: Record<number, ((brief: Brief, dice: Dice) => string | undefined) | undefined> = {
  125: writeProsePoem,
  142: writePraise,
  143: writeReview,
  144: writePoem,
  145: writeShots,

  147: rewrite,
  151: cheerTeam,
  152: clipTitles,
  157: filmTitles,
  163: summarize,
  168: takeNotes,
  172: toClassical,
  174: cookFromLittle,
  176: cookDish,
  184: writeFormula,
  186: writeQuery,
  204: polish,
  195: writeScoreCard,
  198: reckonMarket,
  207: makeSentences,
  216: translate,
  217: matchCouplet,
  220: explainIdiom,
  223: writeTalk,
  230: (brief, dice) => {
    const chapter = writeNovel(brief, dice);
    return chapter && longEnough(chapter, brief);
  },
  232: writeAcrostic,
  233: writeDoorCouplets,
  239: postTitles,
  241: gatherPoem,
  242: writeShortPoems,
  317: writeSong,
};

/** What some tools always write about, whatever words the user takes. */
const fields: Record<number, FieldName | undefined> = {
  148: "digital",
  149: "art",
  155: "money",
  158: "life",
  190: "money",
  227: "art",
};

/** How users begin in some tools, which is no part of what they write about. */
const leads: Record<number, RegExp | undefined> = {
  141: /^(?:记录|讲述)(?=.{4})/,
  145: /(?<=^|，)我?[想要]+(?:重点)?拍(?:一?[下条段])?(?=.{3})|(?<=拍.{0,4}[他她爸妈爷奶][^，]{0,8}|教一?[个位].{1,5})怎么|^(?:卖|[^，]{2,8}(?:介绍|推荐))(?=[^，。的]{2,12}(?:$|，))|，[^，]{1,6}看的(?=$|，)/g,
  148: /^给[^，]{1,6}买的|^我?想给[^，]{1,12}?买一?[台个部款]?|^我?(?:最近)?[想要](?:要?买|入手|换)(?:一?[个台款部副])?/,
  149: /^(?:刚刚?|今天|昨[天晚])?(?:去?看[了完]了?)(?:电影|一?[部个场])?(?:讲(?=.+的))?(?=.{2})/,
  164: /^我?想?要?请(?=.{0,4}假.)/,
  191: /^我?(?:想要?)?(?:了解|调查|知道)(?:一下)?/,
  195: /(?<=，)(?:主要|比较|最)?(?:看重?|考核?)(?=.{2})/,
  196: /^(?:[向给跟][^，：]{1,6}?)?汇报(?:一下)?[：，]?(?=.{4})/,
  201: /^我?(?:准备|打算|想)(?:在[^，卖]{2,8})?(?:要?(?:卖|开一?[家个]?|做))(?=.{2})/,
  205: /^我?(?:[明后今]天|下周[一二三四五六日]?)?(?:要|想)?去?(?:面试|应聘)/,
  209: /^(?:记录?|讲述|回忆)一?[下次]?(?=.{4})/,
  210: /^(?:(?:小区|社区)?(?:团购|拼团|接龙|预售)，|(?:卖|推广|宣传)(?=[^，。的]{2,12}(?:$|，)))/,
  224: /^(?:请|帮我|麻烦)?(?:写|拟|起草|发)一?[份个则张封篇](?=.{0,6}(?:通知|公告))/,
  228: /^(?:[刚新]|最近)?买了[一1]?[个台把件双]?/,
  219: /^我?(?:最近)?想(?:要?学会?|自学)(?=.{2})/,
};

/** These think a business over. */
const weighing = [154, 155, 190, 191, 201, 208];

/** Whoever reads these has to learn all that the user knows. */
const factual = [140, 141, 143, 146, 158, 159, 160, 161, 164, 187, 196, 200, 210, 222, 224, 228];

const unsolved =
  "这件事还想不出实在的主意。可以问怎样吸引客人、留住老客、清掉库存、过淡季、办开业和节日活动、让大家愿意参加，或给店起名。";

/** What is known of a trade helps who looks for ideas, and not who has to solve something. */
const isOpenTo = /吸引|招生|招新|活动|特色|创意|点子|做点?什么|还能|除了|主意|玩法|新花样/;

const known = new Map<string, Form>();

function formOf(id: number, brief: Brief, matter?: Tables): Form {
  const own = matter?.paragraph ? essays[id] : toldIn(id, brief);
  const written = own ?? forms[id] ?? refuse(404, "此功能暂未开放");
  const form = known.get(written) ?? readForm(written);
  known.set(written, form);
  return form;
}

interface Order {
  /** The writing tool, by either of its ids. */
  profileId: number;
  topic: string;
  seed: number;
  room: number;
}

/** Where a speech is given is not what it is about. */
function heardAt(brief: Brief): Brief {
  const [subject, ...points] = brief.points;
  const isPlace = /(?:典礼|会|仪式|宴|聚餐|开学|第一课)上?(?:代表.{1,8})?$/.test(brief.subject);
  const account = brief.account.filter((phrase) => phrase !== brief.subject);
  return subject && isPlace ? { ...brief, subject, thing: unnamed, points, account } : brief;
}

/** Whoever is judged is praised first; what isn't praise at the end is what they lack. */
function weaknessIn(brief: Brief): Brief {
  const last = brief.points.at(-1);
  const isSaid = brief.points.some((point) => isUnwelcome(point));
  if (!last || isSaid || isPraise(last) || brief.points.length < 2) return brief;
  return { ...brief, text: brief.text.replace(`，${last}`, `，就是${last}`) };
}

/** "带学生春游，少清点了一个孩子": nobody has to be sorry for the trip, or for being a driver. */
function offenceIn(brief: Brief): Brief {
  const [subject = "", ...points] = brief.points;
  if (subject && isWho(brief.subject)) return { ...brief, subject, thing: unnamed, points };
  const isInnocent =
    !isUnwelcome(brief.subject) && !brief.subject.includes("时") && isUnwelcome(subject);
  return isInnocent && /^(?:带|去|开|给|陪|送|参加|负责)/.test(brief.subject)
    ? { ...brief, subject: `${brief.subject}时${subject}`, thing: unnamed, points }
    : brief;
}

const readings: Record<number, ((brief: Brief) => Brief) | undefined> = {
  158: heardAt,
  160: offenceIn,
  200: weaknessIn,
};

/** A speech begins and ends as it was thought out; what stands between can be told in any order. */
function inSomeOrder([first = "", ...others]: string[], seed: number): string[] {
  const last = others.pop() ?? "";
  return [first, ...createDice(seed).shuffled(others), last];
}

/** Who tells of their own father remembers other things than we could think of. */
const isOwnFamily = ({ subject, account }: Brief) =>
  account.length > 1 && /[爸妈爷奶]|[父母]亲|外[公婆]|姥/.test(subject);

/** What there is to say of the topic of a speech or an article. Who tells of themselves tells enough. */
function thoughtsOn(id: number, brief: Brief): string[] | undefined {
  const isTopic =
    (id === 158 && !/[我你他她]/.test(brief.subject) && !isOwnFamily(brief)) ||
    (id === 209 && !/了|我(?!的)/.test(brief.text) && brief.points.length < 2);
  // "今天读的是《平凡的日子》" names a book, and no topic.
  // What is said of machines is nothing for riders or pupils.
  const isElsewhere =
    /安全|消防/.test(brief.subject) && /骑手|外卖|同学|学生|孩子|小区|邻居|[栋楼]/.test(brief.text);
  const isBook = brief.text.includes(`《${brief.subject}》`);
  return isTopic && !isBook && !isElsewhere
    ? speeches.find(({ signs }) => signs.test(brief.subject))?.paragraphs
    : undefined;
}

/** What the user wants, read as their tool needs it. */
function readFor(id: number, topic: string): Brief {
  const read = readBrief(topic);
  const field = fields[id] ?? read.field;
  return {
    ...(readings[id]?.(read) ?? read),
    // A shop that is visited serves what others sell.
    field: id === 222 && /food|drink/.test(field) ? "dining" : field,
  };
}

/** What is known of the business that somebody thinks over. */
function tradeFor(id: number, topic: string) {
  if (!weighing.includes(id)) return undefined;
  // "开洗衣店，旁边有学校" is about no school.
  const [begun = ""] = topic.split("，");
  const about = id !== 154 && /[开做卖办]/.test(begun) ? begun : topic;
  const trade = tradeOf(about, id === 154);
  const [, whom = ""] = /吸引(?:更多)?(?:新手)?(\p{Script=Han}{2})/u.exec(topic) ?? [];
  const isMeant = isOpenTo.test(topic) && trade.idea?.some((idea) => idea.includes(whom));
  if (id === 154 && trade.idea && !isMeant && !hasAim(topic)) refuse(400, unsolved);
  if (id !== 201 && !(id === 154 ? trade.idea : trade.strength)) refuseAs(id);
  return trade;
}

export function writeKind({ profileId, topic: written, seed, room }: Order): string {
  const id = gridIdOf(profileId);
  const topic = requestOf(written).replace(leads[id] ?? "", "");
  refuseUnfit(id, topic);
  const brief = readFor(id, topic);
  const thoughts = thoughtsOn(id, brief);
  if (!thoughts) refuseUntold(id, brief);
  refuseUntaught(id, brief);
  const answer = answers[id]?.(brief, createDice(seed));
  if (answer) return factual.includes(id) ? withFacts(answer, brief) : answer;
  if (answers[id] && !forms[id]) refuseAs(id);
  const trade = tradeFor(id, topic);
  const known = thoughts ? { paragraph: inSomeOrder(thoughts, seed) } : trade;
  try {
    const text = writeText(formOf(id, brief, known), brief, { seed, room, known });
    return longEnough(factual.includes(id) ? withFacts(text, brief) : text, brief, id);
  } catch (error) {
    if (error instanceof NothingToSay) refuseAs(id);
    throw error;
  }
}
