import * as v from "valibot";
import { reader } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import type { Database } from "../../database";
import { idNumber, type Operations } from "../../operations";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import { isUntaken, type MatrixTaskRow, type MatrixTasks } from "./matrixTasks";

const wrongRequest = "继续请求无法核验，请重新核对原批次";
const place = { teamId: idNumber, taskId: requestId, requestId };
const readStep = reader(
  v.variant("kind", [
    v.object({ ...place, kind: v.literal("plan"), planId: v.optional(v.undefined()) }),
    v.object({
      ...place,
      kind: v.literal("continue"),
      planId: requestId,
      publishConsent: v.literal(true),
    }),
  ]),
  wrongRequest,
);
const readPlace = reader(v.object(place), wrongRequest);

interface Step {
  requestId: string;
  kind: "plan" | "continue";
  /** The plan that is agreed to. */
  planId: string | null;
  /** Of the task, when the step came. */
  version: number;
  createdAt: number;
}

/** For how long the desktop client is on until it has a plan, and for how long that holds. */
const planning = 700;
const life = 10 * 60_000;

interface Parts {
  database: Database;
  desktop: Desktop;
  tasks: MatrixTasks;
  now(): number;
}

/**
 * How phones go on with a batch that was stopped: they ask what is left, and agree to that. A plan holds
 * only until the task is stopped or continued again, so an agreement that comes late starts nothing.
 */
export function addMatrixContinuations({ get, post }: Operations, parts: Parts) {
  const { database, desktop, tasks, now } = parts;
  database.define(`
    create table if not exists matrix_steps (
      task_id integer not null references matrix_tasks, request_id text not null,
      kind text not null, plan_id text, version integer not null, created_at integer not null,
      primary key (task_id, request_id)
    )`);
  const { computer, forMembers, isReachable } = desktop;
  const root = "mobile/matrix/tasks/:taskId/continuations";

  const find = ({ id }: MatrixTaskRow, requestId: string) =>
    database.find<Step>("matrix_steps", { taskId: id, requestId });
  const open = (task: MatrixTaskRow, requestId: string) =>
    find(task, requestId) ?? refuse(404, "未查到原继续记录，可按原编号核对");

  /** Why the rest of a batch can't be continued. */
  function obstacle(task: MatrixTaskRow): string | undefined {
    const items = tasks.itemsOf(task);
    if (!task.isStopped) return "原任务尚未停止，无需继续";
    if (items.some(({ state }) => state === "unknown")) return "有视频的结果待核对，暂不能继续";
    if (!items.some(isUntaken)) return "原批次没有未领取的条目";
  }

  function planned(task: MatrixTaskRow, { version, createdAt }: Step) {
    if (version !== task.version) return { status: "stopped" };
    const items = tasks.itemsOf(task);
    const isBusy = items.some(({ state }) => state === "uploading");
    if (isBusy || computer.timeOn(createdAt) < planning) return { status: "pending" };
    const message = obstacle(task);
    if (message) return { status: "not_started", message };
    const targets = items.filter(isUntaken).map(({ id, assetId, account, attempt }) => ({
      id: String(id),
      assetId,
      accountId: account,
      attempt,
    }));
    const expiresAt = createdAt + life;
    return {
      status: "ready",
      plan: { batchId: task.id, targets, delivery: "immediate", expiresAt },
    };
  }

  function continued(task: MatrixTaskRow, { requestId, planId }: Step) {
    if (task.grantId === requestId) return { status: "applied" };
    const plan = planId === null ? undefined : find(task, planId);
    if (plan?.kind !== "plan" || plan.version !== task.version) return { status: "stopped" };
    const message =
      obstacle(task) ??
      (plan.createdAt + life <= now() ? "继续计划已到期，请停止后重新核对原条目" : undefined) ??
      tasks.missingRight(task);
    return { status: "not_started", message };
  }

  const show = (task: MatrixTaskRow, step: Step) => ({
    teamId: task.teamId,
    taskId: task.requestId,
    requestId: step.requestId,
    kind: step.kind,
    ...(step.planId !== null && { planId: step.planId }),
    ...(step.kind === "plan" ? planned(task, step) : continued(task, step)),
    computerOnline: isReachable(task.accountId, task.teamId),
    task: tasks.record(task),
  });

  post(
    root,
    readStep,
    forMembers(({ id: accountId }, { requestId, kind, planId, ...wish }) => {
      const task = tasks.open(accountId, wish);
      database.insertOnce("matrix_steps", {
        taskId: task.id,
        requestId,
        kind,
        planId: planId ?? null,
        version: task.version,
        createdAt: now(),
      });
      const step = open(task, requestId);
      if (step.kind === "continue" && isReachable(accountId, wish.teamId)) {
        const { status, message } = continued(task, step);
        if (status === "not_started" && !message) tasks.goOn(task, requestId);
      }
      return show(tasks.open(accountId, wish), step);
    }),
  );

  get(
    `${root}/:requestId`,
    readPlace,
    forMembers(({ id }, wish) => {
      const task = tasks.open(id, wish);
      return show(task, open(task, wish.requestId));
    }),
  );
}
