import { readWish, type Word } from "../../words/readWish";

/** What a shop tells of itself, where nobody does anything: "人均80元", "在人民路88号", "全场八折". */
export const posted =
  /人均\d|\d(?:元|块(?!\p{Script=Han})|折)|[一二三四五六七八九]折|半价|免费|[买做办满充][^了着]{0,6}送(?!给)|立减|\d{7}|微信|[路街道巷弄]\d+号|地址|\d:\d\d ?[-—~至到]|营业|欢迎|报名|招[生新]|开业|上市|上新|限[时量]|预约|下单|第[一二三四五六七八九十\d]+家|号[口线楼]|今晚|开抢|抢购|好去处|必[吃去买入]|攻略|福利|值得|(?:只要|仅需|低至)\d/u;

/** Said to whoever sees the film, and not to be seen there. */
const addressed =
  /^(?:[今这][天次周]?)?(?:带[大你]家?|大家好|嗨|(?:[姐家宝]?[妹人宝]|朋友)们(?![举围坐站笑一])|老铁|快来|赶紧)[^，。！？；“”\n]*$/;

/** What goods are and cost is to be read: "价格：89元". */
export const facts =
  /(?<=^|[，。！？；”\n])[^，。！？；：\n“”]{0,8}(?:((?:[原现]价|价格|地址|(?<!打)电话|微信|营业时间|店名)：[^，“”。；\n]+)|(?:字幕|卖点|亮点|材质|功能|优惠|活动|规格|人群|口味)：([^“”。；\n]+))/g;

/** A clause with the names in it: "瑜伽馆“静舍”招新". What somebody says, or what stands on a sign, is none. */
const outside =
  /(?:[^“”，。！？；\n]|(?<![：说问喊道叫写着字牌幅幕题语名])“[^”，。！？…]{1,12}”(?![^。！？\n“]{0,11}[说问喊道叫]))+|“[^”]*”/g;

/**
 * Puts over the picture what a shop tells of itself; what it names beside that is still to be seen. In an
 * advertisement that is all that names nothing: "纯手工现做".
 */
export const withPosts = (script: string) => {
  const isOffer = posted.test(script.replace(/“[^”]*”|第.家/g, ""));
  return script.replace(outside, (told, at: number) => {
    const [, name] = /“(.*?)”/.exec(told) ?? [];
    const isQuoted = told.startsWith("“") || script[at + told.length] === "“";
    if (isQuoted || /^(?:[镜画字旁]|以图)/.test(told)) return told;
    const telling = readWish(told);
    // "朋友们弹吉他" tells what they do, and "朋友们快来" is said to whoever sees the film.
    const isPlayed =
      telling.deeds.some(
        ({ who, act }) => who?.kind === "person" && (act.draws.pose || act.draws.thing),
      ) ||
      (/^.{0,2}们/.test(told) && telling.words.some(({ part }) => part === "where"));
    if (addressed.test(told.trim()) && !isPlayed) return "";
    const isDone = telling.deeds.some(({ who, act }) => who?.kind === "person" && act.kind);
    const isEmpty = isOffer && !/地|[了着]$/.test(told) && telling.words.every(isUnseen);
    // "张姐卤味，猪蹄38元一斤" begins with who sells.
    const isSeen = telling.deeds.some(({ who }) => /person|animal/.test(who?.kind ?? ""));
    const isName = isOffer && at === 0 && told.length < 13 && !isSeen;
    const isPosted =
      !isDone && (isName || posted.test(told) || (isEmpty && told.trim().length > 2));
    if (!isPosted && !name) return told;
    const words = isPosted ? told.replace(/[“”]/g, "").trim() : name;
    // Of "阿婆年糕" one sees the cakes, and of "双人下午茶98元" the tea.
    const isAddress = /号|第.家|\d{7}|地址|微信|电话/.test(told);
    const seen = !isPosted ? told : isAddress ? "" : goodsIn(told) || goodsIn(name ?? "");
    return `${seen}\n字幕“${words}”\n`;
  });
};

const isUnseen = ({ draws, kind }: Word) =>
  kind === "feeling" || Object.keys(draws).every((part) => part === "isPlain" || part === "tint");

const goodsIn = (text: string) =>
  readWish(text)
    .words.filter(({ kind = "", draws }) => /food|thing|place/.test(kind) && !draws.isPlain)
    .map((word) => word.text)
    .join("");
