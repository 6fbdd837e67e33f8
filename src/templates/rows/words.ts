/*
 * Lists families of a single row each, built from two shared bases, one for pictures and one for
 * films. An `insId` may stand in more than one family, as 318 does, so it is no key to a family.
 */
import type { TemplateFamily } from "../templateFamily";

const picture = { categories: [63], ratio: 0.75 };
/**
 * Built on `picture`, so a new category or ratio there reaches the films too; only `isFilm` sets
 * them apart.
 */
const film = { ...picture, isFilm: true };

/** Works that begin with words: songs, slides, readings, and pictures that a sentence changes. */
// biome-ignore format: one template a line
export const wordTemplates: TemplateFamily[] = [
  { insId: 318, ...film, rows: [{ id: 221064, title: "写给十年后的自己" }] },
  { insId: 318, ...film, rows: [{ id: 222171, title: "给妈妈唱首歌" }] },
  { insId: 319, ...film, rows: [{ id: 221083, title: "外婆的澎湖湾新唱" }] },
  { insId: 319, ...film, rows: [{ id: 222173, title: "末班地铁" }] },
  { insId: 320, ...film, rows: [{ id: 221084, title: "雨夜钢琴小品" }] },
  { insId: 320, ...film, rows: [{ id: 222172, title: "夏夜竹椅晚风" }] },
  { insId: 317, ...picture, rows: [{ id: 221085, title: "毕业季民谣歌词" }] },
  { insId: 419, ...picture, rows: [{ id: 221068, title: "一张图变详情页" }] },
  { insId: 311, ...picture, rows: [{ id: 221086, title: "路人一键消失" }] },
  { insId: 420, ...picture, rows: [{ id: 221087, title: "十二种发型试一遍" }] },
  { insId: 323, ...picture, rows: [{ id: 221088, title: "季度复盘十页说清" }] },
  { insId: 324, ...film, rows: [{ id: 221089, title: "深夜电台开场白" }] },
];
