/*
 * Checks the readers of tasks, receipts, quotes and forms, and the choice of the task to keep. One
 * valid drawing with a reference picture is described as form, receipt, service input, task and
 * quote, and these agree with one another. Many cases lay a small change over one of these records
 * and expect the message that belongs to it. Whoever changes one fixture therefore has to keep its
 * counterparts in step.
 */
import { type ImageForm, readImageForm, readImageQuote } from "./drawingForm";
import { acceptImageTask, readImageReceipt, readImageTask } from "./drawingTask";

const teamId = 7;
const requestId = "6f1c1f0e-3f52-4a57-9d0e-1f2a3b4c5d6e";
const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const otherId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c12";
const sha256 = "a".repeat(64);

const reference = {
  id: 5,
  workspaceId: teamId,
  parentId: 1,
  name: "原图.jpg",
  kind: "file",
  status: "ready",
  mime: "image/jpeg",
  size: 2000,
} as const;
const form: ImageForm = {
  modelId: "m1",
  prompt: "橘猫",
  styleId: 1057,
  proportionId: 1034,
  referenceMode: 1,
  reference,
};
/**
 * Has no task id yet, so it accepts a task under any id; the row with `otherId` further down adds
 * one.
 */
const receipt = { teamId, referenceSha256: sha256, requestId, quoteToken: "t", form };
const input = {
  model: "m1",
  prompt: "橘猫",
  count: 1,
  style: { id: 1057, name: "通用智能3.0" },
  proportion: { id: 1034, name: "3:4" },
  aspect_ratio: "3:4",
  references: [{ fileId: 5, kind: "image", mime: "image/jpeg", sha256 }],
  referenceMode: 1,
};
const running = {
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
const done = {
  ...running,
  status: "completed",
  imageUrl: "https://media.tarvo.test/a.jpg",
  archive: { status: "ready", canRetry: false, message: "", file: reference },
};
const waiting = { ...running, id: null, status: "preparing", canCancel: true };
/**
 * With `notSubmitted` set, accepting this task doesn't depend on comparing its input with the
 * form.
 */
const closed = { ...waiting, status: "cancelled", canCancel: false, notSubmitted: true };
/**
 * Drops the input, so the record says nothing about what was asked for; being cancelled and
 * without a template, it is still accepted.
 */
const { input: _, ...unknown } = closed;

test.each([
  ["a running task", running],
  ["a finished task", done],
  ["a request that waits", waiting],
  ["a closed request", closed],
  ["a request that never came", unknown],
  ["a failure", { ...running, status: "failed" }],
  ["a failure before the task", { ...closed, status: "failed" }],
  ["a task without an answer", { ...running, status: "unconfirmed" }],
])("%s of the drawing that was agreed to is taken", (_name, record) => {
  const task = readImageTask(record, teamId, requestId);
  expect(acceptImageTask(undefined, task, receipt)).toBe(task);
});

// Laid over the finished task, which the test above accepts, so the change alone causes the
// refusal. Contradictions are refused like wrong values: `processing` beside an image address, a
// completed task that can still be cancelled, or a file in an archive that is still copying.
test.each<[string, object]>([
  ["原图片任务的功能身份不一致", { profileId: 314 }],
  ["图片任务回执不属于原团队或原提交", { teamId: 8 }],
  ["图片任务回执不属于原团队或原提交", { requestId: otherId }],
  ["图片结果地址无效", { imageUrl: "http://media.tarvo.test/a.jpg" }],
  ["图片结果地址无效", { imageUrl: "https://media.tarvo.test:8/a.jpg" }],
  ["图片任务状态缺少对应回执", { imageUrl: null }],
  ["图片任务状态缺少对应回执", { id: null }],
  ["图片任务状态缺少对应回执", { status: "processing" }],
  ["图片任务状态缺少对应回执", { canCancel: true }],
  ["图片保存回执无效", { archive: { ...done.archive, canRetry: true } }],
  ["图片尚未保存，不能接受素材回执", { archive: { ...done.archive, status: "copying" } }],
  [
    "图片素材不属于当前团队或尚未核验",
    { archive: { ...done.archive, file: { ...reference, workspaceId: 8 } } },
  ],
  ["图片尚未完成，不能接受保存回执", { status: "failed", imageUrl: null }],
  ["原图片任务配置无效", { input: { ...input, count: 2 } }],
  ["原图片任务配置无效", { input: { ...input, aspect_ratio: "4:3" } }],
  ["原绘图风格尚未核验", { input: { ...input, style: { id: 1, name: "x" } } }],
  ["图片参考素材回执无效", { input: { ...input, references: [{ fileId: 5 }] } }],
  ["图片参考方式缺少原参考图", { input: { ...input, references: undefined } }],
])("%s: %j", (message, change) => {
  expect(() => readImageTask({ ...done, ...change }, teamId, requestId)).toThrow(message);
});

// These tasks are valid by themselves and pass `readImageTask`; the refusal comes from comparing
// them with the receipt. Style 1040 shows why ids are compared and not names: its name equals that
// of 1057. The last row leaves the task alone and gives the receipt another task id instead.
test.each<[string, object, object?]>([
  ["another picture", { references: [{ ...input.references[0], fileId: 6 }] }],
  [
    "a picture that was changed",
    { references: [{ ...input.references[0], sha256: "b".repeat(64) }] },
  ],
  ["another use of the picture", { referenceMode: 2 }],
  ["another text", { prompt: "黑猫" }],
  ["another style of the same name", { style: { id: 1040, name: "通用智能3.0" } }],
  ["another model", { model: "m2" }],
  ["another task", {}, { ...receipt, id: otherId }],
])("a task of %s is not the one that was agreed to", (_name, change, held = receipt) => {
  const task = readImageTask({ ...running, input: { ...input, ...change } }, teamId);
  expect(() => acceptImageTask(undefined, task, { ...receipt, ...held })).toThrow(
    "原图片回执与此次配置不一致",
  );
});

test("a final state never steps back, and a task never becomes another one", () => {
  const read = (record: object) => readImageTask(record, teamId, requestId);
  const [finished, going, fresh] = [read(done), read(running), read(waiting)];
  // The late `processing` reading doesn't replace the finished task, and neither does the
  // contradicting `failed` below.
  expect(acceptImageTask(finished, going, receipt)).toBe(finished);
  expect(acceptImageTask(finished, read({ ...running, status: "failed" }), receipt)).toBe(finished);
  // The status is the same and final, but the archive state is new: this reading does replace the
  // known one.
  const saved = read({ ...done, archive: { status: "removed", canRetry: false, message: "" } });
  expect(acceptImageTask(finished, saved, receipt)).toBe(saved);
  // The fresh reading has no task id while the known one has. That is accepted, whereas two
  // different ids are refused.
  expect(acceptImageTask(going, fresh, receipt)).toBe(fresh);
  expect(() => acceptImageTask(going, read({ ...running, id: otherId }), receipt)).toThrow(
    "原图片提交返回了不同任务",
  );
});

// A known failure code gives the text ahead of the message. A message of 501 characters or a
// missing one becomes empty.
test.each<[string, object]>([
  ["生成失败：模型不存在或暂未开放", { status: "failed", failureCode: "MODEL_NOT_FOUND" }],
  ["生成失败：画面未能完成", { status: "failed", message: "生成失败：画面未能完成" }],
  ["", { message: "长".repeat(501) }],
  ["", { message: undefined }],
  ["排队中", { message: "排队中" }],
])("the user reads “%s”", (message, change) => {
  expect(readImageTask({ ...running, ...change }, teamId).message).toBe(message);
});

// Some rows are nearly valid: an upper-case task id, a reference still being uploaded, and a form
// without its picture while the receipt keeps the picture's hash.
test.each<[string, object | null]>([
  ["原图片提交回执无效，已暂停新提交", null],
  ["原图片提交回执无效，已暂停新提交", { ...receipt, teamId: 8 }],
  ["原图片提交回执无效，已暂停新提交", { ...receipt, quoteToken: "" }],
  ["原图片提交回执无效，已暂停新提交", { ...receipt, id: id.toUpperCase() }],
  [
    "原图片提交回执无效，已暂停新提交",
    { ...receipt, form: { ...form, pendingReferenceUpload: otherId } },
  ],
  ["原图片提交回执无效，已暂停新提交", { ...receipt, form: { ...form, reference: undefined } }],
  [
    "原参考图片仅支持jpg/png",
    { ...receipt, form: { ...form, reference: { ...reference, mime: "image/webp" } } },
  ],
])("%s, and no other drawing starts", (message, stored) => {
  expect(() => readImageReceipt(JSON.stringify(stored), teamId)).toThrow(message);
});

test("a stored receipt comes back as it was written", () => {
  const text = JSON.stringify({ ...receipt, id });
  // Compares text, so the order of the fields counts: the reader has to build them in the order
  // used here and leave out absent ones.
  expect(JSON.stringify(readImageReceipt(text, teamId))).toBe(text);
});

const quote = {
  teamId,
  model: "m1",
  styleId: 1057,
  proportionId: 1034,
  referenceCount: 1,
  points: 0,
  bucket: "basic",
  expiresAt: 1,
  quoteToken: "t",
  quality: "high",
  resolution: "",
  drawingInput: { prompt: "橘猫", ratio: "3:4", fileId: 5, mode: 1, sha256 },
};
const wrongPrice = "图片报价与当前配置不一致";
const wrongInput = "绘图报价中的描述、画幅或参考图与当前页面不同";

test.each<[string, object]>([
  [wrongPrice, { teamId: 8 }],
  [wrongPrice, { styleId: 1040 }],
  [wrongPrice, { referenceCount: 0 }],
  [wrongPrice, { points: -1 }],
  [wrongPrice, { quoteToken: "" }],
  [wrongInput, { drawingInput: null }],
  [wrongInput, { drawingInput: { ...quote.drawingInput, prompt: "黑猫" } }],
  [wrongInput, { drawingInput: { ...quote.drawingInput, fileId: 6 } }],
  [wrongInput, { drawingInput: { ...quote.drawingInput, sha256: undefined } }],
  ["原图片模板身份无法核验", { template: { id: 1, title: "x", kind: "image-generation" } }],
])("a price for something else is refused: %s, %j", (message, change) => {
  // The unchanged quote passes first, so the refusal after it is due to the change.
  expect(readImageQuote(quote, teamId, form).referenceSha256).toBe(sha256);
  expect(() => readImageQuote({ ...quote, ...change }, teamId, form)).toThrow(message);
});

// Two limits are crossed by one: 10,001 characters of text, and 10,485,761 bytes where 10 × 1024 ×
// 1024 is 10,485,760. Id 1057 is a style and not a ratio.
test.each([
  [{ modelId: "" }, "原图片配置记录无效"],
  [{ prompt: "长".repeat(10_001) }, "原图片配置记录无效"],
  [{ referenceMode: 3 }, "原图片配置记录无效"],
  [{ proportionId: 1057 }, "原绘图比例尚未核验"],
  [{ reference: { ...reference, size: 10_485_761 } }, "图片素材不属于当前团队或尚未核验"],
])("a form that can't be a drawing is refused: %j", (change, message) => {
  expect(() => readImageForm({ ...form, ...change }, teamId)).toThrow(message);
});
