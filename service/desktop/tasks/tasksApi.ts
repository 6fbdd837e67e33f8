import * as v from "valibot";
import { reader } from "@/core/records";
import { projectCapabilities } from "@/projects/projectCapabilities";
import { requestId } from "@/projects/projectFields";
import { idNumber, type Operations } from "../../operations";
import { pageOf } from "../../pageOf";
import { refusalIn, refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import type { Budgets } from "./budgets";
import type { Drafts } from "./drafts";
import type { Tasks } from "./tasks";

const wrongRequest = "执行请求无法核验，请重新核对方案";
const readStart = reader(
  v.object({
    teamId: idNumber,
    draftRequestId: requestId,
    budgetId: requestId,
    requestId,
  }),
  wrongRequest,
);
const readQuery = reader(v.object({ teamId: idNumber, taskId: requestId }), wrongRequest);
const readDraft = reader(v.object({ teamId: idNumber, draftRequestId: requestId }), wrongRequest);
const readStop = reader(
  v.object({ teamId: idNumber, taskId: requestId, budgetId: requestId }),
  wrongRequest,
);
const readPage = reader(
  v.object({
    teamId: idNumber,
    page: v.optional(idNumber, 1),
    size: v.optional(v.pipe(idNumber, v.maxValue(50)), 20),
    capabilityId: v.optional(v.picklist(projectCapabilities)),
  }),
  "任务查询条件无效",
);

interface Parts {
  budgets: Budgets;
  desktop: Desktop;
  drafts: Drafts;
  tasks: Tasks;
  teams: Teams;
}

type Start = ReturnType<typeof readStart>;

/** How phones have plans carried out. A start that can't be has ended at once, and says why. */
export function addTasks({ get, post }: Operations, parts: Parts) {
  const { budgets, desktop, drafts, tasks, teams } = parts;
  const { forMembers } = desktop;
  const root = "mobile/desktop/tasks";

  /** It is known by its id, whatever becomes of it. */
  function start(accountId: string, wish: Start) {
    const draft = drafts.find(accountId, wish.draftRequestId);
    const { capabilityId = "ai_compose", title = "原方案" } = draft ?? {};
    const problem = problemWith(accountId, wish);
    tasks.add({
      ...wish,
      accountId,
      capabilityId,
      title,
      state: problem ? "stopped" : "working",
      message: problem ?? "",
    });
  }

  const problemWith = (accountId: string, { teamId, draftRequestId }: Start) =>
    refusalIn(() => {
      teams.demandCreator(accountId, teamId);
      const draft = drafts.find(accountId, draftRequestId);
      if (draft?.teamId !== teamId || !draft.isComplete)
        refuse(409, "原方案不存在，请重新生成方案");
      if (tasks.ofDraft(accountId, teamId, draftRequestId))
        refuse(409, "此方案已有执行任务，可在任务记录中查看");
      const budget = budgets.ofDraft({ accountId, teamId, draftRequestId });
      if (budget?.state !== "active") refuse(409, "预算已停止或到期，请重新生成方案并核对预算");
    });

  /** The newest of what it has come to. */
  function show(accountId: string, teamId: number, requestId: string) {
    const task = tasks.find(accountId, requestId);
    if (task?.teamId !== teamId) refuse(404, "电脑未查到原提交，可按原编号核对提交");
    void tasks.goOn(task);
    return tasks.record(task);
  }

  post(
    root,
    readStart,
    forMembers(({ id: accountId }, wish) => {
      if (!tasks.find(accountId, wish.requestId)) start(accountId, wish);
      return show(accountId, wish.teamId, wish.requestId);
    }),
  );

  get(
    `${root}/by-draft/:draftRequestId`,
    readDraft,
    forMembers(({ id: accountId }, { teamId, draftRequestId }) => {
      const task = tasks.ofDraft(accountId, teamId, draftRequestId);
      return task ? tasks.record(task) : { teamId, draftRequestId, status: "not_submitted" };
    }),
  );

  get(
    `${root}/:taskId`,
    readQuery,
    forMembers(({ id }, { teamId, taskId }) => show(id, teamId, taskId)),
  );

  /** One that never came won't begin when it comes. */
  post(
    `${root}/:taskId/cancel`,
    readStop,
    forMembers(({ id: accountId }, { teamId, taskId, budgetId }) => {
      const known = tasks.find(accountId, taskId);
      const budget = budgets.find(accountId, budgetId);
      if (known) tasks.stop(known);
      else {
        if (budget) budgets.stop(budget);
        const draft = budget && drafts.find(accountId, budget.draftRequestId);
        tasks.add({
          accountId,
          requestId: taskId,
          teamId,
          draftRequestId: budget?.draftRequestId ?? null,
          budgetId,
          capabilityId: draft?.capabilityId ?? "ai_compose",
          title: draft?.title ?? "原方案",
          state: "stopped",
          message: "",
        });
      }
      return show(accountId, teamId, taskId);
    }),
  );

  get(
    root,
    readPage,
    forMembers(({ id: accountId }, { teamId, page, size, capabilityId }) => {
      const found = tasks
        .select({ accountId, teamId })
        .filter((task) => !capabilityId || task.capabilityId === capabilityId)
        .filter(({ draftRequestId }) => draftRequestId !== null);
      return { teamId, ...pageOf(found, page, tasks.record, size) };
    }),
  );
}
