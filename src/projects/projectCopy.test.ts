import { control } from "@service/testing/signIn";
import { receiver } from "@/desktop/testing/receiver";
import { newService, openApp } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";
import { copyName } from "./projectCopy";

test("a stop that was lost does not keep an archived copy from being installed", async () => {
  const service = newService();
  const { device, receiveRequestId } = await receiver(service);
  startPhone(device);
  const place = { ...(await openApp()), capabilityId: "ai_compose", receiveRequestId } as const;
  const { createProjectCopy } = await import("./projectCopy");
  const flow = createProjectCopy(place);
  await flow.open();
  await control(service, "desktop", { mishap: "computer_offline" });
  await flow.copy("我们的版本");
  const { network } = device;
  device.network = (request) => {
    if (request.url.endsWith("/cancel")) throw new Error("lost");
    return network(request);
  };
  await flow.control("cancel");
  expect(flow.store.getState().pending?.command?.mode).toBe("cancel");
  await jest.advanceTimersByTimeAsync(5000);
  await flow.check();
  const { pending, outcome } = flow.store.getState();
  expect([outcome?.status, pending?.command]).toEqual(["archived", undefined]);
  await flow.control("continue");
  await jest.advanceTimersByTimeAsync(5000);
  expect(flow.store.getState().outcome?.status).toBe("ready");
  flow.close();
});

test.each([
  ["短片", "短片 副本"],
  ["长".repeat(58), `${"长".repeat(58)} 副`],
  [`${"长".repeat(59)}🍵`, "长".repeat(59)],
])("the copy of %s is called %s", (source, name) => {
  expect(copyName(source)).toBe(name);
});
