import { planOrlimMusic } from "./musicPlan";
import { acceptMusicTask, type MusicReceipt, readMusicTask } from "./musicTask";

const owner = { teamId: 7, profileId: 318 };
const requestId = "11111111-1111-4111-8111-111111111111";
const id = "22222222-2222-4222-8222-222222222222";
const order = { insId: 318, prefabTag: [], title: "夏天", userPrompt: "夏天" };
const plan = planOrlimMusic(order);
const ledger = { bucket: "basic", reserved: 60, settled: 40, refunded: 0, review: false };
const running = {
  ...owner,
  requestId,
  id,
  status: "processing",
  canCancel: false,
  notSubmitted: false,
  createdAt: 1,
  message: "",
  plan,
  points: 100,
  bucket: "basic",
  creditLedger: ledger,
};
const measures = { durationMs: 600_100, sha256: "a".repeat(64) };
const file = {
  id: 3,
  workspaceId: 7,
  parentId: 1,
  name: "歌.mp3",
  kind: "file",
  status: "ready",
  mime: "audio/mpeg",
  size: 9,
};
const saving = { ...running, status: "completed", archive: { status: "pending", ...measures } };
const saved = { ...saving, message: "歌词", archive: { status: "ready", ...measures, file } };
const unsent = { ...running, id: null, notSubmitted: true };

test("a task is read in each of its states", () => {
  const read = (task: object) => readMusicTask(task, owner, requestId);
  const { plan: _, ...closed } = { ...unsent, status: "cancelled" };
  for (const task of [running, saving, closed, { ...unsent, status: "preparing", canCancel: true }])
    expect(read(task)).toMatchObject({ status: task.status });
  expect(read(saved)).toMatchObject({ message: "", words: "歌词", archive: { file } });
});

test.each<[string, object]>([
  ["原音乐任务的归属或状态无效", { ...running, teamId: 8 }],
  ["原音乐任务的归属或状态无效", { ...running, canCancel: true }],
  ["音乐受理状态与原编号不一致", { ...running, notSubmitted: true }],
  ["音乐受理状态与原编号不一致", { ...unsent, notSubmitted: false, status: "failed" }],
  ["音乐任务缺少原确认内容", { ...running, plan: undefined }],
  ["原音乐算力回执无效", { ...running, creditLedger: { ...ledger, refunded: 0.002 } }],
  ["音乐完成任务缺少完整音频归档", { ...running, status: "completed" }],
  ["原音乐归档状态无效", { ...saving, status: "failed" }],
  ["完整音乐时长或摘要无效", { ...saving, archive: { ...saving.archive, durationMs: 99 } }],
  ["完整音乐素材不可读取", { ...saved, archive: { ...saved.archive, file: undefined } }],
])("a task is refused: %s", (message, task) => {
  expect(() => readMusicTask(task, owner, requestId)).toThrow(message);
});

test("a task stays what was agreed to, and never steps back", () => {
  const read = (task: object) => readMusicTask(task, owner);
  const receipt = { requestId, binding: plan, points: 100 } as unknown as MusicReceipt;
  const accept = (known: object, fresh: object) =>
    acceptMusicTask(read(known), read(fresh), receipt).archive?.status;
  expect(accept(saved, running)).toBe("ready");
  expect(accept(saved, saving)).toBe("ready");
  expect(accept(saving, saved)).toBe("ready");
  const other = { ...running, plan: planOrlimMusic({ ...order, title: "冬天" }) };
  expect(() => accept(running, other)).toThrow("原音乐任务与付费回执不同");
  expect(() => accept(running, { ...running, id: requestId })).toThrow("原音乐任务编号发生变化");
});
