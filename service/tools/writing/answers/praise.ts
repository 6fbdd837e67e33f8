import { cut } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { remarksOn } from "../../../texts/remarks";

const elders =
  /[爸妈]|父|母|爷|奶|外[公婆]|姥|叔|阿姨|伯|舅|姑(?!娘)|姨|老师|师傅|医生|领导|老板|主任/;

const kin =
  /^(?:老[公婆]|媳妇|妻子|丈夫|爱人|[爸妈]|父|母|爷|奶|外[公婆]|姥|女儿|儿子|闺女|宝贝|孩子$|哥|姐|弟|妹)/;

/** "退休教师" is who somebody is, all else is what they do. */
const isTitle = (point: string) =>
  point.length <= 8 &&
  !/[接帮教送等让骂]人$|^(?:现在|后来)?是/.test(point) &&
  !/^[给帮陪爱对带教送从不没很会总还也又常每]/.test(point) &&
  cut(point).at(-1)?.meaning?.kind === "person";

const turned = ["但是", "可是", "不过", "，但"];

/** What somebody is praised for. "胆子小，但是…" only leads up to it. */
function praisedIn(brief: Brief): string[] {
  const { points, text } = brief;
  const turn = points.findIndex((point) =>
    turned.some((word) => point.startsWith(word) || text.includes(word + point)),
  );
  return turn >= 0 ? points.slice(turn) : points;
}

/** Praises somebody for what the user has told of them: to their face, in a message, and before others. */
export function writePraise(brief: Brief, dice: Dice): string | undefined {
  const good = praisedIn(brief);
  if (good.length === 0) return undefined;
  const who = brief.subject.replace(/^我(?![爸妈爷奶外姥舅叔姑姨哥姐弟妹老].*的)们?家?的?/, "");
  const called = who
    .replace(/^.*的(?=.{2,8}$)/, "")
    .replace(/^(?:同事|学生|朋友|闺蜜|同学|邻居|室友|舍友)(?=..)/, "");
  const you = elders.test(who) ? "您" : "你";
  const facts = good
    // "在你难过时" means whoever tells it.
    .map((point) => point.replace(/^.*?(?:可是|但是?|不过)/, "").replace(/你/g, "我"))
    .map((point) => (isTitle(point) ? `是${point}` : point));
  const [face = "", message = ""] = dice
    .shuffled([...new Set(good.flatMap((point) => remarksOn("praise", point)))])
    .map((praise) => praise.replaceAll("你", you));
  const toYou = (phrase = "") => phrase.replace(/[他她]/g, you);
  const told = facts
    .map(toYou)
    .join("，")
    .replace(new RegExp(`^${you}`), "");
  const [fullest] = [...facts].sort((one, other) => other.length - one.length);
  // Nobody shares their family with all.
  const isKin = kin.test(called);
  const thanks = isKin
    ? `有这样的${called}，是我的福气。`
    : dice.pick([`有这样一位${called}，是大家的福气。`, `认识${called}的人，都记得这份好。`]);
  // "每次我生病都…" has its place for who does it.
  const spoken = told
    .replace(/^(我[^，]{1,8}?(?:时|的时候|那[天年次]|期间))，?/, `$1，${you}`)
    .replace(new RegExp(`${you}(?=[^，]*${you})`), "")
    .replace(/^(每[^，]*?)都/, `$1，${you}都`);
  const named = spoken.includes(you) ? spoken : `${you}${spoken}`;
  return [
    `【当面说】\n${called}，${named}。${face}`,
    `【发消息】\n忽然想跟${you}说一句：${toYou(fullest).replace(/^[还也又]/, you)}。${message}谢谢${you}。🌷`,
    `【在大家面前】\n我想说说${isKin ? "我" : ""}${called}。${facts.join("，")}。${thanks}`,
  ].join("\n\n");
}
