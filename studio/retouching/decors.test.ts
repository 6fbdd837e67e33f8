import { decorIn, missingIn } from "./decors";

test.each([
  ["中式风格，深色木家具", "carved", undefined],
  ["法式风格，橡木家具，白墙", "rolled", undefined],
  ["日式榻榻米", "low", "榻榻米"],
  ["北欧风，放一匹木马", undefined, "木马"],
  ["北欧风，给女儿做卧室，放一张书桌", undefined, "书桌"],
  ["欧式风格，墙角放着实木的雕花大床，挂着蓝色的窗帘", "rolled", "雕花大床"],
])("a room as “%s” has %s sofas, and lacks %s", (wish, lounge, missing) => {
  expect(decorIn(wish)?.lounge).toBe(lounge);
  expect(missingIn(wish, /^沙发$/)).toBe(missing);
});
