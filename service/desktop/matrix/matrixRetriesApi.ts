import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import { numericId } from "@/matrix/matrixInput";
import { mostAttempts } from "@/matrix/matrixTask";
import { requestId } from "@/projects/projectFields";
import type { Database } from "../../database";
import { idNumber, type Operations } from "../../operations";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import type { MatrixItemRow, MatrixTaskRow, MatrixTasks } from "./matrixTasks";

const wrongRequest = "重试请求无法核验，请重新核对原失败视频";
const place = { teamId: idNumber, taskId: requestId, requestId };
const readRetry = reader(
  v.object({
    ...place,
    itemId: numericId,
    expectedAttempt: wholeNumber(0, mostAttempts - 1),
    publishConsent: v.literal(true),
  }),
  wrongRequest,
);
const readPlace = reader(v.object(place), wrongRequest);

interface Retry {
  requestId: string;
  itemId: number;
  /** How often the video had been sent when the user agreed to send it again. */
  expectedAttempt: number;
}

interface Parts {
  database: Database;
  desktop: Desktop;
  tasks: MatrixTasks;
}

/** How phones send one failed video again. Each agreement stands for one more attempt at most. */
export function addMatrixRetries({ get, post }: Operations, parts: Parts) {
  const { database, desktop, tasks } = parts;
  database.define(`
    create table if not exists matrix_retries (
      task_id integer not null references matrix_tasks, request_id text not null,
      item_id integer not null references matrix_items, expected_attempt integer not null,
      primary key (task_id, request_id)
    )`);
  const { forMembers, isReachable } = desktop;
  const root = "mobile/matrix/tasks/:taskId/retries";

  const openItem = (task: MatrixTaskRow, itemId: number) =>
    tasks.itemsOf(task).find(({ id }) => id === itemId) ?? refuse(404, "原失败视频不属于此任务");
  const openRetry = ({ id }: MatrixTaskRow, requestId: string) =>
    database.find<Retry>("matrix_retries", { taskId: id, requestId }) ??
    refuse(404, "未查到原重试，可按原编号核对提交");

  /** Why it can't be sent again now. */
  function obstacle(task: MatrixTaskRow, item: MatrixItemRow): string | undefined {
    const { accountId, teamId } = task;
    if (!isReachable(accountId, teamId)) return "电脑当前离线，请保持电脑在线后重新确认原重试";
    if (tasks.itemsOf(task).some(({ state }) => state === "unknown"))
      return "有视频的结果待核对，暂不能重试";
    if (item.state !== "failed") return "原视频当前不是失败状态，请重新核对";
    return tasks.missingRight(task);
  }

  function outcome(task: MatrixTaskRow, { itemId, expectedAttempt }: Retry) {
    const item = openItem(task, itemId);
    if (item.attempt > expectedAttempt) return { status: "applied", message: "原视频已重新提交" };
    if (task.isStopped) return { status: "stopped", message: "任务已停止，未重新提交" };
    const message = obstacle(task, item) ?? "电脑尚未确认原重试，请重新确认";
    return { status: "unconfirmed", message };
  }

  const show = (task: MatrixTaskRow, retry: Retry) => ({
    teamId: task.teamId,
    taskRequestId: task.requestId,
    requestId: retry.requestId,
    itemId: String(retry.itemId),
    expectedAttempt: retry.expectedAttempt,
    ...outcome(task, retry),
    task: tasks.record(task),
  });

  function send(task: MatrixTaskRow, retry: Retry) {
    const item = openItem(task, retry.itemId);
    const isDue = !task.isStopped && item.attempt === retry.expectedAttempt;
    if (isDue && !obstacle(task, item)) tasks.retry(item);
    return show(task, retry);
  }

  post(
    root,
    readRetry,
    forMembers(({ id: accountId }, { requestId, itemId, expectedAttempt, ...wish }) => {
      const task = tasks.open(accountId, wish);
      const item = openItem(task, Number(itemId));
      if (item.attempt < expectedAttempt) refuse(409, "原失败记录已变化，请重新核对");
      database.insertOnce("matrix_retries", {
        taskId: task.id,
        requestId,
        itemId: item.id,
        expectedAttempt,
      });
      return send(task, openRetry(task, requestId));
    }),
  );

  post(
    `${root}/:requestId/confirm`,
    readPlace,
    forMembers(({ id }, wish) => {
      const task = tasks.open(id, wish);
      return send(task, openRetry(task, wish.requestId));
    }),
  );

  get(
    `${root}/:requestId`,
    readPlace,
    forMembers(({ id }, wish) => {
      const task = tasks.open(id, wish);
      return show(task, openRetry(task, wish.requestId));
    }),
  );
}
