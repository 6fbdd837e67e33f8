/*
 * Runs `queryOriginalVideo` against scripted answers and checks the time limits of
 * `videoRequestTimeout`. Each case gives one answer for the request path and one for the task
 * path, and an answer that is an `Error` is thrown instead of returned. What the code accepts and
 * what it finally throws land in one list, so a case also proves their order.
 */
import { RequestError } from "@/core/net/accountClient";
import { ids, teamId } from "./testing/videoFixtures";
import { queryOriginalVideo, videoRequestTimeout } from "./videoRequests";
import { readVideoTask } from "./videoTask";

/**
 * Has a 5xx status like `broken`, so just the exact message tells the two apart. Change it here
 * and in `videoRequests.ts` together.
 */
const away = new RequestError("生成服务暂不可用，请保留原回执重试查询", 503);
const broken = new RequestError("服务出错", 500);
const unknown = new RequestError("尚未查到原提交", 404);
const record = (status: string, id: string | null = ids.task) => ({
  id,
  teamId,
  requestId: ids.request,
  status,
  videoUrl: status === "completed" ? "https://media.tarvo.test/a.mp4" : null,
  canCancel: false,
  notSubmitted: id === null && status !== "preparing",
  createdAt: 1,
});

type Answer = object | Error;

/** Gives what the user is told, or the statuses that were taken over. */
async function query(id: string | undefined, request: Answer, task: Answer = record("processing")) {
  const seen: string[] = [];
  const read = async (path: string) => {
    // The path alone picks the answer, so a case can let one of the two reads fail while the other
    // works.
    const answer = path.includes("/requests/") ? request : task;
    if (answer instanceof Error) throw answer;
    return { value: answer, serverTime: 0 };
  };
  const accept = async (value: unknown) => {
    const accepted = readVideoTask(value, teamId);
    seen.push(accepted.status);
    return accepted;
  };
  const receipt = { requestId: ids.request, teamId, id };
  // The message is added after the accepted statuses, so `["processing", "..."]` means a reading
  // was taken over before the error came.
  await queryOriginalVideo(receipt, read, accept).catch((error: Error) => seen.push(error.message));
  return seen;
}

test.each<[string | undefined, Answer, Answer | undefined, string[]]>([
  [
    ids.task,
    record("processing"),
    away,
    ["processing", "已查到提交记录，本次查询未取得模型的最新结果"],
  ],
  [ids.task, record("completed"), away, ["completed"]],
  [ids.task, record("completed"), unknown, ["尚未查到原提交"]],
  [ids.task, away, broken, ["服务出错"]],
  [undefined, away, undefined, ["暂时读不到原提交回执，视频结果待核对"]],
  [undefined, unknown, undefined, ["尚未查到原提交"]],
  [undefined, record("preparing", null), broken, ["preparing"]],
  [
    undefined,
    record("processing"),
    record("completed", ids.otherTask),
    ["processing", "原提交返回了不同视频任务"],
  ],
])(
  "case %#: a pending film is read by its task, or by its request",
  async (id, request, task, seen) => {
    expect(await query(id, request, task)).toEqual(seen);
  },
);

test("slow calls have more time", () => {
  // The body, even an empty one, makes this a post. The same limit would not apply without it.
  expect(videoRequestTimeout(`mobile/video/tasks/${ids.task}/archive`, {})).toBe(120_000);
  expect(videoRequestTimeout(`mobile/video/tasks/${ids.task}?teamId=1`)).toBe(45_000);
  expect(videoRequestTimeout(`mobile/video/tasks/${ids.task}?teamId=0`)).toBe(30_000);
});
