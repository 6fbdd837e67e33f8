import { accountOf, type MatrixInput, matrixInput } from "@/matrix/matrixInput";
import { mostAttempts } from "@/matrix/matrixTask";
import type { Database, Fields } from "../../database";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import type { MatrixPlans } from "./matrixPlans";

export type MatrixTasks = ReturnType<typeof createMatrixTasks>;

/** A plan whose publishing was agreed to, or stopped before that came. */
export interface MatrixTaskRow {
  /** Also the number of its batch. */
  id: number;
  accountId: string;
  teamId: number;
  /** The phone's name for it. */
  requestId: string;
  draftRequestId: string;
  /** As JSON; none where it was stopped before it came. */
  input: string | null;
  isStopped: number;
  /** Why there is no batch. */
  problem: string;
  /** Moves with every stop and every continuation, so that what was agreed to before no longer holds. */
  version: number;
  /** The continuation that it runs under. */
  grantId: string | null;
  createdAt: number;
  /** Since when the desktop client has had to look at it. */
  since: number;
}

export interface MatrixItemRow {
  id: number;
  taskId: number;
  assetId: string;
  account: string;
  state: "queued" | "uploading" | "accepted" | "failed" | "unknown" | "stopped";
  message: string;
  attempt: number;
  delivery: "immediate" | "scheduled";
  /** It begins when the desktop client was on for so long after this moment. */
  since: number;
  delay: number;
  endedAt: number | null;
}

const doubt = "有视频的结果不明，请在平台核对。为避免重复发布，其他失败的视频暂不能重试。";

/** For how long the desktop client is on until it has made the batch, until it begins, and for each video. */
const hearing = 700;
const queueing = 1600;
const uploading = 1500;

export const isUntaken = ({ state }: MatrixItemRow) => state === "queued" || state === "stopped";

interface Parts {
  database: Database;
  desktop: Desktop;
  plans: MatrixPlans;
  now(): number;
}

/**
 * What the desktop client publishes for phones. A plan has one task at most, and a task one batch, so
 * nothing is published twice. Each video goes on by the time for which the computer was on.
 */
