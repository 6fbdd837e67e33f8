/*
 * Gets a budget approved for a plan and hands out the calls that start, watch, stop and account
 * for one task under it. The budget's id goes into a receipt, which start posts and which is given
 * to the reader with each answer. The task's request id is made once, before anything is sent, so
 * starting twice sends the same request.
 */
import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { readDesktopTask, taskAnswerReader } from "../execution/desktopTask";
import type { AskingMember } from "./askingMember";

interface Planner extends AskingMember {
  draftRequestId: string;
}

/** The task of someone's plan, under a budget of ten points. It has yet to be started. */
export async function taskOf(
  service: ReturnType<typeof createService>,
  { teamId, draftRequestId, post, get }: Planner,
  capabilityId: ProjectCapability,
) {
  const requestId = randomUUID();

  // The quote has to come first, as its token is what gets approved. A later call asks for a
  // further approval under a new id, but the receipt keeps the first budget.
  async function agree(basicMaxPoints: number) {
    const wish = { draftRequestId, basicMaxPoints, aigcMaxPoints: 0 };
    const { quoteToken } = await post("budget/quote", wish);
    return post("budget/approve", { requestId: randomUUID(), quoteToken });
  }
  const { id: budgetId } = await agree(10);
  const receipt = { teamId, draftRequestId, budgetId, requestId };

  /** As the app reads it. */
  const read = (value: unknown) =>
    readDesktopTask(taskAnswerReader(teamId)(value), receipt, capabilityId).task;
  const look = async () => read(await get(`tasks/${requestId}`));

  /** Films are looked at by programs of their own, which take their time on a busy machine. */
  async function until(status: string) {
    // 3000 looks with 10 ms between them give a task about 30 seconds or more.
    for (let time = 0; time < 3000; time += 1) {
      const task = await look();
      if (task.status === status) return task;
      await wait(10);
    }
    throw new Error(`never ${status}: ${JSON.stringify(await look())}`);
  }

  async function ledger() {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    const sum = (kind: string) =>
      entries
        .filter((entry: { kind: string }) => entry.kind === kind)
        .reduce((total: number, { points }: { points: number }) => total + points, 0);
    // What is still held back: with 10 reserved, 6 charged and 4 returned it is 0, and with 10
    // reserved and nothing else yet it is 10.
    return { charged: sum("charge"), open: sum("reserve") - sum("charge") - sum("return") };
  }

  return {
    receipt,
    agree,
    look,
    until,
    ledger,
    start: async () => read(await post("tasks", receipt)),
    stop: async () => read(await post(`tasks/${requestId}/cancel`, { budgetId })),
  };
}
