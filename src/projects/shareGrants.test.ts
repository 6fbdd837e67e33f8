/*
 * Lets two flows hold the same received grant, to show that a late attempt to end it does nothing
 * to the grant that has replaced it.
 */
import { receiver } from "@/desktop/testing/receiver";
import { newService, openApp } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

test("an ended grant needs a new code, and whoever ends it again leaves the next one alone", async () => {
  const { device, call, code, share, teamId } = await receiver(newService());
  startPhone(device);
  const place = await openApp();
  const { createShareGrants } = await import("./shareGrants");
  const old = createShareGrants(place, "incoming");
  await old.open();
  const [grant] = old.list.store.getState().rows;
  if (!grant) throw new Error("nothing was received");

  const other = createShareGrants(place, "incoming");
  await other.open();
  await other.end(grant);
  await other.leave();
  const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  // Both receives share one request id: the refusal with the spent code doesn't use it up for the
  // new code.
  const body = { teamId, capabilityId: "ai_compose", requestId };
  const receive = async (code: string) =>
    (await call("mobile/desktop/project-receives", { ...body, code })).status;
  expect(await receive(code)).toBe(409);
  expect(await receive(await share())).toBe(200);

  // `grant` was read before the other flow ended it, so this names the earlier grant. The answer
  // is stale, and the new grant, at epoch 2, stays in the list.
  await old.end(grant);
  expect(old.store.getState().outcome).toMatchObject({ outcome: "stale", current: "replaced" });
  await old.list.load();
  expect(old.list.store.getState().rows).toMatchObject([{ grantEpoch: 2 }]);
});
