import { nameOf, shopTool } from "./goodsNames";
import { mannerOf } from "./manners";
import { sell } from "./screenplay";

test.each([
  ["保温杯 2", "瓶", "保温杯"],
  ["IMG_2034", "咖啡", "咖啡"],
  ["headphones", undefined, "耳机"],
  ["Nuvora", "咖啡", "Nuvora"],
  ["a8f3c2", undefined, "黑色好物"],
  ["mmexport1690", "人", "黑色好物"],
])("a product on %s that looks like %s is called %s", (called, seen, name) => {
  expect(nameOf({ words: "", colour: "黑色", called, seen })).toBe(name);
});

test("a shop that nobody has named is no product", () => {
  expect(nameOf({ words: "", colour: "黑色", called: "IMG_2034", seen: "汽车" }, shopTool)).toBe(
    "这家小店",
  );
});

test("a film sells in the language of the shop, by the name of the product", () => {
  const said = (text: string, called?: string) =>
    sell(text, { manner: mannerOf(4), seconds: 10, seed: 3, called })
      .map((scene) => scene.said)
      .join(" ");
  expect(said("商品名称\n-马克杯\n核心卖点\n主卖点：倒热水不烫手")).toMatch(/马克杯.*倒热水不烫手/);
  expect(said("早上装热水，晚上还烫口", "保温杯")).toMatch(/这款保温杯|保温杯到底/);
  const english = said("Wireless headphones\nQuiet on the subway");
  expect(english).toMatch(/Wireless headphones.*Quiet on the subway/);
  expect(english).not.toMatch(/\p{Script=Han}/u);
});
