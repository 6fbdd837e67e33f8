import { drawingExamples } from "@/pictures/drawing/drawingExamples";
import { drawingStyles, referenceModes } from "@/pictures/drawing/drawingTool";
import type { Job, JobOf } from "../../studio/studio";

/** How the studio calls the styles. */
export const looks: Record<string, JobOf<"drawing">["look"]> = {
  "通用智能3.0": "clear",
  "通用智能2.0": "soft",
  真人写实: "photo",
  国风3D卡通: "palace",
  吉卜力漫画: "meadow",
  文字海报: "poster",
  儿童绘本: "crayon",
  国风水彩: "wash",
  古风水墨: "silk",
  二次元漫画: "anime",
  国风武侠: "wuxia",
  中国水墨: "ink",
  厚涂漫画: "impasto",
  扁平插画: "flat",
  美漫: "comic",
  机甲风: "mecha",
  蒸汽朋克: "brass",
};

const drawn = (id: number, text: string, style: string, width: number, height: number): Job => ({
  kind: "drawing",
  text,
  look: looks[style] ?? "clear",
  seed: id,
  width,
  height,
});

/** Something that each style is good at. */
const samples: Record<number, string> = {
  1057: "花海里回头微笑的长发少女，逆光",
  1054: "白猫在窗边晒太阳",
  1053: "热咖啡放在木桌上",
  1055: "穿汉服的小姑娘，红灯笼，庭院",
  1056: "小女孩在草原上，夏天",
  1041: "海边日落，写着“夏日来信”",
  1049: "小熊在森林里喝茶",
  1050: "汉服女子在桃花树下，晴天",
  1051: "松树下弹琴的古风先生",
  1042: "穿校服的双马尾少女，樱花",
  1052: "竹林里持剑的侠客",
  1047: "山水，渔船，远山",
  1044: "狐狸在森林里，清晨",
  1046: "柴犬在草原上，晴天",
  1048: "穿卫衣的少年，城市，白天",
  1043: "雪地里的机甲战士",
  1045: "穿大衣的先生，街头，暖光",
};

/** What each use of a reference picture is good for. */
const uses: Record<number, string> = { 2: "仙女在云海", 1: "女生 头像 花园", 0: "奶茶 棚拍" };

/** Every picture of the drawing page, by its address below "/drawing/". */
export const drawingPictures = new Map<string, Job>([
  ...drawingStyles.map(({ id, name }): [string, Job] => [
    `styles/${id}.jpg`,
    drawn(id, samples[id] ?? name, name, 342, 282),
  ]),
  ...referenceModes.map(({ id, title }): [string, Job] => [
    `modes/${id}.jpg`,
    drawn(id, uses[id] ?? title, "通用智能3.0", 342, 282),
  ]),
  ...drawingExamples.map(({ id, prompt, style }): [string, Job] => [
    `examples/${id}.jpg`,
    drawn(id, prompt, style.name, 600, 800),
  ]),
]);
