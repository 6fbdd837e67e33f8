import { createDice } from "../../../texts/dice";
import { writeAcrostic } from "./acrostics";

test.each([
  ["我妈叫李桂芳，下个月六十五岁生日，用她名字写个藏头诗", "李桂芳，生日快乐"],
  ["我们班主任刘敏退休了，用她名字写首藏头诗", "刘敏，平安喜乐"],
  ["儿子王子轩满月，想用他的名字写", "王子轩，健康成长"],
  ["给我老婆写首藏头诗，她明天过生日", "老婆，生日快乐"],
  ["想把新婚快乐四个字藏进去，我表哥下周结婚", "新婚快乐"],
  ["写一首关于秋天的藏头诗", "秋天"],
])("the lines of %s begin with %s", (wish, hidden) => {
  const { 藏字, 诗句 = [] } = writeAcrostic(wish, createDice(1));
  expect(藏字).toEqual([hidden]);
  expect(诗句.map((line) => line.charAt(0) || "，").join("")).toBe(hidden);
});
