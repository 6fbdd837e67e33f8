/*
 * Checks the readers along the path of a request: the form, the price, the receipt and the task,
 * and last the step from one known task to the next. The tables start from one good record and
 * change a little of it, so each row shows a single rule by its message. The good records come
 * from one call of avatarRecords and therefore fit each other.
 */
import { avatarRecords } from "./testing/avatarRecords";
import { binding } from "./videoAvatarBinding";
import { readVideoAvatarForm } from "./videoAvatarForm";
import { readVideoAvatarQuote, readVideoAvatarReceipt } from "./videoAvatarQuote";
import { acceptVideoAvatarTask, readVideoAvatarTask } from "./videoAvatarTask";

const requestId = "0b6d7d4e-58ab-4e25-9f64-9e6b1c2d3e4f";
const { form, source, binding: bought } = avatarRecords();
const { video, audio } = form;

// The message is both the title and the expected error. The film that is too large has 314,572,801
// bytes, one more than 300 MiB.
test.each<[string, object]>([
  ["原口播数字人草稿无效", { mode: 3 }],
  ["原口播数字人草稿无效", { mode: 0, prompt: "" }],
  ["云素材信息不完整或不属于当前团队", { mode: 0, video: { ...video, workspaceId: 2 } }],
  ["请选择当前团队300MB以内的人物视频", { mode: 0, video: { ...video, size: 314_572_801 } }],
  ["请选择当前团队30MB以内的完整声音", { mode: 0, audio: { ...audio, mime: "video/mp4" } }],
  ["人物视频与配音不能是同一个文件", { mode: 0, video, audio: { ...audio, id: video.id } }],
])("a form is refused: %s", (message, refused) => {
  expect(() => readVideoAvatarForm(refused, 1)).toThrow(message);
});

const quote = { profileId: 327, teamId: 1, requestId, ...bought, quoteToken: "t", expiresAt: 1 };

// Each change replaces whole top-level fields, which is why rows about the source spread the good
// source back in around the one part that differs.
test.each<[string, object]>([
  ["原口播报价不属于当前团队和请求", { teamId: 2 }],
  ["原口播模型或完整算力报价不同", { mode: 1 }],
  ["原口播模型或完整算力报价不同", { points: 0 }],
  ["原口播来源入口或模式不同", { source: { ...source, mode: 1 } }],
  ["原人物视频或配音指纹无效", { source: { ...source, video: { ...source.video, width: 640 } } }],
  [
    "原口播完整视频或声音规格不同",
    { source: { ...source, audio: { ...source.audio, durationMs: 10_260 } } },
  ],
  [
    "原口播完整视频或声音规格不同",
    { source: { ...source, voice: { ...source.voice, duration: 10.1 } } },
  ],
  ["原口播声音有缺段或时长变化", { source: { ...source, maxOutputSeconds: 10.1 } }],
  [
    "报价使用了其他人物视频、声音或生成模式",
    { source: { ...source, video: { ...source.video, fileId: 9 } } },
  ],
])("a price is refused: %s", (message, change) => {
  // The unchanged quote has to pass first. Otherwise a row could be refused for something other
  // than its change.
  expect(readVideoAvatarQuote(quote, 1, requestId, form)).toEqual(quote);
  const refused = { ...quote, ...change };
  expect(() => readVideoAvatarQuote(refused, 1, requestId, form)).toThrow(message);
});

/**
 * The receipt is read from JSON text and carries the same binding as the replies below, so a task
 * made from them counts as agreed.
 */
const receipt = readVideoAvatarReceipt(
  JSON.stringify({ teamId: 1, requestId, quoteToken: "t", form, binding: bought }),
  1,
);
const state = { status: "processing", inFlight: true, createdAt: 1, message: "" };
const reply = {
  ...{ profileId: 327, teamId: 1, requestId, ...state, billingReview: false, ...bought },
  fullAudioSeconds: 10,
  maxOutputSeconds: 10,
};
/**
 * The shortest film that passes: the voice lasts 10 seconds, and 0.01 may be missing. At the other
 * end 10.5 is the limit, so the 10.51 below is refused.
 */
const result = { file: { ...video, id: 3 }, duration: 9.99 };
const read = (change: object) => readVideoAvatarTask({ ...reply, ...change }, 1, requestId);

// The row with a bare result keeps the status "processing": a file that comes before the task is
// ready is refused, however good it is.
test.each<[string, object]>([
  ["原口播结果不属于当前账号、团队或请求", { status: "completed" }],
  ["原口播结果缺少完整输入", { status: "failed", source: undefined }],
  ["原口播完整声音或视频时长变化", { fullAudioSeconds: 9 }],
  ["原口播视频尚未完整保存", result],
  ["原口播视频尚未完整保存", { status: "ready", ...result, duration: 10.51 }],
  ["原口播视频未归档", { status: "ready" }],
])("a task is refused: %s", (message, change) => {
  expect(read({ status: "ready", ...result }).file).toEqual(result.file);
  expect(() => read(change)).toThrow(message);
});

test("a task goes on, and never becomes another one", () => {
  const ready = read({ status: "ready", ...result });
  const removed = read({ status: "removed" });
  // Only a cancelled task may come without a source, and it is then accepted without a comparison
  // with the receipt.
  const closed = read({ status: "cancelled", source: undefined });
  expect(acceptVideoAvatarTask(read({}), ready, receipt)).toBe(ready);
  expect(acceptVideoAvatarTask(ready, removed, receipt)).toBe(removed);
  expect(acceptVideoAvatarTask(undefined, closed, receipt)).toBe(closed);
  const other = read({ status: "ready", ...result, file: { ...video, id: 4 } });
  // A removed film doesn't come back, a failed task doesn't start again, and a ready one doesn't
  // change its file.
  for (const [known, fresh] of [
    [removed, ready],
    [read({ status: "failed" }), read({})],
    [ready, other],
  ] as const)
    expect(() => acceptVideoAvatarTask(known, fresh, receipt)).toThrow("原口播已完成结果发生变化");
  // The values stay the same and only profileId moves to the end. The comparison heeds the order
  // of keys, so even this counts as a change.
  const { profileId, ...rest } = source;
  const turned = read({ source: { ...rest, profileId } });
  expect(() => acceptVideoAvatarTask(undefined, turned, receipt)).toThrow("发生变化");
  expect(binding(bought)).toEqual(bought);
});
