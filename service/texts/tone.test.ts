import { isUnwelcome } from "./tone";

test.each([
  ["袖子太短", true],
  ["上菜有点慢", true],
  ["库存积压严重", true],
  ["客诉增加", true],
  ["还有一个岗位招不到", true],
  ["少了两箱矿泉水", true],
  ["退货少了一半", false],
  ["从不迟到", false],
  ["没出过差错", false],
  ["不占地方", false],
  ["慢炖三小时", false],
  ["早餐不错", false],
])("%s is unwelcome: %s", (phrase, is) => {
  expect(isUnwelcome(phrase)).toBe(is);
});
