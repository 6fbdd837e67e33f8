import { findTemplate } from "@/templates/orlimTemplateCatalog";
import { loadTemplateTexts } from "@/templates/templateTexts";
import {
  defaultNovelForm,
  novelRatio,
  novelTabs,
  readNovelForm,
  switchNovelMode,
  switchNovelTab,
} from "./novelForm";
import { legacyStoryTemplate, novelStorageSuffix, readTemplateNovelDraft } from "./storyTemplates";

const form = defaultNovelForm(339);

test("a story begins with the first of everything", () => {
  expect(form).toMatchObject({ insId: 340, modeId: 1, styleId: 1086, proportionId: 2 });
  expect(form).toMatchObject({ speakerId: 106, subtitleId: 9, fontSize: 15, bgmId: 1311 });
  expect(defaultNovelForm(404).insId).toBe(415);
});

test("another mode, shape or tab keeps what it can", () => {
  const written = { ...form, content: "故事", subtitleId: 12, fontSize: 20 };
  expect(switchNovelMode(written, 0)).toEqual({ ...written, modeId: 0, styleId: 1077 });
  expect(novelRatio(written, 1)).toMatchObject({ proportionId: 1, fontSize: 13 });
  expect(switchNovelTab(written, 342)).toEqual(defaultNovelForm(339, 342, "故事"));
});

test("shipped rows stay", () => {
  const tabs = [...novelTabs(339), ...novelTabs(404)];
  const ids = (rows: { id: number }[]) => rows.map(({ id }) => id).join();
  expect(tabs.map(({ insId, name }) => `${insId} ${name}`)).toMatchInlineSnapshot(`
[
  "340 小说推文",
  "341 民间故事",
  "342 儿童故事",
  "343 悬疑故事",
  "415 情感视频",
  "413 治愈故事",
  "414 励志故事",
  "416 亲情故事",
]
`);
  const [first] = tabs;
  const [popular] = first?.music ?? [];
  expect(first?.configList.map(({ styleList }) => ids(styleList))).toMatchInlineSnapshot(`
[
  "1086,1092,1088,1089,1093,1094,1096,1084,1085,1087,1091,1090,1095",
  "1077,1076,1078,1079,1080,1081,1082,1083",
]
`);
  expect(popular?.bgmList.slice(0, 4).map(({ id, title }) => [id, title])).toEqual([
    [1311, "热门通用-1"],
    [1317, "热门通用-20"],
    [1298, "热门通用-14"],
    [1299, "热门通用-2"],
  ]);
  expect(first?.music.flatMap(({ bgmList }) => bgmList)).toHaveLength(166);
});

test.each([
  { speakerId: 0, subtitleId: 0, bgmId: 0 },
  { pitchRate: -500, speechRate: 0.5, bgmVolume: 0, fontSize: 5 },
  { pitchRate: 0.5, speechRate: 2, bgmVolume: 1, fontSize: 40 },
  { content: "字".repeat(2000) },
])("a form with %j is read", (change) => {
  expect(readNovelForm({ ...form, ...change, extra: 1 }, 339)).toEqual({ ...form, ...change });
});

test.each([
  { fontSize: 4 },
  { fontSize: 15.5 },
  { content: "字".repeat(2001) },
  { styleId: "1086" },
  { styleId: 1077 },
  { root: 404 },
  { modeId: 3 },
  { speakerId: 1 },
])("a form with %j is refused", (change) => {
  expect(() => readNovelForm({ ...form, ...change }, 339)).toThrow();
});

test("a template's text may be longer than a film's", async () => {
  await loadTemplateTexts();
  const template = findTemplate(180015);
  const seed = template && legacyStoryTemplate(template);
  expect(seed?.content).toContain("老槐树");
  expect(() => template && legacyStoryTemplate({ ...template, favorite: true })).toThrow();
  const long = { ...form, content: "字".repeat(10_000) };
  expect(readTemplateNovelDraft(long, 339, 180015)).toEqual(long);
  expect(() => readTemplateNovelDraft(long, 339)).toThrow();
  expect(novelStorageSuffix(339, 180015)).toBe("339:template-180015");
  expect(() => novelStorageSuffix(404, 180015)).toThrow("原故事同款不属于当前入口");
});
