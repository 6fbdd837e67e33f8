import { novelTabRows } from "@/novels/catalog/novelTabRows";
import type { Job } from "../../studio/studio";
import { lookOf } from "./novelLooks";
import { trackTune } from "./trackTune";

/** What the cover of each style shows. */
const scenes: Record<number, [who: string, scene: string]> = {
  1086: ["年轻女子，长发，米色大衣", "街边，黄昏，特写"],
  1092: ["年轻女子，浅粉色汉服", "庭院里，黄昏，特写"],
  1088: ["年轻剑客，深青色汉服", "竹林里，白天，半身"],
  1089: ["白衣仙女", "云海，清晨，半身"],
  1093: ["新娘，红色汉服", "古城的街上，夜晚，特写"],
  1094: ["白发老爷爷，深蓝色汉服", "江边，黄昏，半身"],
  1096: ["年轻女子，长发，白色衬衫", "街边，夜晚，特写"],
  1084: ["小女孩，双马尾，黄色毛衣", "花园，白天，特写"],
  1085: ["年轻男子，短发，深蓝色大衣", "城市里，白天，特写"],
  1087: ["小兔子", "森林里，白天"],
  1091: ["年轻女子，浅绿色汉服", "荷塘，白天，特写"],
  1090: ["小女孩，红色汉服", "灯会，夜晚，特写"],
  1095: ["小狐狸", "草原，黄昏"],
  1077: ["年轻女子，马尾，蓝色连衣裙", "海边，白天，特写"],
  1076: ["先生，西装", "办公室，白天，特写"],
  1078: ["女将军，铠甲", "雪地里，黄昏，半身"],
  1079: ["年轻男子，白色汉服", "高山上，清晨，半身"],
  1080: ["小熊", "花海，白天"],
  1081: ["白发老奶奶，红色毛衣", "乡村的田野，白天，特写"],
  1082: ["中年男子，短发，风衣", "街边，夜晚，特写"],
  1083: ["小女孩，双马尾，白色连衣裙", "森林里，夜晚，半身"],
};

const cover = ([style, [look, scene]]: [string, [string, string]]): [string, Job] => [
  `styles/${style}.jpg`,
  {
    kind: "drawing",
    look: lookOf(Number(style)),
    text: scene,
    who: { text: look, seed: Number(style) },
    seed: Number(style),
    width: 360,
    height: 480,
  },
];

/** What music of a category makes one think of. */
const moods: Record<string, string[]> = {
  热门通用: ["城市 夜景 霓虹", "海边 黄昏", "星河", "街 夜", "城市 白天"],
  大气恢弘: ["雪山 日出", "高山 夕阳", "沙漠 黄昏", "海 日出"],
  轻灵欢快: ["花海 白天", "草原 晴", "花园 春", "海边 夏"],
  儿童梦幻: ["星河", "云海 晨", "花灯 夜", "海底", "森林 晨"],
  温暖柔情: ["海边 黄昏", "银杏 金色", "室内 暖光", "樱花 白天"],
  中国古风: ["山水 烟雨", "荷塘 晨", "竹林 晴", "红梅 雪", "古城 夜"],
};

const moodOf = (category: string, id: number) => {
  const views = moods[category] ?? [category];
  return `${views[id % views.length]} 风景`;
};

const tracks = (novelTabRows[339][0]?.music ?? []).flatMap(({ name, bgmList }) =>
  bgmList.flatMap((track): [string, Job][] => [
    [`tracks/${track.id}.mp3`, { kind: "music", ...trackTune(track), format: "mp3" }],
    [
      `tracks/${track.id}.jpg`,
      { kind: "picture", text: moodOf(name, track.id), seed: track.id, width: 120, height: 120 },
    ],
  ]),
);

/** The styles and the music of stories, by their addresses below "/novels/". */
export const novelPictures = new Map<string, Job>([
  ...Object.entries(scenes).map(cover),
  ...tracks,
]);
