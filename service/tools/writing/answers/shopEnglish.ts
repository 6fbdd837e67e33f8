/*
 * Turns one short Chinese shop clause into English by trying a list of sentence patterns in order.
 * When the module loads, each row of the list becomes an anchored regular expression, an ordered
 * list of slot names and an English template. A clause that fits has each slot worded by its own
 * function, from the small word lists, the number readers or the dictionary. If a slot cannot be
 * worded, that row is dropped and the next one tried, so the order of rows decides between
 * readings. The result is undefined when no row can be said in full.
 */
import { cut, nameInEnglish } from "../../../../studio/studio";

/**
 * A digit's place in this string is its value, so the order must stay.
 */
const signs = "零一二三四五六七八九";
const units: Record<string, number> = { 十: 10, 百: 100, 千: 1000 };

/** "两百三十" is 230. */
function amountOf(written: string): number {
  let total = 0;
  let count = 0;
  for (const sign of written.replaceAll("两", "二")) {
    const unit = units[sign];
    // A unit with no digit before it counts once: "十五" gives 1 × 10, and the 5 is added on return.
    if (unit) total += (count || 1) * unit;
    count = unit ? 0 : signs.indexOf(sign);
  }
  // "三百五" is 350.
  const last = units[written.at(-2) ?? ""] ?? 0;
  // A digit right after 百 or 千 stands for the next lower unit: in "三百五", 5 × 100 / 10 adds 50.
  // After 十 it stays as it is, and 零 breaks the link, so "一百零五" is 105.
  return total + (last > 10 ? (count * last) / 10 : count);
}

/**
 * Splits each pair at its first space only, so the English may have spaces but the Chinese key may
 * not. Some of these keys are also joined into slot patterns, where a sign special to regular
 * expressions would be read as one.
 */
const words = (written: string) =>
  new Map(
    written
      .split("|")
      .map((pair) => [pair.slice(0, pair.indexOf(" ")), pair.slice(pair.indexOf(" ") + 1)]),
  );

const days = words(
  "今天 today|明天 tomorrow|后天 the day after tomorrow|当天 the same day|次日 the next day|第二天 the next day|今晚 tonight|周末 this weekend|下周 next week|下周一 next Monday|下周二 next Tuesday|下周三 next Wednesday|下周四 next Thursday|下周五 next Friday|下周六 next Saturday|下周日 next Sunday",
);
const colours = words(
  "红 red|黑 black|白 white|蓝 blue|绿 green|黄 yellow|粉 pink|粉红 pink|紫 purple|灰 gray|棕 brown|咖啡 brown|橙 orange|米 beige|米白 off-white|金 gold|银 silver",
);
const stuffs = words(
  "纯棉 pure cotton|棉 cotton|真丝 silk|羊毛 wool|羊绒 cashmere|真皮 genuine leather|牛皮 cowhide|不锈钢 stainless steel|实木 solid wood|陶瓷 ceramic|玻璃 glass|亚麻 linen|塑料 plastic",
);
const praises = words(
  "好吃 tasty|好喝 tasty|新鲜 fresh|漂亮 beautiful|好看 beautiful|便宜 cheap|贵 expensive|大 big|小 small|舒服 comfortable|舒适 comfortable|好用 easy to use|轻 light|重 heavy|辣 spicy|甜 sweet|结实 sturdy|干净 clean|热 hot|受欢迎 popular|畅销 popular",
);
/**
 * The English carries its own article or "per", because templates put it straight after a price:
 * "20元一斤" becomes "¥20 half a kilo".
 */
const measures = words(
  "斤 half a kilo|公斤 a kilo|件 each|个 each|条 each|双 a pair|盒 a box|瓶 a bottle|杯 a cup|份 a serving|袋 a bag|箱 a box|位 per person|晚 a night|小时 an hour",
);

/**
 * Tested against the end of the name only, so "green tea" is uncounted as well.
 */
const uncounted =
  /(?:tea|coffee|water|milk|rice|beer|wine|juice|soup|tofu|bread|meat|honey|sugar|salt|oil|pork|beef|chicken|fish|fruit|food|soap|shampoo|alipay|pay|ice|cream|clothes|noodles?|bao|jewelry|furniture|skin|cash)$/i;
/**
 * A final single "s" is taken as plural already, so "pants" stays. Otherwise "candy" goes through
 * "candi" and "candie" to "candies", "toy" keeps its y, and "dress" becomes "dresses".
 */
