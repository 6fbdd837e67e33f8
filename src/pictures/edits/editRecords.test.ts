import { instructionTools } from "../instruction/instructionTools";
import { defaultOutpaintOptions, outpaintGeometry } from "../outpaint/outpaintOptions";
import { outpaintTool } from "../outpaint/outpaintTool";
import { readEditForm, validateEditForm } from "./editForm";
import { readEditBinding, readEditQuote, readEditReceipt } from "./editOrders";
import { editTasks } from "./editTask";
import type { EditTool } from "./editTool";

const editTools = { ...instructionTools, 315: outpaintTool };

const teamId = 7;
const requestId = "0b6f1c52-8d6e-4f7a-9c3b-2a1d5e4f6a7b";
const id = "1b6f1c52-8d6e-4f7a-9c3b-2a1d5e4f6a7b";
const photo = {
  id: 3,
  workspaceId: teamId,
  parentId: 0,
  name: "原图.jpg",
  kind: "file",
  status: "ready",
  mime: "image/jpeg",
  size: 900,
} as const;
const model = {
  id: "fine",
  name: "精细",
  ratios: ["auto"],
  resolutions: ["1K"],
  qualities: ["high" as const],
  defaultQuality: "high" as const,
  defaultResolution: "1K",
  maxPromptLength: 10_000,
  minImages: 0,
  maxImages: 2,
  maxImageBytes: 10_485_760,
};
const nativeOptions = defaultOutpaintOptions();
const source = { fileId: 3, sha256: "a".repeat(64), width: 1000, height: 750 };
const binding = { source, quality: "high", resolution: "1K" };
const expanded = { ...binding, nativeOptions, geometry: outpaintGeometry(source, nativeOptions) };

/** By instruction, and by options with a canvas. */
const cases = {
  311: { prompt: "把背景换成海边", binding, own: {} },
  315: { prompt: "等比例扩图 · 幅度120%", binding: expanded, own: { nativeOptions } },
};
type Id = keyof typeof cases;

const formOf = (tool: Id) => ({
  profileId: tool,
  modelId: "fine",
  prompt: cases[tool].prompt,
  source: photo,
  ...cases[tool].own,
});
const operationOf = ({ profileId, title }: EditTool) => ({ profileId, title });
const quoteOf = (tool: Id) => ({
  teamId,
  profileId: tool,
  model: "fine",
  operation: operationOf(editTools[tool]),
  aspect_ratio: "auto",
  referenceCount: tool === 315 ? 2 : 1,
  ...(tool === 315 && { originalPixelsPreserved: true }),
  points: 14,
  bucket: "aigc",
  expiresAt: 1,
  quoteToken: "token",
  ...cases[tool].binding,
});
const receiptOf = (tool: Id) => ({
  teamId,
  requestId,
  quoteToken: "token",
  profileId: tool,
  form: formOf(tool),
  binding: cases[tool].binding,
});
function taskOf(tool: Id) {
  const { source: used, ...rest } = cases[tool].binding;
  return {
    teamId,
    profileId: tool,
    requestId,
    id,
    status: "completed",
    imageUrl: "https://media.tarvo.test/1.jpg",
    createdAt: 1,
    canCancel: false,
    notSubmitted: false,
    message: "",
    input: {
      profileId: tool,
      operation: operationOf(editTools[tool]),
      model: "fine",
      prompt: cases[tool].prompt,
      aspect_ratio: "auto",
      count: 1,
      sourceId: 3,
      references: [{ ...used, kind: "image", mime: "image/jpeg", bytes: 900 }],
      ...rest,
    },
  };
}

test.each<[string, Id, object]>([
  ["原改图草稿与当前功能不一致", 311, { nativeOptions }],
  ["原改图草稿与当前功能不一致", 311, { prompt: "长".repeat(10_001) }],
  ["原改图草稿与当前功能不一致", 311, { profileId: 315 }],
  ["原扩图模式、幅度、比例或原图位置无效", 315, { nativeOptions: undefined }],
  ["原AI扩图选项与描述不一致", 315, { prompt: "等比例扩图 · 幅度130%" }],
  ["请选择本团队10M以内PNG/JPEG原图", 311, { source: { ...photo, mime: "image/webp" } }],
  ["请选择本团队10M以内PNG/JPEG原图", 311, { source: { ...photo, size: 10_485_761 } }],
])("a form is refused: %s", (message, tool, change) => {
  const form = formOf(tool);
  expect(readEditForm(form, editTools[tool], teamId)).toEqual(form);
  expect(() => readEditForm({ ...form, ...change }, editTools[tool], teamId)).toThrow(message);
});

