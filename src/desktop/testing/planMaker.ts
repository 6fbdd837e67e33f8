/*
 * Plays a user who goes from a plan through a budget to a finished task, in rounds that may break
 * off anywhere. Each round opens the app, builds new flows and goes on from the receipts, budget
 * and task that they find. The rounds share one flag for being done and one stock of patience,
 * whichever phone is in use. At the end the service itself is asked whether one task exists and
 * whether the charges equal the price.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import type { User } from "@/core/testing/killSweep";
import { openApp } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { RelayPlace } from "../relay/relayRecords";
import { pairedMember } from "./pairedMember";

interface Entry {
  requestId: string;
  kind: string;
  points: number;
}

interface Goal {
  capabilityId: ProjectCapability;
  /** Takes a page as far as to its plan, and gives the request that the plan answers. */
  plan(place: RelayPlace): Promise<string | undefined>;
  ceilings: { basic: string; aigc: string };
  /** What all steps come to. */
  price: number;
}

/** Gives the desktop client time to get on. */
export async function pass() {
  // The 2.5 seconds pass on Jest's fake clock, which must be installed; the 5 ms after it come
  // from node's promise timers and leave room for work that is under way.
  await jest.advanceTimersByTimeAsync(2500);
  await wait(5);
}

/** Someone who wants one thing from the desktop client, and taps what the pages offer until it is there. */
export async function planMaker(
  service: ReturnType<typeof createService>,
  { capabilityId, plan, ceilings, price }: Goal,
): Promise<User> {
  const { device, call, teamId } = await pairedMember(service);
  // Counts down over all calls of use, so 60 visits are the limit for the user and not for each
  // phone.
  let patience = 60;
  let isDone = false;

  async function use(phone: Device, isOn: () => boolean) {
    phone.secrets = device.secrets;
    while (!isDone && isOn() && patience > 0) {
      patience -= 1;
      // A failed visit is dropped and the next round tries again. A fault that lasts shows only at
      // the end, when complaint says that the result is not there.
      await visit(isOn).catch(() => {});
      await pass();
    }
  }

  async function visit(isOn: () => boolean) {
    const place = await openApp();
    const draftRequestId = await plan(place);
    if (!draftRequestId) return;
    const { createBudgetFlow } = await import("../execution/budgetFlow");
    const { createTaskFlow } = await import("../execution/taskFlow");
    const draft = { ...place, draftRequestId, capabilityId };
    const budget = createBudgetFlow(draft);
    await budget.open();
    // An approval that is still pending is repeated before anything else, so a new quote is asked
    // for only if that has brought no budget.
    if (budget.store.getState().receipt?.kind === "pending") await budget.approveAgain();
    if (!budget.store.getState().budget) {
      budget.type(ceilings);
      await budget.quote();
      await budget.confirm();
    }
    const budgetId = budget.store.getState().budget?.id;
    if (!budgetId) return;
    const task = createTaskFlow(draft, { onBudgetStopped: budget.noteStopped });
    await task.open();
    const { receipt, isReady } = task.store.getState();
    // A new task is started only without a receipt and once the flow is ready. In other cases, if
    // no task is known yet, the earlier submission is sent again instead of a second one being
    // made.
    if (!receipt && isReady) await task.start(budgetId);
    else if (!task.store.getState().task) await task.submitAgain();
    for (let look = 0; look < 12 && !isDone && isOn(); look += 1) {
      await pass();
      const current = task.store.getState().task;
      // Work that makes a file is done when the task is ready with exactly one; an analysis counts
      // as soon as the job carries it.
      const isSaved = current?.status === "ready" && current.files.length === 1;
      isDone = isSaved || current?.job?.analysis !== undefined;
    }
    task.close();
  }

  return {
    network: device.network,
    use,
    async complaint() {
      if (!isDone) return "it is not there";
      const { items } = (await call(`mobile/desktop/tasks?teamId=${teamId}`)).value;
      const { entries } = await control(service, `ledger?teamId=${teamId}`);
      const charged = entries
        .filter(({ kind }: Entry) => kind === "charge")
        .reduce((sum: number, { points }: Entry) => sum + points, 0);
      if (items.length !== 1) return `${items.length} tasks`;
      if (charged !== price) return `${charged} points were charged`;
    },
  };
}
