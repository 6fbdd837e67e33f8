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

  const [key = ""] = [...device.storage.keys()].filter((name) => name.includes("desktop-task"));
  device.storage.set(key, "{broken");
  const later = createTaskFlow(place, { onBudgetStopped: () => {} });
  await later.open();
  expect(later.store.getState()).toMatchObject({ receipt: { requestId }, task: { requestId } });
  later.close();
});

test("beside a receipt that makes no sense nothing begins", async () => {
  const service = createService({ now: Date.now, painter: quickPainter });
  const { device, draftRequestId } = await plannedClip(service);
  startPhone(device);
  const place = { ...(await openApp()), draftRequestId };
  const { taskReceiptKey } = await import("./desktopReceipts");
  device.storage.set(taskReceiptKey(place), "{broken");
  const { createTaskFlow } = await import("./taskFlow");
  const flow = createTaskFlow(place, { onBudgetStopped: () => {} });
  await flow.open();
  await flow.start(randomUUID());
  expect(flow.store.getState()).toEqual({ isReady: false });
  expect(flow.steps.state.getState().error).toBe("本地执行回执无效，已暂停新的提交");
  flow.close();
});
