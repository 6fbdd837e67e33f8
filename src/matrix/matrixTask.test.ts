import { matrixLatestTask, readMatrixTask } from "./matrixTask";
import { sampleItem, sampleTask, uuidOf } from "./testing/matrixSamples";

const read = (change?: object, items?: ReturnType<typeof sampleItem>[]) =>
  readMatrixTask(sampleTask(change, items), 7);
const rows = (...changes: object[]) =>
  [0, 1, 2, 3].map((place) => sampleItem(place, changes[place]));

const accepted = { status: "accepted", receiptKind: "creation", receiptAt: 5, postId: "p1" };
const noReceipt = "已受理状态缺少平台回执";
const noRetry = "原失败重试资格无效";
const otherBatch = "矩阵原配置或批次已变化";

test.each<[object, object[], string]>([
  [{ teamId: 8 }, [], "矩阵任务回执不属于原团队或原方案"],
  [{ batchId: undefined }, [], otherBatch],
  [{ title: "字".repeat(101) }, [], otherBatch],
  [{ grantId: uuidOf(9), controlVersion: undefined }, [], "矩阵继续控制版本无效"],
  [{}, [{ accountId: "12" }], "矩阵条目与原视频及账号顺序不一致"],
  [{}, [{}, { id: "1" }], "矩阵条目与原视频及账号顺序不一致"],
  [{}, [{ ...accepted, postId: undefined }], noReceipt],
  [{}, [{ retryable: true }, { status: "unknown" }], noRetry],
  [{}, [{ retryable: true, attempt: 50 }], noRetry],
  [{ retryReady: 1 }, [{ retryable: true }], noRetry],
  [{ status: "accepted" }, [accepted], "矩阵整体状态与条目不一致"],
  [{ notSubmitted: true, status: "stopped", stopRequested: true }, [], "矩阵停止回执无效"],
])("a task with %j and items %j is refused", (change, changes, message) => {
  expect(() => read(change, rows(...changes))).toThrow(message);
});

test("what was stopped before it began is told by that alone", () => {
  const stopped = { notSubmitted: true, status: "stopped", stopRequested: true, input: null };
  expect(read(stopped, [])).toMatchObject({
    title: "原发布确认",
    message: "原方案已停止，未提交发布",
    items: [],
  });
});

test("nothing that was accepted or tried again steps back", () => {
  const known = read({}, rows({ attempt: 3 }));
  const behind = read({ controlVersion: 2 }, rows({ attempt: 2 }));
  const ahead = read({}, rows({ ...accepted, attempt: 3 }));
  const older = read({ controlVersion: 0 }, rows({ ...accepted, attempt: 4 }));
  const other = read({ grantId: uuidOf(3) }, rows({ attempt: 4 }));
  const kept = [behind, older, other].map((fresh) => matrixLatestTask(known, fresh) === known);
  expect([...kept, matrixLatestTask(known, ahead) === ahead]).toEqual([true, true, true, true]);
});
