/*
 * Feeds prompts to readPosterWords and checks which words become title, line, offer and notes.
 */
import { type PosterWords, readPosterWords } from "./posterWords";

test.each<[string, Partial<PosterWords>]>([
  [
    "奶茶海报，标题“今天也要甜”，副标题“第一杯，我请你”，右下角写“第二杯半价”，时间：10月1日，地点：朝阳路18号",
    {
      title: "今天也要甜",
      line: "第一杯，我请你",
      offer: "第二杯半价",
      notes: ["时间 10月1日", "地点 朝阳路18号"],
    },
  ],
  [
    "主标题“追光者”，动感构图，配一句短文案：天亮之前，先出发。",
    { title: "追光者", line: "天亮之前，先出发" },
  ],
  ["招聘海报，标题：我们在找你，蓝色背景", { title: "我们在找你", line: "", notes: [] }],
  ["“夏夜回响”音乐节，底部小字「西岸」", { title: "夏夜回响", notes: ["西岸"] }],
  ["请帮我做一张蛋糕店的宣传海报", { title: "蛋糕店" }],
  ["爸爸节快乐", { title: "爸爸节快乐" }],
  [
    "老王牛肉面国庆开业，全场8折，10月1日至10月3日，地址：人民路88号",
    {
      title: "老王牛肉面国庆开业",
      offer: "全场8折",
      notes: ["10月1日至10月3日", "地址 人民路88号"],
    },
  ],
  [
    "社区中秋晚会海报，9月15日晚上7点，猜灯谜、赏月",
    { title: "社区中秋晚会", line: "猜灯谜、赏月", notes: ["9月15日晚上7点"] },
  ],
])("“%s”", (prompt, words) => {
  // toMatchObject looks at just the fields that a row names, but an array must match whole:
  // `notes: []` fails as soon as one note is found. isSale, prices and items stay unchecked here.
  expect(readPosterWords(prompt, 1)).toMatchObject(words);
});
