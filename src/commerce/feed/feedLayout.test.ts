/*
 * Checks the pure layout sums of the feed: cover heights with their fallbacks, the shape of a
 * template's own page, and the balancing of two columns.
 */
import type { LumoTemplate } from "../catalog/catalogRows";
import { lumoTemplates } from "../catalog/lumoCatalog";
import { lumoCoverHeight, lumoFeedColumns, posterShape } from "./feedLayout";

const none = { w: 0, h: 0 };

// At a width of 178 the cover's own size wins: 178 × 864 / 496 gives 310. Without it the scale
// decides, so 16:9 gives 100, and an unusable scale falls back to 16:9 upright, which gives 316.
test.each([
  [{ w: 496, h: 864 }, "9:16", 310],
  [none, "9:16", 316],
  [none, "16:9", 100],
  [none, "", 316],
  [none, "abc", 316],
  [none, "0:16", 316],
  [none, "9", 316],
])("a cover of %j for films of %s is %i high", (cover_size, scale, height) => {
  expect(lumoCoverHeight({ cover_size, scale }, 178)).toBe(height);
});

test("a template's own page has the shape of its film", () => {
  expect(posterShape({ cover_size: { w: 9, h: 16 }, scale: "3:4" })).toBeCloseTo(4 / 3);
  expect(() => lumoCoverHeight({ cover_size: none, scale: "" }, 0)).toThrow("封面宽度无效");
});

test("the columns grow alike, the left one first", () => {
  const [one] = lumoTemplates;
  if (!one) throw new Error("the catalog is empty");
  const rowOf = (id: number, name: string, h: number): LumoTemplate => ({
    ...one,
    id,
    name,
    cover_size: { w: 100, h },
  });
  const long = "一个两行都写不完的名字".repeat(3);
  // One-line tiles take 161 points and the two-line one 181. After the first two the left column
  // is shorter, 161 to 181, and gets the third; at 322 it then leaves the fourth to the right.
  const rows = [rowOf(1, "😀", 100), rowOf(2, long, 100), rowOf(3, "短", 100), rowOf(4, "短", 100)];
  const columns = lumoFeedColumns(rows, 100).map((column) => column.map(({ item }) => item.id));
  expect(columns).toEqual([
    [1, 3],
    [2, 4],
  ]);
});
