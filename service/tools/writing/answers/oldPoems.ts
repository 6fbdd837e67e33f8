import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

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
const fewest = 2;

let couplets: Couplet[] | undefined;

/** Those that rhyme stand under one heading, with a star before what opens a poem. */
export function openCouplets(): Couplet[] {
  const groups = readFileSync(join(__dirname, "oldCouplets.txt"), "utf8").split(/^# /m).slice(1);
  couplets ??= groups.flatMap((group) => {
    const [rhyme = "", ...rows] = group.trim().split("\n");
    return rows.map((row) => {
      const [, star, first = "", second = "", source = ""] =
        /^(\*?)(.+)，(.+)。(.+)$/.exec(row) ?? [];
      return { first, second, source, opens: star === "*", rhyme };
    });
  });
  return couplets;
}

/** How many pairs of couplets there are to choose from. */
const choice = 4;

/** A poem of old lines that have what the topic names, as scholars gathered them; nothing where too little fits. */
export function gatherPoem({ text, subject }: Brief, dice: Dice): string | undefined {
  const asked = [...new Set(text)].filter((sign) => images.has(sign));
  const known = openCouplets();
  // "六月" shows no moon.
  const linesOf = ({ first, second }: Couplet) =>
    (first + second).replace(/[一二三四五六七八九十正腊]月/g, "");
  const weights = new Map(
    asked.map((sign) => {
      const usual = known.filter((couplet) => linesOf(couplet).includes(sign)).length;
      return [sign, Math.log(known.length / (usual + 1))] as const;
    }),
  );
  const found = (lines: string) => asked.filter((sign) => lines.includes(sign));
  const fitting = known.filter((couplet) => found(linesOf(couplet)).length > 0);
  const pairs = fitting
    .filter(({ opens }) => opens)
    .flatMap((start) =>
      fitting
        .filter(({ opens, rhyme, second, source }) => {
          const isOther = source !== start.source && second.at(-1) !== start.second.at(-1);
          return !opens && rhyme === start.rhyme && isOther;
        })
        .map((end) => ({ start, end, signs: found(linesOf(start) + linesOf(end)) })),
    )
    .map((pair) => ({
      ...pair,
      weight: pair.signs.reduce((sum, sign) => sum + (weights.get(sign) ?? 0), 0),
    }))
    .filter(({ signs }) => signs.length >= fewest)
    .sort((one, other) => other.weight - one.weight);
  if (pairs.length === 0) return undefined;
  const { start, end } = dice.pick(pairs.slice(0, choice));
  return [
    `《${subject}》`,
    ...[start.first, start.second, end.first, end.second].map(
      (line, index) => line + (index % 2 === 0 ? "，" : "。"),
    ),
    "",
    "【集句】",
    `前两句取自${start.source}，后两句取自${end.source}。四句都是古人原句，按您的题意选出，两联同韵。`,
  ].join("\n");
}
