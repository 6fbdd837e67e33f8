/*
 * Lets a phone set a ceiling on what a plan may cost, in two moves: a quote yields a token, and
 * approving that token under a request id of the phone's own yields a budget. Until the phone
 * knows the budget's id it can follow or cancel the confirmation by that request id; afterwards it
 * reads or stops the budget itself. Replies on confirmations are read back from the stored
 * budgets, so repeating a request tells how things stand.
 */
import * as v from "valibot";
import { amount, label, reader } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import { idNumber, type Operations } from "../../operations";
import { refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Wallet } from "../../teams/wallet";
import type { Desktop } from "../desktop";
import type { Budgets } from "./budgets";
import type { Drafts } from "./drafts";

const wrongRequest = "预算请求无法核验，请重新核对方案";
const readWish = reader(
  v.object({
    teamId: idNumber,
    draftRequestId: requestId,
    basicMaxPoints: amount,
    aigcMaxPoints: amount,
  }),
  wrongRequest,
);
const readApproval = reader(
  v.object({ teamId: idNumber, requestId, quoteToken: label(200) }),
  wrongRequest,
);
/**
 * Here approvalId is the requestId that the confirmation was sent under, not the id of a budget.
 */
const readRequest = reader(v.object({ teamId: idNumber, approvalId: requestId }), wrongRequest);
const readBudget = reader(v.object({ teamId: idNumber, budgetId: requestId }), wrongRequest);

interface Parts {
  budgets: Budgets;
  desktop: Desktop;
  drafts: Drafts;
  teams: Teams;
  wallet: Wallet;
}

/** How phones agree to what a plan may cost. */
export function addBudgets({ get, post }: Operations, parts: Parts) {
  const { budgets, desktop, drafts, teams, wallet } = parts;
  const { forMembers } = desktop;
  const root = "mobile/desktop/budget";

  post(
    `${root}/quote`,
    readWish,
    forMembers(({ id: accountId }, { teamId, draftRequestId, basicMaxPoints, aigcMaxPoints }) => {
      teams.demandCreator(accountId, teamId);
      const draft = drafts.find(accountId, draftRequestId);
      // A plan that is unknown, of another team or still lacking something can't be given a
      // ceiling.
      if (draft?.teamId !== teamId || !draft.isComplete)
        refuse(409, "原方案不存在或尚缺内容，请重新生成方案");
      const ceilings = { basicMax: basicMaxPoints, aigcMax: aigcMaxPoints };
      // Refuses with 400 if a ceiling lies below what the plan has already used or set aside: with
      // 18 points spent, 17 is too low.
      const { token, expiresAt } = budgets.quote({ accountId, teamId, draftRequestId }, ceilings);
      // Balances are for display; the ceilings aren't compared with them here.
      const { basic, aigc } = wallet.balance(teamId);
      return {
        teamId,
        kind: "usage-ceiling",
        quoteToken: token,
        basicMaxPoints,
        aigcMaxPoints,
        basicBalance: basic,
        aigcBalance: aigc,
        expiresAt,
      };
    }),
  );

  // Tells three cases apart: a budget exists, the confirmation is remembered without one, or it
  // never arrived. Just the last is a 404, which leaves the phone free to retry or cancel.
  function outcome(accountId: string, teamId: number, requestId: string) {
    const budget = budgets.byRequest(accountId, requestId);
    if (budget) return budgets.record(budget);
    if (!budgets.isKnown(accountId, requestId))
      refuse(404, "未收到这次预算确认，可重试或停止原确认");
    return { teamId, notApproved: true, state: "cancelled", requestId };
  }

  post(
    `${root}/approve`,
    readApproval,
    forMembers(({ id: accountId }, { teamId, requestId, quoteToken }) => {
      // Does nothing for a request id that is already known, so a resent approval is answered with
      // the first one's outcome. An expired quote closes the confirmation, and the reply then says
      // notApproved.
      budgets.approve(accountId, teamId, requestId, quoteToken);
      return outcome(accountId, teamId, requestId);
    }),
  );
  // Changes nothing, so a phone that lost the reply to its approval can ask here.
  get(
    `${root}/requests/:approvalId`,
    readRequest,
    forMembers(({ id }, { teamId, approvalId }) => outcome(id, teamId, approvalId)),
  );
  post(
    `${root}/requests/:approvalId/cancel`,
    readRequest,
    forMembers(({ id: accountId }, { teamId, approvalId }) => {
      // Remembers the id even if no approval has come yet; one that arrives later finds it known
      // and creates no budget.
      budgets.close(accountId, teamId, approvalId);
      return outcome(accountId, teamId, approvalId);
    }),
  );

  // A budget of another team gets the same answer as one that doesn't exist.
  const open = (accountId: string, teamId: number, budgetId: string) => {
    const budget = budgets.find(accountId, budgetId);
    return budget?.teamId === teamId ? budget : refuse(404, "未找到这项预算，请核对原预算状态");
  };
  get(
    `${root}/:budgetId`,
    readBudget,
    forMembers(({ id }, { teamId, budgetId }) => budgets.record(open(id, teamId, budgetId))),
  );
  post(
    `${root}/:budgetId/cancel`,
    readBudget,
    forMembers(({ id }, { teamId, budgetId }) => {
      budgets.stop(open(id, teamId, budgetId));
      // Fetched again because stopping updates the stored row, not the object read before. A
      // budget that was no longer active keeps its state, such as superseded or expired.
      return budgets.record(open(id, teamId, budgetId));
    }),
  );
}
