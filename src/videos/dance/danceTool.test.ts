/*
 * Guards the catalogue of dance templates and the functions that read it. The first test pins how
 * many templates there are and keeps their ids apart from those of the effect tools; the others
 * check what is built from a template and which forms are refused.
 */
import { teamId, teamPicture } from "@/films/testing/videoFixtures";
import { effectProfiles, effectTool } from "../effects/effectTools";
import { defaultDanceForm, readDanceForm } from "./danceForm";
import { danceVideoSample, orlimPlayImageSample } from "./danceTool";
import { playImageCatalog } from "./playImageCatalog";

/**
 * Repeats an id that stands in several groups, hence the sets in the counts below.
 */
const allOf = (groups: { items: readonly { id: number }[] }[]) =>
  groups.flatMap(({ items }) => items.map(({ id }) => id));

// Works that were paid for name their template, so none of them may ever vanish.
test("all templates are there, and no two tools use one id for different things", () => {
  const dances = allOf(playImageCatalog);
  expect([playImageCatalog.length, new Set(dances).size]).toEqual([14, 107]);
  const effects = effectProfiles.map((id) => allOf(effectTool(id).groups));
  expect(effects.map((ids) => new Set(ids).size)).toEqual([84, 31, 21, 14, 14]);
  expect(effects.flat().filter((id) => dances.includes(id))).toEqual([]);
});

test("the service is told every category that lists a template, and how many photos it takes", () => {
  // The order of the ids counts too: it is that of the category list, so 12 comes before 9.
  expect(danceVideoSample(100_313).identity).toMatchObject({ categoryIds: [12, 9], uploadNum: 1 });
  expect(danceVideoSample(91_930).identity).toMatchObject({ categoryIds: [12, 11], uploadNum: 2 });
  expect(() => danceVideoSample(100_711)).toThrow("未替换为静态图片");
  expect(() => orlimPlayImageSample(100_313)).toThrow("未替换成静态图片");
});

test.each<[string, object]>([
  ["唱歌跳舞的原分类或模板编号无效", { templateCategoryId: 9 }],
  ["不属于当前团队", { photos: [teamPicture(1, { workspaceId: 8 }), null] }],
  ["草稿不属于当前团队", { teamId: 8 }],
])("a form is refused: %s", (message, change) => {
  const form = { ...defaultDanceForm(teamId), photos: [teamPicture(1), null] };
  // The form has to pass unchanged first, so that each refusal below comes from the change alone.
  expect(readDanceForm(form, teamId)).toEqual(form);
  expect(() => readDanceForm({ ...form, ...change }, teamId)).toThrow(message);
});
