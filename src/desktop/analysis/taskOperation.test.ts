/*
 * Takes the things a phone can do about an ended analysis through lost requests and restarts:
 * correcting its script, recovering a lost result, and continuing after a failed step.
 * `endedAnalysis` brings the service to the starting point and gives hosts that share one known
 * task; on such a host the helpers open a flow. The service has its own clock, so a test passes
 * time there and then queries. The ledger shows whether a step was paid for twice.
 */
import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import type { DesktopTask } from "../execution/desktopTask";
import { plannedAnalysis } from "../testing/plannedAnalysis";
import { taskOf } from "../testing/taskOf";
import type { TaskHost } from "./useTaskHost";

const service = createService({ now: Date.now, painter: quickPainter });
/** Of a whole analysis. */
const price = 3;
const turn = (isOn: boolean) => control(service, "desktop", { isOn });
const pass = (advanceMs: number) => control(service, "clock", { advanceMs });

/** An analysis that has ended, and everything by which a phone goes on with it. */
async function endedAnalysis(mishap: string | null, status: string) {
  const member = await plannedAnalysis(service);
  const task = await taskOf(service, member, "intelligent_analysis");
  // Set before the start, so that it strikes this run. With `null` the run goes well.
  await control(service, "desktop", { mishap });
  await task.start();
  await pass(2000);
  // The task as last heard. Hosts share it, so a flow that is opened later begins with what an
  // earlier one reported through `onTask`.
  let known: DesktopTask = await task.until(status);
  const { requestId: taskId, draftRequestId, budgetId } = task.receipt;

  async function host(): Promise<TaskHost> {
    // Uses the member's own device again, so a second host stands for the same phone after a
    // restart.
    startPhone(member.device);
    const { accountId } = await openApp();
    const { readDesktopTask } = await import("../execution/desktopTask");
    return {
      accountId,
      task: () => known,
      async onTask(fresh) {
        known = readDesktopTask(fresh, task.receipt, "intelligent_analysis").task;
      },
    };
  }
  const scopeOf = ({ job, teamId }: DesktopTask) => {
    if (!job?.analysis) throw new Error("no analysis");
    const { id, analysis: identity } = job;
    return { teamId, taskId, draftRequestId, budgetId, jobId: String(id), identity };
  };
  return { ...member, ...task, taskId, host, scopeOf, known: () => known };
}
type Ended = Awaited<ReturnType<typeof endedAnalysis>>;

/** One of the things that are done about an analysis, from where the user begins it. */
interface Attempt {
  /** All that comes before the request that changes something. */
  prepare(): Promise<unknown>;
  begin(): Promise<unknown>;
  sendAgain(): Promise<unknown>;
  query(): Promise<unknown>;
  /** How it stands, as far as the service has said. */
  stand(): string | undefined;
  error(): string;
}

/** The desktop client has heard of what was sent, and the phone asks. */
async function settle({ query }: Pick<Attempt, "query">) {
  await pass(1000);
  await query();
}

async function openScript(ended: Ended) {
  const { accountId, task, onTask } = await ended.host();
  const { createScriptFlow } = await import("./scriptFlow");
  const scope = ended.scopeOf(task());
  const flow = createScriptFlow({ accountId, scope, onUpdated: (_, fresh) => onTask(fresh) });
  await flow.open();
  return flow;
}

async function openContinuation(ended: Ended) {
  const host = await ended.host();
  const { createContinuationFlow } = await import("./continuationFlow");
  const flow = createContinuationFlow(host);
  await flow.open();
  return flow;
}
type Continuation = Awaited<ReturnType<typeof openContinuation>>;

/** Up to the agreement to new ceilings. */
async function quoted(flow: Continuation, basic = "10") {
  // The inspection has to be answered before ceilings are typed and quoted. The default ceiling of
  // 10 lies above the price of 3, so it does not halt the run.
  await flow.inspect();
  await settle(flow);
  flow.type({ basic, aigc: "0" });
  await flow.quote();
}

async function openRecovery(ended: Ended) {
  const host = await ended.host();
  const { createRecoveryFlow } = await import("./recoveryFlow");
  const flow = createRecoveryFlow(host);
  await flow.open();
  // Undefined as long as there is no outcome, which the tests take as a sign to send again.
  const found = () => flow.store.getState().outcome?.receipt.status;
  const error = () => flow.steps.state.getState().error;
  return { ...flow, found, error };
}

interface Case {
  /** What goes wrong with the analysis before, and how it stands then. */
  mishap: string | null;
  status: string;
  open(ended: Ended): Promise<Attempt>;
  done: string;
}

