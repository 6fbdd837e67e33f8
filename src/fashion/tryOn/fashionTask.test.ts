/*
 * Tests the readers of a try-on on plain records, from the form through the operation, price and
 * receipt to the task. The fixtures grow in the same order: `operation` comes from `form`,
 * `binding` holds it, and `price`, `agreed` and `running` are built on that. Each table lays a
 * small change over a valid record and names the message it must lead to. The last test compares
 * states of one task with each other.
 */
import type { ImageModel } from "@/paid/imageModels";
import { catalogSource } from "./fashionBinding";
import { type FashionForm, fashionOperationForForm, readFashionForm } from "./fashionForm";
import { readFashionOperation } from "./fashionOperation";
import { readFashionQuote, readFashionReceipt } from "./fashionOrders";
import { acceptFashionRow, acceptFashionTask, readFashionTask } from "./fashionTask";

const requestId = "0b6d7d4e-58ab-4e25-9f64-9e6b1c2d3e4f";
const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const place = { workspaceId: 1, parentId: 1, name: "衬衫.png", mime: "image/png", size: 2000 };
/**
 * Has the same number as the catalog model below, so the tests also show that a file and a row are
 * told apart by kind.
 */
const shirt = { id: 91826, kind: "file" as const, status: "ready" as const, ...place };
const model = { kind: "system", id: 91826 } as const;
const skirt = { kind: "system", id: 91837 } as const;
/**
 * One garment is a file and the other a catalog row. The ids in `modeList` are out of ascending
 * order, so that a sorted list can later count as a change.
 */
const form: FashionForm = {
  profileId: 312,
  modelId: "m",
  count: 2,
  subject: model,
  clothes: [shirt, skirt],
  modeList: [2, 0],
};

// 10_485_761 is one byte more than 10 × 1024 × 1024. A missing `modeList` would be read as empty,
// but null is refused.
test.each<[string, object]>([
  ["原服装商拍草稿无效", { count: 3 }],
  ["原服装商拍草稿无效", { clothes: [null] }],
  ["原服装商拍草稿无效", { extra: 1 }],
  ["原模特身份无效", { subject: { kind: "system", id: 1 } }],
  ["原模特图记录无效", { subject: { kind: "upload", fileId: 5 } }],
  ["原服装来源无效", { clothes: [{ kind: "system", id: 91851 }, null] }],
  ["请选择当前团队10M以内PNG/JPEG图片", { clothes: [{ ...shirt, size: 10_485_761 }, null] }],
  ["原模特保护选项无效", { modeList: [1, 1] }],
  ["原模特保护选项无效", { modeList: null }],
])("a form is refused: %s", (message, change) => {
  // The untouched form passes first, so the refusal can only come from the change.
  expect(readFashionForm(form, 1)).toEqual(form);
  expect(() => readFashionForm({ ...form, ...change }, 1)).toThrow(message);
});

const repeated = "原服装来源重复、顺序变化或把模特图作为服装";
// Reading would accept these forms as drafts; they fail when an operation is built. In the last
// row the same file is both model and garment, whereas the valid form has one number as a row and
// as a file.
test.each<[string, Partial<FashionForm>]>([
  ["请选择每件服装并选择模特", { subject: null }],
  ["请选择每件服装并选择模特", { clothes: [shirt, null] }],
  [repeated, { clothes: [skirt, skirt] }],
  [repeated, { subject: { kind: "upload", file: shirt } }],
])("a form can't be priced: %s", (message, change) => {
  expect(() => fashionOperationForForm({ ...form, ...change })).toThrow(message);
});

const operation = fashionOperationForForm(form);

test("what waits in the second place plays no part, and old records name files only", () => {
  // `toMatchObject` compares the length of arrays too, so the waiting skirt would show up as a
  // second id.
  expect(fashionOperationForForm({ ...form, count: 1 })).toMatchObject({ clothingIds: [91826] });
  // Takes away the field that the oldest records lack. Reading fills it in again from
  // `clothingIds`, as uploads, which fits because the shirt is the only garment here.
  const { clothingSelections, ...old } = fashionOperationForForm({ ...form, count: 1 });
  expect(readFashionOperation(old)).toEqual({ ...old, clothingSelections });
  // The ids are the same two, but no longer in the order of the selections.
  expect(() => readFashionOperation({ ...operation, clothingIds: [91837, 91826] })).toThrow(
    repeated,
  );
});

