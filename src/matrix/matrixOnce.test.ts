/*
 * Checks that three videos are published exactly once, however the app is interrupted. publisher
 * makes a user for killSweep whose use opens the app again and again through visit. A visit gets a
 * plan agreed to with publish if no task is known, then hands the task to retry or stopAndGoOn
 * until it is accepted. Between visits the test itself keeps only isDone and patience; the rest
 * has to come back from the device and the service. complaint gives the verdict.
 */
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { killSweep, type User, usualMishaps } from "@/core/testing/killSweep";
import { askingMember } from "@/desktop/testing/askingMember";
import { pass } from "@/desktop/testing/planMaker";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";
import type { MatrixFlow } from "./matrixFlow";
import type { TaskHost } from "./retryFlow";

// Accounts count what they publish by the day, so none may end meanwhile: it is morning in China.
jest.setSystemTime(new Date("2026-03-02T00:00:00Z"));
const service = createService({ now: Date.now, painter: quickPainter });

/** Taps what leads to a plan, and agrees to it. */
async function publish({ store, relay, ...flow }: MatrixFlow) {
  const { saved, catalogue } = store.getState();
  // A plan stored by an earlier visit is taken up again; proposing once more would start a second
  // one.
  if (!saved) {
    await flow.chooseProject(catalogue?.projects[0]?.id ?? "");
    await pass();
    for (const { id } of store.getState().catalogue?.media ?? []) flow.toggle("assetIds", id);
    // Three videos over two accounts: 101 gets the first and the third, 107 the second.
    for (const id of ["101", "107"]) flow.toggle("publishAccountIds", id);
    flow.change({ publishTitle: "春茶上新" });
    await flow.propose();
  }
  if (flow.planning.store.getState().state === "unconfirmed") await flow.resendPlan();
  await pass();
  // A new flow starts without consent, so it is given on each visit, even for a stored plan.
  flow.setConsent(true);
  await flow.confirm();
}

/** Sends again what has failed. */
async function retry(host: TaskHost) {
  const { createRetryFlow, retryableItems } = await import("./retryFlow");
  const flow = createRetryFlow(host);
  await flow.open();
  const [failed] = retryableItems(host.task());
  // A retry left pending by an earlier visit goes first, so the same item isn't asked for a second
  // time under a new request.
  if (flow.store.getState().pending) await flow.submit();
  else if (failed) await flow.retry(failed);
  flow.close();
}

/** Stops the batch when it has begun, and goes on with what is left of it. */
async function stopAndGoOn(host: TaskHost, { stop }: MatrixFlow) {
  const { createContinuationFlow } = await import("./continuationFlow");
  const { canPlanMatrixContinuation } = await import("./continuationRecords");
  const { batchId, stopRequested, grantId } = host.task();
  // Without a batch there is nothing to stop yet; a later look tries again.
  if (!batchId) return;
  // The first pass only stops the batch. Going on is left to a later look, when the task shows
  // stopRequested.
  if (!stopRequested && !grantId) return void (await stop());
  const flow = createContinuationFlow(host);
  await flow.open();
  // Pending without a reply means that the answer may have been lost, so the same request is
  // submitted again before anything new is planned.
  const { pending, reply } = flow.store.getState();
  if (pending && !reply) await flow.submit();
  else if (!pending && canPlanMatrixContinuation(host.task())) {
    await flow.plan();
    await pass();
    await flow.query();
  }
  // Read afresh, because submit or query may have brought the reply since.
  if (flow.store.getState().reply?.status === "ready") await flow.confirm();
  flow.close();
}

/** Wants three videos published, and goes on however often something comes in between. */
async function publisher(
  mishap: string | null,
  goOn: (host: TaskHost, flow: MatrixFlow) => Promise<void>,
): Promise<User> {
  const { device, readProject } = await askingMember(service, "matrix_publishing");
  await control(service, "desktop", { mishap });
  // Bounds the visits, so a run that can't finish ends with a complaint and doesn't loop for good.
  let patience = 40;
  let isDone = false;

  async function visit() {
    const place = await openApp();
    const { createMatrixFlow } = await import("./matrixFlow");
    const flow = createMatrixFlow(place);
    await flow.open();
    await pass();
    const known = () => flow.store.getState().task;
    if (!known()) await publish(flow);
    for (let look = 0; look < 5 && !isDone; look += 1) {
      await flow.queryTask();
      const current = known();
      // With no task, or one that wasn't submitted, there is nothing to retry or stop. The next
      // visit starts over.
      if (!current || current.notSubmitted) break;
      // The host's task stays the one read at this look; news goes through showTask into the
      // flow's store, where known finds it.
      const host = { ...place, task: () => current, onTask: flow.showTask };
      await goOn(host, flow);
      await pass();
      isDone ||= known()?.status === "accepted";
    }
    flow.close();
  }

  return {
    network: device.network,
    async use(phone: Device, isOn) {
      phone.secrets = device.secrets;
      while (!isDone && isOn() && patience > 0) {
        patience -= 1;
        // A visit may break off anywhere, which is the point of the test. The loop tries again and
        // complaint judges the outcome.
        await visit().catch(() => {});
      }
    },
    async complaint() {
      if (!isDone) return "the videos are not published";
      const { publishingAccounts } = await readProject();
      // Counts what the accounts have used today: one each for three videos makes 3, and a video
      // sent twice would make 4.
      const used = publishingAccounts.map(({ dailyUsed }: { dailyUsed: number }) => dailyUsed);
      const times = used.reduce((sum: number, count: number) => sum + count, 0);
      if (times !== 3) return `three videos were published ${times} times`;
    },
  };
}

test.each([
  ["one failed and is sent again", "publish_failed", retry],
  ["they are stopped and go on", null, stopAndGoOn],
])("videos are published once, whatever goes wrong, when %s", async (_, mishap, goOn) => {
  expect(await killSweep(() => publisher(mishap, goOn), usualMishaps)).toEqual([]);
});
