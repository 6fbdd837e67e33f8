import { divide } from "./divide";

test("a text is divided where someone would pause, never inside a number or a word", () => {
  const parts = divide(
    "“真的吗？”她问。这款原价1,299元的空气炸锅从8:05开始只要399元再也不用为做饭这件事情麻烦了而且还送一整套烘焙模具给你",
  );
  expect(parts).toEqual([
    "“真的吗？”她问。",
    "这款原价1,299元的空气炸锅从8:05开始只要399元再也不用为做饭这件事情",
    "麻烦了而且还送一整套烘焙模具给你",
  ]);
});
