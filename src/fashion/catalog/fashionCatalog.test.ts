/*
 * Pins the catalog to known ids, names, counts and group sizes, so that a row lost or renamed by
 * accident makes a test fail. The examples for creating models are checked in the same way, and
 * against the models' pictures.
 */
import { catalogGroups, catalogItem, fashionRegistry, modelCreation } from "./fashionRegistry";

test("the catalog is whole, and its rows are those that stored forms name", () => {
  const { models, clothes, defaults } = fashionRegistry;
  for (const [rows, count] of [
    [models, 44],
    [clothes, 39],
  ] as const) {
    // A set holds a repeated id or name once, so these are the numbers of different ones.
    expect(new Set(rows.map(({ id }) => id)).size).toBe(count);
    expect(new Set(rows.map(({ name }) => name)).size).toBe(count);
  }
  expect([models[0], clothes[0]]).toMatchObject([
    { id: 91851, name: "mote25" },
    { id: 91811, name: "sy13" },
  ]);
  // Both kinds use the id 91826 for different rows, so an id has to be looked up together with its
  // kind.
  expect(catalogItem("model", 91826)?.name).toBe("mote15");
  expect(catalogItem("cloth", 91826)?.name).toBe("tz12");
  expect(defaults.map((id) => catalogItem("model", id))).not.toContain(undefined);
  expect(new Set(defaults).size).toBe(20);
  const shown = (kind: "model" | "cloth") => catalogGroups(kind).map(({ items }) => items);
  // Groups overlap: the four of the models have 61 places for 44 rows, those of the clothes 54 for
  // 39.
  expect(shown("model").map((items) => items.length)).toEqual([17, 14, 21, 9]);
  expect(shown("cloth").map((items) => items.length)).toEqual([18, 17, 10, 9]);
  // Sets that the tab of all sets lacks are found among the popular ones.
  expect([new Set(shown("model").flat()).size, new Set(shown("cloth").flat()).size]).toEqual([
    44, 39,
  ]);
});

test("the examples of models keep their names and the length of their words", () => {
  const { presets } = modelCreation;
  expect(presets.map(({ id, name, prompt }) => [id, name, prompt.length])).toEqual([
    [3, "青春少女", 50],
    [4, "青春少年", 47],
    [5, "小男孩", 111],
    [6, "小女孩", 35],
    [7, "户外男模", 102],
    [8, "商务男模", 455],
    [9, "运动男模", 44],
    [10, "商务女模", 59],
  ]);
  const pictures = fashionRegistry.models.map(({ url }) => url);
  for (const { url } of presets) expect(pictures).toContain(url);
});
