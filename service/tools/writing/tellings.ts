import { cut, nounIn } from "../../../studio/studio";
import { advises, type Brief, isOffer, isStory, isTold, teaches } from "../../texts/brief";
import { heroOf } from "../../texts/hero";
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
import { office } from "./forms/office";

/** Who wants others to do something gives them facts, and no thoughts on them. */
const calls =
  /动员|入职|新员工.{0,4}欢迎|反诈|诈骗|家长会|竞选|竞聘|就职|上任|[早晨例]会|说明会|推介|招商|招生|安全|业委|物业|小区|开工|通报|部署|希望(?:同学|大家|家长|同事|各位)/;
const talks = {
  158: (office[158] ?? "")
    .replace("{thought*1-5}", "{stance}")
    .replace(/有几句话在心里放了很久.*(?=\n)/, "今天只说几件实在的事。"),
};

/** What is told to customers: what has arrived, what it costs, and when a shop is open. */
const informs =
  /(?:明天|后天|今晚|下周).*(?:记得|多穿|带上|自带|不要|请大家|等你们|等大家)|打烊|盘点，|[店馆铺摊园站].{0,6}搬(?!家公司)|来取|明天再?来(?=$|[，。])|不休息|照常|提前约|满.{1,4}送|买[一二两三]送|只有今天|停电(?!.*完了)|停水|改到|从\d+(?:元|块)?涨到|急转|二手|自提|原价|下单|发货|包邮|免费送|起送|接单|到货|新到|一箱\d|[一每]斤\d|现货|停业|歇业|营业|开业(?!.{0,3}周?年)|[打\d一-九]折|优惠|半价|特价|预[定订]|急?招|(?<![收赚花挣省亏]了?\d*)\d+(?:元|块)(?!多|钱买)/;

/** Somebody is gone to see, or has kept at something for so long that one should. */
const followed =
  /^我(?:们家)?(?:[爸妈]|爷爷|奶奶|外[公婆]|姥[姥爷]|邻居)(?!.*(?:第一次|全过程)).*(?:每天|迷上|爱上|退休)|跟拍|采访|[拜探走]访|蹲守|记录一[位个群]|最后一[家位个](?!乘客|客人|顾客)|老手艺|快要?(?:消失|失传)/;

/** What takes weeks or years has a first day and a last. */
const longWay =
  /[\d一两二三四五六七八九十半]+个?(?:天|年|月|星期|周)(?!级|前)|坚持|挑战|从零|每天|戒|攒|存/;

/** "当了二十年村医的舅舅" is about him. */
function isPortrait(text: string): boolean {
  const [first = ""] = text.split(/[，。]/);
  if (/.{2,}的一天$/.test(first)) return true;
  const pieces = cut(first);
  const who = pieces.findIndex(({ meaning }) => meaning?.kind === "person");
  return (
    /的[^的]{1,6}$/.test(first) &&
    !/(?:乘客|客人|顾客|孩子|学生)$/.test(first) &&
    who === pieces.length - 1
  );
}

/** Who asks something goes and asks others. */
const asks = /为什么|怎么|怎样|如何|什么|哪|吗|越来越|流行|现象|到底|凭什么|值不值|该不该/;

const ownJob =
  /^我.{0,6}(?:在.{2,10}(?:工作|上班|做饭|值班|打工)|当了?|干了?|送了?).*(?:年|每天|天天)/;

/** Whose hands are worth following for a day. */
const works = /[摊店铺厂]|工|匠|师傅|司机|医生|护士|老师|外卖|快递|卖|修|守|送|种/;

/** Only what somebody has worked for has a first day and a result. */
const effort =
  /坚持|挑战|从零|戒|攒|存下|学会|学了|学习|自学|练|减[肥脂重]|瘦了|考[上证研]|创业|开了|改[成造]|种|养[鸡鸭猪鱼蜂]|亏|还清/;

const journey =
  /从.{2,10}(?:到|去|回).{2,8}|自驾|骑行|徒步|绕.{1,8}一圈|环(?:岛|湖|游|中国)|骑[^，]*(?:公里|回老家)|川藏|青藏|进藏|[天日][一二三四五六七八九十\d]+夜/;

/** Who neither offers nor teaches, and begins with more than the name of a thing, tells what happened. */
function isNarrated({ text }: Brief): boolean {
  const [first = "", ...others] = text.split(/[，。；！？\n]+/);
  const isDeed = heroOf(first) !== undefined && cut(first).some(({ tag }) => tag.startsWith("v"));
  const isOther = teaches(first) || advises(text) || isOffer(text);
  return (
    !isOther && others.length > 0 && (nounIn(first) !== first || /[了过]/.test(first) || isDeed)
  );
}

type Fits = (brief: Brief, id: number) => boolean;

/** The forms for those who tell something, and not only name a topic. The first that fits is taken. */
const tellings: [fits: Fits, forms: Record<number, string>][] = [
  [({ text }, id) => id === 158 && calls.test(text), talks],
  [({ text }) => followed.test(text) || isPortrait(text), visits],
  [({ text }) => ownJob.test(text), jobs],
  [({ text }) => journey.test(text), journeys],
  [({ text }) => informs.test(text) && !/老[公婆]|[爸妈]|第一[晚次]/.test(text), notices],
  [({ text }) => isOffer(text), offers],
  [(brief) => isStory(brief) && !longWay.test(brief.text), moments],
  // A note lists what there is to know, unless it tells of people.
  [
    (brief, id) =>
      id === 140
        ? isNarrated(brief)
        : (isStory(brief) || /改[成造]/.test(brief.text)) && effort.test(brief.text),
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
