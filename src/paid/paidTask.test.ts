import { createService } from "@service/service";
import { shamMusic } from "@service/testing/shamMusic";
import { control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

const painter = { draw: async () => Buffer.from(picture()) };
const service = createService({ now: Date.now, painter, tools: [shamMusic] });
const fault = (path: string, fields: object) =>
  control(service, "faults", { path: `mobile/tunes/${path}`, ...fields });

/** Someone who has opened the least of all paid tools. */
async function openTool() {
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const member = await openApp();
  const { createShamFlow } = await import("./testing/shamTool");
  const flow = createShamFlow(member);
  const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
  const agree = async () => {
    flow.edit({ topic: "夏夜" });
    await flow.getQuote();
    flow.setConsent(true);
  };
  return { device, flow, state, agree };
}

test("a tap while the page opens waits for the draft", async () => {
  const { flow, state } = await openTool();
  flow.open();
  await flow.getQuote();
  expect(state()).toMatchObject({ ready: true, error: "请输入歌曲主题" });
});

test("what is typed while the page opens outlasts the stored draft", async () => {
  const { flow, state } = await openTool();
  await flow.open();
  flow.edit({ topic: "夏夜" });
  const { createShamFlow } = await import("./testing/shamTool");
  const member = await openApp();
  const later = createShamFlow(member);
  const opening = later.open();
  expect(later.edit({ topic: "冬夜" })).toBe(true);
  await opening;
  const last = createShamFlow(member);
  await last.open();
  for (const { store } of [later, last]) expect(store.getState().form.topic).toBe("冬夜");
  // A page that is read once more keeps what it shows.
  await flow.open();
  expect(state().form.topic).toBe("夏夜");
});

test("an order that the service refused for certain is known not to have been sent", async () => {
  const { flow, state, agree } = await openTool();
  await flow.open();
  await agree();
  const body = { error: "算力不足，请充值后再试", requestState: "not_applied" };
  await fault("submit", { method: "POST", kind: "status", status: 402, body });
  await flow.confirm();
  expect(state()).toMatchObject({ error: body.error, isUnsent: true, task: undefined });
  await flow.query();
  expect(state().isUnsent).toBe(true);
  await flow.retrySubmit();
  expect(state()).toMatchObject({ error: "", isUnsent: false, task: { status: "processing" } });
});

test("an order that is long on its way when the app is closed is never called unsent, and found by itself", async () => {
  const { flow, agree } = await openTool();
  await flow.open();
  await agree();
  await fault("submit", { method: "POST", kind: "lost", times: 1 });
  await flow.confirm();
  const { createShamFlow } = await import("./testing/shamTool");
  const later = createShamFlow(await openApp());
  const heard = () => later.store.getState();
  const pass = async (time: number) => {
    await jest.advanceTimersByTimeAsync(time);
    await later.steps.run(async () => {});
  };
  await later.open();
  await pass(5000);
  expect([heard().isUnsent, heard().task]).toEqual([false, undefined]);
  await flow.retrySubmit();
  await pass(15_000);
  expect(heard()).toMatchObject({ isUnsent: false, task: expect.anything() });
});

test("a tool can look at something more before it orders, and leave what still runs", async () => {
  const { flow, state, agree } = await openTool();
  await flow.open();
  await agree();
  const { quote } = flow.agreed();
  await flow.steps.run(async () => {
    const { requestId, quoteToken, plan } = quote;
    await flow.order({ requestId, quoteToken, plan, form: state().form });
  });
  expect(state()).toMatchObject({ quote: undefined, task: { status: "processing" } });
  expect(await flow.next()).toBe(false);
  expect(state().receipt).toBeDefined();

  await flow.leave(async () => ({ topic: "下一首" }));
  expect(state()).toMatchObject({ receipt: undefined, task: undefined, form: { topic: "下一首" } });
});

test("a price that ran out gives way to a new one, with a consent of its own", async () => {
  const { flow, state, agree } = await openTool();
  await flow.open();
  await agree();
  const { quote } = state();
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await flow.confirm();
  expect(state()).toMatchObject({ error: "报价已更新，请重新核对", consent: false });
  expect(state().quote?.quoteToken).not.toBe(quote?.quoteToken);
  expect(state().receipt).toBeUndefined();
});
