import { gridIdOf } from "@/writing/catalog/writingCatalog";
import { cut } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { introduces } from "../../texts/account";
import { type Brief, isOffer, isStory, isTold, readBrief, unnamed } from "../../texts/brief";
import { NothingToSay } from "../../texts/compose";
import { createDice, type Dice } from "../../texts/dice";
import { type FieldName, unansweredIn } from "../../texts/fields";
import { type Form, readForm } from "../../texts/form";
import { tradeOf } from "../../texts/trades";
import { lengthOf, writeText } from "../../texts/writeText";
import { writeAcrostic } from "./answers/acrostics";
import { toClassical } from "./answers/classical";
import { matchCouplet } from "./answers/couplets";
import { cookDish } from "./answers/dishes";
import { writeFormula } from "./answers/formulas";
import { writeSong } from "./answers/lyrics";
import { reckonMarket } from "./answers/markets";
import { writeScoreCard } from "./answers/measures";
import { writeNovel } from "./answers/novels";
import { gatherPoem } from "./answers/oldPoems";
import { writePraise } from "./answers/praise";
import { writeQuery } from "./answers/queries";
import { writeReview } from "./answers/reviews";
import { polish, rewrite } from "./answers/rework";
import { makeSentences } from "./answers/sentences";
import { writeShots } from "./answers/shots";
import { summarize, takeNotes } from "./answers/summaries";
import { clipTitles, filmTitles, postTitles } from "./answers/titles";
import { translate } from "./answers/translations";
import { accounts, notices, offers, stories } from "./forms/accounts";
import { feelings } from "./forms/feelings";
import { letters } from "./forms/letters";
import { life } from "./forms/life";
import { literature } from "./forms/literature";
import { office } from "./forms/office";
import { posts } from "./forms/posts";
import { speeches } from "./forms/speeches";
import { thinking } from "./forms/thinking";

const forms: Record<number, string | undefined> = {
  ...posts,
  ...office,
  ...thinking,
  ...life,
  ...feelings,
  ...literature,
  ...letters,
};

