import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { killSweep, type User, usualMishaps } from "@/core/testing/killSweep";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";
import { pairedMember } from "../testing/pairedMember";

const service = createService({ now: Date.now, painter: quickPainter });
const ceiling = 5;
/** For the text, the voice and the film. */
const price = 4;

const pass = async () => {
  await jest.advanceTimersByTimeAsync(2500);
  await wait(5);
};

interface Entry {
  requestId: string;
  kind: string;
  points: number;
}

/** Wants one clip, and taps what the pages offer until it is there. */
async function createMaker(): Promise<User> {
  const { device, call, teamId } = await pairedMember(service);
  let patience = 60;
  let isDone = false;

  async function use(phone: Device, isOn: () => boolean) {
    phone.secrets = device.secrets;
    while (!isDone && isOn() && patience > 0) {
      patience -= 1;
      await visit(isOn).catch(() => {});
      await pass();
    }
  }

  async function visit(isOn: () => boolean) {
    const place = await openApp();
    const draftRequestId = await planned(place);
    if (!draftRequestId) return;
    const { createBudgetFlow } = await import("../execution/budgetFlow");
    const { createTaskFlow } = await import("../execution/taskFlow");
    const draft = { ...place, draftRequestId };
    const budget = createBudgetFlow(draft);
    await budget.open();
    if (budget.store.getState().receipt?.kind === "pending") await budget.approveAgain();
    if (!budget.store.getState().budget) {
      budget.type({ basic: String(ceiling), aigc: "0" });
      await budget.quote();
      await budget.confirm();
    }
    const budgetId = budget.store.getState().budget?.id;
    if (!budgetId) return;
    const task = createTaskFlow(draft, { onBudgetStopped: budget.noteStopped });
    await task.open();
    const { receipt, isReady } = task.store.getState();
    if (!receipt && isReady) await task.start(budgetId);
    else if (!task.store.getState().task) await task.submitAgain();
    for (let look = 0; look < 12 && !isDone && isOn(); look += 1) {
      await pass();
      const current = task.store.getState().task;
      isDone = current?.status === "ready" && current.files.length === 1;
    }
    task.close();
  }

  /** The plan, once there is one. */
  async function planned(place: { accountId: string; teamId: number }) {
    const { createClipFlow } = await import("./clipFlow");
    const flow = createClipFlow(place);
    const { getState } = flow.store;
    await flow.open();
    if (flow.request.store.getState().state === "unconfirmed") await flow.abandon();
    if (!getState().draft && !flow.request.store.getState().request?.input) {
      await flow.readProjects();
      await pass();
      await flow.choose(getState().catalogue?.projects[0]?.id ?? "");
      await pass();
      for (const { id } of getState().catalogue?.media.slice(0, 6) ?? []) flow.toggle(id);
      const voiceId = getState().catalogue?.voices[0]?.id;
      flow.change({ voiceId, prompt: "介绍明前龙井，清明前手工采摘，回甘持久" });
      await flow.plan();
    }
    await pass();
    flow.close();
    return getState().draft?.requestId;
  }

  return {
    network: device.network,
    use,
    async complaint() {
      if (!isDone) return "the clip is not there";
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

test("a clip is planned, agreed to, made and paid once, whatever goes wrong", async () => {
  expect(await killSweep(createMaker, usualMishaps)).toEqual([]);
});
