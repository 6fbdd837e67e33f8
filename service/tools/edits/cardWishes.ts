import type { Word } from "../../../studio/studio";
import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { read } from "../reading";

type Studio = Pick<Workshop, "draw">;

interface Card {
  /** The first that a wish asks for and the card doesn't show. */
  unknownIn(wish: string, studio: Studio): Promise<string | undefined>;
  refusal: string;
}

/** Cards have room for three of a kind. */
const many = /(?:[四五六七八九十百]+|[4-9]|\d{2,})[种款套张]\p{L}*/u;
const quoted = /[“"「『《][^”"」』》]*[”"」』》]/g;
const looks =
  /个人|形象|[图卡]|照片|[脸季]|五官|皮肤|妆|穿搭|口红|发|色|衣服|[饰珠]|特点|电影|海报|[片标][名题]/;
/** It shows somebody as they are, whoever it is for. */
const isOther = ({ kind, text }: Word) =>
  /^换/.test(text) || (!/^(?:act|idea|person)$/.test(kind ?? "") && !looks.test(text));

/** What the studio makes of a photo beside simple changes: a page for shops, and a card about looks. */
export const cards = {
  details: {
    unknownIn: (wish, studio) => read(studio, "unshownOnPage", wish),
    refusal: "可以写商品叫什么、价格、特点、标题“…”，以及什么颜色的背景",
  },
  makeover: {
    async unknownIn(wish, studio) {
      const several = many.exec(wish)?.[0];
      if (several) return several;
      const { words } = await read(studio, "readWish", wish.replace(quoted, " "));
      return words.find(isOther)?.text;
    },
    refusal: "可以分析脸型、五官、妆容、发色、色彩和饰品，或做一张电影感海报",
  },
} satisfies Record<string, Card>;

/** Refuses, before there is a price, what a card would have to leave out. */
export async function demandKnown({ unknownIn, refusal }: Card, wish: string, studio: Studio) {
  const other = await unknownIn(wish, studio);
  if (other) refuse(400, `还不会“${other.slice(0, 20)}”，${refusal}`);
}
