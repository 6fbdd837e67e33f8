/*
 * Reads what the computer, the service and the phone's storage hand over, and throws a fixed
 * message when it doesn't fit. It covers the catalogue of projects, videos and accounts, the plan,
 * the stored plan with its intent, and the retry of a single video. Where an answer belongs to
 * something known already, the reader takes that as an argument and demands the same team, request
 * or item. Outer shapes are read first with their inner parts left unknown, so that each part
 * fails with its own message.
 */
import * as v from "valibot";
import { demand, type RecordOf, reader, wholeNumber } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import { matrixPublicAccounts } from "./matrixAccounts";
import { line, matrixInput } from "./matrixInput";
import { mostAttempts, readMatrixTask, type SubmittedMatrixTask } from "./matrixTask";

/**
 * Unlike filled, this lets a text of blanks through; only the empty one is refused.
 */
const named = (most: number) => v.pipe(line(most), v.minLength(1));
const isEachOnce = (rows: { id: string }[]) =>
  new Set(rows.map(({ id }) => id)).size === rows.length;

/**
 * A protocol other than 1 fails here, before any row is looked at, and the user is told to update
 * the computer.
 */
const readProtocol = reader(
  v.object({
    mobileMatrixProtocol: v.literal(1),
    projects: v.array(v.unknown()),
    media: v.array(v.unknown()),
    publishingAccounts: v.optional(v.unknown()),
    computerTimeZone: line(80),
    available: v.boolean(),
    matrixImportProtocol: v.optional(v.unknown()),
    matrixImportReady: v.optional(v.unknown()),
  }),
  "电脑需要更新矩阵目录协议",
);
const readProjects = reader(
  v.pipe(
    v.array(v.object({ id: named(180), name: named(160) })),
    v.check((rows) => isEachOnce(rows)),
  ),
  "矩阵项目目录无效",
);

/**
 * Looks at the projects alone. takeCatalogue needs that to learn whether the chosen one is still
 * there, as the full reading would throw.
 */
export const readMatrixProjects = (value: unknown) => readProjects(readProtocol(value).projects);

/** What the computer can publish: its projects and, of the one asked for, the videos and accounts. */
export function readMatrixCatalogue(value: unknown, projectId?: string) {
  const { available, computerTimeZone, ...given } = readProtocol(value);
  const projects = readProjects(given.projects);
  // With no project asked for there is nothing to look up; otherwise its id must be among those
  // just read.
  const isListed = projectId === undefined || projects.some(({ id }) => id === projectId);
  demand(isListed, "此矩阵项目不再属于当前团队");
  // Made at each call, as it compares with the project asked for. Without one no video can match,
  // so the media must then be an empty list.
  const video = v.object({
    id: requestId,
    name: line(160),
    kind: v.literal("video"),
    projectId: v.pipe(
      v.string(),
      v.check((id) => id === projectId),
    ),
  });
  const videos = v.pipe(
    v.array(video),
    v.check((rows) => isEachOnce(rows)),
  );
  // Accounts are read only for a project and are otherwise empty. Imports count as ready only if
  // the computer says true and names protocol 1; anything else gives false and no error.
  return {
    projects,
    media: reader(videos, "矩阵视频不属于当前项目")(given.media),
    publishingAccounts: projectId ? matrixPublicAccounts(given.publishingAccounts, projectId) : [],
    computerTimeZone,
    available,
    matrixImportReady: given.matrixImportReady === true && given.matrixImportProtocol === 1,
  };
}

export type MatrixCatalogue = RecordOf<typeof readMatrixCatalogue>;

/**
 * expiresAt is what confirm compares with the service's time, so a plan without it is refused as a
 * whole.
 */
const readPlanReply = reader(
  v.object({
    draft: v.object({
      id: named(180),
      revision: wholeNumber(1),
      summary: v.array(line()),
      /** What the computer still lacks. */
      missing: v.array(line()),
      expiresAt: wholeNumber(1),
    }),
    matrixExecutionReady: v.optional(v.unknown()),
  }),
  "矩阵方案回执无效",
);

