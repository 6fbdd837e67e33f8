import * as v from "valibot";
import { amount, label, reader } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import { idNumber, type Operations } from "../../operations";
import { refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Wallet } from "../../teams/wallet";
import type { Desktop } from "../desktop";
import type { Budgets } from "./budgets";
import type { Continuations } from "./continuations";
import {
  readPlace,
  requestPlace,
  type TaskRequest,
  type TaskRequests,
  wrongRequest,
} from "./taskRequests";
import type { Task } from "./taskRows";
import type { Tasks } from "./tasks";

const inspection = v.object({ ...requestPlace, kind: v.literal("inspect") });
const start = v.object({
  ...requestPlace,
  kind: v.literal("start"),
  inspectionId: requestId,
  quoteToken: label(200),
  executionConsent: v.literal(true),
});
const readWish = reader(v.variant("kind", [inspection, start]), wrongRequest);
type Wish = ReturnType<typeof readWish>;

const readQuestion = reader(
  v.object({
    teamId: idNumber,
    taskId: requestId,
    inspectionId: requestId,
    basicMaxPoints: amount,
    aigcMaxPoints: amount,
  }),
  wrongRequest,
);

type Step = TaskRequest<Pick<Wish, "teamId" | "taskId" | "requestId" | "kind">, object>;

interface Parts {
  budgets: Budgets;
  continuations: Continuations;
  desktop: Desktop;
  requests: TaskRequests;
  tasks: Tasks;
  teams: Teams;
  wallet: Wallet;
}

/**
 * How phones let an analysis go on that has stopped part-way. They ask how far it had come, which holds
 * until the task changes, and agree to what all of it may cost. The budget is there at once; when the
 * desktop client hears of it, the same task works again.
 */
export function addContinuations({ post }: Operations, parts: Parts) {
  const { budgets, continuations, desktop, tasks, teams, wallet } = parts;
  const { forMembers } = desktop;
  const root = "mobile/desktop/tasks/:taskId/analysis-continuations";

  const steps = parts.requests.add<Step["wish"], object, Wish>({
    path: "analysis-continuations",
    readWish,
    receive(task, wish) {
      if (wish.kind === "start") agree(task, wish);
    },
    answer(task, step) {
      if (step.wish.kind === "start") goOn(task, step);
      return {};
    },
    show: (task, step) => ({
      kind: step.wish.kind,
      previousBudgetId: task.budgetId,
      nativeAccepted: false,
      ...(step.wish.kind === "start" ? started(task, step) : inspected(task, step)),
    }),
  });

  /** Whether the task still stands as it did when the step came. */
  const isOfNow = (task: Task, step?: Step) =>
    step !== undefined && step.createdAt >= task.changedAt;

  const canGoOn = ({ state }: Task) => state === "failed" || state === "stopped";

  /** A start that comes too late has no budget, and never gets one. */
  function agree(task: Task, { requestId, inspectionId, quoteToken }: v.InferOutput<typeof start>) {
    const { accountId, teamId } = task;
    teams.demandCreator(accountId, teamId, "not_applied");
    if (canGoOn(task) && isOfNow(task, steps.find(task, inspectionId)))
      budgets.approve(accountId, teamId, requestId, quoteToken);
    else budgets.close(accountId, teamId, requestId);
  }

  function budgetOf({ accountId, draftRequestId }: Task, { requestId }: Step) {
    const budget = budgets.byRequest(accountId, requestId);
    return budget?.draftRequestId === draftRequestId ? budget : undefined;
  }

  function goOn(task: Task, step: Step) {
    const { accountId, requestId: taskId, jobId, budgetId: previousBudgetId } = task;
    const budget = budgetOf(task, step);
    const isAgreed = budget && budgets.ofDraft(budget)?.state === "active";
    if (!isAgreed || !canGoOn(task) || !isOfNow(task, step)) return;
    const { requestId } = step;
    const budgetId = budget.id;
    continuations.add(accountId, { requestId, taskId, jobId, previousBudgetId, budgetId });
    tasks.change(task, { state: "working", message: "", budgetId });
  }

  function inspected(task: Task, step: Step) {
    if (!step.answer) return { status: "pending" };
    if (!isOfNow(task, step)) return { status: "stopped" };
    return { status: "inspected", inspection: { status: tasks.remainsOf(task) } };
  }

  function started(task: Task, step: Step) {
    const budget = budgetOf(task, step);
    if (!budget) return { status: "stopped" };
    const { id: budgetId } = budget;
    const isActive = budgets.ofDraft(budget)?.state === "active";
    const latest = continuations.of(task);
    if (latest?.requestId === step.requestId)
      return {
        status: isActive ? "accepted" : "stopped",
        previousBudgetId: latest.previousBudgetId,
        budgetId,
        nativeAccepted: true,
        nativeStatus: "accepted",
      };
    if (step.answer || !isActive)
      return { status: "stopped", budgetId, nativeStatus: "not_started" };
    return { status: "pending", budgetId };
  }

  post(
    `${root}/quote`,
    readQuestion,
    forMembers(({ id: accountId }, { basicMaxPoints, aigcMaxPoints, ...wish }) => {
      const { teamId, taskId, inspectionId } = wish;
      teams.demandCreator(accountId, teamId);
      const task = steps.openTask(accountId, wish);
      const { draftRequestId, budgetId: previousBudgetId } = task;
      const place = { accountId, teamId, draftRequestId: draftRequestId ?? "" };
      const budget = budgets.ofDraft(place);
      const isKnown = canGoOn(task) && isOfNow(task, steps.find(task, inspectionId));
      if (!budget || !isKnown) refuse(409, "原检查点已变化，请查询原继续记录后重新核对");
      const ceilings = { basicMax: basicMaxPoints, aigcMax: aigcMaxPoints };
      const { token, expiresAt } = budgets.quote(place, ceilings);
      const { basicUsedPoints, aigcUsedPoints, unconfirmedCalls } = budgets.record(budget);
      const { basic, aigc } = wallet.balance(teamId);
      return {
        teamId,
        taskId,
        inspectionId,
        kind: "usage-ceiling",
        quoteToken: token,
        previousBudgetId,
        basicMaxPoints,
        aigcMaxPoints,
        basicUsedPoints,
        aigcUsedPoints,
        basicBalance: basic,
        aigcBalance: aigc,
        unconfirmedCalls,
        expiresAt,
      };
    }),
  );

  /** One that never came won't begin when it comes. */
  post(
    `${root}/:requestId/stop`,
    readPlace,
    forMembers(({ id: accountId }, place) => {
      const { teamId, requestId } = place;
      const task = steps.openTask(accountId, place);
      const step = steps.find(task, requestId);
      const budget = step && budgetOf(task, step);
      if (!step) {
        budgets.close(accountId, teamId, requestId);
        steps.insert(task, { ...place, kind: "start" });
      } else if (continuations.of(task)?.requestId === requestId) tasks.stop(task);
      else if (budget) budgets.stop(budget);
      return steps.show(accountId, place);
    }),
  );
}
