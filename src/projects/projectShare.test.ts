import { createService } from "@service/service";
import { pairedMember } from "@/desktop/testing/pairedMember";
import { newService, openApp } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

const worked = () => jest.advanceTimersByTimeAsync(5000);

test("a code opens the project until a newer one comes, or until it is withdrawn", async () => {
  // The phone's clock runs days ahead.
  const service = createService({ now: () => Date.now() - 10 * 86_400_000 });
  const [owner, guest] = [await pairedMember(service), await pairedMember(service)];
  startPhone(owner.device);
  const projectId = `project-sample-${owner.teamId}-ai_compose-1`;
  const { createProjectShare } = await import("./projectShare");
  const place = { ...(await openApp()), capabilityId: "ai_compose", projectId } as const;
  const flow = createProjectShare(place);
  await flow.open();

  const opens = async (code: string) => {
    const body = { teamId: guest.teamId, capabilityId: "ai_compose", code };
    return (await guest.call("mobile/desktop/project-receives/preflight", body)).status === 200;
  };
  const records = () => flow.history.store.getState().rows.map(({ state }) => state);
  const newCode = async () => {
    await flow.share();
    await worked();
    expect(await flow.copy()).toBe(true);
    return owner.device.clipboard;
  };
  const first = await newCode();
  expect([await opens(first), records()]).toEqual([true, ["ready"]]);
  const second = await newCode();
  expect([await opens(first), await opens(second)]).toEqual([false, true]);
  expect(records()).toHaveLength(2);

  await flow.control("cancel");
  expect([flow.store.getState().outcome?.status, await opens(second)]).toEqual(["stopped", false]);
  expect(await flow.copy()).toBe(false);
  expect(flow.steps.state.getState().error).toBe("共享码已失效，请重新核对");
  expect([...owner.device.storage.values()].join()).not.toContain(second);
  flow.close();
});

test("a record that is looked at takes the place of a stored text that makes no sense", async () => {
  const { device, call, teamId } = await pairedMember(newService());
  startPhone(device);
  const projectId = `project-sample-${teamId}-ai_compose-1`;
  const place = { ...(await openApp()), capabilityId: "ai_compose", projectId } as const;
  const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  await call("mobile/desktop/project-shares", { ...place, requestId });
  const { accountTexts } = await import("@/core/storage/accountStorage");
  const key = ["project-share.v1", place.accountId, teamId, "ai_compose", projectId].join(":");
  await accountTexts.write(`tarvo.mobile.${key}:record:${requestId}`, "{broken");

  const { createProjectShare } = await import("./projectShare");
  const { accountId, ...shared } = place;
  const record = { version: 1, ...shared, requestId } as const;
  const flow = createProjectShare(place, record, true);
  await flow.open();
  expect(flow.store.getState()).toMatchObject({ pending: undefined });
  await flow.restore(record);
  await worked();
  expect(flow.store.getState()).toMatchObject({ unreadable: "", outcome: { status: "ready" } });
  flow.close();
});
