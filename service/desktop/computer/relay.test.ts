import { randomUUID } from "node:crypto";
import { createService } from "../../service";
import { control, signIn } from "../../testing/signIn";

const phone = "13800000001";
const teamId = 1;

test("the desktop client answers those who have paired it, once it is on", async () => {
  const service = createService({ now: Date.now });
  const call = await signIn(service, phone);
  const ask = () => {
    const requestId = randomUUID();
    const body = { teamId, requestId, action: "catalogue", capabilityId: "ai_compose" };
    return {
      send: async () => (await call("mobile/desktop/requests", body)).value,
      read: async () => (await call(`mobile/desktop/requests/${requestId}?teamId=1`)).value,
    };
  };
  expect((await ask().send()).status).toBe("expired");

  // Phones send the link again when its answer was lost, which is no second use.
  let { ticket } = await control(service, `desktop/ticket?phone=${phone}`);
  const pair = async () => (await call("mobile/desktop/pair", { teamId, ticket })).status;
  expect([await pair(), await pair()]).toEqual([200, 200]);
  await call("mobile/desktop/disconnect", { teamId });
  expect(await pair()).toBe(400);
  await control(service, "clock", { advanceMs: 1000 });
  ({ ticket } = await control(service, `desktop/ticket?phone=${phone}`));
  await pair();

  await control(service, "desktop", { isOn: false });
  const request = ask();
  await request.send();
  await control(service, "clock", { advanceMs: 5000 });
  expect(await request.read()).toEqual({
    teamId,
    requestId: expect.any(String),
    status: "pending",
  });
  await control(service, "desktop", { isOn: true });
  await control(service, "clock", { advanceMs: 1000 });
  const { status, value } = await request.read();
  expect([status, value.projects.length]).toEqual(["completed", 3]);

  await control(service, "desktop", { isOn: false });
  const late = ask();
  await late.send();
  await control(service, "clock", { advanceMs: 60_000 });
  expect((await late.read()).status).toBe("expired");
});
