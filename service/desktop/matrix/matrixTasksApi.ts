import * as v from "valibot";
import { reader } from "@/core/records";
import { matrixInput } from "@/matrix/matrixInput";
import { requestId } from "@/projects/projectFields";
import { idNumber, type Operations } from "../../operations";
import { pageOf } from "../../pageOf";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import type { Drafts } from "../tasks/drafts";
import type { MatrixPlans } from "./matrixPlans";
import type { MatrixTasks } from "./matrixTasks";

const wrongRequest = "发布请求无法核验，请重新核对方案";
const task = { teamId: idNumber, taskId: requestId };
const readSubmit = reader(
  v.object({
    teamId: idNumber,
    requestId,
    draftRequestId: requestId,
    publishConsent: v.literal(true),
  }),
  wrongRequest,
);
const readTask = reader(v.object(task), wrongRequest);
const readDraft = reader(v.object({ teamId: idNumber, draftRequestId: requestId }), wrongRequest);
const readStop = reader(v.object({ ...task, draftRequestId: requestId }), wrongRequest);
const readAgain = reader(v.object({ ...task, requestId }), wrongRequest);
const readPage = reader(
  v.object({ teamId: idNumber, page: v.optional(idNumber, 1) }),
  "发布记录查询条件无效",
);

interface Parts {
  desktop: Desktop;
  drafts: Drafts;
  plans: MatrixPlans;
  tasks: MatrixTasks;
}

/** How phones have videos published. What can't be published has ended at once, and says why. */
export function addMatrixTasks({ get, post }: Operations, parts: Parts) {
  const { desktop, drafts, plans, tasks } = parts;
  const { forMembers } = desktop;
  const root = "mobile/matrix/tasks";

  const open = (accountId: string, teamId: number, id: string) =>
    tasks.find(accountId, teamId, id) ?? refuse(404, "未查到原发布任务，请核对原确认");
  const show = (accountId: string, teamId: number, id: string) =>
    tasks.record(open(accountId, teamId, id));

  /** A name that stands for another plan can't stand for this one too. */
  function demandNew(accountId: string, requestId: string) {
    if (tasks.isNamed(accountId, requestId)) refuse(409, "原发布确认与方案不一致");
  }

  /** A plan is published once: whoever agrees to it again gets the task that it has. */
  post(
    root,
    readSubmit,
    forMembers(({ id: accountId }, { teamId, requestId, draftRequestId }) => {
      const known = tasks.ofDraft(accountId, teamId, draftRequestId);
      if (known) return tasks.record(known);
      demandNew(accountId, requestId);
      const draft = drafts.find(accountId, draftRequestId);
      const isPlan = draft?.teamId === teamId && draft.capabilityId === "matrix_publishing";
      const input = isPlan && draft.isComplete ? matrixInput(draft.input) : undefined;
      const problem = input && plans.missingRight({ accountId, teamId }, input);
      tasks.add({ accountId, teamId, requestId, draftRequestId }, input, problem);
      return show(accountId, teamId, requestId);
    }),
  );

  get(
    `${root}/by-draft/:draftRequestId`,
    readDraft,
    forMembers(({ id: accountId }, { teamId, draftRequestId }) =>
      tasks.record(
        tasks.ofDraft(accountId, teamId, draftRequestId) ?? refuse(404, "此方案尚未提交发布"),
      ),
    ),
  );

  get(
    `${root}/:taskId`,
    readTask,
    forMembers(({ id }, { teamId, taskId }) => show(id, teamId, taskId)),
  );

  /** One that never came won't begin when it comes. */
  post(
    `${root}/:taskId/cancel`,
    readStop,
    forMembers(({ id: accountId }, { teamId, taskId, draftRequestId }) => {
      const known = tasks.ofDraft(accountId, teamId, draftRequestId);
      if (known) tasks.stop(known);
      else {
        demandNew(accountId, taskId);
        tasks.add({ accountId, teamId, requestId: taskId, draftRequestId });
      }
      return show(accountId, teamId, known?.requestId ?? taskId);
    }),
  );

  post(
    `${root}/:taskId/retry`,
    readAgain,
    forMembers(({ id: accountId }, { teamId, taskId }) => {
      const known = open(accountId, teamId, taskId);
      if (!known.isStopped) tasks.lookAgain(known);
      return show(accountId, teamId, taskId);
    }),
  );

  get(
    root,
    readPage,
    forMembers(({ id: accountId }, { teamId, page }) => {
      const found = tasks.select({ accountId, teamId }).filter(({ input }) => input !== null);
      return { teamId, page, ...pageOf(found, page, tasks.record) };
    }),
  );
}
