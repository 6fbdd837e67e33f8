/*
 * Tests the form, price, receipt and task readers of a character, along with the choice of models
 * and the step from one task reading to the next. The fixtures build on one another, from the form
 * through the operation and binding to the price, receipt and running task. The refusal tables
 * change part of a sound fixture and expect the message of the check that catches it. Since the
 * unchanged fixture is read successfully as well, a refusal can only come from the change.
 */
import type { ImageModel } from "@/paid/imageModels";
import { compatibleCharacterModels, readCharacterForm } from "./characterForm";
import { readCharacterQuote, readCharacterReceipt } from "./characterQuote";
import { acceptCharacterTask, readCharacterTask } from "./characterTask";
import { characterOperation, characterPurpose } from "./characterTool";

const requestId = "0b6d7d4e-58ab-4e25-9f64-9e6b1c2d3e4f";
const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const place = { id: 5, workspaceId: 1, parentId: 1, name: "我.png" };
const file = { ...place, kind: "file", status: "ready", mime: "image/png", size: 2000 } as const;
/**
 * The prompt has 8 characters, 4 + 1 + 2 + 1 with the line break and the last space; trimmed it
 * would have 7.
 */
const form = { modelId: "m", prompt: "一位老师\n微笑 ", exampleId: 3, referenceFile: file };

// The last size is one byte over the limit, as 10 × 1024 × 1024 is 10,485,760.
test.each<[string, object]>([
  ["原角色描述草稿无效", { prompt: "铃\u0007" }],
  ["原角色描述草稿无效", { exampleId: 99 }],
  ["原角色描述草稿无效", { sourceFile: file }],
  ["云素材信息不完整或不属于当前团队", { referenceFile: { ...file, workspaceId: 2 } }],
  ["请选择本团队10MB以内的PNG/JPEG参考图", { referenceFile: { ...file, mime: "image/webp" } }],
  ["请选择本团队10MB以内的PNG/JPEG参考图", { referenceFile: { ...file, size: 10_485_761 } }],
])("a form is refused: %s", (message, change) => {
  expect(readCharacterForm(form, 1)).toEqual(form);
  expect(() => readCharacterForm({ ...form, ...change }, 1)).toThrow(message);
});

const model: ImageModel = {
  ...{ id: "m", name: "M", ratios: ["3:4"], resolutions: ["1K"], qualities: ["high"] },
  ...{ defaultQuality: "high", defaultResolution: "1K", maxPromptLength: 20 },
  ...{ minImages: 0, maxImages: 1, maxImageBytes: 9999 },
};

// The form holds one picture and 8 characters, so a model that needs two pictures or ends at 7
// characters drops out.
test.each<[string, Partial<ImageModel>]>([
  ["the ratio", { ratios: ["1:1"] }],
  ["the picture", { maxImages: 0 }],
  ["one picture alone", { minImages: 2, maxImages: 2 }],
  ["the whole text", { maxPromptLength: 7 }],
])("a model that can't take %s is not offered", (_, change) => {
  // The unchanged model follows in the list, so a filter that drops both would fail too.
  expect(compatibleCharacterModels([{ ...model, ...change }, model], form)).toEqual([model]);
});

const operation = characterOperation(form.prompt, 3, 5);
/**
 * Taken off so that spreading them after the rest gives the same operation in another key order.
 */
const { profileId, purpose, ...turned } = operation;
const reference = {
  ...{ fileId: 5, kind: "image", mime: "image/png", bytes: 2000, sha256: "a".repeat(64) },
  ...{ width: 60, height: 80 },
};
const binding = { operation, quality: "high", resolution: "1K", references: [reference] };
const price = {
  ...{ teamId: 1, profileId, purpose, model: "m", points: 14, bucket: "aigc", expiresAt: 1 },
  quoteToken: "t",
  ...binding,
};
/**
 * Kept apart from the price because readCharacterQuote checks these three and doesn't return them.
 */
const wish = { referenceCount: 1, aspect_ratio: "3:4", instruction: form.prompt };

