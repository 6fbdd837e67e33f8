import { decorIn, missingIn } from "./decors";

test.each([
  ["中式风格，深色木家具", "carved", undefined],
  ["法式风格，橡木家具，白墙", "rolled", undefined],
  ["日式榻榻米", "low", "榻榻米"],
  ["北欧风，放一匹木马", undefined, "木马"],
])("a room as “%s” has %s sofas, and lacks %s", (wish, lounge, missing) => {
  expect(decorIn(wish)?.lounge).toBe(lounge);
  expect(missingIn(wish, /^沙发$/)).toBe(missing);
});
