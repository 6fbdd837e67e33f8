import { drawGarments } from "../../fashion/flat";
import { isCovered } from "../../fashion/piece";
import { openTestEyes } from "../../photos/testing/openTestEyes";
import { looksAt } from "./counter";
import { goodsOn } from "./goods";

beforeAll(openTestEyes);

test("clothes are seen with their hood, on a mannequin, and from near at both ends", () => {
  const hoodie = {
    kind: "top",
    neck: "hood",
    sleeve: 1,
    length: 70,
    front: "zip",
    colour: "#3a5f9a",
  } as const;
  const goods = goodsOn(drawGarments({ garments: [hoodie], width: 600, height: 800 }));
  expect(looksAt(goods, false)).toEqual(["whole", "worn", "near", "hem"]);
  const { width, height } = goods.picture;
  expect(isCovered(goods.picture, width / 2, 0.06 * height)).toBe(true);
});
