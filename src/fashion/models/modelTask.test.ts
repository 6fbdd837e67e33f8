import type { ImageModel } from "@/paid/imageModels";
import { compatibleModelCreationModels, readModelForm } from "./modelForm";
import { readModelQuote, readModelReceipt } from "./modelOrders";
import { acceptModelTask, readModelTask } from "./modelTask";
import { modelOperation, modelPurpose } from "./modelTool";

const requestId = "0b6d7d4e-58ab-4e25-9f64-9e6b1c2d3e4f";
const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const form = { modelId: "m", prompt: "一位年轻女士 ", presetId: 3 };
const operation = modelOperation(form);
const { profileId, purpose, ...turned } = operation;

test.each<[string, object]>([
  ["a preset that never was", { presetId: 2 }],
  ["too many words", { prompt: "长".repeat(10_001) }],
  ["a field of another form", { file: 1 }],
])("a form with %s is refused", (_, change) => {
  expect(readModelForm(form)).toEqual(form);
  expect(() => readModelForm({ ...form, ...change })).toThrow("原模特形象描述草稿无效");
});

const model: ImageModel = {
  ...{ id: "m", name: "M", ratios: ["3:4"], resolutions: ["1K"], qualities: ["high"] },
  ...{ defaultQuality: "high", defaultResolution: "1K", maxPromptLength: 20 },
  ...{ minImages: 0, maxImages: 1, maxImageBytes: 9999 },
};

test.each<Partial<ImageModel>>([{ minImages: 1 }, { ratios: ["1:1"] }, { maxPromptLength: 6 }])(
  "an image model is left out: %p",
  (change) => {
    expect(compatibleModelCreationModels([{ ...model, ...change }, model], form)).toEqual([model]);
  },
);

const binding = { operation, quality: "high", resolution: "1K" };
const price = {
  ...{ teamId: 1, profileId, purpose, model: "m", points: 12, bucket: "aigc", expiresAt: 1 },
  ...{ quoteToken: "t", referenceCount: 0, aspect_ratio: "3:4", instruction: form.prompt },
  ...binding,
};

test.each<object>([
  { referenceCount: 1 },
  { aspect_ratio: "auto" },
  { instruction: form.prompt.trim() },
  { operation: { ...turned, profileId, purpose } },
])("a price is refused: %p", (change) => {
  expect(readModelQuote(price, 1, form, model)).toMatchObject(binding);
  expect(() => readModelQuote({ ...price, ...change }, 1, form, model)).toThrow(
    "模特报价不属于当前描述、案例或模型",
  );
});

const agreed = { teamId: 1, requestId, quoteToken: "t", form, binding };
const receipt = readModelReceipt(JSON.stringify(agreed), 1);
const running = {
  ...{ teamId: 1, profileId, requestId, id, status: "processing", createdAt: 1, message: "" },
  ...{ canCancel: false, notSubmitted: false, imageUrl: null },
  input: {
    ...{ profileId, purpose, model: "m", prompt: form.prompt, modelPrompt: form.prompt },
    ...{ aspect_ratio: "3:4", count: 1, ...binding },
  },
};
const archive = { status: "copying", canRetry: false, message: "" };
const done = {
  ...running,
  status: "completed",
  imageUrl: "https://media.tarvo.test/a.jpg",
  archive,
};
const closed = { id: null, status: "cancelled", notSubmitted: true };
const read = (change: object) => readModelTask({ ...running, ...change }, 1, requestId);

const unsound = "模特结果状态缺少原回执";
test.each<[string, object]>([
  [unsound, { archive }],
  [unsound, { ...done, archive: undefined }],
  [unsound, { canCancel: true }],
  [unsound, { status: "cancelled", notSubmitted: false }],
  ["模特结果绑定了其他生成流程", { input: { ...running.input, references: [] } }],
  ["原模特输入待核对", { ...closed, input: {} }],
])("a task is refused: %s", (message, change) => {
  expect(read(done)).toMatchObject({ status: "completed" });
  expect(read({ ...closed, input: { purpose: modelPurpose } }).input).toBeUndefined();
  expect(() => read(change)).toThrow(message);
});

test("another model, or a step back, is refused", () => {
  expect(acceptModelTask(read({}), read(done), receipt)).toEqual(read(done));
  const other = read({ input: { ...running.input, model: "n" } });
  expect(() => acceptModelTask(undefined, other, receipt)).toThrow("形象描述或案例已变化");
  expect(() => acceptModelTask(read(done), read({}), receipt)).toThrow("保存素材已变化");
});
