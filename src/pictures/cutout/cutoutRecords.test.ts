import { readCutoutForm, readCutoutQuote, readCutoutReceipt } from "./cutoutOrders";
import { acceptCutoutTask, readCutoutTask } from "./cutoutTask";

const teamId = 7;
const requestId = "0b6f1c52-8d6e-4f7a-9c3b-2a1d5e4f6a7b";
const file = {
  id: 3,
  workspaceId: teamId,
  parentId: 0,
  name: "鞋.jpg",
  kind: "file",
  status: "ready",
  mime: "image/jpeg",
  size: 900,
} as const;
const form = { mode: "product", file } as const;
const source = {
  kind: "image",
  fileId: 3,
  sha256: "a".repeat(64),
  mime: "image/jpeg",
  bytes: 900,
  width: 8000,
  height: 4000,
};
const binding = {
  source,
  mode: "product",
  runtime: { model: "clipseg-rd64-refined", fingerprint: "b".repeat(64) },
  points: 0,
  bucket: "basic",
  billing: "own-local-tool",
};
const quote = {
  profileId: 316,
  teamId,
  requestId,
  ...binding,
  quoteToken: "token",
  expiresAt: 1,
};
const result = { ...file, id: 4, mime: "image/png" };
const task = {
  profileId: 316,
  teamId,
  requestId,
  status: "ready",
  inFlight: false,
  createdAt: 1,
  message: "",
  ...binding,
  file: result,
  width: 8000,
  height: 4000,
  transparentPixels: 5,
};

test.each<[string, object]>([
  ["原抠图草稿无效", { more: 1 }],
  ["原抠图草稿无效", { mode: "pet" }],
  ["请选择当前团队10MB以内的原PNG/JPEG照片", { file: { ...file, size: 10_485_761 } }],
  ["请选择当前团队10MB以内的原PNG/JPEG照片", { file: { ...file, mime: "image/webp" } }],
])("a form is refused: %s", (message, change) => {
  expect(readCutoutForm(form, teamId)).toEqual(form);
  expect(() => readCutoutForm({ ...form, ...change }, teamId)).toThrow(message);
});

const otherWork = "原抠图照片、模式或本机处理确认不同";
test.each<[string, object]>([
  [otherWork, { source: { ...source, width: 8001 } }],
  [otherWork, { runtime: { ...binding.runtime, model: "u2netp" } }],
  [otherWork, { points: 1 }],
  [otherWork, { bucket: "aigc" }],
  ["本次确认使用了其他照片或模式", { source: { ...source, fileId: 9 } }],
  ["本次确认使用了其他照片或模式", { mode: "human" }],
  ["原抠图确认不属于当前团队和请求", { quoteToken: "" }],
])("a quote is refused: %s", (message, change) => {
  const read = (reply: object) => readCutoutQuote(reply, teamId, requestId, form);
  expect(read(quote)).toEqual(quote);
  expect(() => read({ ...quote, ...change })).toThrow(message);
});

test.each<[string, object]>([
  ["原抠图结果不属于当前账号、团队或请求", { points: 1 }],
  ["原抠图来源回执缺失", { status: "failed", source: undefined }],
  ["原透明图片未归档", { file: undefined }],
  ["原透明图片尚未完整保存", { transparentPixels: 0 }],
  ["原透明图片尚未完整保存", { transparentPixels: 32_000_000 }],
  ["原透明图片尚未完整保存", { width: 7999 }],
  ["原透明图片尚未完整保存", { status: "processing" }],
])("a task is refused: %s", (message, change) => {
  const read = (reply: object) => readCutoutTask(reply, teamId, requestId);
  expect(read(task)).toEqual(task);
  expect(() => read({ ...task, ...change })).toThrow(message);
});

test("a result never steps back, and is of what was agreed to", () => {
  const stored = JSON.stringify({ teamId, requestId, quoteToken: "token", form, binding });
  const receipt = readCutoutReceipt(stored, teamId);
  const read = (change: object) => readCutoutTask({ ...task, ...change }, teamId, requestId);
  const accept = (known: object, fresh: object) => () =>
    acceptCutoutTask(read(known), read(fresh), receipt);
  const none = { file: undefined };
  const changed = "原抠图已完成结果发生变化";
  expect(accept({}, { ...none, status: "removed" })().status).toBe("removed");
  expect(accept({ ...none, status: "blocked" }, { ...none, status: "processing" })()).toBeDefined();
  expect(accept({ ...none, status: "removed" }, {})).toThrow(changed);
  expect(accept({}, { file: { ...result, id: 5 } })).toThrow(changed);
  const { kind, ...rest } = source;
  expect(accept({}, { source: { ...rest, kind } })).toThrow("原抠图照片、模式或本机费用已变化");
  const closed = { ...none, status: "cancelled", source: undefined };
  expect(accept({ ...none, status: "blocked" }, closed)().status).toBe("cancelled");
});
