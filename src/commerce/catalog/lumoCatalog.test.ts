import { createHash } from "node:crypto";
import { lumoTemplateActors } from "../lumoActors";
import { actorsOfEachSex } from "./actors";
import {
  configurationOf,
  isLumoPerformerField,
  lumoCatalog,
  lumoCategories,
  lumoEntries,
  lumoMedia,
  lumoSections,
  lumoShopping,
  lumoTemplates,
  lumoToolItems,
  orderedLumoTemplates,
} from "./lumoCatalog";
import { lumoCatalogSnapshot } from "./lumoCatalogSnapshot";
import { lumoHomeVideos, lumoShoppingTemplates } from "./lumoTemplateLists";

const { templates, toolConfigurations, localization } = lumoCatalog;
const templateOf = (id: number) => templates.find((row) => row.id === id);

test("the lists have the lengths and the first rows that phones know", () => {
  const lengths = lumoCatalog.categories.map((row) => [row.id, row.example_video_ids.length]);
  expect(lengths).toEqual([
    [4, 71],
    [32, 93],
    [3, 42],
    [14, 63],
    [6, 22],
    [10, 9],
    [16, 17],
    [8, 55],
    [20, 5],
    [19, 5],
  ]);
  const firstOf = (rows: readonly { id: number }[], most: number) =>
    rows.slice(0, most).map(({ id }) => id);
  expect(firstOf(lumoSections[0]?.items ?? [], 18)).toEqual([
    69, 81, 71, 138, 141, 142, 85, 41, 32, 36, 83, 14, 18, 49, 35, 37, 28, 80,
  ]);
  expect(firstOf(lumoShopping, 12)).toEqual([
    212, 215, 254, 197, 237, 243, 221, 218, 199, 236, 216, 248,
  ]);
  expect(lumoShopping).toHaveLength(84);
  expect(toolConfigurations.map(({ tool }) => tool.id)).toEqual([
    1, 3, 2, 4, 5, 6, 7, 8, 9, 10, 12,
  ]);
  expect(lumoEntries.map(({ id }) => id)).toEqual([15, 34, 19, 18, 16, 17, 20, 22, 13, 14, 12]);
  expect([localization.markets.length, localization.languages.length]).toEqual([7, 9]);
  expect(lumoCatalogSnapshot().templates).not.toBe(templates);
});

test("a template stands where it was first listed, and is what was last said of it", () => {
  const shelved = lumoHomeVideos.data[0]?.videos.find(({ id }) => id === 41);
  expect([shelved?.like_counts, shelved?.config_items]).toEqual([11, null]);
  expect([templateOf(41)?.like_counts, templateOf(41)?.config_items]).toEqual([707, []]);
  expect(templates.findIndex(({ id }) => id === 41)).toBe(7);
});

test("what a template needs has one key, in whichever list it is found", () => {
  for (const row of lumoShoppingTemplates.templates)
    expect(row.config_items).toEqual(templateOf(row.id)?.config_items);
});

test("every template leads to a film that can be ordered and read again", () => {
  expect(new Set(templates.map(({ name }) => name)).size).toBe(templates.length);
  const faulty = templates.filter(({ tool_id, shopping_video_id, config_items }) => {
    const samples = configurationOf(tool_id)?.shoppingVideos ?? [];
    const fields = config_items ?? [];
    const fits = fields.every(
      ({ max_length, example }) => max_length === 0 || [...example].length <= max_length,
    );
    const keys = new Set(fields.map(({ ai_key }) => ai_key));
    const isFollowed = samples.length === 0 || samples.some(({ id }) => id === shopping_video_id);
    const isComplete = tool_id === 11 ? fields.some(({ type }) => type === "image") : isFollowed;
    return !fits || !isComplete || keys.size !== fields.length;
  });
  expect(faulty).toEqual([]);
  const named = (id: number) => templateOf(id)?.config_items?.map(({ name }) => name);
  expect(named(212)).toEqual(["男主", "女主", "产品"]);
  expect(named(243)?.slice(4)).toEqual(["台词1", "台词2", "台词3", "台词4", "台词5", "台词6"]);
});

test("all actors can be chosen", () => {
  expect(lumoTemplateActors(templates)).toHaveLength(2 * actorsOfEachSex);
  const [first] = lumoTemplateActors(templates, 243);
  expect(first).toMatchObject({ templateId: 243, fieldIndex: 0 });
});

test("a shelf holds what it is called after, and what is sold abroad speaks English", () => {
  const shelfOf = (id: number) => lumoSections.find((one) => one.id === id)?.items ?? [];
  const strange = shelfOf(8).filter(
    ({ selling_point }) => !/口红|香水|精华|面霜|防晒|洗发/.test(selling_point),
  );
  expect([strange, shelfOf(8).length > 10]).toEqual([[], true]);
  const foreign = shelfOf(16).map((row) => [
    row.target_lang,
    /\p{Script=Han}/u.test(row.selling_point),
  ]);
  expect(foreign).toEqual(foreign.map(() => ["2", false]));
});

/** Orders that are on their way name templates, samples and fields by these. New ones come after them. */
test("what shipped is still there", () => {
  const shipped = [...templates]
    .filter(({ id }) => id <= 311)
    .sort((one, other) => one.id - other.id)
    .map((row) => [
      row.id,
      row.tool_id,
      row.shopping_video_id,
      row.config_items?.map(({ ai_key, type, name }) => [ai_key, type, name]),
    ]);
  const digest = createHash("sha256").update(JSON.stringify(shipped)).digest("hex");
  expect(digest).toBe("5b8abdcedb1072d1dd041c50613cad98c4cdc0a8fa0ed73aee7772be483894c5");
});

test("lists leave out what can't be shown, and keep the order that is asked for", () => {
  const rows = lumoTemplates.slice(0, 3);
  const [first, second, third] = rows;
  if (!first || !second || !third) throw new Error("the catalog is empty");
  const offered = [first, { ...second, enable: 0 }, { ...third, video: "" }];
  const ids = [third.id, second.id, first.id, 9999, first.id];
  expect(orderedLumoTemplates(ids, offered)).toEqual([first, first]);
  expect([lumoToolItems(11), lumoToolItems(99)]).toEqual([[], []]);
  expect(lumoCategories.every(({ items }) => items.length > 0)).toBe(true);
});

test.each([
  ["人物2\u3000面部", true],
  ["人物A", true],
  ["女主形象", true],
  ["人物C", false],
  ["男主 形象", false],
  ["人物3面部", false],
  ["产品", false],
])("the part of %s is played by somebody: %s", (name, isPerformer) => {
  expect(isLumoPerformerField({ type: "image", name })).toBe(isPerformer);
  expect(isLumoPerformerField({ type: "text", name })).toBe(false);
});

test.each([
  ["http://a.test/http://b", "https://a.test/http://b"],
  ["https://a.test/x", "https://a.test/x"],
  ["", ""],
])("the address %s is opened as %s", (address, secure) => {
  expect(lumoMedia(address)).toBe(secure);
});
