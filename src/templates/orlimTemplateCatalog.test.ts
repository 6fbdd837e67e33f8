/*
 * Checks the real catalog rows against the shipped titles, the prompt table, the channels and the
 * limits of each tool's form, then tries paging, seeds and origins. Several checks collect the
 * rows that break a rule and compare them with an empty list, so a failure names them. Seeds and
 * origins start from a row that `templateOf` picks by tool.
 */
import { findEffect, isEffectProfile } from "@/videos/effects/effectTools";

import {
  type OrlimTemplate,
  orlimCategories,
  orlimTemplateSeed,
  orlimTemplates,
  readOrlimTemplateOrigin,
  selectOrlimTemplates,
} from "./orlimTemplateCatalog";
import { orlimTemplatePrompts } from "./orlimTemplatePrompts";
import { orlimTemplateScreenData, searchKeywords } from "./orlimTemplateScreenData";
import shippedTemplates from "./testing/shippedTemplates.json";

/**
 * The table fills one of the two fields and leaves the other empty, so `||` picks the one in use;
 * an id without an entry gives the empty text.
 */
const textOf = ({ id }: OrlimTemplate) => {
  const { userPrompt = "", prompt = "" } = orlimTemplatePrompts[id] ?? {};
  return userPrompt || prompt;
};
function templateOf(tool: number): OrlimTemplate {
  const template = orlimTemplates.find(({ insId }) => insId === tool);
  if (!template) throw new Error(`the catalog has no template of ${tool}`);
  return template;
}

test("no template that shipped changes its id or title", () => {
  const titles = Object.fromEntries(orlimTemplates.map(({ id, title }) => [id, title]));
  expect(titles).toMatchObject(shippedTemplates);
  // Equal ids would collapse into one key above, so matching counts prove that ids are unique. New
  // templates may be added freely, as `toMatchObject` ignores extra keys.
  expect(orlimTemplates).toHaveLength(Object.keys(titles).length);
});

test("every template has its text, and every channel its templates", () => {
  const ids = orlimTemplates.map(({ id }) => String(id));
  expect(Object.keys(orlimTemplatePrompts).sort()).toEqual(ids.sort());
  expect(orlimCategories.filter(({ id }) => selectOrlimTemplates(id).total === 0)).toEqual([]);
  const popular = selectOrlimTemplates(63, "", 1).total;
  const { popularIds, categories } = orlimTemplateScreenData;
  const named = orlimTemplates.filter(
    ({ id, sourceCategoryIds }) => popularIds.includes(id) && sourceCategoryIds.includes(63),
  );
  // An id that is unknown, listed twice or outside channel 63 would make this count fall short.
  expect(named).toHaveLength(popularIds.length);
  expect(popular).toBeGreaterThan(popularIds.length);
  // The screen drops a channel id that matches no category without an error; the count reveals it.
  expect(categories).toHaveLength(orlimCategories.length);
});

test("the search finds what it offers", () => {
  const offered = [...searchKeywords.flat(), "新年"];
  expect(offered.filter((word) => selectOrlimTemplates(0, word).total === 0)).toEqual([]);
});

/**
 * A rule passes on any truthy result, so it may return the text or the effect it found.
 */
type Rule = (template: OrlimTemplate, text: string) => unknown;
const pictures = ({ imageList = [] }: OrlimTemplate) => imageList.length;
const asksForFilm = /参考视频|视频\s*\d|video/i;

