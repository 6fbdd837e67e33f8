/*
 * Takes the copy of a film from consent to a playable address against a test service. `analysed`
 * brings an analysis to its end and gives `open`, which starts a phone on the same device, so
 * calling it twice is a restart with what was stored. The phone's timers are fake, and the service
 * has a clock of its own that is moved by `control`. The tests count the films at the end, to see
 * that one copy is there.
 */
import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { plannedAnalysis } from "../testing/plannedAnalysis";
import { taskOf } from "../testing/taskOf";

const service = createService({ now: Date.now, painter: quickPainter });
const turn = (isOn: boolean) => control(service, "desktop", { isOn });

/** An analysis that is ready, and the page that plays its film. */
async function analysed() {
  const member = await plannedAnalysis(service);
  const task = await taskOf(service, member, "intelligent_analysis");
  await task.start();
  await control(service, "clock", { advanceMs: 2000 });
  const { teamId, job } = await task.until("analysis_ready");
  const { requestId: taskId, draftRequestId, budgetId } = task.receipt;
  if (!job?.analysis) throw new Error("no analysis");
  const identity = job.analysis;

  async function open() {
    startPhone(member.device);
    const { accountId } = await openApp();
    const { createSourcePreviewFlow, nextPreparation } = await import("./sourcePreviewFlow");
    const scope = { teamId, taskId, draftRequestId, budgetId, jobId: String(job?.id), identity };
    const flow = createSourcePreviewFlow(accountId, scope);
    await flow.open();
    const { getState } = flow.store;
    /** The page asks by itself, for as long as the copy is under way. */
    async function until(status: string) {
      // 2100 ms is just over the flow's pause of 2000, so a round can set off one query, and the
      // real 20 ms let its answer come in. After 200 rounds the state is returned as it is, and
      // the caller's expectation fails.
      for (let time = 0; time < 200 && getState().preview?.status !== status; time += 1) {
        await jest.advanceTimersByTimeAsync(2100);
        await wait(20);
      }
      return getState();
    }
    return { ...flow, getState, until, next: () => nextPreparation(getState())?.title };
  }
  const films = async () => {
    const { root } = (await member.call(`mobile/cloud-library/summary?workspaceId=${teamId}`))
      .value;
    const path = `mobile/cloud-library/files?workspaceId=${teamId}&parentId=${root.id}&page=1&size=30`;
    return (await member.call(path)).value.items;
  };
  return { ...member, open, films };
}

test.each(["lost", "reply-lost"])("a copy whose request was %s comes once", async (kind) => {
  const { open, films } = await analysed();
  const first = await open();
  expect(first.next()).toBe("准备原视频预览");
  const path = "mobile/desktop/tasks/";
  await control(service, "faults", { method: "POST", path, times: 1, kind });
  await first.prepare();
  // The wish was stored before the request went out, so it is there although the request failed.
  const { intent } = first.getState();
  first.close();

  const later = await open();
  // A "lost" request never reached the service, which still says "not_started", so the stored
  // number is sent again. After "reply-lost" the service has the request, and the query on opening
  // is enough.
  if (kind === "lost") {
    expect(later.next()).toBe("按原编号核对准备");
    await later.prepare();
  }
  const { preview, url, intent: left } = await later.until("ready");
  expect(preview).toMatchObject({ requestId: intent?.requestId, file: { mime: "video/mp4" } });
  expect([url.startsWith("https://"), left]).toEqual([true, undefined]);
  expect(await films()).toHaveLength(1);
  later.close();
});

test("a copy waits for its computer, goes on after a halt, and is made anew once removed", async () => {
  const { open, call, teamId, films } = await analysed();
  const flow = await open();
  await control(service, "desktop", { mishap: "interrupted" });
  await flow.prepare();
  expect([flow.next(), flow.getState().preview?.message]).toEqual([
    "继续准备原预览",
    "原预览准备未完成，请核对电脑连接、原文件和团队空间",
  ]);
  await turn(false);
  await flow.prepare();
  // Five pauses go by, but with the computer offline no query is due. That is also why the flow is
  // asked by hand once it is on again.
  await jest.advanceTimersByTimeAsync(10_000);
  expect(flow.getState().preview).toMatchObject({ status: "preparing", computerOnline: false });
  await turn(true);
  await flow.query();
  const { preview } = await flow.until("ready");
  await call(`mobile/cloud-library/files/${preview?.file?.id}/trash`, { workspaceId: teamId });
  await flow.query();
  expect(flow.next()).toBe("重新准备原视频预览");
  await flow.prepare();
  const { preview: again } = await flow.until("ready");
  // A rebuild draws a new number, whereas going on after the halt kept the old one.
  expect(again?.requestId).not.toBe(preview?.requestId);
  expect(await films()).toHaveLength(1);
  flow.close();
});
