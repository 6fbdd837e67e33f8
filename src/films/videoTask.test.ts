/*
 * Checks what `readVideoTask` refuses or drops, which of two readings `latestVideoTask` keeps, and
 * what `acceptVideoTask` demands of a reading before it is kept. The cases start from one valid
 * fixture and change a few fields, so a failure points at the changed field. The last tests cover
 * the film's input and the funds for a quote.
 */
import { ids, videoInput as input, teamId, videoTask } from "./testing/videoFixtures";
import { videoQuoteFunds } from "./videoFunds";
import { readVideoInput } from "./videoInput";
import { readVideoReceipt } from "./videoReceipt";
import { acceptVideoTask, latestVideoTask, readVideoTask } from "./videoTask";

/**
 * The change is spread last, so `{ input: undefined }` takes the input away instead of leaving the
 * fixture's.
 */
const read = (change: object = {}) => readVideoTask({ ...videoTask, input, ...change }, teamId);
const done = { status: "completed", videoUrl: "https://media.tarvo.test/film.mp4" };

test.each<[string, object]>([
  ["视频任务状态缺少对应回执", { id: null }],
  ["视频任务状态缺少对应回执", { status: "preparing" }],
  ["视频任务状态缺少对应回执", { id: null, status: "cancelled" }],
  ["视频结果地址无效", { ...done, videoUrl: "https://media.tarvo.test:444/film.mp4" }],
  [
    "视频尚未完成，不能接受成片保存回执",
    { archive: { status: "copying", canRetry: false, message: "" } },
  ],
  [
    "成片尚未保存，不能接受素材回执",
    { ...done, archive: { status: "copying", canRetry: false, message: "", file: {} } },
  ],
  ["原视频记录入口混用", { entryProfileId: 303, input: { ...input, profileId: 300 } }],
  ["多图原任务的图片位置无效", { entryProfileId: 303, frameSlots: [0] }],
])("a task is refused: %s", (message, change) => {
  expect(() => read(change)).toThrow(message);
});

test("a ledger that does not add up is dropped, the task stays", () => {
  // Here 1500 reserved less 0 returned equals the 1500 charged, so the sums are right. The first
  // reading still loses the ledger, because a film in the making can't have been charged yet, and
  // the last one because its bucket is another.
  const ledger = { bucket: "basic", reservedMilli: 1500, returnedMilli: 0, chargedMilli: 1500 };
  expect(read({ creditLedger: ledger })).not.toHaveProperty("creditLedger");
  expect(read({ ...done, creditLedger: ledger })).toMatchObject({ creditLedger: ledger });
  expect(read({ ...done, bucket: "aigc", creditLedger: ledger })).not.toHaveProperty(
    "creditLedger",
  );
});

test("a final state never steps back, and a known failure keeps its words", () => {
  const finished = read(done);
  // `toBe` asks for the very same object: the late reading must not even cause a copy.
  expect(latestVideoTask(finished, read())).toBe(finished);
  const failed = read({ status: "failed", message: "生成失败：描述不适合" });
  // The second failure comes without a reason of its own, so the words of the first are carried
  // over.
  expect(latestVideoTask(failed, read({ status: "failed" })).message).toBe(failed.message);
  // Both readings have the same request, so a different task id is a contradiction and not simply
  // a newer film.
  expect(() => latestVideoTask(read(), read({ id: ids.otherTask }))).toThrow("不同视频任务");
});

test("a player keeps its address while the film is the same", () => {
  const shown = read(done);
  // Only the query string differs, as when an address is signed again. Swapping it under a running
  // player would change its source.
  const fresh = read({ ...done, videoUrl: "https://media.tarvo.test/film.mp4?signed=2" });
  expect(latestVideoTask(shown, fresh, { keepPreview: true }).videoUrl).toBe(shown.videoUrl);
  expect(latestVideoTask(shown, fresh).videoUrl).toBe(fresh.videoUrl);
});

/**
 * The binding is the same `input` that `read` puts into a task, so an unchanged task fits this
 * receipt.
 */
const receipt = readVideoReceipt(
  JSON.stringify({ teamId, requestId: ids.request, quoteToken: "token", binding: input }),
  teamId,
  () => ({}),
);

test.each<[string, object]>([
  ["原视频任务编号或团队不一致", { requestId: ids.otherRequest }],
  ["原视频任务与确认的创作入口不一致", { entryProfileId: 301 }],
  ["原视频输入或素材指纹与确认报价不一致", { input: { ...input, duration: 10 } }],
  ["原视频任务缺少确认的输入", { input: undefined }],
])("a task of something else is not accepted: %s", (message, change) => {
  // Nothing is known yet in these cases, so the refusal comes from comparing the reading with the
  // receipt and not from the merge.
  expect(() => acceptVideoTask(undefined, read(change), receipt)).toThrow(message);
});

test("a request that was never sent has no input", () => {
  expect(acceptVideoTask(undefined, read(), receipt).id).toBe(ids.task);
  // The input may be missing here because nothing was submitted. The case above with a task id and
  // no input is refused.
  const unsent = { id: null, status: "cancelled", notSubmitted: true, input: undefined };
  expect(acceptVideoTask(undefined, read(unsent), receipt).status).toBe("cancelled");
});

test.each<[string, object]>([
  [
    "首尾帧任务缺少两张有序图片",
    { referenceMode: "startEnd", references: [{ fileId: 1, kind: "image" }] },
  ],
  ["视频参考素材重复", { references: [1, 1].map((fileId) => ({ fileId, kind: "image" })) }],
  [
    "电商样片回执无效",
    { references: [{ fileId: 5, kind: "video", source: { kind: "lumo-video", id: 5, index: 2 } }] },
  ],
])("what a film was made from is refused: %s", (message, change) => {
  expect(() => readVideoInput({ ...input, ...change })).toThrow(message);
});

test("a film keeps its place in the list when only a newer app knows what it was made from", () => {
  // An origin that can't be looked up must not make the whole task unreadable, so the references
  // come back unchanged.
  const source = { kind: "case", id: 999_999, index: 0 };
  const references = [{ fileId: source.id, kind: "image", source }];
  expect(read({ input: { ...input, references } }).input?.references).toEqual(references);
});

test("funds are compared in thousandths of a point", () => {
  const funds = (aigcBalance: number, points: number) =>
    videoQuoteFunds({ accountId: "me", teamId, aigcBalance }, "me", {
      teamId,
      bucket: "aigc",
      points,
    });
  // The two differ by less than a thousandth, which is no shortfall. In the next line a balance of
  // 0.0004 counts as nothing, so the full 0.001 is missing.
  expect(funds(12.3456, 12.3455).shortfall).toBe(0);
  expect(funds(0.0004, 0.001).shortfall).toBe(0.001);
  expect(() => funds(-1, 1)).toThrow("暂时无法读取本次报价对应的算力余额");
  // The balance of 1 would cover the price, yet it is refused because the funds belong to another
  // team.
  const other = { accountId: "me", teamId, fundingType: "team", fundingTeamId: 8, aigcBalance: 1 };
  expect(() => videoQuoteFunds(other, "me", { teamId, bucket: "aigc", points: 1 })).toThrow(
    "返回原团队",
  );
});
