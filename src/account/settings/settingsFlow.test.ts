import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

test("what was typed for one account is never saved for one that another window has signed in", async () => {
  const service = newService();
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const { createSettingsFlow } = await import("./settingsFlow");
  const flow = createSettingsFlow((await openApp()).accountId);
  await flow.open();
  flow.setName("小满");
  device.secrets.set("tarvo.mobile.session.v1", await newSession(service));
  const other = createSettingsFlow((await openApp()).accountId);
  expect(await flow.save(() => {})).toBe(false);
  await other.open();
  expect(other.store.getState().profile?.name).not.toBe("小满");
});
