import { homeTools } from "@/home/tools";

/** The tools that make music, by the ids under which they are opened: songs sing our words or the user's. */
export const orlimMusicTools = [
  { insId: 318, title: homeTools[318].title, sings: "our words" },
  { insId: 319, title: homeTools[319].title, sings: "own words" },
  { insId: 320, title: homeTools[320].title, sings: "nothing" },
] as const;

const musicTool = (insId: number) => orlimMusicTools.find((tool) => tool.insId === insId);
export const musicTitle = (insId: number) => musicTool(insId)?.title ?? "纯音乐创作";
export const singsIn = (insId: number) => musicTool(insId)?.sings;

interface MusicStyle {
  id: number;
  styleName: string;
}

/** Of each category one style can be chosen. */
export interface MusicStyleCategory {
  /** Each tool has ids of its own. */
  categoryId: number;
  styleCategory: string;
  styleList: MusicStyle[];
}

const singerCategory = "歌手性别";
export const isOfSinger = ({ styleCategory }: Pick<MusicStyleCategory, "styleCategory">) =>
  styleCategory === singerCategory;

const numbered = (firstId: number, names: string[]): MusicStyle[] =>
  names.map((styleName, index) => ({ id: firstId + index, styleName }));

const genres = [
  ...["民谣", "流行", "摇滚", "国风", "嘻哈", "R&B", "朋克", "电子", "爵士", "雷鬼", "DJ"],
  ...["流行朋克", "迪斯科舞曲", "未来贝斯", "流行说唱", "陷阱说唱", "旋律说唱", "国风电子"],
  ...["古风音乐", "流行摇滚", "流行爵士", "巴塞诺瓦", "当代节奏布鲁斯"],
];
const feelings = [
  ...["快乐", "活力", "EMO", "鼓舞", "怀旧", "兴奋", "伤感", "放松", "浪漫", "思念", "律动"],
  ...["梦幻", "平静"],
];

const styles = {
  歌曲风格: [...numbered(106, genres), { id: 304, styleName: "福音黑人" }],
  感情风格: numbered(129, feelings),
  音色风格: numbered(142, ["温暖", "明亮", "烟嗓", "电音", "甜美"]),
  [singerCategory]: numbered(147, ["随机", "女声", "男声"]),
};

const categoriesFrom = (firstId: number): MusicStyleCategory[] =>
  Object.entries(styles).map(([styleCategory, styleList], index) => ({
    categoryId: firstId + index,
    styleCategory,
    styleList,
  }));

const catalogs = new Map([
  [318, categoriesFrom(1)],
  [319, categoriesFrom(5)],
  [320, []],
]);

/** What can be chosen for a tool; music without a singer has no styles. */
export const orlimMusicCatalog = (insId: number) => catalogs.get(insId);
