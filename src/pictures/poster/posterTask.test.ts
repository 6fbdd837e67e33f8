/*
 * Checks the readers that guard a paid poster, in the order in which a poster meets them: form,
 * model limits, price, receipt and task. Most tables start from one sound record, change a single
 * thing and expect a particular refusal; the sound record is read in the same test, so a refusal
 * can't come from a broken fixture. The fixtures build on each other, from `blank` to `own` and
 * `ofTemplate`, and their ids, fingerprint and prompt recur in `price`, `receipt`, `input` and
 * `running`, so a change to one of them has to be made in all.
 */
import type { ImageModel } from "@/paid/imageModels";
import { type PosterForm, readPosterForm, readPosterQuote, validatePosterForm } from "./posterForm";
import { acceptPosterTask, readPosterReceipt, readPosterTask } from "./posterTask";

const teamId = 7;
const requestId = "6f1c1f0e-3f52-4a57-9d0e-1f2a3b4c5d6e";
const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
/**
 * Differs from `id` in its last character only, so it has a sound form and can be refused only for
 * being another task.
 */
const otherId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c12";
/**
 * 64 characters long, as a SHA-256 in hex is; the receipt table shows that a single "a" is
 * refused.
 */
const sha256 = "a".repeat(64);

/**
 * The size of 2000 is exactly the `maxImageBytes` of `model` below, so the limit itself counts as
 * allowed.
 */
const reference = {
  id: 5,
  workspaceId: teamId,
  parentId: 1,
  name: "手袋.jpg",
  kind: "file",
  status: "ready",
  mime: "image/jpeg",
  size: 2000,
} as const;
const example = { id: 31001, title: "奶茶上新" };
const template = { id: 96020, title: "桃花宴", kind: "poster-generation" } as const;

const blank: PosterForm = {
  profileId: 314,
  modelId: "",
  prompt: "",
  styleId: 1059,
  proportionId: 1049,
};
const own = { ...blank, modelId: "m1", prompt: "手袋海报", reference, exampleId: example.id };
/**
 * A form may not have both an example and a template, so the example goes before `ofTemplate` is
 * built.
 */
const { exampleId: _, ...plain } = own;
const ofTemplate = { ...plain, styleId: 1040, legacyTemplate: template };

test("forms come back in one order, with all that the library said of the picture", () => {
  const { prompt, legacyTemplate, ...rest } = ofTemplate;
  const file = { ...reference, updatedAt: 3 };
  // The keys are handed over in another order on purpose. Comparing the JSON text then proves that
  // the reader restores a fixed order, which `toEqual` would not notice. The extra `updatedAt` has
  // to survive as well.
  const form = readPosterForm({ legacyTemplate, ...rest, reference: file, prompt }, teamId);
  expect(JSON.stringify(form)).toBe(JSON.stringify({ ...ofTemplate, reference: file }));
  expect(readPosterForm(blank, teamId)).toEqual(blank);
});

// Each change is laid over `own`, which has an example. That is why the row with style 1040 and a
// template meets the refusal to mix the two, and why the last row first clears `exampleId` to get
// as far as the wrong title.
test.each<[string, object]>([
  ["原海报配置记录无效", { profileId: 306 }],
  ["原海报配置记录无效", { styleId: 1040 }],
  ["原海报配置记录无效", { legacyTemplate: template }],
  ["原海报配置记录无效", { modelId: "m\n1" }],
  ["原海报配置记录无效", { prompt: "长".repeat(10_001) }],
  ["原海报配置记录无效", { quality: "high" }],
  ["原海报比例尚未核验", { proportionId: 1034 }],
  ["原海报示例编号无效", { exampleId: 1 }],
  ["海报示例与旧模板身份不能混用", { styleId: 1040, legacyTemplate: template }],
  ["云素材信息不完整或不属于当前团队", { reference: { ...reference, workspaceId: 8 } }],
  ["海报参考图须为本团队已核验的10M以内jpg/png图片", { reference: { ...reference, size: 0 } }],
  [
    "海报参考图须为本团队已核验的10M以内jpg/png图片",
    { reference: { ...reference, mime: "image/webp" } },
  ],
  [
    "原海报模板身份无法核验",
    { exampleId: undefined, styleId: 1040, legacyTemplate: { ...template, title: "桃花" } },
  ],
])("a form is refused: %s %#", (message, change) => {
  expect(() => readPosterForm({ ...own, ...change }, teamId)).toThrow(message);
});