const several = (noun: string) =>
  uncounted.test(noun) || /(?<!s)s$/.test(noun)
    ? noun
    : `${noun.replace(/(?<![aeiou])y$/, "i").replace(/([sx]|[cs]h|i)$/, "$1e")}s`;
const isSeveral = (noun: string) => /(?<!s)s$/.test(noun);

const measure = "[个件条双款种把只杯瓶盒本张块份道家台辆套顶副]?";

/** What the dictionary calls otherwise. */
const usual = words(
  "包 bag|鞋 shoes|鞋子 shoes|裤子 pants|帽子 hat|快递 package|衣服 clothes|面膜 face mask|敏感肌 sensitive skin|油皮 oily skin|现金 cash|支付宝 Alipay|微信 WeChat Pay|信用卡 credit card|手工皂 handmade soap|羽绒服 down jacket|连衣裙 dress|蜡烛 candle|手链 bracelet|会员卡 membership card",
);

interface Name {
  /** With what points at it: "this skirt", "the skirt". */
  the: string;
  /** Any of them: "skirts", "tea". */
  any: string;
  /**
   * Decides between "is" and "are" in the templates.
   */
  isMany: boolean;
}

/**
 * 这些 and 那些 must come before 这 and 那: the rest of the pattern takes anything, so a bare 这 would
 * match first and leave 些 in the name of the thing.
 */
const pointer = new RegExp(
  `^(这些|那些|这${measure}|那${measure}|我们(?:家|店)?的?|你们(?:家|店)?的?)?(.*)$`,
);
const pointers: Record<string, string> = { 这: "this", 那: "that", 我: "our", 你: "your" };

/** Nothing where nobody knows what a thing is called. */
function nameOf(written: string): Name | undefined {
  const [, which = "", thing = ""] = pointer.exec(written) ?? [];
  const pointed = pointers[which.charAt(0)] ?? "the";
  // A pointer alone is enough: "这件多少钱" becomes "How much is this". An empty text names nothing.
  if (thing === "") return which ? { the: pointed, any: pointed, isMany: false } : undefined;
  if (!/^\p{Script=Han}{1,6}$/u.test(thing)) return undefined;
  // Each piece must be tagged as a noun, though not nr, ns or nt, or as a, b or j. One verb in the
  // phrase keeps it from being looked up in the dictionary, but the list of usual names is asked
  // first and skips this test.
  const isName = cut(thing).every(({ tag }) => /^(?:n(?![rst])|[baj]|$)/.test(tag));
  const known = usual.get(thing) ?? (isName ? nameInEnglish(thing)?.toLowerCase() : undefined);
  if (!known || known.length > 24) return undefined;
  // Either language can make it plural: "这双鞋" becomes "these shoes" through the English noun,
  // "这些蜡烛" becomes "these candles" through 些.
  const isMany = isSeveral(known) || which.endsWith("些");
  const many: Record<string, string> = { this: "these", that: "those" };
  const noun = which.endsWith("些") ? several(known) : known;
  const the = `${isMany ? (many[pointed] ?? pointed) : pointed} ${noun}`;
  // A pointed thing keeps its pointer even where any would do, so one asks for "this dress", not
  // "dresses". The pattern "th.." needs four letters and so passes over a plain "the".
  return { the, any: /^(?:our|your|th..)/.test(pointed) && which ? the : several(known), isMany };
}

const hour = (written: string) => {
  const [, part = "", count = "", half = ""] =
    /^(早上|上午|中午|下午|晚上|凌晨)?([\d一二两三四五六七八九十]+)点(半)?$/.exec(written) ?? [];
  if (!count) return undefined;
  // Number gives NaN for Chinese numerals, which then go to amountOf.
  const value = Number(count) || amountOf(count);
  // 中午 covers both sides of noon: "中午一点" is 1 p.m., "中午十一点" is 11 a.m. With no part of the day
  // named, hours below 12 are told as a.m.
  const isLate = value > 12 || /下午|晚上/.test(part) || (part === "中午" && value < 3);
  return `${value > 12 ? value - 12 : value}${half ? ":30" : ""} ${isLate || value === 12 ? "p.m." : "a.m."}`;
};

