import { readWish } from "../words/readWish";
import { undrawable } from "./canDraw";
import { refusalOf } from "./possible";

const refusal = (wish: string) => refusalOf(wish, (text) => undrawable(readWish(text)));

test.each([
  // All of it is named at once, and what remains can be drawn.
  ["女孩在草地上，远处是金字塔，旁边一只鸵鸟", "金字塔、鸵鸟", "女孩在草地上"],
  ["小女孩在走廊里跳绳", "走廊", "小女孩跳绳"],
  ["一把紫砂壶和两个茶杯放在竹席上", "竹席", "一把紫砂壶和两个茶杯"],
  // Without whom or what it is about, nothing remains.
  ["一只麒麟踏着祥云，旁边是小猫", "麒麟", undefined],
  // What a wish is about is never lost between the words that are known.
  ["梅兰竹菊四幅画，挂在堂屋里", "梅兰竹菊", undefined],
  ["花好月圆，挂在客厅里", "花好月圆", undefined],
])("%s is refused for %s", (wish, name, rest) => {
  expect(refusal(wish)).toMatchObject({ name, rest });
});
