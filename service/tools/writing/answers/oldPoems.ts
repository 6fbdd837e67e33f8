import { cut } from "../../../../studio/studio";
import { bookOf } from "../../../texts/bookTexts";
import { matchesFor } from "../../../texts/choose";
import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { readWish } from "../../../texts/wish";
import { namedListsIn } from "./lists";

interface Couplet {
  first: string;
  second: string;
  source: string;
  /** Stood at the beginning of its poem. */
  opens: boolean;
  rhyme: string;
}

/** What old poems are made of. */
const images = new Set(
  "山水江河湖海溪泉雨雪风云霜雾月星春夏秋冬花梅兰竹菊莲荷桃李杏柳松桂枫草叶树林鸟燕雁莺鹤蝉马牛鱼蝶舟船帆桥楼亭寺城村园院窗门灯书琴棋画酒茶诗歌笛梦乡家客友夜晨晚暮寒香沙塞思忆送别愁笑醉眠归坐钓耕雷霞虹冰石田麦稻瓜果米",
);
const fewest = 3;

let couplets: Couplet[] | undefined;

/** Those that rhyme stand under one heading, with a star before what opens a poem. */
export function openCouplets(): Couplet[] {
  couplets ??= [...namedListsIn("oldCouplets.txt")].flatMap(([rhyme, rows]) =>
    rows.map((row) => {
      const [, star, first = "", second = "", source = ""] =
        /^(\*?)(.+)，(.+)。(.+)$/.exec(row) ?? [];
      return { first, second, source, opens: star === "*", rhyme };
    }),
  );
  return couplets;
}

/** How many pairs of couplets there are to choose from. */
const choice = 4;

const seasons = ["春", "夏", "秋", "冬"];

/** A sign is an image where it is a word, or begins or ends one of two signs: "江边", and no "花钱". */
const imagesIn = (text: string) => [
  ...new Set(
    cut(text)
      .filter(({ tag, text }) => /^[nstfz]/.test(tag) && text.length < 4)
      .flatMap((piece) => [...piece.text])
      .filter((sign) => images.has(sign)),
  ),
];

/** A poem of the book, or else one of old lines that have what the topic names, as scholars gathered them; nothing where too little fits. */
export function gatherPoem(text: string, dice: Dice): Given | undefined {
  const [written] = matchesFor(bookOf("古诗创作"), "整首", readWish(text), dice);
  if (written) return { 诗句: [written.entry.text], 出处: [] };
  const asked = imagesIn(text);
  const season = seasons.find((each) => text.includes(each));
  const linesOf = ({ first, second }: Couplet) => first + second;
  const isOutOfSeason = (couplet: Couplet) =>
    season !== undefined &&
    seasons.some((other) => other !== season && linesOf(couplet).includes(other));
  const found = (lines: string) => asked.filter((sign) => lines.includes(sign));
  const fitting = openCouplets().filter(
    (couplet) => found(linesOf(couplet)).length > 0 && !isOutOfSeason(couplet),
  );
  const pairs = fitting
    .filter(({ opens }) => opens)
    .flatMap((start) =>
      fitting
        .filter(({ opens, rhyme, second, source }) => {
          const isOther = source !== start.source && second.at(-1) !== start.second.at(-1);
          return !opens && rhyme === start.rhyme && isOther;
        })
        .map((end) => ({ start, end, images: found(linesOf(start) + linesOf(end)).length })),
    )
    .filter((pair) => pair.images >= fewest)
    .sort((one, other) => other.images - one.images);
  if (pairs.length === 0) return undefined;
  const { start, end } = dice.pick(pairs.slice(0, choice));
  return {
    诗句: [`${start.first}，${start.second}。`, `${end.first}，${end.second}。`],
    出处: [`${start.source}，${end.source}`],
  };
}