test.each<[string, Id, object, object]>([
  ["no photo", 311, { source: undefined }, {}],
  ["nothing to do", 311, { prompt: " " }, {}],
  ["a model for one picture", 315, {}, { maxImages: 1 }],
  ["a model with shapes of its own", 311, {}, { ratios: ["3:4"] }],
  ["a model for small photos", 311, {}, { maxImageBytes: 899 }],
])("a form can't be priced with %s", (_, tool, change, otherModel) => {
  const form = { ...formOf(tool), ...change };
  expect(() =>
    validateEditForm(form, { ...model, ...otherModel }, editTools[tool], teamId),
  ).toThrow("当前模型无法接收原图、完整指令或原图画幅");
});

const otherQuote = "改图报价与当前功能、原图或模型不一致";
test.each<[string, Id, object]>([
  [otherQuote, 315, { referenceCount: 1 }],
  [otherQuote, 311, { referenceCount: 2 }],
  [otherQuote, 315, { originalPixelsPreserved: undefined }],
  [otherQuote, 311, { quality: "low" }],
  [otherQuote, 311, { template: { id: 1 } }],
  [otherQuote, 311, { operation: operationOf(editTools[419]) }],
  ["改图报价绑定了其他原图", 311, { source: { ...source, fileId: 4 } }],
  ["改图原图指纹或尺寸无效", 311, { source: { ...source, sha256: "A".repeat(64) } }],
  ["改图原图指纹或尺寸无效", 311, { source: { ...source, width: 65_537 } }],
  ["原图片流程不支持这些选项", 311, { nativeOptions }],
  ["原扩图画布或原图位置已变化", 315, { geometry: { ...expanded.geometry, left: 0 } }],
])("a quote is refused: %s", (message, tool, change) => {
  const read = (quote: object) =>
    readEditQuote(quote, formOf(tool), model, editTools[tool], teamId);
  expect(read(quoteOf(tool))).toMatchObject({ points: 14, ...cases[tool].binding });
  expect(() => read({ ...quoteOf(tool), ...change })).toThrow(message);
});

test.each<[string, Id, object]>([
  ["原改图回执无效，已暂停新提交", 311, { id: null }],
  ["原改图回执无效，已暂停新提交", 311, { requestId: requestId.toUpperCase() }],
  ["原改图回执缺少原图绑定", 311, { form: { ...formOf(311), modelId: "" } }],
  ["原改图回执缺少原图绑定", 311, { binding: { ...binding, source: { ...source, fileId: 9 } } }],
])("a receipt is refused: %s", (message, tool, change) => {
  const read = (receipt: object) =>
    readEditReceipt(JSON.stringify(receipt), editTools[tool], teamId);
  expect(read(receiptOf(tool))).toEqual(receiptOf(tool));
  expect(() => read({ ...receiptOf(tool), ...change })).toThrow(message);
});

test.each<[string, object]>([
  ["改图任务不属于原功能、账号或提交", { teamId: 8 }],
  ["改图结果地址无效", { imageUrl: "https://media.tarvo.test:8443/1.jpg" }],
  ["改图结果地址无效", { imageUrl: "http://media.tarvo.test/1.jpg" }],
  ["改图状态缺少对应回执", { imageUrl: null }],
  ["改图状态缺少对应回执", { status: "cancelled", imageUrl: null }],
  ["原改图任务缺少输入", { input: undefined }],
  ["原改图输入绑定无效", { input: { ...taskOf(315).input, count: 2 } }],
  ["原改图输入绑定无效", { input: { ...taskOf(315).input, sourceId: 4 } }],
  [
    "原改图输入绑定无效",
    { input: { ...taskOf(315).input, references: [...taskOf(315).input.references, {}] } },
  ],
  ["原AI扩图任务的选项或描述不一致", { input: { ...taskOf(315).input, prompt: "别的" } }],
])("a task is refused: %s", (message, change) => {
  const read = (task: object) => editTasks(editTools[315], teamId).readTask(task, requestId);
  expect(read({ ...taskOf(315), message: "长".repeat(501) }).message).toBe("");
  expect(() => read({ ...taskOf(315), ...change })).toThrow(message);
});

test.each<Id>([311, 315])("only what was agreed to follows a receipt of %s", (tool) => {
  const receipt = readEditReceipt(JSON.stringify(receiptOf(tool)), editTools[tool], teamId);
  const { readTask, acceptTask } = editTasks(editTools[tool], teamId);
  const read = (change: object) => readTask({ ...taskOf(tool), ...change });
  const done = read({});
  const running = read({ status: "processing", imageUrl: null });
  expect(acceptTask(running, done, receipt)).toBe(done);
  expect(acceptTask(done, running, receipt)).toBe(done);
  const other = read({ id: requestId });
  expect(() => acceptTask(done, other, receipt)).toThrow("原改图返回了不同任务");
  const input = { ...taskOf(tool).input, model: "other" };
  expect(() => acceptTask(undefined, read({ input }), receipt)).toThrow(
    "原改图结果与确认的原图、指令或模型不一致",
  );
  expect(readEditBinding(receipt.binding, editTools[tool])).toEqual(receipt.binding);
});
