import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import { caller, control } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";
import { defaultNovelForm } from "../novelForm";
import type { NovelPipeline } from "./novelPipeline";

const service = createService({ now: Date.now, painter: quickPainter });
const story = { ...defaultNovelForm(339), content: "小狐狸抱着月亮睡着了。" };
/** Of the plan, one character, one scene that is told, and the film. */
const price = 2 + 8 + 9 + 11;
const patience = 400;

/** Files are measured by a program of their own, which knows no other clock. */
async function pass() {
  await wait(1);
  await jest.advanceTimersByTimeAsync(2000);
}
const day = 24 * 3600_000;

/** How users deal with prices and with time, one after the other. */
const manners: { hesitates?: true; isSlow?: true }[] = [
  {},
  /** Wants to see each price twice before agreeing to it. */
  { hesitates: true },
  /** Takes the phone up again only the next day. */
  { isSlow: true },
];
let people = 0;

test("a film is paid once, step by step, and never without consent", async () => {
  expect(await killSweep(createBuyer)).toEqual([]);
}, 600_000);

/** Wants one film, and taps what the page offers until it is there. */
async function createBuyer(): Promise<User> {
  const { hesitates = false, isSlow = false } = manners[people++ % manners.length] ?? {};
  const token = await newSession(service);
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const { network, secrets } = signedInDevice(service, token);
  const declined = new Set<string>();
  const refused: string[] = [];
  let taps = 0;
  let visits = 0;
  let isDone = false;

  async function use(device: Device, isOn: () => boolean) {
    device.secrets = secrets;
    while (!isDone && isOn() && taps < patience) {
      taps += 1;
      visits += 1;
      if (isSlow && visits > 1) await control(service, "clock", { advanceMs: day });
      // Where the app can't start, or only opening the page again helps, the user does that.
      await visit(isOn).catch(() => {});
    }
  }

  async function visit(isOn: () => boolean) {
    const { accountId } = await openApp();
    const { createNovelPipeline } = await import("./novelPipeline");
    const scope = { accountId, teamId, root: 339, profileId: 340 } as const;
    const flow = createNovelPipeline(scope, () => story);
    await flow.open();
    while (flow.store.getState().hydrated && !isDone && isOn() && taps < patience) {
      taps += 1;
      await tap(flow);
    }
    flow.close();
  }

  /** Does the next thing that the page offers. */
  async function tap(flow: NovelPipeline): Promise<unknown> {
    const { state, workflow, operation, planStatus, approval } = flow.store.getState();
    if (approval) return answer(flow, approval.kind);
    if (!state) return flow.start();
    if (!workflow) {
      if (planStatus?.status === "failed") return flow.newCreation();
      return (await flow.query()) || flow.retryOriginal();
    }
    if (flow.isPending()) {
      if (operation?.status === "awaiting_resume") return flow.resume();
      if (flow.steps.state.getState().failed && (await flow.query())) return;
      if (operation && operation.status !== "quoted") return pass();
      return (await flow.query()) || flow.retryOriginal();
    }
    const isFilm = state.operation?.kind === "compose" && operation?.status === "ready";
    if (isFilm && state.stage === "result") isDone = true;
    else if (isFilm) await flow.setStage("result");
    else if (workflow.imageRequests.length === 0) await flow.issueStage("characters");
    else if (workflow.imageRequests.length === 1) await flow.issueStage("scenes");
    else await flow.issueStage("compose");
  }

  async function answer(flow: NovelPipeline, kind: string) {
    if (hesitates && !declined.has(kind)) {
      declined.add(kind);
      refused.push(flow.store.getState().state?.operation?.requestId ?? "");
      return flow.cancelQuote();
    }
    flow.setConsent(true);
    await flow.confirm();
  }

  async function complaint() {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    const sum = (kind: string) =>
      entries
        .filter((entry: { kind: string }) => entry.kind === kind)
        .reduce((total: number, { points }: { points: number }) => total + points, 0);
    const charged = sum("reserve") - sum("return");
    const isAgreed = !entries.some(({ requestId }: { requestId: string }) =>
      refused.includes(requestId),
    );
    if (isDone && charged === price && isAgreed) return undefined;
    return `${charged} points, ${isDone ? "a" : "no"} film, ${taps} taps${isAgreed ? "" : ", unasked"}`;
  }

  return { network, use, complaint };
}
