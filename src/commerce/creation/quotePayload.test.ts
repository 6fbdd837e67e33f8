import { teamPicture, videoModel } from "@/films/testing/videoFixtures";
import {
  actorRoleKey,
  availableModels,
  type CreationForm,
  firstCreationForm,
} from "./creationForm";
import { type CreationPlace, creationPlace } from "./creationPlace";
import { missingIn } from "./missing";
import { formKeys, quotePayload } from "./quotePayload";

const film = { ...teamPicture(90), mime: "video/mp4" };
const filled = { files: [teamPicture(1), teamPicture(2)], sellingPoint: " 三秒即溶 " };

/** A form as the user fills it in on the page of a tool. */
function formOf(toolId: number, change: Partial<CreationForm> = {}, templateId?: number) {
  const place = creationPlace({ toolId, templateId });
  return { place, form: { ...firstCreationForm(place), ...filled, ...change } };
}

const missing = (place: CreationPlace, form: CreationForm) =>
  missingIn(place, quotePayload(place, form));

const usual = { images: [1, 2], nativeModelId: 1, duration: 10, ratio: "9:16" };
const local = { targetMarket: "1", targetLang: "1" };
const sellingPoint = " 三秒即溶 ";

test.each<[number, Partial<CreationForm>, object]>([
  [
    1,
    { confirmedScript: "镜头一" },
    { ...usual, ...local, sellingPoint, sampleId: 1, confirmedScript: "镜头一" },
  ],
  [2, { slots: { reference: film } }, { ...usual, ...local, referenceId: 90 }],
  [3, {}, { ...usual, sellingPoint, sampleId: 57 }],
  [4, { model: "wan" }, { model: "wan", ...usual, ...local, sellingPoint }],
  [5, { slots: { actor: teamPicture(9) } }, { actorId: 9, ...usual, ...local, sellingPoint }],
  [6, {}, { ...usual, ...local, sellingPoint }],
  [7, {}, { ...usual, ...local, sellingPoint, sampleId: 13 }],
  [8, {}, { ...usual, ...local, sellingPoint, sampleId: 1 }],
  [9, {}, { ...usual, ...local, sellingPoint, sampleId: 1 }],
  [10, {}, { ...usual, ...local, sellingPoint, sampleId: 35 }],
  [12, {}, { ...usual, ...local, sellingPoint, sampleId: 55 }],
])("tool %i is ordered in the order that the service returns", (toolId, change, payload) => {
  const { place, form } = formOf(toolId, change);
  expect(missing(place, form)).toBeUndefined();
  expect(JSON.stringify(quotePayload(place, form))).toBe(JSON.stringify({ toolId, ...payload }));
});

test("a template is ordered with its fields, and its actor plays a part", () => {
  const { place } = formOf(11, {}, 243);
  const [groom, bride, rival, product, ...lines] = place.fields.map(({ ai_key }) => ai_key);
  if (!groom || !bride || !rival || !product) throw new Error("the template has no pictures");
  const form: CreationForm = {
    ...firstCreationForm(place),
    slots: { [bride]: teamPicture(2), [rival]: teamPicture(3), [product]: teamPicture(4) },
    fieldTexts: Object.fromEntries(lines.map((key) => [key, " 好 "])),
  };
  expect(missing(place, form)).toBe("请选择「新郎」的图片");
  const own = place.stockActors.find((actor) => actor.templateId === 243 && actor.fieldIndex === 0);
  const acted = { ...form, stockActor: own };
  expect([actorRoleKey(place, acted), missing(place, acted)]).toEqual([groom, undefined]);
  const payload = quotePayload(place, { ...acted, fieldTexts: { [lines[0] ?? ""]: " 好 " } });
  expect(JSON.stringify(payload)).toBe(
    JSON.stringify({
      toolId: 11,
      templateId: 243,
      actorPreset: { kind: "lumo-actor", id: 243, index: 0 },
      resolution: "720p",
      actorRoleKey: groom,
      fields: { [bride]: 2, [rival]: 3, [product]: 4, [lines[0] ?? ""]: " 好 " },
    }),
  );
  // Every part is filled, and somebody is left without one.
  const slots = { ...form.slots, [groom]: teamPicture(5) };
  const stranger = { ...form, slots, stockActor: place.stockActors.at(-1) };
  expect(missing(place, stranger)).toContain("请选择模特出演的原模板角色");
  expect(missing(place, { ...stranger, actorRole: groom })).toBeUndefined();
});

test("what follows a sample has no price without one", () => {
  for (const toolId of [3, 7, 8, 9, 10, 12]) {
    const { place, form } = formOf(toolId, { sampleId: 0 });
    expect([toolId, missing(place, form)]).toEqual([toolId, "请先选择一个带货风格"]);
  }
});

test("a template fills in the form, whatever it leaves empty", () => {
  const { form } = formOf(1, {}, 161);
  expect(form).toMatchObject({ nativeModelId: 1, duration: 15, sampleId: 53, targetMarket: "2" });
});

test("texts and prices belong to the form that they were made for", () => {
  const scope = { accountId: "a", teamId: 7, toolId: 1 };
  const { place, form } = formOf(1);
  const keysOf = (one: CreationForm) => [
    formKeys.form(scope, quotePayload(place, one), ""),
    formKeys.script(scope, one),
    formKeys.selling(scope, one),
    formKeys.apply(scope, one, []),
  ];
  const same = (change: Partial<CreationForm>) =>
    keysOf({ ...form, ...change }).map((key, index) => key === keysOf(form)[index]);
  expect(same({})).toEqual([true, true, true, true]);
  expect(same({ files: [teamPicture(3)] })).toEqual([false, false, false, false]);
  expect(same({ sellingPoint: "新" })).toEqual([false, false, true, false]);
  expect(same({ confirmedScript: "新" })).toEqual([false, true, true, false]);
});

test("a template's models follow its family, its film and its pictures", () => {
  const { place, form } = formOf(11, {}, 212);
  const isAble = (change: object) => {
    const model = videoModel({ durations: [8, 15], maxVideos: 1, ...change });
    return availableModels(place, form, [model]).length === 1;
  };
  expect([{}, { maxMediaFiles: 3 }, { maxVideos: 0 }].map(isAble)).toEqual([true, false, false]);
});
