import * as v from "valibot";
import { absent, demand, reader } from "@/core/records";
import { readCloudFile } from "@/library/cloudRecords";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { continuationTaskRecord } from "../analysis/analysisContinuation";
import { readMobileAnalysisResult } from "../analysis/analysisRecords";
import type { DesktopTaskReceipt } from "./desktopReceipts";

/** How a task on the desktop can stand. */
export const desktopTaskStateLabels = {
  analysis_ready: "解析完成",
  submitting: "已提交，等待电脑确认",
  queued: "电脑已受理，正在排队",
  running: "电脑正在处理",
  stopping: "预算已停止，等待电脑停止后续处理",
  cancelled: "原任务已停止",
  failed: "原任务未完成，请核对电脑记录",
  interrupted: "原任务已中断，请核对原回执",
  awaiting_archive: "电脑已完成，等待文件同步",
  ready: "成片已保存到团队素材",
  removed: "原成片素材已移除",
  unconfirmed: "原提交结果待核对",
} as const;
export type DesktopTaskState = keyof typeof desktopTaskStateLabels;
export const desktopTaskStates = Object.keys(desktopTaskStateLabels) as DesktopTaskState[];

/** The phone asks how these stand until they don't any more. */
const live: DesktopTaskState[] = [
  "submitting",
  "queued",
  "running",
  "stopping",
  "awaiting_archive",
];
const stoppable: DesktopTaskState[] = [
  "submitting",
  "queued",
  "running",
  "stopping",
  "unconfirmed",
];
const spending: DesktopTaskState[] = ["submitting", "queued", "running"];
const broken: DesktopTaskState[] = ["failed", "interrupted", "cancelled"];
/** There is still something for the computer to do. */
export const needsComputer = (status: DesktopTaskState) => live.includes(status);
export const isLive = ({ status, computerOnline }: DesktopTask) =>
  needsComputer(status) && computerOnline !== false;
/** It may still come to a step that costs more than was agreed to. */
export const isSpending = (status: DesktopTaskState) => spending.includes(status);
export const canStop = (status: DesktopTaskState) => stoppable.includes(status);
/** It ended before its work was done: what an analysis had found until then is kept. */
export const isBroken = (status: DesktopTaskState) => broken.includes(status);

/** Every answer about tasks is the team's own, and holds nothing by which others could run or pay one. */
export const taskAnswerReader = (teamId: number) =>
  reader(
    v.looseObject({
      teamId: v.literal(teamId),
      budgetToken: absent,
      execution: absent,
    }),
    "执行回执格式无效",
  );

const words = v.nullish(v.string());
const readTask = reader(
  v.object({
    teamId: v.number(),
    capabilityId: v.nullish(v.string()),
    requestId: v.string(),
    draftRequestId: v.optional(v.string()),
    budgetId: v.string(),
    status: v.picklist(desktopTaskStates),
    archived: v.boolean(),
    files: v.nullish(v.array(v.unknown()), []),
    job: v.nullish(
      v.object({
        id: v.nullish(v.union([v.string(), v.number()])),
        title: words,
        message: words,
        /** In percent. */
        progress: v.nullish(v.number()),
        error: words,
        archiveSync: v.nullish(v.object({ message: words })),
        analysis: v.optional(v.unknown()),
      }),
    ),
    controlMessage: words,
    budgetStopped: v.nullish(v.boolean()),
    computerOnline: v.nullish(v.boolean()),
    analysisContinuation: v.optional(v.unknown()),
  }),
  "任务状态不属于原提交，请核对原编号",
);

/**
 * What the desktop client makes of a plan, read as an answer to its receipt. Gives the receipt too: it is
 * another one when an analysis goes on under a new budget.
 */
export function readDesktopTask(
  value: unknown,
  answered: DesktopTaskReceipt,
  capabilityId?: ProjectCapability,
) {
  const { job, ...task } = readTask(value);
  const { teamId, draftRequestId, status, archived } = task;
  const hasMoved =
    task.capabilityId === "intelligent_analysis" && task.budgetId !== answered.budgetId;
  const receipt = hasMoved
    ? continuationTaskRecord({ ...task, job: job ?? {} }, answered)
    : answered;
  const isOurs =
    teamId === receipt.teamId &&
    task.requestId === receipt.requestId &&
    task.budgetId === receipt.budgetId &&
    (draftRequestId === undefined || draftRequestId === receipt.draftRequestId) &&
    (!capabilityId || task.capabilityId === capabilityId);
  demand(isOurs && (status !== "ready" || archived), "任务状态不属于原提交，请核对原编号");
  const analysis =
    status === "analysis_ready" ? readMobileAnalysisResult(job?.analysis) : undefined;
  const files = task.files.map((file) => readCloudFile(file, teamId));
  const areFilms = files.every(({ status, mime }) => status === "ready" && mime === "video/mp4");
  demand(areFilms && (!archived || files.length > 0), "成片文件回执尚未核实");
  return { receipt, task: { ...task, files, job: job ? { ...job, analysis } : undefined } };
}
export type DesktopTask = ReturnType<typeof readDesktopTask>["task"];
