import { readWish, type Word } from "../../../studio/studio";
import { refuse } from "../../refusal";

/** Cards have room for three of a kind. */
const many = /(?:[四五六七八九十百]+|[4-9]|\d{2,})[种款套张]\p{L}*/u;

interface Card {
  /** What the user may say in any words. */
  own: RegExp;
  /** Whether a word asks for something that the card doesn't show. */
  isOther(word: Word): boolean;
  refusal: string;
}

const quoted = /[“"「『《][^”"」』》]*[”"」』》]/;
/** What a product is called, and what is good about it. */
const praise = /这是[^，,。；;\n]+|(?:突出|主打|卖点|特点)[^，,。；;\n]*/;
const looks =
  /个人|形象|[图卡]|照片|[脸季]|五官|皮肤|妆|穿搭|口红|发|色|衣服|[饰珠]|特点|电影|海报|[片标][名题]/;

/** What the studio makes of a photo beside simple changes: a page for shops, and a card about looks. */
export const cards = {
  details: {
    own: new RegExp(`${quoted.source}|${praise.source}`, "g"),
    // Cherries may be from the mountains, but nothing is put there.
    isOther: ({ kind = "", part }) =>
      /^(?:place|person|season|weather|hour)$/.test(kind) && /^(?:sub|ob)ject$/.test(part),
    refusal: "可以写“这是…”、标题“…”、突出什么，以及什么颜色的背景",
  },
  makeover: {
    own: new RegExp(quoted, "g"),
    isOther: ({ kind = "", text }) => !/^(?:act|idea)$/.test(kind) && !looks.test(text),
    refusal: "可以分析脸型、五官、妆容、发色、色彩和饰品，或做一张电影感海报",
  },
} satisfies Record<string, Card>;

/** Refuses, before there is a price, what a card would have to leave out. */
export function demandKnown({ own, isOther, refusal }: Card, wish: string) {
  const { words } = readWish(wish.replace(own, " "));
  const other = many.exec(wish)?.[0] ?? words.find(isOther)?.text;
  if (other) refuse(400, `还不会“${other.slice(0, 20)}”，${refusal}`);
}