/**
 * The limits lie close to `own`: its prompt has 4 characters of the 10 allowed, and its one
 * picture is the most that is taken. The rows below step just over, with 11 characters or a limit
 * of 1999 bytes for a picture of 2000.
 */
const model: ImageModel = {
  id: "m1",
  name: "图像",
  ratios: ["3:4"],
  resolutions: ["1K"],
  qualities: ["high"],
  defaultQuality: "high",
  defaultResolution: "1K",
  maxPromptLength: 10,
  minImages: 0,
  maxImages: 1,
  maxImageBytes: 2000,
};

test.each<[string, Partial<PosterForm>, Partial<ImageModel>]>([
  ["another model", {}, { id: "m2" }],
  ["no words", { prompt: " \n" }, {}],
  ["too many words", { prompt: "长".repeat(11) }, {}],
  ["another shape", {}, { ratios: ["auto", "4:3"] }],
  ["a picture where none is taken", {}, { maxImages: 0 }],
  ["no picture where one is needed", { reference: undefined }, { minImages: 1 }],
  ["a picture too large", {}, { maxImageBytes: 1999 }],
])("a model takes no poster with %s", (_name, form, limits) => {
  // `toBe` asks for the very same object: validation hands the form back and makes no copy.
  expect(validatePosterForm(own, model, teamId)).toBe(own);
  expect(() => validatePosterForm({ ...own, ...form }, { ...model, ...limits }, teamId)).toThrow(
    "请核对海报原文、参考图和所选模型的图片规格",
  );
});

const posterInput = { prompt: "手袋海报", ratio: "3:4", fileId: 5, mode: 2, sha256 };
const price = {
  profileId: 314,
  teamId,
  model: "m1",
  points: 14,
  bucket: "aigc",
  expiresAt: 9,
  quoteToken: "t",
  referenceCount: 1,
  styleId: 1059,
  proportionId: 1049,
  quality: "high",
  resolution: "1K",
  posterInput,
};

// The second value is the form that is priced, the third what the reply says differently. The
// order of keys within an example counts, so a swapped `id` and `title` are refused although the
// values are right.
test.each<[string, PosterForm, object, string]>([
  ["another quality", own, { example, quality: "low" }, "海报报价与当前原文配置不一致"],
  ["no example", own, {}, "海报报价与当前原文配置不一致"],
  [
    "an example told the other way round",
    own,
    { example: { title: example.title, id: example.id } },
    "海报报价与当前原文配置不一致",
  ],
  ["a template", plain, { template }, "海报报价与当前原文配置不一致"],
  [
    "another text",
    ofTemplate,
    { styleId: 1040, template, posterInput: { ...posterInput, prompt: "" } },
    "海报报价中的原文、画幅或参考图已变化",
  ],
  [
    "nothing about the picture",
    ofTemplate,
    { styleId: 1040, template, posterInput: undefined },
    "海报报价中的原文、画幅或参考图已变化",
  ],
])("a price for %s is refused", (_name, form, change, message) => {
  const read = (reply: object) => readPosterQuote(reply, teamId, form, model);
  const origin = { ...(form.legacyTemplate && { styleId: 1040, template }) };
  // The sound reply gets the template or example that its form asks for. The refused reply below
  // starts from `price` alone, which has neither, so a row must bring its own; the row with an
  // empty change is refused for exactly that lack.
  const good = { ...price, ...origin, ...(form.exampleId && { example }) };
  // The fingerprint arrives as `posterInput.sha256` and comes out as `referenceSha256`, the name
  // that receipts use.
  expect(read(good)).toMatchObject({ referenceSha256: sha256, points: 14 });
  expect(() => read({ ...price, ...change })).toThrow(message);
});

const receipt = { referenceSha256: sha256, profileId: 314, teamId, requestId, quoteToken: "t" };