/** What the forms of the tools can take. */
const rules: [string, number[], Rule][] = [
  [
    "sells with a picture",
    [348, 417, 418],
    (it, text) => pictures(it) === 1 && text.length <= 1500,
  ],
  ["lasts as long as its tool allows", [418], ({ duration }) => duration === 10 || duration === 15],
  [
    "leads from one picture to another",
    [302],
    (it, text) => pictures(it) === 2 && text.length <= 300,
  ],
  ["joins up to four pictures", [303], (it, text) => pictures(it) <= 4 && text.length <= 300],
  ["moves one picture", [300], (it, text) => pictures(it) <= 1 && text.length <= 1000],
  ["needs no film to refer to", [300, 427, 428], (_, text) => !asksForFilm.test(text)],
  [
    "presets an effect, a dance or a song",
    [304, 305, 329, 330, 331],
    ({ insId, templateId = 0 }) => isEffectProfile(insId) && findEffect(templateId, insId),
  ],
  [
    "is drawn by the poster tool's own model",
    [314],
    ({ styleId, modelId, paramList = [] }) =>
      styleId === 1040 && modelId === 1040 && paramList.slice(1).join() === "通用智能3.0,3:4",
  ],
  ["tells a story", [332, 339], (_, text) => text && text.length <= 10_000],
  ["begins with words", [306, 311, 317, 318, 319, 320, 323, 324, 419, 420], (_, text) => text],
  ["is not made yet", [347], () => false],
];

// A tool with no templates passes, which is how the rule that always fails holds for 347: its
// first template would break the test.
test.each(rules)("a template %s", (_, tools, rule) => {
  const templates = orlimTemplates.filter(({ insId }) => tools.includes(insId));
  const unfit = templates.filter((template) => !rule(template, textOf(template)));
  expect(unfit.map(({ id, title }) => [id, title])).toEqual([]);
});

test("pages of a category, and a search in titles", () => {
  const { total } = selectOrlimTemplates(69);
  // With 30 matches, `last` is 3: page 3 ends at 36, so nothing follows, while page 2 ends at 24
  // and more remain. The category needs at least 13 templates, or `last - 1` would be an invalid
  // page.
  const last = Math.ceil(total / 12);
  expect(selectOrlimTemplates(69, " ", last)).toMatchObject({ hasMore: false, total });
  expect(selectOrlimTemplates(69, "", last - 1)).toMatchObject({ hasMore: true, total });
  expect(selectOrlimTemplates(69, "", 99)).toEqual({ items: [], hasMore: false, total });
  expect(selectOrlimTemplates(0, " mv ").items.map(({ title }) => title)).toEqual([
    "婚礼MV｜十里红妆",
  ]);
  for (const page of [0, -1, 1.5]) {
    expect(() => selectOrlimTemplates(69, "", page)).toThrow("模板分页无效");
  }
});

test("only the catalog's own template becomes a seed", async () => {
  const film = templateOf(418);
  const { id, title, imageList: referenceImages } = film;
  const seed = { id, title, prompt: textOf(film), kind: "image-video", referenceImages };
  expect(await orlimTemplateSeed(film)).toEqual(seed);
  // One changed field is enough to be refused. This relies on the sample's own duration not being
  // 10, or the copy would equal its row.
  await expect(orlimTemplateSeed({ ...film, duration: 10 })).rejects.toThrow(
    "原版模板身份无法核验",
  );
  await expect(orlimTemplateSeed(templateOf(327))).rejects.toThrow("的原版创作流程仍在接入");
  // Tool 405 alone may start without a prompt. If no such row exists, `film` stands in and fails
  // the expected kind.
  const scriptless = orlimTemplates.find((it) => it.insId === 405 && textOf(it) === "");
  expect(await orlimTemplateSeed(scriptless ?? film)).toMatchObject({
    kind: "text-video",
    prompt: "",
  });
});

test("an origin names a template as the catalog does", () => {
  const { id, title } = templateOf(418);
  const origin = { id, title, kind: "image-video" };
  expect(readOrlimTemplateOrigin(origin)).toEqual(origin);
  // This row is genuine, but its tool has no video kind, so it can't be an origin either.
  const { id: speechId, title: speech } = templateOf(327);
  const others = [
    undefined,
    { ...origin, extra: 1 },
    { ...origin, kind: "text-video" },
    { ...origin, title: "别的" },
    { id: speechId, title: speech, kind: "image-video" },
  ];
  for (const other of others) {
    expect(() => readOrlimTemplateOrigin(other)).toThrow("原模板编号、名称或创作类型无法核验");
  }
});
