/*
 * Pins down the shipped catalog, so that a changed id, title or otherSupport fails here. One test
 * compares the rows list by list, the other the marks that set some tools apart.
 */
import { type CatalogEntry, orlimHomeCatalog } from "./homeCatalog";

const { headInsList, iconList, categoryList } = orlimHomeCatalog;
/**
 * A tool that stands in several lists, or twice in one as 347 does, is in here as often.
 */
const all = [...headInsList, ...iconList, ...categoryList.flatMap(({ insList }) => insList)];

const line = ({ id, title, otherSupport }: CatalogEntry) => `${id} ${title} ${otherSupport}`;
/**
 * The Set drops such repeats, so each id counts once however many of its rows match.
 */
const idsWith = (isMeant: (entry: CatalogEntry) => unknown) => [
  ...new Set(all.filter(isMeant).map(({ id }) => id)),
];

// Drafts, receipts and templates of phones in use name these ids and titles.
it("keeps every row that was shipped", () => {
  expect(headInsList.map(line)).toEqual(["405 AI短剧 1002", "428 人生剧场 1004"]);
  expect(iconList.map(({ id }) => id)).toEqual([348, 427, 347, 404, -1]);
  // Turned into an object below, so the order of the tools within a category is checked, but not
  // the order of the categories.
  const rows = categoryList.map(({ id, name, insList }) => [`${id} ${name}`, insList.map(line)]);
  expect(Object.fromEntries(rows)).toEqual({
    "23 AI视频": [
      "418 剧情带货 1001",
      "339 小说推文视频 8001",
      "408 图生视频 1001",
      "301 文生视频 1002",
      "347 AI唱歌跳舞 3005",
      "305 创意特效 1006",
      "302 首尾帧生视频 1003",
      "303 多图融合视频 1004",
      "347 AI唱歌跳舞 3005",
      "348 带货视频 1001",
      "405 AI短剧 1002",
      "417 探店视频 1001",
      "427 AI婚礼故事 1004",
      "422 爆款复刻 1007",
    ],
    "42 AI精选": [
      "417 探店视频 1001",
      "327 口播数字人 6001",
      "419 电商详情页 2002",
      "346 照片数字人 6006",
      "404 AI情感视频 8001",
      "329 宠物唱歌 6003",
      "331 表情模仿秀 6005",
      "330 对口型唱歌 6004",
    ],
    "43 AI设计": [
      "420 AI形象改造 2002",
      "338 AI装修 2003",
      "306 AI绘图 31",
      "311 AI修图 2002",
      "307 人像写真 2001",
      "308 照片增肌 15",
      "309 老照片修复 22",
      "310 画质变清晰 23",
    ],
    "11 AI电商": [
      "348 带货视频 1001",
      "312 服装商拍 34",
      "314 创意海报 3002",
      "315 AI扩图 3003",
      "316 AI抠图 3004",
    ],
    "12 AI写歌": [
      "318 主题写歌 4002",
      "319 歌词写歌 4003",
      "320 纯音乐创作 4004",
      "317 歌词创作 4001",
    ],
    "14 AI生活办公": ["323 PPT创作 3", "324 文案配音 2", "334 AI翻译 7002", "401 更多功能 7001"],
  });
});

it("marks the tools that stand out", () => {
  // A bare sort compares numbers as text, which gives the right order here because all these ids
  // have three digits.
  expect(idsWith(({ hotIcon }) => hotIcon).sort()).toEqual([339, 348, 418, 422, 427, 428]);
  expect(idsWith((entry) => entry.supportQuality).sort()).toEqual([
    301, 348, 405, 408, 417, 418, 422,
  ]);
  // Just one tool goes without an insId; a second one would fail here.
  expect(idsWith(({ insId }) => insId === undefined)).toEqual([401]);
});
