import { assetOrigin } from "@/core/settings";
import type { FeatureRequest } from "@/home/homeCatalog";
import { orlimCategories, popularChannel } from "./orlimTemplateCatalog";

/** Channels stand in an order of their own. */
const channelIds = [
  popularChannel,
  ...[69, 68, 64, 61, 58, 53, 54, 41, 42, 44, 40, 43, 45, 46, 47, 48, 49, 50, 59],
];

/** A picture that leads to a tool. */
const banner = (inspiration: Required<FeatureRequest>) => ({
  displayUrl: `${assetOrigin}/templates/banners/${inspiration.id}.jpg`,
  inspiration,
});

export const orlimTemplateScreenData = {
  categories: channelIds.flatMap((id) => orlimCategories.filter((category) => category.id === id)),
  banners: [
    banner({ id: 347, title: "AI唱歌跳舞", otherSupport: 3005 }),
    banner({ id: 405, title: "AI短剧", otherSupport: 1002 }),
    banner({ id: 348, title: "带货视频", otherSupport: 1001 }),
  ],
  /** The popular templates that come first, in this order. */
  popularIds: [
    222030, 221060, 222072, 222082, 222056, 222068, 211002, 222069, 210004, 222006, 221043, 222001,
    221075, 221068, 221007, 221072, 96020, 160002, 221074, 221064,
  ],
};

/** What the empty search offers, one set at a time. */
export const searchKeywords = [
  ["仙女", "变身", "守护", "民国", "古风", "霸道总裁"],
  ["治愈", "美女", "猫", "绘图", "守护", "儿童绘本"],
];