const seen = { sha256: "a".repeat(64), width: 768, height: 1024 };
/**
 * The model, then the garments, as in the operation. The shirt is an upload and so has no
 * `source`.
 */
const sources = [
  { fileId: 91826, ...seen, source: catalogSource("fashion-model", 91826) },
  { fileId: 91826, ...seen },
  { fileId: 91837, ...seen, source: catalogSource("fashion-cloth", 91837) },
];
const binding = { operation, sources, quality: "high", resolution: "1K", instruction: "换装" };
const price = {
  ...{ teamId: 1, profileId: 312, model: "m", referenceCount: 3, aspect_ratio: "auto" },
  ...{ points: 14, bucket: "aigc", expiresAt: 1, quoteToken: "t" },
  ...binding,
};
/**
 * Several values sit right at the limit: `maxImages` is 3 for three pictures, and 1000 is the
 * smallest prompt length that is accepted.
 */
const imageModel: ImageModel = {
  ...{ id: "m", name: "M", ratios: ["auto"], resolutions: ["1K"], qualities: ["high"] },
  ...{ defaultQuality: "high", defaultResolution: "1K", maxPromptLength: 1000 },
  ...{ minImages: 0, maxImages: 3, maxImageBytes: 9999 },
};

const otherPrice = "换装报价不属于本次模型与原参数";
// The rows go from the price's own fields to the operation and then the sources. Without its first
// entry the list has 2 sources for 3 choices. Swapping the ends puts a garment in the model's
// place, and in the last row the shirt's entry has the right number but carries a `source`.
test.each<[string, object]>([
  [otherPrice, { referenceCount: 2 }],
  [otherPrice, { aspect_ratio: "3:4" }],
  [otherPrice, { quality: "low" }],
  ["换装报价改变了所选模特或服装", { operation: { ...operation, modeList: [0, 2] } }],
  ["换装原图绑定或报价规格无效", { sources: sources.slice(1) }],
  ["换装图片指纹或尺寸无效", { sources: [{ ...sources[0], width: 0 }, ...sources.slice(1)] }],
  ["报价绑定了其他原模特或服装样例", { sources: [sources[2], sources[1], sources[0]] }],
  ["报价绑定了其他模特或改变服装顺序", { sources: [sources[0], sources[0], sources[2]] }],
])("a price is refused: %s", (message, change) => {
  expect(readFashionQuote(price, 1, form, imageModel)).toMatchObject(binding);
  expect(() => readFashionQuote({ ...price, ...change }, 1, form, imageModel)).toThrow(message);
});

test("a model that takes too few pictures, or too small ones, is refused", () => {
  // Each change breaks one condition: 3 pictures against 2, the shirt's 2000 bytes against 1999,
  // and a list of ratios without "auto".
  for (const change of [{ maxImages: 2 }, { maxImageBytes: 1999 }, { ratios: ["1:1"] }])
    expect(() => readFashionQuote(price, 1, form, { ...imageModel, ...change })).toThrow(
      "当前模型不能完整接收所选模特及全部服装",
    );
});

/**
 * Has no `id` and can be read all the same; the table below adds one and expects it to be kept.
 */
const agreed = { teamId: 1, profileId: 312, requestId, quoteToken: "t", form, binding };
const receipt = readFashionReceipt(JSON.stringify(agreed), 1);

// The last form is valid by itself, but without its protected parts it gives another operation
// than the one in the binding.
test.each<[string, object]>([
  ["原换装回执无效，已保留并暂停新提交", { teamId: 2 }],
  ["原换装回执与模特、服装不一致", { form: { ...form, modelId: "" } }],
  ["原换装回执与模特、服装不一致", { form: { ...form, modeList: [] } }],
])("a receipt is refused: %s", (message, change) => {
  expect(readFashionReceipt(JSON.stringify({ ...receipt, id }), 1)).toEqual({ ...receipt, id });
  const refused = JSON.stringify({ ...agreed, ...change });
  expect(() => readFashionReceipt(refused, 1)).toThrow(message);
});