export function createMatrixTasks({ database, desktop, plans, now }: Parts) {
  database.define(`
    create table if not exists matrix_tasks (
      id integer primary key autoincrement, account_id text not null references accounts,
      team_id integer not null references teams, request_id text not null,
      draft_request_id text not null, input text, is_stopped integer not null,
      problem text not null, version integer not null default 1, grant_id text,
      created_at integer not null, since integer not null,
      unique (account_id, request_id), unique (account_id, draft_request_id)
    );
    create table if not exists matrix_items (
      id integer primary key autoincrement, task_id integer not null references matrix_tasks,
      asset_id text not null, account text not null, state text not null default 'queued',
      message text not null default '', attempt integer not null default 1,
      delivery text not null, since integer not null, delay integer not null, ended_at integer
    );
    create index if not exists matrix_items_of_task on matrix_items (task_id);
    create index if not exists matrix_items_at_work on matrix_items (state)`);
  const { assets, computer, publishing } = desktop;

  /** The newest first. */
  const select = (fields: Fields) => database.newest<MatrixTaskRow>("matrix_tasks", fields);
  const itemsOf = ({ id }: MatrixTaskRow) =>
    database.newest<MatrixItemRow>("matrix_items", { taskId: id }).reverse();
  const inputOf = ({ input }: MatrixTaskRow): MatrixInput | undefined =>
    input === null ? undefined : matrixInput(JSON.parse(input));

  /** Why its owner may not publish any more; nothing while they may. */
  function missingRight(task: MatrixTaskRow) {
    const input = inputOf(task);
    return input && plans.missingRight(task, input);
  }

  const explain = ({ id }: MatrixTaskRow, problem: string) =>
    database.update("matrix_tasks", { id }, { problem });

  /** What is being uploaded can't be called back. */
  const stop = ({ id }: MatrixTaskRow) =>
    database.whole(() => {
      database.run(
        "update matrix_tasks set is_stopped = 1, version = version + 1 where id = ?",
        id,
      );
      database.update("matrix_items", { taskId: id, state: "queued" }, { state: "stopped" });
    });

  /** Makes the batch and all its items at once, or says why it can't be. */
  function makeBatch(task: MatrixTaskRow) {
    const input = inputOf(task);
    if (!input || computer.timeOn(task.since) < hearing) return;
    const problem = plans.missing(task, input).join("；");
    if (problem) return explain(task, problem);
    for (const [place, assetId] of input.assetIds.entries())
      database.insert("matrix_items", {
        taskId: task.id,
        assetId,
        account: accountOf(input, place) ?? "",
        delivery: input.parameters.publishSchedule ? "scheduled" : "immediate",
        since: task.since,
        delay: queueing + place * uploading,
      });
  }

  /** What the platform says to a video. */
  function publish(teamId: number, account: string): Pick<MatrixItemRow, "state" | "message"> {
    const mishap = computer.takePublishMishap();
    if (mishap === "publish_failed")
      return { state: "failed", message: "平台未受理此视频，可核对后重试" };
    if (mishap === "publish_quota" || !publishing.hasRoom(teamId, account))
      return { state: "failed", message: "此账号今日发布额度已用完" };
    publishing.use(teamId, account);
    if (mishap) return { state: "unknown", message: "平台未返回回执，请在平台核对后处理" };
    return { state: "accepted", message: "" };
  }

  function goOn(item: MatrixItemRow & { teamId: number }) {
    const time = computer.timeOn(item.since) - item.delay;
    if (time < 0) return;
    if (time < uploading) {
      database.update("matrix_items", { id: item.id }, { state: "uploading" });
      return;
    }
    const { state, message } = publish(item.teamId, item.account);
    database.update("matrix_items", { id: item.id }, { state, message, endedAt: now() });
  }

  desktop.does(() => {
    const waiting = database.rows<MatrixTaskRow>(`select * from matrix_tasks
      where is_stopped = 0 and problem = ''
        and not exists (select 1 from matrix_items where task_id = matrix_tasks.id) order by id desc`);
    for (const task of waiting) makeBatch(task);
    const begun = database.rows<MatrixTaskRow>(`select * from matrix_tasks
      where id in (select task_id from matrix_items where state = 'queued') order by id desc`);
    for (const task of begun) {
      const problem = missingRight(task);
      if (!problem) continue;
      explain(task, problem);
      stop(task);
    }
    const open = database.rows<MatrixItemRow & { teamId: number }>(
      `select *, (select team_id from matrix_tasks where id = task_id) as teamId
       from matrix_items where state in ('queued', 'uploading') order by id`,
    );
    for (const item of open) goOn(item);
  });

  /** Sends videos now, whatever time they were planned for. */
  const send = (items: MatrixItemRow[], more: 0 | 1) =>
    items.forEach(({ id }, place) => {
      database.run(
        `update matrix_items set state = 'queued', message = '', attempt = attempt + ?,
           delivery = 'immediate', since = ?, delay = ?, ended_at = null where id = ?`,
        more,
        now(),
        hearing + place * uploading,
        id,
      );
    });

  function statusOf({ isStopped, problem }: MatrixTaskRow, items: MatrixItemRow[]) {
    const has = (state: MatrixItemRow["state"]) => items.some((item) => item.state === state);
    const isAll = (state: MatrixItemRow["state"]) => items.every((item) => item.state === state);
    if (items.length === 0) return isStopped ? "stopped" : problem ? "failed" : "preparing";
    if (isAll("accepted")) return "accepted";
    if (isAll("queued")) return "queued";
    if (has("uploading") || has("queued")) return "running";
    if (has("unknown")) return "unknown";
    if (isStopped) return "stopped";
    return isAll("failed") ? "failed" : "partial";
  }

  /** As phones are told of it. */
  function record(task: MatrixTaskRow) {
    const { teamId, requestId, draftRequestId, grantId } = task;
    const input = inputOf(task);
    const head = { teamId, requestId, draftRequestId, stopRequested: task.isStopped === 1 };
    if (!input) return { ...head, status: "stopped", notSubmitted: true, items: [] };
    const { publishPlatform, publishTitle } = input.parameters;
    const items = itemsOf(task);
    const videos = assets.ofProject(input.projectId);
    const nameOf = (id: string, account: string) => {
      const video = videos.find((asset) => asset.id === id);
      return video && `${video.name} → ${publishing.nameOf(account)}`;
    };
    const isInDoubt = items.some(({ state }) => state === "unknown");
    const retryReady = !task.isStopped && !isInDoubt;
    return {
      ...head,
      projectId: input.projectId,
      input,
      title: publishTitle,
      status: statusOf(task, items),
      message: task.problem || (isInDoubt ? doubt : ""),
      createdAt: task.createdAt,
      controlVersion: task.version,
      ...(grantId && { grantId }),
      ...(items.length > 0 && { batchId: task.id }),
      retryReady,
      items: items.map(({ id, assetId, account, state, message, attempt, delivery, endedAt }) => ({
        id: String(id),
        assetId,
        accountId: account,
        platform: publishPlatform,
        status: state,
        message: [nameOf(assetId, account), message].filter(Boolean).join("："),
        attempt,
        delivery,
        retryable: retryReady && state === "failed" && attempt < mostAttempts,
        ...(state === "accepted" && {
          receiptKind: publishPlatform === "douyin" ? "creation" : "submission",
          receiptAt: endedAt,
          postId: `post-${id}-${attempt}`,
        }),
      })),
    };
  }

  return {
    select,
    itemsOf,
    record,
    find: (accountId: string, teamId: number, requestId: string): MatrixTaskRow | undefined =>
      select({ accountId, teamId, requestId })[0],
    /** For those who ask of a task that they have seen. */
    open: (accountId: string, { teamId, taskId }: { teamId: number; taskId: string }) =>
      select({ accountId, teamId, requestId: taskId })[0] ?? refuse(404, "未查到原发布任务"),
    ofDraft: (accountId: string, teamId: number, draftRequestId: string) =>
      select({ accountId, teamId, draftRequestId }).at(0),
    /** Whether the phone's name stands for something else already. */
    isNamed: (accountId: string, requestId: string) => select({ accountId, requestId }).length > 0,
    /** Without an input it only marks that the plan was stopped. */
    add: (
      task: Pick<MatrixTaskRow, "accountId" | "teamId" | "requestId" | "draftRequestId">,
      input?: MatrixInput,
      problem = "",
    ) =>
      database.insert("matrix_tasks", {
        ...task,
        input: input ? JSON.stringify(input) : null,
        isStopped: Number(!input || problem !== ""),
        problem,
        createdAt: now(),
        since: now(),
      }),
    missingRight,
    stop,
    /** Has a batch made that couldn't be. */
    lookAgain: (task: MatrixTaskRow) =>
      database.run(
        "update matrix_tasks set problem = ?, since = ? where id = ? and problem <> ''",
        missingRight(task) ?? "",
        now(),
        task.id,
      ),
    retry: (item: MatrixItemRow) => send([item], 1),
    /** Takes up what was left when the task was stopped. */
    goOn: (task: MatrixTaskRow, grantId: string) =>
      database.whole(() => {
        database.run(
          `update matrix_tasks set is_stopped = 0, problem = '', version = version + 1, grant_id = ?
           where id = ?`,
          grantId,
          task.id,
        );
        send(itemsOf(task).filter(isUntaken), 0);
      }),
  };
}
