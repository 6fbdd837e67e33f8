import { withRecipe } from "../fashion/recipe";
import { paintedOn } from "../talking/sex";
import { shownOn } from "./shown";

const jpeg = Uint8Array.of(0xff, 0xd8, 0xff, 0xda);

test.each([
  ["穿西装的男人站在街上", "man"],
  ["公园里的小女孩", "girl"],
  ["雪山", undefined],
  ["两个男孩在踢球", undefined],
])("a drawing of %s is known again as %s", (text, age) => {
  const shown = shownOn({ text, seed: 3, width: 90, height: 120, look: "clear" });
  expect(paintedOn(shown ? withRecipe(jpeg, shown) : jpeg)?.age).toBe(age);
});
