import { refuse } from "../../refusal";

/** Cards have room for three of a kind. */
const many = /(?:[四五六七八九十百]+|[4-9]|\d{2,})[种款套张]\p{L}*/u;

interface Card {
  /** What the user may say in any words: what a product is called, and what is good about it. */
  own: RegExp;
  /** All else that the card can show, and the words around it. */
  known: RegExp;
  /** What is left over and asks for something: one more adjective for a product doesn't. */
  unknown: RegExp;
  refusal: string;
}

const asking =
  /请|看看|什么|哪[些种个]|怎[么样]|如何|知道|还?是|想要?|一下|[吗呢吧]|依据|根据|按照?|用|我的?|上传的?|这[张个款份]?|照片|图片|人像|给我?|为|帮|把|做成?|生成|制作|设计|一[张份套个款]|并且?|和|与|以?及|的|包含|涵盖|包括|列出|标注|标出|在|上|保持.*|保留.*|干净|简洁|高级|大气|整体|风格|不要?变/g;

/** What the studio makes of a photo beside simple changes: a page for shops, and a card about looks. */
export const cards = {
  details: {
    own: /[“"「『《][^”"」』》]*[”"」』》]|这是[^，,。；;\n]+|(?:突出|主打|卖点|特点)[^，,。；;\n]*|(?:为|给|把)这[^，,。；;\n]{1,12}?(?=做|生成|制作|设计)/g,
    known:
      /电商|商品|产品|主图|详情页?|首屏|长图|展示|实拍|细节|标题|文案|价格|[红橙黄绿青蓝紫粉白灰棕米金][色调]?|深|浅|淡|暖|冷|渐变|背景|底色?/g,
    unknown: /\p{L}{3,}/u,
    refusal: "可以写“这是…”、标题“…”、突出什么，以及什么颜色的背景",
  },
  makeover: {
    own: /[“"「『《][^”"」』》]*[”"」』》]/g,
    known:
      /个人|形象|分析|报告|图?卡片?|图|脸型|五官|三庭|比例|肤色|妆容?|试|三种|唇色|口红|发色|发型|头发|建议|色彩|颜色|[冷暖]皮|季型|诊断|适合|少穿|避开|衣服|饰品|珠宝|首饰|搭配|特点|判断|推荐|电影感?|海报|片名|标题|暖色调?/g,
    unknown: /\p{L}{2,}/u,
    refusal: "可以分析脸型、五官、妆容、发色、色彩和饰品，或做一张电影感海报",
  },
} satisfies Record<string, Card>;

/** Refuses, before there is a price, what a card would have to leave out. */
export function demandKnown({ own, known, unknown, refusal }: Card, wish: string) {
  const rest = [own, asking, known].reduce((text, words) => text.replace(words, " "), wish);
  const other = (many.exec(wish) ?? unknown.exec(rest))?.[0];
  if (other) refuse(400, `还不会“${other.slice(0, 20)}”，${refusal}`);
}