/** What the computer would do. */
export function readMatrixPlan(value: unknown) {
  const { draft, matrixExecutionReady } = readPlanReply(value);
  // Only a plain true counts. A plan without it can still be shown, but confirm won't accept it.
  return { ...draft, ready: matrixExecutionReady === true };
}

export type MatrixPlan = RecordOf<typeof readMatrixPlan>;

/**
 * Bound to the team, so a record stored for another one is refused and not taken over.
 */
const savedHead = (teamId: number) =>
  reader(
    v.object({
      draft: v.object({
        teamId: v.literal(teamId),
        requestId,
        action: v.literal("draft"),
        input: v.optional(v.unknown()),
      }),
      intent: v.optional(v.unknown()),
    }),
    "原矩阵方案记录无效，请保留记录",
  );

/** The plan that was asked for and, once the user agreed to it, the publishing. */
export function readMatrixSaved(value: unknown, teamId: number) {
  const { draft, intent } = savedHead(teamId)(value);
  // The intent must name the request of this very draft; agreement to one plan can't carry over to
  // another.
  const agreed = v.object({
    teamId: v.literal(teamId),
    requestId,
    draftRequestId: v.literal(draft.requestId),
    /** Under it the same batch is asked to be confirmed again. */
    retryId: v.optional(requestId),
  });
  // A stored input passes the same rules as a fresh one, and is checked before the intent, so its
  // message comes first.
  const input = matrixInput(draft.input);
  // The key is left out when nothing was agreed to. A stored null isn't undefined, so it is read
  // and refused.
  return {
    draft: { ...draft, input },
    ...(intent !== undefined && {
      intent: reader(agreed, "原矩阵确认记录与方案不一致")(intent),
    }),
  };
}

export type MatrixSaved = RecordOf<typeof readMatrixSaved>;

/** One video that is to be sent again, as the phone keeps it until the service has answered. */
export const readMatrixRetryPending = (value: unknown, task: SubmittedMatrixTask) =>
  reader(
    v.object({
      teamId: v.literal(task.teamId),
      taskRequestId: v.literal(task.requestId),
      requestId,
      itemId: v.pipe(
        v.string(),
        v.check((itemId) => task.items.some(({ id }) => id === itemId)),
      ),
      expectedAttempt: wholeNumber(0, mostAttempts - 1),
      registered: v.boolean(),
    }),
    "原失败重试记录不属于此任务",
  )(value);

/**
 * expectedAttempt is the count before the retry and ends at mostAttempts - 1, so that one more
 * attempt still fits. registered is set to true once readMatrixRetry has accepted an answer.
 */
export type MatrixRetryPending = RecordOf<typeof readMatrixRetryPending>;

/** What became of it, with the task as it then is. */
export function readMatrixRetry(
  value: unknown,
  known: SubmittedMatrixTask,
  pending: MatrixRetryPending,
) {
  const reply = reader(
    v.object({
      teamId: v.literal(known.teamId),
      taskRequestId: v.literal(known.requestId),
      requestId,
      itemId: v.literal(pending.itemId),
      expectedAttempt: v.literal(pending.expectedAttempt),
      status: v.picklist(["applied", "unconfirmed", "stopped"]),
      message: line(),
      task: v.optional(v.unknown()),
    }),
    "原失败重试回执与确认不一致",
  )(value);
  const { status, message } = reply;
  const task = readMatrixTask(reply.task, known.teamId, known);
  // An item that isn't in the task counts as attempt 0, which can't exceed any expected attempt
  // and so can't pass as applied.
  const { attempt = 0 } = task.items.find(({ id }) => id === pending.itemId) ?? {};
  // The status must show in the task itself. With an expected attempt of 1, "applied" needs
  // attempt 2 or more; "stopped" needs stopRequested; "unconfirmed" needs no more than the same
  // task.
  const isShown =
    task.requestId === known.requestId &&
    (status !== "applied" || attempt > pending.expectedAttempt) &&
    (status !== "stopped" || task.stopRequested);
  demand(isShown, "原失败重试缺少对应尝试或停止回执");
  // The request id is taken from the reply, so what is kept as pending goes on under the id that
  // the service gave.
  return {
    pending: { ...pending, requestId: reply.requestId, registered: true },
    status,
    message,
    task,
  };
}
