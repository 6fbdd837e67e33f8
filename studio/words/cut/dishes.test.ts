/*
 * Checks dish names alone through dishOf, then in whole wishes through readWish, where the words
 * around a dish count too.
 */
import { readWish } from "../readWish";
import { dishOf } from "./dishes";

test.each([
  ["铁锅炖大鹅", /^cooked pot .*chunk/],
  ["清蒸鲈鱼", /^cooked plate .*fish/],
  ["小鸡炖蘑菇", /^cooked plate .*chunk\S+ cap/],
  ["鲫鱼豆腐汤", /^cooked soup .*fish\S+ cube/],
  ["番茄牛腩", /wedge\S+ cube/],
])("%s is made of what it says, and in what it says", (name, thing) => {
  expect(dishOf(name)?.draws.thing).toMatch(thing);
});

test.each(["小鸡", "锅包肉", "蚂蚁上树", "鸡肉"])(
  "%s tells of no dish that anybody knows",
  (name) => {
    expect(dishOf(name)).toBeUndefined();
  },
);

test("whoever cooks does so, and a dish stands in the pot that is named later", () => {
  const thingsIn = (wish: string) => readWish(wish).words.flatMap(({ draws }) => draws.thing ?? []);
  // Without a person in the text, "炖鸡汤" could become one dish and leave no deed.
  expect(readWish("奶奶在厨房炖鸡汤").deeds).toMatchObject([
    { who: { text: "奶奶" }, act: { text: "炖" }, what: { text: "鸡汤" } },
  ]);
  // A name without a vessel gets a plate, so the pot must come from "砂锅里".
  expect(thingsIn("黄焖鸡，砂锅里冒着热气")).toContainEqual(expect.stringMatching(/^cooked pot/));
});
