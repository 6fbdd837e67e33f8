import { readBrief } from "../picture/brief";
import { undrawable } from "../picture/canDraw";
import { readWish } from "./readWish";

/** The thing that a picture is about, or what there is in its landscape. */
const shown = (wish: string) => {
  const { subject, land = [] } = readBrief(wish, 1);
  return subject.kind === "thing" ? [subject.thing, ...(subject.others ?? [])] : land;
};

test.each([
  // Flowers grow, until somebody has a bunch of them.
  ["院子里的粉色月季", "roses"],
  ["一束绣球花", "hydrangeas"],
  // A sort of things is one heap of all kinds.
  ["几种水果", "fruitPlate"],
  ["各种蔬菜", "harvest"],
  // It snows where snowmen are built.
  ["两个女孩在院子里堆雪人", "snowfield"],
  ["老虎钳", "pliers"],
])("%s shows %s", (wish, name) => {
  expect(undrawable(readWish(wish))).toBeUndefined();
  expect(shown(wish).filter((one) => one === name)).toHaveLength(1);
});

/** They end as something else does. */
test.each(["爬山虎", "穿山甲", "不倒翁", "平衡车"])(
  "nobody draws something else for %s",
  (name) => {
    expect(undrawable(readWish(name))?.name).toBe(name);
  },
);