const cases: Record<string, Case> = {
  "a new title": {
    mishap: null,
    status: "analysis_ready",
    async open(ended) {
      const flow = await openScript(ended);
      return {
        ...flow,
        async prepare() {
          // Opening has only asked for the script. Until the document is there, `edit` returns
          // without opening a form.
          await settle(flow);
          flow.edit();
          flow.write({ title: "新标题" });
        },
        begin: flow.save,
        stand: () => flow.operation.getState().outcome?.status,
        error: () => flow.steps.state.getState().error,
      };
    },
    done: "applied",
  },
  "a recovery": {
    mishap: "result_lost",
    status: "interrupted",
    async open(ended) {
      const flow = await openRecovery(ended);
      // No step comes before the check, which is itself the request put to the test.
      return { ...flow, prepare: async () => {}, begin: flow.check, stand: flow.found };
    },
    done: "ready",
  },
  "a continuation": {
    mishap: "step_failed",
    status: "failed",
    async open(ended) {
      const flow = await openContinuation(ended);
      return {
        ...flow,
        // Inspection and quote are over before the fault is set, so it strikes the start and not
        // one of them.
        prepare: () => quoted(flow),
        begin: flow.start,
        stand: () => flow.operation.getState().outcome?.status,
        error: () => flow.steps.state.getState().error,
      };
    },
    done: "accepted",
  },
};

const troubles = ["lost", "reply-lost", "computer off"];
/**
 * Three cases with three troubles each make nine runs.
 */
const combinations = Object.keys(cases).flatMap((name) =>
  troubles.map((trouble) => [name, trouble] as const),
);

test.each(combinations)("%s takes effect once: %s, then a restart", async (name, trouble) => {
  const { mishap, status, open, done } = cases[name] as Case;
  const ended = await endedAnalysis(mishap, status);
  const first = await open(ended);
  await first.prepare();
  const path = `mobile/desktop/tasks/${ended.taskId}/`;
  // A fault strikes one POST for this task. With the computer off the request gets through, but
  // waits until the computer is on again.
  if (trouble === "computer off") await turn(false);
  else await control(service, "faults", { method: "POST", path, times: 1, kind: trouble });
  await first.begin();
  await turn(true);

  const later = await open(ended);
  // Without a standing, the service never got the request, and the phone sends the stored one
  // again. After "reply-lost" or "computer off" the service knows of it, so opening the flow is
  // enough.
  if (!later.stand()) await later.sendAgain();
  expect(later.stand()).toBe("pending");
  await settle(later);
  expect([later.stand(), later.error()]).toEqual([done, ""]);
  const task = await ended.until("analysis_ready");
  // This holds both ways: the title must change in the first case, and must not in the other two.
  expect(task.job?.analysis?.title === "新标题").toBe(name === "a new title");
  // The same sum in all nine runs: 3 for the whole analysis, with nothing left open.
  expect(await ended.ledger()).toEqual({ charged: price, open: 0 });
});

test("a change to an older version overwrites nothing, and its words can be used again", async () => {
  const ended = await endedAnalysis(null, "analysis_ready");
  const flow = await openScript(ended);
  await settle(flow);
  // Returns the words that the form opened with, not those that it then writes.
  const write = (speech: string) => {
    flow.edit(1);
    const { form } = flow.store.getState();
    if (form?.scene) flow.write({ scene: { ...form.scene, speech } });
    return form?.scene?.speech;
  };
  const spoken = () => flow.store.getState().document?.analysis.scenes[0]?.speech;
  // Taken before the other phone's change. The save further down names the same version, because
  // this phone has not heard of a newer one by then.
  const { editVersion: expectedEditVersion } = flow.store.getState().document ?? {};
  const scene = { index: 1, name: "", speech: "另一部手机", visual: "" };
  const change = { expectedEditVersion, scene };
  const wish = { requestId: randomUUID(), mode: "save", change };
  // Goes straight to the service, as a change from another phone would, and is applied before this
  // phone saves.
  await ended.post(`tasks/${ended.taskId}/analysis-script`, wish);
  await pass(1000);

  write("我的口播");
  await flow.save();
  await settle(flow);
  expect(flow.operation.getState().outcome?.status).toBe("conflict");
  // The conflict has brought the newer script along, so the other phone's words show without a new
  // read.
  expect(spoken()).toBe("另一部手机");
  // `save` has dropped the form, so the refused words are left in the pending change alone.
  // `readLatest` moves them from there to `unsaved`.
  await flow.readLatest();
  await settle(flow);
  expect(flow.store.getState().unsaved?.scene?.speech).toBe("我的口播");
  // The form opens with the script as it now stands; the user's earlier words are kept beside it,
  // not filled in.
  expect(write("两边的口播")).toBe("另一部手机");
  await flow.save();
  await settle(flow);
  expect(spoken()).toBe("两边的口播");
  // An applied change to the same scene clears what was kept for it.
  expect(flow.store.getState().unsaved).toBeUndefined();
});

