import { readWish, type Telling, type Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";

/** What a shop tells of itself, where nobody does anything: "人均80元", "在人民路88号", "全场八折". */
export const posted =
  /人均\d|\d(?:元|块(?!\p{Script=Han})|折)|[一二三四五六七八九]折|半价|免费|[买做办满充][^了着]{0,6}送(?!给)|立减|\d{7}|微信|[路街道巷弄]\d+号|地址|\d:\d\d ?[-—~至到]|营业|欢迎|报名|招[生新]|开业|上市|上新|限[时量]|预约|下单|第[一二三四五六七八九十\d]+家|号[口线楼]|今晚|开抢|抢购|好去处|必[吃去买入]|攻略|福利|值得|(?:只要|仅需|低至)\d/u;

/** Said to whoever sees the film, and not to be seen there. */
const addressed =
  /^(?:[今这][天次周]?)?(?:带[大你]家?|大家好|嗨|(?:[姐家宝]?[妹人宝]|朋友)们(?=$|[快来看听注好赶走])|老铁|快来|赶紧)[^，。！？；“”\n]*$/;

/** What goods are and cost is to be read: "价格：89元". */
export const facts =
  /(?<=^|[，。！？；”\n])[^，。！？；：\n“”]{0,8}(?:((?:[原现]价|价格|地址|(?<!打)电话|微信|营业时间|店名)：[^，“”。；\n]+)|(?:字幕|卖点|亮点|材质|功能|优惠|活动|规格|人群|口味)：([^“”。；\n]+))/g;

/** A clause with the names in it: "瑜伽馆“静舍”招新". What somebody says, or what stands on a sign, is none. */
const outside =
  /(?:[^“”，。！？；\n]|(?<![：说问喊道叫写着字牌幅幕题语名])“[^”，。！？…]{1,12}”(?![^。！？\n“]{0,11}[说问喊道叫]))+|“[^”]*”/g;

/** Puts over the picture what a shop tells of itself; what it names beside that is still to be seen. */
export const withPosts = (script: string) => {
  const isOffer = posted.test(script.replace(/“[^”]*”|第.家/g, ""));
  return script.replace(outside, (told, at: number) => {
    const isQuoted = told.startsWith("“") || script[at + told.length] === "“";
    if (isQuoted || /^(?:[镜画字旁]|以图)/.test(told)) return told;
    const telling = readWish(told);
    if (isAddressed(told, telling)) return "";
    const [, name = ""] = /“(.*?)”/.exec(told) ?? [];
    if (!isPost(told, telling, isOffer, at === 0)) return name ? `${told}\n字幕“${name}”\n` : told;
    // Of "阿婆年糕" one sees the cakes, and of "双人下午茶98元" the tea.
    const seen = address.test(told) ? "" : goodsIn(told) || goodsIn(name);
    return `${seen}\n字幕“${told.replace(/[“”]/g, "").trim()}”\n`;
  });
};

/** "朋友们快来" is said to whoever sees the film, and "朋友们弹吉他" tells what they do. */
const isAddressed = (told: string, { deeds, words }: Telling) =>
  addressed.test(told.trim()) &&
  !deeds.some(({ who, act }) => who?.kind === "person" && (act.draws.pose || act.draws.thing)) &&
  !(/^.{0,2}们/.test(told) && words.some(({ part }) => part === "where"));

/** In an advertisement that is also what names nothing, "纯手工现做", and who sells: "张姐卤味，猪蹄38元一斤". */
function isPost(told: string, { deeds, words }: Telling, isOffer: boolean, isFirst: boolean) {
  if (deeds.some(({ who, act }) => who?.kind === "person" && act.kind)) return false;
  if (posted.test(told)) return true;
  const isName = isFirst && told.length < 13 && !deeds.some(({ who }) => isAlive(who));
  const isEmpty = !/地|[了着]$/.test(told) && words.every(isUnseen) && told.trim().length > 2;
  return isOffer && (isName || isEmpty);
}

const isUnseen = ({ draws, kind }: Word) =>
  kind === "feeling" || Object.keys(draws).every((part) => part === "isPlain" || part === "tint");

const address = /号|第.家|\d{7}|地址|微信|电话/;

const goodsIn = (text: string) =>
  readWish(text)
    .words.filter(({ kind = "", draws }) => /food|thing|place/.test(kind) && !draws.isPlain)
    .map((word) => word.text)
    .join("");