/**
 * A task's input calls the instruction `modelPrompt` and the pictures `references`, so these two
 * are taken out and the rest is spread in unchanged.
 */
const { instruction, sources: _, ...wish } = binding;
const running = {
  ...{ teamId: 1, profileId: 312, requestId, id, status: "processing", createdAt: 1, message: "" },
  ...{ canCancel: false, notSubmitted: false, imageUrl: null },
  input: {
    ...{ profileId: 312, model: "m", prompt: "", modelPrompt: instruction, count: 1 },
    ...{ aspect_ratio: "auto", ...wish },
    references: sources.map((source) => ({
      ...source,
      kind: "image",
      mime: "image/jpeg",
      bytes: 2000,
    })),
  },
};
const archive = { status: "ready", canRetry: false, message: "", file: { ...shirt, id: 9 } };
/**
 * `running` has to be spread first, or its status and null address would replace the new ones.
 */
const done = {
  ...{ ...running, status: "completed", imageUrl: "https://media.tarvo.test/a.jpg" },
  archive,
};
/**
 * The change may also be a whole record such as `done`, since its fields win over those of
 * `running`.
 */
const read = (change: object) => readFashionTask({ ...running, ...change }, 1, requestId);

// Status, address and archive have to agree: a completed task without an archive is refused, and
// so is an address on one that is still processing. The long message has 501 characters.
test.each<[string, object]>([
  ["换装回执不属于原功能、团队或请求", { requestId: id }],
  ["换装回执不属于原功能、团队或请求", { message: "长".repeat(501) }],
  ["换装回执不属于原功能、团队或请求", { template: {} }],
  ["换装结果地址无效", { ...done, imageUrl: "http://media.tarvo.test/a.jpg" }],
  ["换装结果或保存回执状态不一致", { ...done, archive: undefined }],
  ["换装结果或保存回执状态不一致", { imageUrl: done.imageUrl }],
  ["换装回执原输入无效", { input: { ...running.input, prompt: "模特" } }],
  ["换装图片记录无效", { input: { ...running.input, references: [{ kind: "video" }] } }],
  ["原换装输入尚未核对", { input: undefined }],
])("a task is refused: %s", (message, change) => {
  expect(read(done)).toMatchObject({ status: "completed", archive: { file: { id: 9 } } });
  expect(() => read(change)).toThrow(message);
});

test("a task goes on, and never becomes another one", () => {
  const ready = read(done);
  const removed = read({ ...done, archive: { status: "removed", canRetry: false, message: "" } });
  const copying = read({ ...done, archive: { status: "copying", canRetry: false, message: "" } });
  const other = read({ ...done, archive: { ...archive, file: { ...shirt, id: 10 } } });
  // Has the same id and request, but the model "n" where the receipt's form has "m".
  const otherModel = read({ input: { ...running.input, model: "n" } });
  // The earlier state comes first, then the later one. `toBe` checks that the later object itself
  // is returned, from processing to completed here and from a saved file to a removed one below.
  expect(acceptFashionTask(read({}), ready, receipt)).toBe(ready);
  expect(acceptFashionRow(ready, removed)).toBe(removed);
  // There is no earlier state to compare with, so the receipt alone gives the other model away.
  expect(() => acceptFashionTask(undefined, otherModel, receipt)).toThrow("任务编号已变化");
  // A completed task can't go back to processing, a saved file can't go back to copying, and file
  // 9 can't turn into file 10.
  expect(() => acceptFashionRow(ready, read({}))).toThrow("原换装终态不能回退");
  expect(() => acceptFashionRow(ready, copying)).toThrow("原换装保存状态不能回退");
  expect(() => acceptFashionRow(ready, other)).toThrow("原换装结果素材已变化");
});
