/*
 * Checks how tasks, receipts and quotes of films are read and matched with each other. One form
 * and the input that fits it are the base of nearly every case; a test spreads a small change over
 * a valid object and expects either a certain message or a certain result. The cases run from
 * reading a single task, through merging two states of it and accepting it against a receipt, to
 * quotes and the funds behind them.
 */
import { ids, teamId, teamPicture, videoModel } from "../testing/videoFixtures";
import { defaultVideoForm, type VideoForm } from "./videoForm";
import { readVideoInput } from "./videoInput";
import { readVideoQuote, videoQuoteFunds } from "./videoQuote";
import { readVideoReceipt } from "./videoReceipt";
import { acceptVideoTask, latestVideoTask, readVideoTask } from "./videoTask";

/**
 * The spaces around the prompt are deliberate: the input below holds the trimmed text, so every
 * match between the two also covers the trimming.
 */
const form: VideoForm = { ...defaultVideoForm(videoModel()), prompt: " 橘猫晒太阳 " };
const input = {
  model: "model",
  prompt: "橘猫晒太阳",
  duration: form.duration,
  resolution: form.resolution,
  aspect_ratio: form.ratio,
};
const task = {
  id: ids.task,
  teamId,
  requestId: ids.request,
  status: "processing",
  videoUrl: null,
  canCancel: false,
  notSubmitted: false,
  createdAt: 1,
  input,
};
/**
 * Keys in the change win over the valid task, and an undefined value blanks a field, as the cases
 * with a missing input do.
 */
const read = (change: object = {}) => readVideoTask({ ...task, ...change }, teamId);
const done = { status: "completed", videoUrl: "https://media.tarvo.test/film.mp4" };

// Each row holds the expected message and the one change that causes it. A task that is still
// processing may not carry an archive at all, while a completed one may, but not with a file as
// long as the archive is copying.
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
  // Reserved 1500 equals returned 0 plus charged 1500, so the sum itself is right. The ledger is
  // dropped when the task is still processing or names another bucket than the ledger, and kept
  // once the task is completed.
  const ledger = { bucket: "basic", reservedMilli: 1500, returnedMilli: 0, chargedMilli: 1500 };
  expect(read({ creditLedger: ledger })).not.toHaveProperty("creditLedger");
  expect(read({ ...done, creditLedger: ledger })).toMatchObject({ creditLedger: ledger });
  expect(read({ ...done, bucket: "aigc", creditLedger: ledger })).not.toHaveProperty(
    "creditLedger",
  );
});

test("a final state never steps back, and a known failure keeps its words", () => {
  const finished = read(done);
  // toBe compares identity, so the finished task itself has to come back and not a copy.
  expect(latestVideoTask(finished, read())).toBe(finished);
  const failed = read({ status: "failed", message: "生成失败：描述不适合" });
  // The newer failure carries no message, so the words must come from the older one.
  expect(latestVideoTask(failed, read({ status: "failed" })).message).toBe(failed.message);
  expect(() => latestVideoTask(read(), read({ id: ids.otherTask }))).toThrow("不同视频任务");
});

test("a player keeps its address while the film is the same", () => {
  const shown = read(done);
  // The new address differs only in its query, which still counts as the same film. Without
  // keepPreview the fresh address wins.
  const fresh = read({ ...done, videoUrl: "https://media.tarvo.test/film.mp4?signed=2" });
  expect(latestVideoTask(shown, fresh, { keepPreview: true }).videoUrl).toBe(shown.videoUrl);
  expect(latestVideoTask(shown, fresh).videoUrl).toBe(fresh.videoUrl);
});

/**
 * The receipt goes through JSON text because readVideoReceipt takes the stored string. It holds
 * both the binding and the form, and its team must equal the one passed in.
 */
const receipt = readVideoReceipt(
  JSON.stringify({ teamId, requestId: ids.request, quoteToken: "token", binding: input, form }),
  teamId,
);

