import { cut } from "../../../studio/studio";
import { type Brief, isOffer, isStory, isTale, isTold } from "../../texts/brief";
import {
  accounts,
  jobs,
  journeys,
  moments,
  notices,
  offers,
  stories,
  visits,
} from "./forms/accounts";

/** What is told to customers: what has arrived, what it costs, and when a shop is open. */
const informs =
  /来取|明天再?来(?=$|[，。])|不休息|照常|提前约|满.{1,4}送|停电|停水|改到|从\d+(?:元|块)?涨到|急转|二手|自提|原价|下单|发货|包邮|免费送|起送|接单|到货|新到|一箱\d|[一每]斤\d|现货|停业|歇业|营业|开业(?!.{0,3}周?年)|[打\d一-九]折|优惠|半价|特价|预[定订]|急?招|(?<![收赚花挣省亏]了?\d*)\d+(?:元|块)(?!多|钱买)/;

/** Somebody is gone to see, or has kept at something for so long that one should. */
const followed =
  /^我(?:们家)?(?:[爸妈]|爷爷|奶奶|外[公婆]|姥[姥爷]|邻居)(?!.*(?:第一次|全过程)).*(?:每天|迷上|爱上|退休)|跟拍|采访|[拜探走]访|蹲守|记录一[位个群]|最后一[家位个]|老手艺|快要?(?:消失|失传)/;

/** What takes weeks or years has a first day and a last. */
const longWay =
  /[\d一两二三四五六七八九十半]+个?(?:天|年|月|星期|周)(?!级|前)|坚持|挑战|从零|每天|戒|攒|存/;

/** "当了二十年村医的舅舅" is about him. */
function isPortrait(text: string): boolean {
  const [first = ""] = text.split(/[，。]/);
  if (/.{2,}的一天$/.test(first)) return true;
  const pieces = cut(first);
  const who = pieces.findIndex(({ meaning }) => meaning?.kind === "person");
  return /的[^的]{1,6}$/.test(first) && who === pieces.length - 1;
}

/** Who asks something goes and asks others. */
const asks = /为什么|怎么|怎样|如何|什么|哪|吗|越来越|流行|现象|到底|凭什么|值不值|该不该/;

const ownJob =
  /^我.{0,6}(?:在.{2,10}(?:工作|上班|做饭|值班|打工)|当了?|干了?|送了?).*(?:年|每天|天天)/;

/** Whose hands are worth following for a day. */
const works = /[摊店铺厂]|工|匠|师傅|司机|医生|护士|老师|外卖|快递|卖|修|守|送|种/;

/** Only what somebody has worked for has a first day and a result. */
const effort =
  /坚持|挑战|从零|戒|攒|存下|学会|学了|学习|自学|练|减[肥脂重]|瘦了|考[上证研]|创业|开了|种|养[鸡鸭猪鱼蜂]|亏|还清/;

const journey =
  /从.{2,10}(?:到|去|回).{2,8}|自驾|骑行|徒步|绕.{1,8}一圈|环(?:岛|湖|游|中国)|川藏|青藏|进藏|[天日][一二三四五六七八九十\d]+夜/;

type Fits = (brief: Brief, id: number) => boolean;

/** The forms for those who tell something, and not only name a topic. The first that fits is taken. */
const tellings: [fits: Fits, forms: Record<number, string>][] = [
  [({ text }) => followed.test(text) || isPortrait(text), visits],
  [({ text }) => ownJob.test(text), jobs],
  [({ text }) => journey.test(text), journeys],
  [({ text }) => informs.test(text), notices],
  [({ text }) => isOffer(text), offers],
  [(brief) => isStory(brief) && !longWay.test(brief.text), moments],
  // A note lists what there is to know, unless it tells of people.
  [
    (brief, id) => isStory(brief) && (id === 140 ? isTale(brief) : effort.test(brief.text)),
    stories,
  ],
  [(brief) => isStory(brief) && works.test(brief.text), visits],
  [isStory, moments],
  [isTold, accounts],
  [({ text }) => !asks.test(text), moments],
];

/** The form for what somebody tells; nothing where their tool has none for it. */
export const toldIn = (id: number, brief: Brief): string | undefined =>
  tellings.find(([fits, forms]) => forms[id] !== undefined && fits(brief, id))?.[1][id];
