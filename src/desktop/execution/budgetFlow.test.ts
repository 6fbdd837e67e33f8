/*
 * Runs the real budget flow against a service in the same process, with faults and clock changes
 * ordered through its control calls. Opening a second flow on the same device shows what survives
 * in the stored receipt. The last tests check which typed ceilings are accepted.
 */
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { plannedClip } from "../testing/plannedClip";
import type { DesktopTask } from "./desktopTask";

const service = createService({ now: Date.now, painter: quickPainter });

async function openBudget() {
  const member = await plannedClip(service);
  const { device, draftRequestId } = member;
  async function open() {
    startPhone(device);
    const place = { ...(await openApp()), draftRequestId };
    const { createBudgetFlow } = await import("./budgetFlow");
    const flow = createBudgetFlow(place);
    await flow.open();
    return flow;
  }
  return { ...member, open };
}
type Flow = Awaited<ReturnType<Awaited<ReturnType<typeof openBudget>>["open"]>>;

/**
 * Gives the confirmed budget, or undefined when the confirmation failed: the flow keeps the error
 * in its steps instead of throwing.
 */
async function agree(flow: Flow, basic: number) {
  flow.type({ basic: String(basic), aigc: "0" });
  await flow.quote();
  await flow.confirm();
  return flow.store.getState().budget;
}
/**
 * Hits one approval only, so a later try in the same test goes through.
 */
const fault = (kind: string) =>
  control(service, "faults", {
    method: "POST",
    path: "mobile/desktop/budget/approve",
    times: 1,
    kind,
  });

test("a confirmation that never arrived can be stopped, and never takes effect", async () => {
  const { open, post } = await openBudget();
  const flow = await open();
  await fault("lost");
  expect(await agree(flow, 5)).toBeUndefined();
  const { receipt } = flow.store.getState();

  // The receipt comes from storage, but asking the service about it fails, and `isReady` stays
  // false.
  const later = await open();
  expect(later.store.getState()).toMatchObject({ receipt, isReady: false });
  await later.stopApproval();
  expect(later.store.getState().receipt?.kind).toBe("stopped");
  expect(await post("budget/approve", receipt ?? {})).toMatchObject({ notApproved: true });
  expect(await agree(later, 6)).toMatchObject({ state: "active", basicMaxPoints: 6 });
});

test("one that was heard leads to its budget, also by way of stopping it", async () => {
  const { open } = await openBudget();
  await fault("reply-lost");
  await agree(await open(), 5);
  const flow = await open();
  expect(flow.store.getState().budget).toMatchObject({ state: "active", basicMaxPoints: 5 });
});

// The clock moves 11 minutes, past the life of the quote. The repeated approval is then answered
// as stopped, which frees the flow for a new quote.
test("a quote that ran out on the way ends the confirmation", async () => {
  const { open } = await openBudget();
  const flow = await open();
  await fault("lost");
  await agree(flow, 5);
  await control(service, "clock", { advanceMs: 11 * 60_000 });
  await flow.approveAgain();
  expect(flow.store.getState()).toMatchObject({ receipt: { kind: "stopped" }, isReady: true });
  expect(await agree(flow, 5)).toMatchObject({ state: "active" });
});

test("a raised ceiling stays, whatever budget the task still names", async () => {
  const { open } = await openBudget();
  const flow = await open();
  const first = await agree(flow, 5);
  const requestId = flow.store.getState().receipt?.requestId;
  const raised = await agree(flow, 8);
  const task = {
    status: "running",
    budgetId: first?.id,
    analysisContinuation: {
      requestId,
      taskId: requestId,
      jobId: requestId,
      previousBudgetId: raised?.id,
      budgetId: first?.id,
    },
  } as DesktopTask;
  // The first call looks up the named budget, finds it superseded and remembers that. The second
  // therefore skips the move and just refreshes the raised budget of 8 points.
  await flow.follow(task);
  await flow.follow(task);
  expect(flow.store.getState().budget).toMatchObject({ id: raised?.id, basicMaxPoints: 8 });
  expect(flow.steps.state.getState().error).toBe("");
});

test.each(["10", "0", "0.5", " 12.345 "])("%p points are a ceiling", async (typed) => {
  const { readPoints } = await import("./desktopBudget");
  expect(readPoints(typed)).toBe(Number(typed));
});
// The last one has a valid form, but its thousandths exceed the safe integers, so it could not be
// kept exactly.
test.each(["010", "1.2345", "-1", "1e3", "5.", ".5", "1,000", "9007199254740993"])(
  "%p points are none",
  async (typed) => {
    const { readPoints } = await import("./desktopBudget");
    expect(() => readPoints(typed)).toThrow("请输入非负算力上限，最多三位小数");
  },
);