test("what is refused or put away stays written", async () => {
  const ended = await endedAnalysis(null, "analysis_ready");
  const flow = await openScript(ended);
  await settle(flow);
  flow.edit();
  flow.write({ title: "夏日" });
  // The title differs from the script's, so the form is kept, and the next `edit()` opens it with
  // "夏日" still in it.
  flow.putAway();
  flow.edit();
  // "not_applied" tells the phone that the request had no effect. It therefore leaves nothing
  // pending, and `save` opens the form again with its words.
  const refusal = { error: "文字过长", requestState: "not_applied" };
  const fault = { method: "POST", path: "mobile/desktop/tasks/", times: 1, kind: "status" };
  await control(service, "faults", { ...fault, status: 400, body: refusal });
  await flow.save();
  expect(flow.store.getState()).toMatchObject({ form: { title: "夏日" }, isFormOpen: true });
  expect(flow.operation.getState().pending).toBeUndefined();
  expect(flow.steps.state.getState().error).toBe("文字过长");
  flow.putAway();
  // This opens another part of the script, so the title moves from `form` to `unsaved` instead of
  // being overwritten.
  flow.edit(1);
  expect(flow.store.getState().unsaved).toEqual({ title: "夏日" });
});

test("a continuation that was stopped before it came never begins; the next one does", async () => {
  const ended = await endedAnalysis("step_failed", "failed");
  const flow = await openContinuation(ended);
  await quoted(flow);
  const path = `mobile/desktop/tasks/${ended.taskId}/`;
  await control(service, "faults", { method: "POST", path, times: 1, kind: "lost" });
  await flow.start();
  const { pending } = flow.operation.getState();
  // The fault was good for one request and the start has used it up, so the stop gets through.
  await flow.stop();
  // The lost start, turning up after all from what the phone had stored of it.
  const late = { ...pending, executionConsent: true };
  const reply = await ended.post(`tasks/${ended.taskId}/analysis-continuations`, late);
  await pass(5000);
  // The service answers the late start with "stopped", and five seconds on the analysis is still
  // "failed", so nothing was begun.
  expect([reply.status, (await ended.look()).status]).toEqual(["stopped", "failed"]);
  await quoted(flow);
  await flow.start();
  await settle(flow);
  expect(flow.operation.getState().outcome?.status).toBe("accepted");
  await ended.until("analysis_ready");
});

test("an analysis goes on within each ceiling that is agreed to, and pays no step twice", async () => {
  const ended = await endedAnalysis("step_failed", "failed");
  const flow = await openContinuation(ended);
  // A ceiling counts for the analysis as a whole, not for what is added to it. The total charged
  // is 1, then 2, then 3; paying the first step again would make it 1 + 2 = 3 as early as the
  // second round.
  for (const ceiling of [1, 2, price]) {
    await quoted(flow, String(ceiling));
    await flow.start();
    await settle(flow);
    // The last ceiling covers the whole price, so there is no halt to wait for and nothing to
    // stop.
    if (ceiling === price) break;
    // Waits in real time until the job says that going on would exceed the ceiling. Before that,
    // the ledger could still change.
    while (!/将超过本次上限/.test((await ended.look()).job?.message ?? "")) await wait(10);
    expect(await ended.ledger()).toEqual({ charged: ceiling, open: 0 });
    await flow.stop();
    await pass(1000);
    // The halted run has to end, and the flow has to hear of it, before the next round quotes a
    // higher ceiling.
    await ended.until("cancelled");
    await flow.query();
  }
  await ended.until("analysis_ready");
  expect(await ended.ledger()).toEqual({ charged: price, open: 0 });
});

test("a result that is lost after a search is found by the same search, made again", async () => {
  const ended = await endedAnalysis("step_failed", "failed");
  const first = await openRecovery(ended);
  await first.check();
  await settle(first);
  // Here a step had failed and no result was lost, so the search has nothing to find.
  expect(first.found()).toBe("failed");
  const continuation = await openContinuation(ended);
  await quoted(continuation);
  // Set after the quote, so that it strikes the run that the next line starts.
  await control(service, "desktop", { mishap: "result_lost" });
  await continuation.start();
  await settle(continuation);
  await ended.until("interrupted");

  const later = await openRecovery(ended);
  // The earlier search no longer stands as "failed": a result has been lost since, and it now
  // counts as unconfirmed. That is what lets `sendAgain` repeat it, this time with a result to
  // find.
  expect([later.found(), later.error()]).toEqual(["unconfirmed", ""]);
  await later.sendAgain();
  await settle(later);
  expect([later.found(), later.error()]).toEqual(["ready", ""]);
  await ended.until("analysis_ready");
});