// Every changed task here is still readable by itself; it is refused only when it is compared with
// the receipt.
test.each<[string, object]>([
  ["原视频任务编号或团队不一致", { requestId: ids.otherRequest }],
  ["原视频任务与确认的创作入口不一致", { entryProfileId: 301 }],
  ["原视频任务与确认的模型、完整内容、规格或有序素材不一致", { input: { ...input, duration: 10 } }],
  ["原视频任务缺少确认的输入", { input: undefined }],
])("a task of something else is not accepted: %s", (message, change) => {
  expect(() => acceptVideoTask(undefined, read(change), receipt)).toThrow(message);
});

test("the prompt may have spaces around it, and a request that was never sent has no input", () => {
  expect(acceptVideoTask(undefined, read(), receipt).id).toBe(ids.task);
  // A cancelled task without an id is refused in the first table. What makes it valid here is
  // notSubmitted, which also explains the absent input.
  const unsent = { id: null, status: "cancelled", notSubmitted: true, input: undefined };
  expect(acceptVideoTask(undefined, read(unsent), receipt).status).toBe("cancelled");
});

/**
 * This quote names no entry, while the table below expects entry 301. Rows that aim at a later
 * check therefore add 301 to get past the entry check; lumoEntry is refused before it.
 */
const quote = {
  teamId,
  binding: input,
  model: "model",
  points: 30,
  bucket: "aigc",
  expiresAt: 1,
  quoteToken: "token",
  referenceCount: 0,
};

test.each<[string, object]>([
  ["电商报价不能用于标准版创作", { lumoEntry: {} }],
  ["视频报价与当前创作入口不一致", { entryProfileId: 302 }],
  ["视频报价缺少本次输入绑定，请更新服务后重试", { entryProfileId: 301, binding: undefined }],
  ["报价与当前视频配置不一致", { entryProfileId: 301, referenceCount: 1 }],
  ["报价与当前视频配置不一致", { entryProfileId: 301, referenceMode: "all" }],
])("a quote is refused: %s", (message, change) => {
  expect(() => readVideoQuote({ ...quote, ...change }, teamId, form, 301)).toThrow(message);
});

test("pictures between which a film runs are named in their order", () => {
  const [one, two] = [teamPicture(1), teamPicture(2)];
  const wish: VideoForm = { ...form, mode: "reference", frames: [one, two] };
  const references = [one, two].map(({ id }) => ({ fileId: id, kind: "image" }));
  // The mode and the count appear on the quote as well as in the binding, and both are compared
  // with the form.
  const reply = (list: object[]) => ({
    ...quote,
    binding: { ...input, referenceMode: "startEnd", references: list },
    referenceCount: 2,
    referenceMode: "startEnd",
  });
  expect(readVideoQuote(reply(references), teamId, wish).points).toBe(30);
  // The same two pictures in reverse order must fail, because the first is the start of the film
  // and the second its end.
  expect(() => readVideoQuote(reply(references.toReversed()), teamId, wish)).toThrow("有序素材");
  const [first] = references;
  expect(() => readVideoInput(reply([{ ...first }]).binding)).toThrow("首尾帧任务缺少两张有序图片");
});

test("funds are compared in thousandths of a point", () => {
  const funds = (aigcBalance: number, points: number) =>
    videoQuoteFunds({ accountId: "me", teamId, aigcBalance }, "me", {
      teamId,
      bucket: "aigc",
      points,
    });
  expect(funds(12.3456, 12.3455).shortfall).toBe(0);
  // 0.0004 rounds to 0 thousandths and the price to 1, so one thousandth is lacking.
  expect(funds(0.0004, 0.001).shortfall).toBe(0.001);
  expect(() => funds(-1, 1)).toThrow("暂时无法读取本次报价对应的算力余额");
  // Account and team fit here; the refusal comes only from the funding team, which is not the team
  // of the quote.
  const other = { accountId: "me", teamId, fundingType: "team", fundingTeamId: 8, aigcBalance: 1 };
  expect(() => videoQuoteFunds(other, "me", { teamId, bucket: "aigc", points: 1 })).toThrow(
    "返回原团队",
  );
});
