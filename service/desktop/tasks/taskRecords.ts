import type { DesktopTaskState } from "@/desktop/execution/desktopTask";
import { recordOf } from "../../library/items";
import type { Library } from "../../library/library";
import type { Analyses } from "../analysis/analyses";
import type { Computer } from "../computer/computer";
import type { Budgets } from "./budgets";
import type { Continuations } from "./continuations";
import { resultOf, type Task } from "./taskRows";

/** For how long the desktop client is on until it has heard of something, and until it begins. */
const hearing = 700;
const queueing = 1600;

interface Parts {
  computer: Computer;
  analyses: Analyses;
  budgets: Budgets;
  continuations: Continuations;
  library: Library;
  progressOf(task: Task): { done: number; label: string } | undefined;
}

export const isTaken = ({ createdAt }: Task, computer: Computer) =>
  computer.timeOn(createdAt) >= queueing;

/** How far tasks are, as phones are told of it. */
export function createTaskRecords(parts: Parts) {
  const { computer, analyses, budgets, continuations, library, progressOf } = parts;

  /** The films that are still in the team's library. */
  function filesOf(task: Task) {
    const { items } = library;
    return resultOf(task).films.flatMap(({ fileId }) => {
      if (fileId === undefined) return [];
      const item = items.read(task.teamId, fileId);
      return items.isOpen(item) ? [recordOf(item)] : [];
    });
  }

  /** The desktop client had heard of a task before that was stopped. */
  const wasHeard = ({ createdAt, changedAt }: Task) =>
    computer.timeOn(createdAt, changedAt) >= hearing;

  /** What the desktop client says when it is asked what has become of a task. */
  function remainsOf(task: Task) {
    const { state } = task;
    if (state === "working") return "waiting";
    if (state === "stopped") return wasHeard(task) ? "cancelled" : "missing";
    return state === "failed" ? "failed" : "ready";
  }

  function statusOf(task: Task): DesktopTaskState {
    const { state, createdAt, changedAt } = task;
    const timeOn = computer.timeOn(createdAt);
    if (state === "failed") return "failed";
    if (state === "lost") return "interrupted";
    if (state === "stopped")
      return wasHeard(task) && computer.timeOn(changedAt) < hearing ? "stopping" : "cancelled";
    if (state === "working")
      return timeOn < hearing ? "submitting" : timeOn < queueing ? "queued" : "running";
    const { films } = resultOf(task);
    if (analyses.find(task)) return "analysis_ready";
    if (films.some(({ fileId }) => fileId === undefined)) return "awaiting_archive";
    return filesOf(task).length > 0 ? "ready" : "removed";
  }

  /** As phones are told of it. */
  function record(task: Task) {
    const { accountId, teamId, requestId, draftRequestId, budgetId, title, message } = task;
    const status = statusOf(task);
    const current = progressOf(task);
    const place = draftRequestId ? { accountId, teamId, draftRequestId } : undefined;
    const isWorking = status === "running";
    const isSaving = status === "awaiting_archive";
    const hasBegun = status !== "submitting" && task.changedAt !== task.createdAt;
    return {
      teamId,
      capabilityId: task.capabilityId,
      requestId,
      ...(draftRequestId && { draftRequestId }),
      budgetId,
      status,
      archived: status === "ready",
      files: status === "ready" ? filesOf(task) : [],
      ...((hasBegun || isWorking || status === "queued") && {
        job: {
          id: task.jobId,
          title,
          ...(isWorking && { message: message || current?.label }),
          ...(isWorking && !message && current && { progress: Math.round(current.done * 100) }),
          ...(status === "failed" && { error: message }),
          ...(isSaving && { archiveSync: { message: message || "正在同步到团队素材…" } }),
          ...(status === "analysis_ready" && { analysis: analyses.find(task)?.result }),
        },
      }),
      ...(status === "cancelled" && message && { controlMessage: message }),
      analysisContinuation: continuations.of(task),
      budgetStopped: place !== undefined && budgets.ofDraft(place)?.state === "cancelled",
      computerOnline: computer.isOn(),
    };
  }

  return { statusOf, remainsOf, record };
}
