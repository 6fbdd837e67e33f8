import { pinyin } from "pinyin-pro";
import { cut } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { openCouplets } from "./oldPoems";

/** Signs that answer each other, whichever of a group they are. */
const families = `
一二三四五六七八九十百千万半双孤两数几|红碧绿青白黄紫黑金玉翠苍丹银彩素|东西南北上下前后里外中间边旁|不未无莫非没休
春夏秋冬朝暮晨夕夜晚晓昼午日年岁时今古昨明|风雨雪霜露云雾霞烟雷虹冰|月日星天空河汉辰|山水江河湖海溪泉石岸峰岭川波浪沙洲潭池塘
花草柳梅兰竹菊莲荷桃李杏松桂枫叶树林枝蕊絮蕉桑麦稻苗|鸟燕雁莺鹤蝉马牛鱼蝶鸥犬鸡猿虫蜂鹭鸦鹊鸳
楼阁亭台寺村城园院窗门桥家屋檐庭船舟帆店市巷街路径墙帘栏阶|人客翁僧友君儿童郎女妻父母兄弟农渔樵娘老师
酒茶灯烛书琴棋画诗笛歌衣枕杯香炉笔纸剑扇伞饭菜汤面|心情梦愁思意恨魂泪眼头手眉鬓身
照映染侵笼拂吹洒润入满绕穿过迎送带含落开发生起飞来去归回流转动舞|睡眠醒醉坐立卧行走看听闻问说笑语吟唱读写饮忆忘知识寻觅
大小高低长短远近深浅新旧幼轻重浓淡清浊暗冷暖寒热闲忙静闹甜苦`
  .trim()
  .split(/[|\n]/);
const familyOf = new Map<string, number>();
for (const [index, family] of families.entries())
  for (const sign of family) if (!familyOf.has(sign)) familyOf.set(sign, index);

interface Line {
  signs: string[];
  /** What part of speech each sign belongs to, and whether a word begins with it. */
  parts: { tag: string; begins: boolean }[];
  tones: boolean[];
}

const readLine = (line: string): Line => ({
  signs: [...line],
  parts: cut(line).flatMap(({ text, tag }) =>
    [...text].map((_, index) => ({ tag: tag[0] ?? "n", begins: index === 0 })),
  ),
  // The first and second tone are level, the others aren't.
  tones: pinyin(line, { toneType: "num", type: "array" }).map((sound) => /[12]$/.test(sound)),
});

let known: { line: Line; source: string }[] | undefined;

function oldLines() {
  known ??= openCouplets().flatMap(({ first, second, source }) =>
    [second, first].map((line) => ({ line: readLine(line), source })),
  );
  return known;
}

/** How well two lines stand side by side: nothing where they share a sign, or end in the same tone. */
function harmonyOf(upper: Line, lower: Line): number {
  if (upper.tones.at(-1) === lower.tones.at(-1)) return 0;
  if (lower.signs.some((sign) => upper.signs.includes(sign))) return 0;
  return lower.signs.reduce((sum, sign, index) => {
    const family = familyOf.get(sign);
    const isAkin = family !== undefined && family === familyOf.get(upper.signs[index] ?? "");
    const [one, other] = [upper.parts[index], lower.parts[index]];
    const isOpposed = index % 2 === 1 && upper.tones[index] !== lower.tones[index];
    return (
      sum +
      (isAkin ? 3 : one?.tag === other?.tag ? 1.5 : 0) +
      (one?.begins === other?.begins ? 0.5 : 0) +
      (isOpposed ? 0.4 : 0)
    );
  }, 0);
}

/** What two lines need to be heard as a pair, and how far the others may be behind the best. */
const least = 14;
const close = 0.85;
const choice = 3;
/** All the old lines have so many signs. */
const length = 7;

/** Answers a line with lines of old poets; nothing where none stands beside it. */
export function matchCouplet({ text }: Brief, dice: Dice): string | undefined {
  const line = text.replace(/上联(?:是|为)?|[^\p{Script=Han}]/gu, "");
  if (line.length !== length) return undefined;
  const upper = readLine(line);
  const found = oldLines()
    .map(({ line: lower, source }) => ({ lower, source, score: harmonyOf(upper, lower) }))
    .filter(({ score }) => score >= least)
    .sort((one, other) => other.score - one.score)
    .filter(({ score }, _, [best]) => score >= (best?.score ?? 0) * close)
    .slice(0, choice);
  if (found.length === 0) return undefined;
  return [
    `上联：${line}`,
    "",
    ...found.map(
      ({ lower, source }, index) => `下联${index + 1}：${lower.signs.join("")}（${source}）`,
    ),
    "",
    "📖 对法",
    "下联都是古人的诗句，按您上联的词性、意象和平仄选出：字数相同，没有重字，末字一仄一平。",
    dice.pick([
      "排在前面的对得更工整；想自己改一两个字，先别动末字。",
      "贴在门上时，上联在右，下联在左。",
      "读两遍，选最顺口的一句。",
    ]),
  ].join("\n");
}