/** What can stand in a slot, and how it is said. "are" agrees with the thing before it. */
const slots: Record<string, [sign: string, say: (written: string) => string | undefined]> = {
  n: [
    "[\\d.]+|[一二两三四五六七八九十百千]+",
    (written) => String(Number(written) || amountOf(written)),
  ],
  off: [
    "[\\d.]+|[一二三四五六七八九]+",
    (written) => {
      const value =
        Number(written) || Number([...written].map((sign) => signs.indexOf(sign)).join(""));
      // 折 names what is still paid, English what is taken off. Values below 10 are tenths: "八" and
      // "8" give 20, while "八五", "85" and "8.5" all give 15.
      return String(Math.round(100 - (value < 10 ? value * 10 : value)));
    },
  ],
  day: [[...days.keys()].join("|"), (written) => days.get(written)],
  colour: [[...colours.keys()].join("|"), (written) => colours.get(written)],
  stuff: [[...stuffs.keys()].join("|"), (written) => stuffs.get(written)],
  praise: [[...praises.keys()].join("|"), (written) => praises.get(written)],
  each: [[...measures.keys()].join("|"), (written) => measures.get(written)],
  hour: ["(?:早上|上午|中午|下午|晚上|凌晨)?[\\d一二两三四五六七八九十]+点半?", hour],
  size: [
    "[A-Za-z0-9.]+|大|小|中|均",
    (written) =>
      ({ 大: "large", 小: "small", 中: "medium", 均: "one size" })[written] ??
      written.toUpperCase(),
  ],
  thing: [".{1,10}?", (written) => nameOf(written)?.any],
  the: [".{1,10}?", (written) => nameOf(written)?.the],
};

