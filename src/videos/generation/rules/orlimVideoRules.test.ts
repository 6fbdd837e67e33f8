/*
 * Runs the real catalogs of examples and templates through building, binding and validating, then
 * pins single rules with small tables. The catalog tests loop over all entries with one broad
 * model, so a new row that cannot be made fails here. The tables cover the nearest ratio, forms
 * that a tool refuses, and what becomes of a model that is missing or not chosen yet.
 */
import { teamId, teamPicture, videoModel } from "@/films/testing/videoFixtures";
import { isVideoEntry, type VideoEntry } from "@/films/videoEntry";
import { orlimTemplateSeed, orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { examplesOf } from "../../profiles/exampleCase";
import { orlimVideoProfiles } from "../../profiles/orlimVideoProfiles";
import { imageVideoRatio } from "../../proportions";
import { validateVideoForm } from "../../validateVideoForm";
import { CHOOSE_ORLIM_MODEL, type VideoForm } from "../../videoForm";
import {
  defaultOrlimVideoForm,
  orlimExamplePatch,
  orlimTemplateForm,
  orlimVideoLayoutForm,
} from "./orlimForms";
import { bindOrlimDraftModel, orlimVideoModels } from "./orlimModels";
import { profileOf } from "./orlimVideoRules";
import { validateOrlimVideoForm } from "./validateOrlimVideoForm";

/**
 * The tables below expect the id "model", which videoModel gives where none is passed.
 */
const model = videoModel({
  ratios: ["16:9", "9:16", "4:3", "3:4", "1:1"],
  durations: [5, 7, 10, 12, 14, 15],
});
const entries = orlimVideoProfiles.map(({ insId }) => insId).filter(isVideoEntry);

test("every example can be tried, priced and made with the widest model", () => {
  // The set is shared by all tools, so an example id may not occur twice even under different
  // tools.
  const ids = new Set<number>();
  for (const entry of entries) {
    for (const example of examplesOf(profileOf(entry))) {
      expect(ids.has(example.id)).toBe(false);
      ids.add(example.id);
      const form = { ...defaultOrlimVideoForm(entry, model), ...orlimExamplePatch(entry, example) };
      const bound = bindOrlimDraftModel(entry, form, [model]);
      validateOrlimVideoForm(entry, bound);
      expect(orlimVideoModels(entry, [model], bound)).toEqual([model]);
      validateVideoForm(bound, model, teamId);
    }
  }
  // Guards the loops: an entry that isVideoEntry filters out would otherwise go untested without
  // any failure.
  expect(entries).toHaveLength(8);
});

test("every template of the tools gives a form that can be made", async () => {
  for (const entry of entries) {
    const templates = orlimTemplates.filter(({ insId }) => insId === entry);
    for (const template of templates) {
      const seed = await orlimTemplateSeed(template);
      expect(orlimVideoLayoutForm(entry, seed).template?.id).toBe(template.id);
      const form = await orlimTemplateForm(entry, seed, model);
      // A template that leaves the prompt or the picture to the user cannot pass validation yet;
      // for those it is enough that the form can be built.
      if (form.prompt && (form.preset || form.frames || form.mode === "text"))
        validateOrlimVideoForm(entry, form);
    }
  }
});

// A square lies as far from 16:9 as from 9:16 when measured by factor, about 1.78 both ways, so
// the first in the list wins. Plain subtraction would give 0.78 and 0.44, and 9:16 would win in
// both rows.
test.each([
  [540, 960, ["16:9", "9:16", "1:1"], "9:16"],
  [300, 400, ["9:16", "16:9", "3:4", "4:3", "1:1"], "3:4"],
  [100, 100, ["16:9", "9:16"], "16:9"],
  [100, 100, ["9:16", "16:9"], "9:16"],
])("a picture of %i by %i makes a film of the nearest ratio", (width, height, ratios, nearest) => {
  expect(imageVideoRatio(width, height, ratios)).toBe(nearest);
  expect(() => imageVideoRatio(0, height, ratios)).toThrow("图片比例无法核验");
});

/**
 * The prompt is filled so that an empty one is not what gets a form refused; change comes last and
 * can replace it.
 */
const formOf = (entry: VideoEntry, change: Partial<VideoForm> = {}): VideoForm => ({
  ...defaultOrlimVideoForm(entry, model),
  prompt: "雨停了",
  ...change,
});
const picture = teamPicture(1);

// Each message must contain 请, so an error with other wording, such as 原版案例内容无法核验, does not pass
// for a refusal.
test.each<[VideoEntry, Partial<VideoForm>]>([
  [302, { frames: [picture, null] }],
  [302, { frames: [picture, teamPicture(2)], duration: 7 }],
  [303, {}],
  [303, { frames: [null, null, null, picture], prompt: "长".repeat(301) }],
  [303, { frames: [null, null, null, picture], ratio: "4:3" }],
  [348, { references: [picture], duration: 12 }],
  [418, { references: [picture], preset: { kind: "case", id: 46701, index: 0 } }],
  [408, { preset: { kind: "case", id: 46301, index: 0 } }],
  [301, { ratio: "1:1" }],
])("tool %i does not make this", (entry, change) => {
  expect(() => validateOrlimVideoForm(entry, formOf(entry, change))).toThrow("请");
});

// Three ways to treat a model that is not in the list: 405 asks the user to choose, 303 takes one
// that fits, 301 keeps the id. An unbound form of 301 is still bound, while a pending choice in
// 405 stays pending.
test.each<[VideoEntry, string, string]>([
  [405, "gone", CHOOSE_ORLIM_MODEL],
  [303, "gone", "model"],
  [301, "gone", "gone"],
  [301, "__unbound_ui__", "model"],
  [405, CHOOSE_ORLIM_MODEL, CHOOSE_ORLIM_MODEL],
])("tool %i: the model %s becomes %s", (entry, modelId, bound) => {
  const form = formOf(entry, { modelId });
  expect(bindOrlimDraftModel(entry, form, [model]).modelId).toBe(bound);
});

test("a model that was gone last time is taken last", () => {
  // The missing model stands first in the list, so taking "other" shows that the order was
  // changed. Alone, it is taken after all, and the mark is removed.
  const [gone, other] = [videoModel({ id: "gone" }), videoModel({ id: "other" })];
  const form = formOf(303, { modelId: "__unbound_ui__", lastUnavailableModel: "gone" });
  expect(bindOrlimDraftModel(303, form, [gone, other]).modelId).toBe("other");
  const last = bindOrlimDraftModel(303, form, [gone]);
  expect(last.modelId).toBe("gone");
  expect(last).not.toHaveProperty("lastUnavailableModel");
});

test("a film takes the shape of its picture", () => {
  // 600 / 800 is 0.75, which is 3:4. The second binding must give back the very same object, hence
  // toBe.
  const sourceDimensions = { fileId: 1, width: 600, height: 800 };
  const form = formOf(408, { references: [picture], sourceDimensions, modelId: "__unbound_ui__" });
  const bound = bindOrlimDraftModel(408, form, [model]);
  expect(bound).toMatchObject({ modelId: "model", ratio: "3:4" });
  expect(bindOrlimDraftModel(408, bound, [model])).toBe(bound);
});
