import { randomUUID } from "node:crypto";
import { createService } from "@service/service";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { plannedClip } from "../testing/plannedClip";

test("a task of another phone is found before one is started, also when it was missed at first", async () => {
  const service = createService({ now: Date.now, painter: quickPainter });
  const { device, draftRequestId, post } = await plannedClip(service);
  const { quoteToken } = await post("budget/quote", {
    draftRequestId,
    basicMaxPoints: 5,
    aigcMaxPoints: 0,
  });
  const { id: budgetId } = await post("budget/approve", { requestId: randomUUID(), quoteToken });
  startPhone(device);
  const place = { ...(await openApp()), draftRequestId };
  const { createTaskFlow } = await import("./taskFlow");
  const flow = createTaskFlow(place, { onBudgetStopped: () => {} });
  const { network } = device;
  device.network = async () => {
    throw new Error("lost");
  };
  await flow.open();
  expect(flow.store.getState()).toEqual({ isReady: false });

  device.network = network;
  const requestId = randomUUID();
  await post("tasks", { draftRequestId, budgetId, requestId });
  await flow.start(budgetId);
  expect(flow.store.getState()).toMatchObject({ receipt: { requestId }, task: { requestId } });
  flow.close();
});