const otherQuote = "角色报价与当前文案、案例、参考图或模型不同";
const otherWish = "原角色案例、参考图或规格已变化";
// The message tells which check refuses. Example 4 is known, so the binding reads well and only
// the comparison with the form fails; example 99 already fails while the operation is rebuilt.
test.each<[string, object]>([
  [otherQuote, { teamId: 2 }],
  [otherQuote, { quality: "low" }],
  [otherQuote, { instruction: form.prompt.trim() }],
  [otherQuote, { references: [{ ...reference, bytes: 2001 }] }],
  [otherQuote, { operation: characterOperation(form.prompt, 4, 5) }],
  [otherWish, { references: undefined }],
  [otherWish, { operation: { ...turned, profileId, purpose } }],
  ["角色案例或参考图无效", { operation: { ...operation, example: { id: 99 } } }],
])("a price is refused: %s", (message, change) => {
  expect(readCharacterQuote({ ...price, ...wish }, 1, form, model)).toEqual(price);
  const refused = { ...price, ...wish, ...change };
  expect(() => readCharacterQuote(refused, 1, form, model)).toThrow(message);
});

const agreed = { teamId: 1, requestId, quoteToken: "t", form, binding };
const receipt = readCharacterReceipt(JSON.stringify(agreed), 1);

// JSON leaves out the undefined example, so that form is valid by itself, but its binding still
// names example 3.
test.each<[string, object]>([
  ["原角色生成回执待核对", { teamId: 2 }],
  ["原角色回执与草稿不同", { form: { ...form, modelId: "" } }],
  ["原角色回执与草稿不同", { form: { ...form, exampleId: undefined } }],
  [otherWish, { binding: { ...binding, references: [] } }],
])("a receipt is refused: %s", (message, change) => {
  const refused = JSON.stringify({ ...agreed, ...change });
  expect(() => readCharacterReceipt(refused, 1)).toThrow(message);
});

const { prompt } = form;
const running = {
  ...{ teamId: 1, profileId, requestId, id, status: "processing", createdAt: 1, message: "" },
  ...{ canCancel: false, notSubmitted: false, imageUrl: null },
  input: {
    ...{ profileId, purpose, model: "m", prompt, modelPrompt: prompt, aspect_ratio: "3:4" },
    count: 1,
    ...binding,
  },
};
const archive = { status: "ready", canRetry: false, message: "", file };
const done = {
  ...{ ...running, status: "completed", imageUrl: "https://media.tarvo.test/a.jpg" },
  archive,
};
/**
 * A request that was closed without being submitted has no id. An input with nothing but the
 * purpose is enough for it, which is refused for a running task.
 */
const closed = { id: null, status: "cancelled", notSubmitted: true, input: undefined };
const read = (change: object) => readCharacterTask({ ...running, ...change }, 1, requestId);

const otherProcess = "角色结果绑定了其他生成流程";
test.each<[string, object]>([
  ["角色结果不属于原团队或请求", { requestId: id }],
  ["角色结果不属于原团队或请求", { template: { id: 1 } }],
  [otherProcess, { input: { ...running.input, modelPrompt: "另一位老师" } }],
  [otherProcess, { input: { ...running.input, style: {} } }],
  ["原角色输入待核对", closed],
  ["原角色输入待核对", { input: { purpose } }],
  ["角色结果地址无效", { ...done, imageUrl: "http://media.tarvo.test/a.jpg" }],
  ["角色结果缺少原回执", { ...done, archive: undefined }],
  ["角色结果缺少原回执", { status: "failed", imageUrl: done.imageUrl }],
  ["角色结果缺少原回执", { status: "cancelled" }],
])("a task is refused: %s", (message, change) => {
  expect(read(done)).toMatchObject({ status: "completed", archive: { file } });
  expect(() => read(change)).toThrow(message);
});

// The accepted reading is the fresh object itself. A finished task may lose its file, but it can't
// go back to processing or copying, or point to file 6 instead of 5.
test("a task goes on, and never becomes another one", () => {
  const ready = read(done);
  const removed = read({ ...done, archive: { status: "removed", canRetry: false, message: "" } });
  const copying = read({ ...done, archive: { status: "copying", canRetry: false, message: "" } });
  const other = read({ ...done, archive: { ...archive, file: { ...file, id: 6 } } });
  const unsent = read({ ...closed, input: { purpose: characterPurpose } });
  const otherModel = read({ input: { ...running.input, model: "n" } });
  expect(acceptCharacterTask(read({}), ready, receipt)).toBe(ready);
  expect(acceptCharacterTask(ready, removed, receipt)).toBe(removed);
  expect(acceptCharacterTask(undefined, unsent, receipt)).toBe(unsent);
  const changed = "原角色任务、输入或归档已变化";
  expect(() => acceptCharacterTask(undefined, otherModel, receipt)).toThrow(changed);
  for (const fresh of [read({}), copying, other])
    expect(() => acceptCharacterTask(ready, fresh, receipt)).toThrow(changed);
});
