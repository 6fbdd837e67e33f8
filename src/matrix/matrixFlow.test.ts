/*
 * Walks the publishing flow through restarts, lapsed plans and foreign answers, against a service
 * made here and on a clock that the tests push. A test pairs a member, opens a phone with
 * openPhone and, where a plan is needed, has propose lead up to it. What went wrong is read from
 * the error in the flow's steps, what is known from its store. The service is shared by the tests,
 * so each pairs a member of its own.
 */
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { pairedMember } from "@/desktop/testing/pairedMember";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

const service = createService({ now: Date.now, painter: quickPainter });
/**
 * Timers are fake here, so polling moves on only when the clock is pushed. The 6000 used below is
 * well over the pause of 1600 that the flow gives its visit.
 */
const worked = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);

/** A phone whose user is at the page, with whatever it was left with. */
async function openPhone(member: Awaited<ReturnType<typeof pairedMember>>) {
  // The phone is started before the imports, so whatever those modules read while loading comes
  // from this device.
  startPhone(member.device);
  const { restoreSession } = await import("@/core/session/session");
  const { request } = await import("@/core/net/accountClient");
  await restoreSession();
  await request("session");
  const { createMatrixFlow } = await import("./matrixFlow");
  const flow = createMatrixFlow(member);
  await flow.open();
  return flow;
}

type Flow = Awaited<ReturnType<typeof openPhone>>;

/** Has the computer plan how two videos go to one account. */
async function propose(flow: Flow) {
  const state = () => flow.store.getState();
  await worked(6000);
  const [project] = state().catalogue?.projects ?? [];
  await flow.chooseProject(project?.id ?? "");
  await worked(6000);
  const { media = [], publishingAccounts = [] } = state().catalogue ?? {};
  // Two videos and one account: by place % 1 both fall to that account, which is why two items are
  // expected of the task later.
  for (const { id } of media.slice(0, 2)) flow.toggle("assetIds", id);
  const { matrixAccountUsable } = await import("./matrixAccounts");
  const account = publishingAccounts.find(
    (candidate) => candidate.platform === "douyin" && matrixAccountUsable(candidate),
  );
  flow.toggle("publishAccountIds", account?.id ?? "");
  flow.change({ publishTitle: "新品上市" });
  await flow.propose();
  await worked(6000);
}

test("what was agreed to is published once, though its answer was lost and the phone restarted", async () => {
  const member = await pairedMember(service);
  let flow = await openPhone(member);
  // Reads the variable at each call, so after the restart it shows the second flow.
  const state = () => flow.store.getState();
  await propose(flow);
  flow.setConsent(true);
  await control(service, "faults", {
    ...{ method: "POST", path: "mobile/matrix/tasks", times: 1, kind: "reply-lost" },
  });
  // Either the result or the error must betray the lost answer; only true with no error would be
  // wrong.
  expect([await flow.confirm(), flow.steps.state.getState().error]).not.toEqual([true, ""]);
  flow.close();

  // The second flow finds the stored intent and asks about it, where a new submission could
  // publish twice.
  flow = await openPhone(member);
  await worked(120_000);
  await flow.queryTask();
  expect(state().task).toMatchObject({ notSubmitted: false });
  expect(state().task?.items).toHaveLength(2);
  const { value } = await member.call(`mobile/matrix/tasks?teamId=${member.teamId}&page=1`);
  expect(value.items).toHaveLength(1);
  flow.close();
});

test("a plan that ran out is no longer there to agree to", async () => {
  const flow = await openPhone(await pairedMember(service));
  await propose(flow);
  flow.setConsent(true);
  // This moves the date without firing timers, so the plan is still in the store when confirm
  // compares its expiresAt.
  jest.setSystemTime(Date.now() + 31 * 24 * 3600_000);
  await flow.confirm();
  expect(flow.steps.state.getState().error).toBe("请核对有效方案并明确同意发布");
  // confirm drops the plan before it refuses, and stops short of submit, so no intent is stored
  // either.
  const { plan, saved } = flow.store.getState();
  expect([plan, saved?.intent]).toEqual([undefined, undefined]);
  flow.close();
});

test("a list of what the computer has is refused when it answers another question", async () => {
  const member = await pairedMember(service);
  const flow = await openPhone(member);
  await worked(6000);
  const { device, teamId } = member;
  // The team is right and only the request id differs, so it is the check of the id that must
  // speak.
  device.network = () => Response.json({ teamId, requestId: "another", status: "pending" });
  await flow.readCatalogue();
  expect(flow.steps.state.getState().error).toBe("矩阵目录编号不一致");
  flow.close();
});

test("a project that was taken away leaves the others to choose from", async () => {
  const flow = await openPhone(await pairedMember(service));
  const state = () => flow.store.getState();
  await worked(6000);
  await flow.chooseProject("project-of-others");
  await worked(6000);
  expect(flow.steps.state.getState().error).toBe("此矩阵项目不再属于当前团队");
  // The choice is cleared before the full reading of the catalogue throws, so the error and the
  // emptied form come together.
  expect(state().form.projectId).toBe("");
  await flow.chooseProject(state().catalogue?.projects[0]?.id ?? "");
  await worked(6000);
  // Kept to prove that the first project had a video; otherwise the empty list below would show
  // nothing.
  const [video] = state().catalogue?.media ?? [];

  // Nothing of the last project can be chosen while nobody knows what lies in the next one.
  await control(service, "faults", {
    ...{ method: "POST", path: "mobile/desktop/requests", times: 1, kind: "lost" },
  });
  await flow.chooseProject(state().catalogue?.projects[1]?.id ?? "");
  expect([video?.kind, state().catalogue?.media]).toEqual(["video", []]);
  await flow.checkCatalogue();
  await worked(6000);
  expect(state().catalogue?.media).toHaveLength(3);
  flow.close();
});

test("a record that makes no sense keeps nobody from the projects", async () => {
  const member = await pairedMember(service);
  const { accountId, teamId, device } = member;
  // Written before the phone opens, because open is what restores the record.
  device.storage.set(`tarvo.mobile.matrix.v1:${accountId}:${teamId}`, "{broken");
  const flow = await openPhone(member);
  expect(flow.steps.state.getState().error).toBe("原矩阵方案记录无法读取，已另存并重新开始");
  await worked(6000);
  expect(flow.store.getState().catalogue?.projects).toHaveLength(3);
  flow.close();
});
