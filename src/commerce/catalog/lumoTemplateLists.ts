import type { LumoCategory, LumoHomeSection, LumoTemplate } from "./catalogRows";
import type { GoodsKey } from "./goods";
import { idsOfCategory, rowsOf, templateRows, templateSources } from "./templateSources";
import { plotFamily } from "./templateTable";

/** What most people remake, the first ones on purpose. */
// biome-ignore format: eighteen a line
const hot = [
  69, 81, 71, 138, 141, 142, 85, 41, 32, 36, 83, 14, 18, 49, 35, 37, 28, 80,
  278, 124, 297, 33, 106, 280, 95, 143, 82, 308, 21, 161, 274, 146, 301, 9, 114, 283,
  88, 154, 68, 309, 19, 165, 286, 134, 294, 27, 107, 275, 86, 130, 77, 305, 47, 162,
  273, 156, 299, 11, 105, 272, 92, 152, 76, 307, 24, 266, 271, 127, 295, 45, 110,
];

const likesOf = (id: number) => templateRows.get(id)?.like_counts ?? 0;
const mostLiked = (category: number) =>
  idsOfCategory(category).sort((one, other) => likesOf(other) - likesOf(one));

/** One category holds all for the skin and all for the house; its shelf on the home page is for the skin alone. */
const beauty: readonly GoodsKey[] = [
  "lipstick",
  "perfume",
  "serum",
  "cream",
  "sunscreen",
  "shampoo",
];
const beautyIds = templateSources.flatMap(({ id, goods }) => (beauty.includes(goods) ? id : []));
const isOfBeauty = (id: number) => beautyIds.includes(id);
const beautyCategory = 8;
const beautyFirst = mostLiked(beautyCategory).sort(
  (one, other) => Number(isOfBeauty(other)) - Number(isOfBeauty(one)),
);

const reply = <Data>(data: Data) => ({ code: 0, message: "success", data });

function category(
  id: number,
  name: string,
  title: string,
  sort: number,
  ids = mostLiked(id),
): LumoCategory {
  return {
    id,
    name,
    index_name: title,
    platform: 1,
    type: 1,
    icon: "",
    min_version: "",
    max_version: "",
    sort,
    enable: 1,
    example_video_ids: ids,
    created_at: "2026-01-10T10:00:00+08:00",
    updated_at: "2026-01-10T10:00:00+08:00",
  };
}

export const lumoHomeCategories = reply([
  category(4, "🔥热门", "🔥爆款带货视频", 99, hot),
  category(32, "带货模版", "带货模版", 10, idsOfCategory(32)),
  category(3, "AI剧情带货", "AI剧情带货", 10),
  category(14, "AI带货", "AI带货视频", 9),
  category(6, "服装穿搭", "AI女装带货", 9),
  category(10, "AI探店", "AI探店视频", 8),
  category(16, "AI跨境电商", "AI跨境电商", 7),
  category(beautyCategory, "美妆百货", "AI美妆带货", 6, beautyFirst),
  category(20, "服装穿搭", "AI童装带货", 0),
  category(19, "服装穿搭", "AI男装带货", 0),
]);

/** Shelves were put together before their templates had as many likes, and leave out the fields. */
const shelved = (row: LumoTemplate): LumoTemplate => ({
  ...row,
  like_counts: Math.floor(row.like_counts / 64),
  config_items: null,
});

const longestShelf = 24;

export const lumoHomeVideos = reply<LumoHomeSection[]>(
  lumoHomeCategories.data.map(({ id, index_name, example_video_ids }) => ({
    code: id,
    name: index_name,
    videos: rowsOf(
      example_video_ids
        .filter((one) => id !== beautyCategory || isOfBeauty(one))
        .slice(0, longestShelf),
    ).map(shelved),
  })),
);

export const lumoTemplatePage = reply({
  list: rowsOf([69, 81, 71]),
  total: 60,
  page: 1,
  page_size: 3,
});

/** The last ones of their category ask for no words, and stand in its list alone. */
const shopping = rowsOf(idsOfCategory(plotFamily.category)).slice(0, 84);

export const lumoShoppingTemplates = { total: shopping.length, templates: shopping };

export const lumoCategoryTemplates = { templates: rowsOf(templateSources.map(({ id }) => id)) };