// All rows start from a template poster, since only there is a picture without a fingerprint
// refused. The last row is the reverse: a fingerprint without a picture.
test.each<[string, object]>([
  ["原海报回执无效，已暂停新提交", { profileId: 307 }],
  ["原海报回执无效，已暂停新提交", { requestId: requestId.toUpperCase() }],
  ["原海报提交的模型或参考素材未核验", { form: { ...ofTemplate, modelId: "" } }],
  ["原海报提交的模型或参考素材未核验", { referenceSha256: undefined }],
  ["原海报提交的模型或参考素材未核验", { referenceSha256: "a" }],
  ["原海报提交的模型或参考素材未核验", { form: { ...ofTemplate, reference: undefined } }],
])("a receipt is refused: %s %#", (message, change) => {
  const read = (record: object) => readPosterReceipt(JSON.stringify(record), teamId);
  expect(read({ ...receipt, form: ofTemplate })).toEqual({ ...receipt, form: ofTemplate });
  // Only posters made from a template are bound to the content of their picture.
  expect(read({ ...receipt, referenceSha256: undefined, form: own }).form).toEqual(own);
  // `change` is spread last so that a row can replace the whole `form`.
  expect(() => read({ ...receipt, form: ofTemplate, ...change })).toThrow(message);
});

/**
 * The task of `own` as the service tells it. The size agrees with the ratio: 960 / 3 and 1280 / 4
 * are both 320.
 */
const input = {
  profileId: 314,
  model: "m1",
  prompt: "手袋海报",
  count: 1,
  style: { id: 1059, name: "海报设计" },
  proportion: { id: 1049, name: "3:4", width: 960, height: 1280 },
  aspect_ratio: "3:4",
  references: [{ fileId: 5, kind: "image", mime: "image/jpeg", sha256 }],
  referenceMode: 2,
  example,
};
const running = {
  profileId: 314,
  teamId,
  requestId,
  id,
  status: "processing",
  imageUrl: null,
  canCancel: false,
  notSubmitted: false,
  createdAt: 1,
  message: "",
  input,
};
const read = (record: object) => readPosterTask(record, teamId, requestId);

// The `template` row is refused because `input` still has style 1059, while a task with a template
// needs 1040.
test.each<[string, object]>([
  ["原图片任务的功能身份不一致", { profileId: 307 }],
  ["原海报模板与任务风格或画幅不一致", { template }],
  ["原海报任务的功能不一致", { input: { ...input, profileId: 306 } }],
  [
    "原海报比例尺寸不一致",
    { input: { ...input, proportion: { ...input.proportion, width: 768 } } },
  ],
  ["原海报示例身份不一致", { input: { ...input, example: { ...example, title: "奶茶" } } }],
  ["原图片任务配置无效", { input: { ...input, referenceMode: 1 } }],
])("a task is refused: %s %#", (message, change) => {
  expect(read(running).input).toMatchObject({ profileId: 314, example });
  expect(() => read({ ...running, ...change })).toThrow(message);
});

// Each reading is sound by itself and passes `readPosterTask`; it is refused only when held
// against the receipt.
test.each<[string, object, string?]>([
  ["another text", { input: { ...input, prompt: "海报" } }],
  ["another example", { input: { ...input, example: undefined } }],
  ["another picture", { input: { ...input, references: undefined, referenceMode: undefined } }],
  ["another task", { id: otherId }],
  ["no task any more", { id: null, status: "preparing" }],
])("a reading of %s is not taken for the poster that was agreed to", (_name, change) => {
  // The receipt already has the task's id, so a reading with `otherId` or with none fails against
  // the receipt, before `newest` compares it with the known task. That is why all rows share one
  // message.
  const pending = { ...receipt, form: own, id };
  const known = acceptPosterTask(undefined, read(running), pending);
  expect(known.id).toBe(id);
  expect(() => acceptPosterTask(known, read({ ...running, ...change }), pending)).toThrow(
    "原海报回执与此次配置不一致",
  );
});

test("a request that never came can be closed, whatever it was for", () => {
  // With `notSubmitted` set, the task needs no input, and the template form of the receipt is not
  // compared with anything.
  const { input: _input, ...unknown } = { ...running, id: null, notSubmitted: true };
  const closed = read({ ...unknown, status: "cancelled" });
  expect(acceptPosterTask(undefined, closed, { ...receipt, form: ofTemplate })).toBe(closed);
});