/** What people say in a shop; slots stand in braces. Signs in square brackets and words in angle brackets may be left out. */
const sentences = `
满{n}[元]减{n}[元]|¥{2} off orders over ¥{1}
满{n}[元]包邮|Free shipping on orders over ¥{1}
满{n}[元]送{thing}|Free {2} on orders over ¥{1}
<全国>包邮|Free shipping
{day}下单[，]{day}[就]到|Order {1}, get it {2}
{day}下单[，]{day}发货|Order {1}, and we ship {2}
{the}已经寄出[了]|We have shipped {1}
{the}已经发货[了]|We have shipped {1}
{the}{day}[会能]到[货]|{1} will arrive {2}
请[注意]查收|Please look out for it
请[注意]查收{thing}|Please check {1}
每周用{n}次|Use it {1} times a week
每天用{n}次|Use it {1} times a day
{day}发货|We ship {1}
{n}小时内发货|Ships within {1} hours
{n}天内发货|Ships within {1} days
{day}<全场><商品>[都打]{off}折|{2}% off everything {1}
<全场><商品>[打]{off}折|{1}% off everything
<全场>{thing}[打]{off}折|{2}% off {1}
满{n}[件个杯][打]{off}折|{2}% off when you buy {1}
买{n}[件个]包邮|Free shipping when you buy {1}
第二[件杯份]半价|Buy one, get the second half price
买{n}[件个杯瓶盒]送{n}[件个杯瓶盒]|Buy {1}, get {2} free
{n}天无理由退[换]货|Free returns within {1} days
<支持>{n}天[内]退换[货]|Returns and exchanges within {1} days
不满意<可以>退[款货]|Your money back if you're not satisfied
{the}有{colour}色[的]吗|Do you have {1} in {2}
{the}有{size}码吗|Do you have {1} in size {2}
有{size}码[的]吗|Do you have this in size {1}
有{colour}色[的]吗|Do you have this in {1}
{thing}<现在>还有[货]吗|Do you still have {1}
<现在>还有货吗|Is it still in stock
<你们><这里><店里>有<没有>{thing}[吗]|Do you have {1}
我想买{thing}|I'd like to buy {1}
{the}多少钱[一]{each}|How much {are 1} {1} {2}
{the}多少钱|How much {are 1} {1}
{the}{n}[元块][钱][一]{each}|{1}, ¥{2} {3}
{the}<只要>{n}[元块][钱]|{1}, only ¥{2}
{the}是{stuff}的|{1} {are 1} made of {2}
{the}是{colour}色的|{1} {are 1} {2}
{the}[很真太非常]{praise}|{1} {are 1} very {2}
{the}是{day}[新]做的吗|{are 1} {1} made {2}
{the}是现做的[吗]|{1} {are 1} freshly made
{the}{praise}吗|{are 1} {1} {2}
<我们><营业时间>[是][从]{hour}[到至]{hour}<营业>|We are open from {1} to {2}
<我们>{hour}开门|We open at {1}
<我们>{hour}关门|We close at {1}
什么时候[能]发货|When will it ship
什么时候[能]到[货]|When will it arrive
可以试穿吗|Can I try it on
可以用{thing}付款吗|Can I pay with {1}
可以{thing}付款吗|Can I pay by {1}
可以刷卡吗|Can I pay by card
<可以>用<微信>支付[吗]|Can I pay with WeChat
新品上市|New arrivals
欢迎光临<本店>|Welcome
欢迎再来|Please come again
<欢迎>下次再来|See you next time
数量有限|Limited stock
先到先得|First come, first served
售完即止|While stocks last
卖完了|Sold out
支持定制|Custom orders welcome
在吗|Hello, are you there
可以便宜[一]点吗|Could you make it a little cheaper
[祝]您购物愉快|Enjoy your shopping
请给<我们>好评|Please leave us a good review
<我们>有{thing}|We have {1}
<我们>卖{thing}|We sell {1}
需要{thing}吗|Would you like {1}
{n}[元块][钱][一]{each}|¥{1} {2}
<请问>{the}什么时候[能会]到|When will {1} arrive
<只要>{n}[元块][钱]|Only ¥{1}
<你们><店里>几点关门|What time do you close
<你们><店里>几点开门|What time do you open
{the}适合{thing}|{1} {are 1} good for {2}
{the}<已经>卖完了|{1} {are 1} sold out
{day}<会>[到补]货|Back in stock {1}
{day}<店里>[不休停]<营业><息><业>|We are closed {1}
多少钱[一]{each}|How much for {1}
{the}怎么卖|How much {are 1} {1}
里面请|Please come in
不好意思|Sorry about that
<请>稍等<一下>|Just a moment, please
请扫码点[单餐]|Please scan the code to order
[我们]<可以>发货到国外|We ship overseas
送货上门|We deliver to your door
小心[烫]|Careful, it's hot
[有]{n}[个种]颜色|It comes in {1} colors
<可以>退货吗|Can I return it
{the}可以退[货吗]|Can I return {1}
<可以>换货吗|Can I exchange it
`
  .trim()
  .split("\n")
  .map((row) => {
    const [chinese = "", english = ""] = row.split("|");
    const names: string[] = [];
    // Brackets are rewritten before the slots are filled in, since slot patterns have square
    // brackets of their own that would otherwise get a stray star.
    const sign = chinese
      .replace(/\[([^\]]+)\]/g, "[$1]*")
      .replace(/<([^>]+)>/g, "(?:$1)?")
      .replace(/\{(\w+)\}/g, (_, name: string) => {
        names.push(name);
        // Each slot becomes exactly one capture group, and names keeps the same order. A slot
        // pattern must therefore use only non-capturing groups inside, or later slots would read
        // the wrong text.
        return `(${slots[name]?.[0]})`;
      });
    // The anchors make a row fit the whole clause. They also force short choices to give way: in
    // "下周一发货", 下周 is tried first and then grows to 下周一.
    return { sign: new RegExp(`^${sign}$`), names, english };
  });

/** Says in English what is said in a shop; nothing where a part of it is unknown. */
export function shopEnglish(clause: string): string | undefined {
  // Narrow rows must stand above wide ones: "有大码吗" also fits the general 有{thing} row further
  // down.
  for (const { sign, names, english } of sentences) {
    const found = sign.exec(clause);
    if (!found) continue;
    const said = names.map((name, index) => slots[name]?.[1](found[index + 1] ?? ""));
    // A match can still be a wrong cut. "20元" first fits {the}{n}元 as "2" and "0"; "2" is no name,
    // so the search goes on to "Only ¥20".
    if (said.includes(undefined)) continue;
    // Place numbers in templates start at 1, like the capture groups, while said starts at 0.
    const isMany = (place: string) => nameOf(found[Number(place)] ?? "")?.isMany;
    const sentence = english
      .replace(/\{are (\d)\}/g, (_, place: string) => (isMany(place) ? "are" : "is"))
      .replace(/\{(\d)\}/g, (_, place: string) => said[Number(place) - 1] ?? "");
    // Slot words may come first in lower case, as in "is this dress beautiful", so the capital is
    // set last. No question mark or full stop is added.
    return sentence.charAt(0).toUpperCase() + sentence.slice(1);
  }
}