/** What is worked out from the user's words. Where that isn't possible, a form writes it if there is one. */
const answers: Record<number, ((brief: Brief, dice: Dice) => string | undefined) | undefined> = {
  142: writePraise,
  143: writeReview,
  145: writeShots,
  147: rewrite,
  152: clipTitles,
  157: filmTitles,
  163: summarize,
  168: takeNotes,
  172: toClassical,
  176: cookDish,
  184: writeFormula,
  186: writeQuery,
  204: polish,
  195: writeScoreCard,
  198: reckonMarket,
  207: makeSentences,
  216: translate,
  217: matchCouplet,
  230: (brief, dice) => longEnough(writeNovel(brief, dice), brief),
  232: writeAcrostic,
  239: postTitles,
  241: gatherPoem,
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

/** These think a business over. */
const weighing = [154, 155, 190, 191, 201, 208];

/** What is told to customers: what has arrived, what it costs, and when a shop is open. */
const informs =
  /急转|二手|自提|原价|下单|发货|包邮|免费送|起送|接单|到货|新到|一箱\d|[一每]斤\d|现货|停业|歇业|营业|开业|[打\d一-九]折|优惠|半价|特价|预[定订]|急?招|(?<![收赚花挣省亏]了?\d*)\d+(?:元|块)(?!多|钱买)/;

const known = new Map<string, Form>();

function formOf(id: number, brief: Brief): Form {
  const account =
    (informs.test(brief.text) && notices[id]) ||
    (isOffer(brief.text) && offers[id]) ||
    (isStory(brief) && stories[id]) ||
    (isTold(brief) && accounts[id]);
  const written = (account || forms[id]) ?? refuse(404, "此功能暂未开放");
  const form = known.get(written) ?? readForm(written);
  known.set(written, form);
  return form;
}

/** What can't be written well is refused before anybody has paid for it, and told what can be. */
const unwritable = "这段内容暂时写不好，请换一种说法或补充一些细节再试。";
const fluent = "这段文字已经很通顺，暂时没有更好的写法，请换一段再试。";
const skills: Record<number, string | undefined> = {
  147: fluent,
  142: "请说说这个人做过什么、好在哪里，才能夸得具体，如“我的同事小王，做事细心，总是帮大家带早餐”。",
  169: "这个问题还答不上来。可以问衣服上的油渍和茶渍、水垢、漏水、下水道、发霉、异味、蟑螂、糊锅、小白鞋这些。",
  172: "这段话里还有不少词译不成文言。请写天气、出行、吃喝、心情这样的日常短句，如“今天天气很好，我和朋友去山上看花”。",
  173: "请写出您的职业、爱好或心情，才能写得像您，如“爱旅行的老师，幽默一点”。",
  177: "这个问题还答不上来。可以问天空、彩虹、月亮、打雷、下雨、星星、恐龙、影子这些。",
  184: "这个公式暂时写不好。可以写求和、平均、计数、查找、排名、去重、判断和合并，请说清哪一列、算什么。",
  186: "这个查询暂时写不好。请说清查哪张表、要哪一列，或按什么分组、算什么。",
  195: "请写出这个岗位看重什么，如“奶茶店店长，重点是营业额和损耗”。",
  198: "还估不了这个市场。请写出城市或当地人口，再说清卖给谁，如“成都的宠物洗护市场”“县城60万人，早餐店”。",
  204: fluent,
  207: "这个词的例句暂时写不好，请换一个常用的英语单词，如 believe。",
  216: "这句话暂时写不好译文。可以翻译问候、问路，和开店常说的短句，如“满200减30”“这条裙子有红色吗”“今天下单明天到”。",
  217: "这一句暂时写不好下联。请写七个字的上联，说看得见的景物，如「月照小楼人未睡」。",
  241: "这个题目的古诗暂时写不好。请写出两三样看得见的东西，如山、月、花、酒，再说说心情。",
  220: "这个成语暂时写不好注解，请换一个常用的成语，如画龙点睛。",
};

/** These tell others how something is done. */
const teaching = [140, 145, 210, 228];
/** Says nothing that could be told. */
const open = (point: string) => unsaid.test(point) || isName(point);
/** Things are no way to do it: "鸡胸肉". */
const isName = (point: string) =>
  cut(point).every(({ tag, meaning }) => /food|thing/.test(meaning?.kind ?? "") || tag === "n");
const unsaid =
  /怎么|怎样|如何|^[^，]{0,2}$|^(?:不踩雷|不踩坑|省[钱心力]|不贵|不费.{1,2}|简单.{0,3}|快.{0,2})$/;

/** Papers that have parts of their own, which none of our letters has. */
const otherPapers =
  /^(?!.*(?:申请|通知|感谢|合同|协议|投诉|声明))(?:[^，,。]{0,4}[写开拟来]一?[份张封个]?)?[^，,。]{0,4}?(证明|委托书|授权书|[借欠收]条|借据|收据|保证书|承诺书|遗嘱|起诉状|答辩状|律师函|辞职(?:信|报告|书)|推荐信|介绍信|倡议书|慰问信|贺信|简历)(?=$|[，,。：:、\s])/;
/** These tell what the user thinks and does. */
const telling = [140, 141, 145, 146, 158, 209, 210, 228];
/** Only they know why they do something: "为什么我坚持手工做月饼". */
const ownReason = /^[^，,。]*(?:我们?[^，,。]{0,4}为什么|为什么我)[^，,。]*[？?。]?$/;

/** A text that could only look like what is wanted is refused, and the user told what is missing. */
function refuseUnfit(id: number, topic: string) {
  const [, paper] = (id === 224 && otherPapers.exec(topic)) || [];
  if (paper)
    refuse(
      400,
      `「${paper}」还写不了。可以写通知、申请、声明、合同、请假条、邀请函，和感谢、道歉、投诉的信。`,
    );
  const reasons = topic
    .split(/[，,。？?；;\n]/)
    .filter((phrase) => !/^\s*(?:写|字数|\d+\s*(?:字|秒|分钟)|$)/.test(phrase));
  if (telling.includes(id) && reasons.length < 2 && ownReason.test(reasons[0] ?? ""))
    refuse(400, "为什么这样做，只有您知道。请再写一两句原因，才能写得具体。");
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
  const isPlace = /(?:典礼|会|仪式|宴)上?$/.test(brief.subject);
  return subject && isPlace ? { ...brief, subject, thing: unnamed, points } : brief;
}

/** Somebody is to speak, and has told neither what of nor what has happened. */
const saysNothing = (brief: Brief) =>
  brief.account
    .flatMap((phrase) => phrase.split("，"))
    .filter(
      (phrase) =>
        !introduces(phrase) && !/^(?:来自|我?想?[对跟给].{1,10}说|.{0,4}年级$|作为)/.test(phrase),
    ).length === 0;

/** A speech begins and ends as it was thought out; what stands between can be told in any order. */
function inSomeOrder([first = "", ...others]: string[], seed: number): string[] {
  const last = others.pop() ?? "";
  return [first, ...createDice(seed).shuffled(others), last];
}

/** Who has told little for so long a text is asked for more, before it has a price. */
function longEnough(written: string, { length = 0 }: Brief): string {
  const count = lengthOf(written);
  if (count < length * 0.65)
    refuse(
      400,
      `这些内容够写${count}字左右。再说说当时的细节、谁说了什么、后来怎样，才能写到${length}字`,
    );
  return written;
}

/** A lesson that nobody here could give has to come from the user. */
function refuseUntaught({ text, field, points }: Brief) {
  const question = unansweredIn(text, field);
  if (question && points.every(open))
    refuse(400, `「${question}」还答不上来，请把您的做法写进来，我来写成文案。`);
  if (field === "life" && points.length < 2)
    refuse(400, "请再写两三个要点，例如特点、做法或价格，才能写得具体。");
}

export function writeKind({ profileId, topic, seed, room }: Order): string {
  const id = gridIdOf(profileId);
  refuseUnfit(id, topic);
  const read = readBrief(topic);
  const field = fields[id] ?? read.field;
  // A shop that is visited serves what others sell.
  const brief = {
    ...(id === 158 ? heardAt(read) : read),
    field: id === 222 && /food|drink/.test(field) ? "dining" : field,
  };
  const speech = id === 158 ? speeches.find(([sign]) => sign.test(brief.subject)) : undefined;
  if (id === 158 && !speech && saysNothing(brief))
    refuse(400, "请再写两三句想讲的内容，例如一件真实的事、想感谢谁、希望大家怎么做。");
  if (teaching.includes(id) && !isStory(brief) && !isOffer(topic)) refuseUntaught(brief);
  const answer = answers[id]?.(brief, createDice(seed));
  if (answer) return answer;
  if (answers[id] && !forms[id]) refuse(400, skills[id] ?? unwritable);
  const known = speech
    ? { paragraph: inSomeOrder(speech[1].trim().split("\n"), seed) }
    : weighing.includes(id)
      ? tradeOf(topic)
      : undefined;
  try {
    return longEnough(writeText(formOf(id, brief), brief, { seed, room, known }), brief);
  } catch (error) {
    if (error instanceof NothingToSay) refuse(400, skills[id] ?? unwritable);
    throw error;
  }
}
