import { cut } from "../../../../studio/studio";
import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { readWish } from "../../../texts/wish";
import { readLists } from "./lists";

/** What old poems are made of. */
const images = new Set(
  "山水江河湖海溪泉雨雪风云霜雾月星春夏秋冬花梅兰竹菊莲荷桃李杏柳松桂枫草叶树林鸟燕雁莺鹤蝉马牛鱼蝶舟船帆桥楼亭寺城村园院窗门灯钟书琴棋画酒茶诗歌笛梦乡客友夜晨晚暮寒香沙塞思忆送别愁笑醉眠归坐钓耕雷霞虹冰石田麦稻瓜果米",
);
const fewest = 3;

/** "渭城朝雨浥轻尘，客舍青青柳色新": those that rhyme stand under one heading, with a star before what opens a poem. */
export const couplets = [...readLists("oldCouplets.txt").lists].flatMap(([rhyme, rows]) =>
  rows.map((row) => {
    const [lines = "", source = ""] = row.replace("*", "").split("。");
    return { lines, source, opens: row.startsWith("*"), rhyme };
  }),
);

type Couplet = (typeof couplets)[number];

/** How many pairs of couplets there are to choose from. */
const choice = 4;

/** A sign is an image where it is a word, or begins or ends one of two signs: "江边", and no "花钱". */
const imagesIn = (text: string) => [
  ...new Set(
    cut(text)
      .filter(({ tag, text }) => /^[nstfz]/.test(tag) && text.length < 4)
      .flatMap((piece) => [...piece.text])
      .filter((sign) => images.has(sign)),
  ),
];

/** A poem of old lines that have what the topic names, as scholars gathered them; nothing where too little fits. */
export function gatherPoem(text: string, dice: Dice): Given | undefined {
  const wish = readWish(text);
  // Old lines are about what is seen, and not about somebody's child.
  if (wish.pieces.some(({ meaning }) => meaning?.kind === "person")) return undefined;
  const asked = imagesIn(text);
  const countIn = (lines: string) => asked.filter((sign) => lines.includes(sign)).length;
  const [season = "春夏秋冬"] = /[春夏秋冬]/.exec(text) ?? [];
  const others = [..."春夏秋冬"].filter((each) => !season.includes(each));
  const fitting = couplets.filter(
    ({ lines }) => countIn(lines) > 0 && !others.some((other) => lines.includes(other)),
  );
  const follows = (end: Couplet, start: Couplet) =>
    start.opens &&
    !end.opens &&
    end.rhyme === start.rhyme &&
    end.source !== start.source &&
    end.lines.at(-1) !== start.lines.at(-1);
  const poems = fitting
    .flatMap((start) => fitting.filter((end) => follows(end, start)).map((end) => [start, end]))
    .map((poem) => ({ poem, images: countIn(poem.map(({ lines }) => lines).join("")) }))
    .filter(({ images }) => images >= fewest)
    .sort((one, other) => other.images - one.images);
  if (poems.length === 0) return undefined;
  const { poem } = dice.pick(poems.slice(0, choice));
  return {
    整首: [],
    诗句: poem.map(({ lines }) => `${lines}。`),
    出处: [poem.map(({ source }) => source).join("，")],
  };
}
