import * as v from "valibot";
import { absent, amount, demand, reader } from "@/core/records";
import { requestId as uuid } from "@/projects/projectFields";

export const budgetStateLabels = {
  active: "预算已确认",
  cancelled: "已停止后续付费请求",
  superseded: "已被新预算替代",
  expired: "预算已到期",
};
const states = Object.keys(budgetStateLabels) as (keyof typeof budgetStateLabels)[];

/** How much the paid steps of one plan may come to. */
export const readDesktopBudget = reader(
  v.object({
    id: uuid,
    teamId: v.number(),
    state: v.picklist(states),
    basicMaxPoints: amount,
    aigcMaxPoints: amount,
    /** With what is set aside for steps that are under way. */
    basicUsedPoints: amount,
    aigcUsedPoints: amount,
    unconfirmedCalls: amount,
    expiresAt: amount,
  }),
  "预算状态无效，请核对原回执",
);
export type DesktopBudget = ReturnType<typeof readDesktopBudget>;

export const readBudgetQuote = reader(
  v.object({
    kind: v.literal("usage-ceiling"),
    quoteToken: v.string(),
    basicMaxPoints: amount,
    aigcMaxPoints: amount,
    basicBalance: v.number(),
    aigcBalance: v.number(),
    expiresAt: amount,
  }),
  "预算核验回执无效",
);
export type DesktopBudgetQuote = ReturnType<typeof readBudgetQuote>;

/** Every answer about budgets is the team's own, and holds nothing by which others could spend. */
export const budgetAnswerReader = (teamId: number) =>
  reader(v.looseObject({ teamId: v.literal(teamId), budgetToken: absent }), "预算回执格式无效");

/** Whether the confirmation was stopped before there was any budget. */
export const isStoppedApproval = (value: unknown, requestId: string) =>
  v.is(
    v.object({
      notApproved: v.literal(true),
      state: v.literal("cancelled"),
      requestId: v.literal(requestId),
    }),
    value,
  );

/** A ceiling as it was typed. */
export function readPoints(typed: string, refusal = "请输入非负算力上限，最多三位小数"): number {
  const points = typed.trim();
  const isNumber = /^(?:0|[1-9]\d*)(?:\.\d{1,3})?$/.test(points);
  const isExact = Number.isSafeInteger(Math.round(Number(points) * 1000));
  demand(isNumber && isExact, refusal);
  return Number(points);
}
