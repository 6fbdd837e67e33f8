import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

const painter = { draw: async () => Buffer.from(picture()) };
const service = createService({ now: Date.now, painter });
afterEach(() => service.request("http://127.0.0.1/_local/faults", { method: "DELETE" }));

/** Someone with the portrait tool in front of them, and a photo in the library. */
async function openTool() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const photo = await addFile(service, token, member.teamId, {
    name: "我.png",
    content: picture(),
  });
  const { createPortraitFlow } = await import("./portraitFlow");

  async function open(initialTemplateId?: number) {
    const flow = createPortraitFlow({ ...member, initialTemplateId });
    await flow.open();
    const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
    const order = async () => {
      await flow.getQuote();
      flow.setConsent(true);
      await flow.confirm();
    };
    /** Lets time pass until the picture is saved. */
    const wait = async () => {
      while (state().task?.archive?.status !== "ready") {
        await jest.advanceTimersByTimeAsync(1800);
        while (state().busy) await new Promise(setImmediate);
      }
    };
    return { ...flow, state, order, wait };
  }
  return { device, photo, open };
}

test("a portrait waits on the phone when its page is closed before it was sent", async () => {
  const { device, photo, open } = await openTool();
  const flow = await open();
  flow.selectTemplate(140024);
  await flow.selectSource(photo);
  await flow.getQuote();
  flow.setConsent(true);
  const confirmed = flow.confirm();
  flow.close();
  await confirmed;
  expect(device.calls.some(({ name }) => name.endsWith("image/submit"))).toBe(false);

  // Opened from the template, the tool takes up what the plain page began.
  const later = await open(140024);
  expect(later.state()).toMatchObject({
    error: "尚未查到原提交",
    receipt: { form: { source: photo } },
  });
  await later.retrySubmit();
  await later.wait();
  await later.next();
  expect(later.history.getState().rows).toHaveLength(1);
  expect((await open()).state().receipt).toBe(undefined);
  const other = await open(110001);
  expect(other.state()).toMatchObject({ ready: true, form: { templateId: 110001 } });
});

test("the tool's own page tells of a portrait that is pending on a template's", async () => {
  const { photo, open } = await openTool();
  const flow = await open(140024);
  await flow.selectSource(photo);
  await flow.order();
  expect(await flow.templateOrders()).toEqual([]);
  const plain = await open();
  expect(await plain.templateOrders()).toMatchObject([{ id: 140024 }]);
  await flow.wait();
  await flow.next();
  expect(await plain.templateOrders()).toEqual([]);
});

test("a price lasts as long as the service says", async () => {
  const { photo, open } = await openTool();
  const flow = await open(140024);
  await flow.selectSource(photo);
  await flow.getQuote();
  flow.setConsent(true);
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await flow.confirm();
  expect(flow.state()).toMatchObject({ error: "报价已更新，请重新核对", receipt: undefined });
});

test("a model that can't take the photo is changed by the user, and the price follows", async () => {
  const { photo, open } = await openTool();
  const flow = await open(140024);
  expect(flow.state().form.modelId).toBe("tarvo-image-3");
  await flow.selectSource(photo);
  flow.edit({ modelId: "tarvo-image-lite" });
  await flow.getQuote();
  expect([flow.choice.getState().needsModelChoice, flow.state().quote]).toEqual([true, undefined]);
  await flow.chooseModel("tarvo-image-lite");
  expect(flow.state().error).toBe("所选写真模型目前不可用");
  await flow.chooseModel("tarvo-image-3");
  expect(flow.choice.getState().needsModelChoice).toBe(false);
  expect(flow.state().quote).toMatchObject({ model: "tarvo-image-3", points: 14 });
});

test("a quote that the model refuses offers the others, if there are any", async () => {
  const { photo, open } = await openTool();
  const flow = await open(140024);
  await flow.selectSource(photo);
  const { list } = flow.models.getState();
  const refusal = { path: "mobile/image/quote", kind: "status", status: 409, times: 2 };
  await control(service, "faults", { ...refusal, body: { error: "当前模型不支持本人照片" } });
  await flow.getQuote();
  expect(flow.choice.getState().needsModelChoice).toBe(false);
  flow.models.setState({ list: list.flatMap((model) => [model, { ...model, id: "other" }]) });
  await flow.getQuote();
  expect(flow.choice.getState().needsModelChoice).toBe(true);
  expect(flow.state().error).toBe("当前模型不支持本人照片");
});

test("another style begins without the photo, and a failed read waits for the user", async () => {
  const { device, photo, open } = await openTool();
  const flow = await open();
  flow.selectTemplate(140024);
  await flow.selectSource(photo);
  flow.selectTemplate(120001);
  expect(flow.state().form).toMatchObject({ templateId: 120001, source: undefined });
  await flow.selectSource(photo);
  await flow.order();
  await control(service, "faults", { path: "mobile/image/requests", kind: "status", status: 503 });
  const before = device.calls.length;
  await jest.advanceTimersByTimeAsync(1800);
  while (flow.state().busy) await new Promise(setImmediate);
  const after = device.calls.length;
  await jest.advanceTimersByTimeAsync(60_000);
  expect([after - before > 0, device.calls.length - after]).toEqual([true, 0]);
  await flow.query();
  await flow.wait();
  expect(flow.state().error).toBe("");
});

test("a finished portrait counts as finished, even while the list can't be read again", async () => {
  const { photo, open } = await openTool();
  const flow = await open(140024);
  await flow.selectSource(photo);
  await flow.order();
  await flow.refreshHistory();
  await flow.wait();
  await control(service, "faults", { path: "mobile/image/tasks", kind: "status", status: 503 });
  await flow.next();
  expect(flow.state().error).not.toBe("");
  expect(flow.history.getState().rows).toMatchObject([{ status: "completed" }]);
});

test("what was made is listed page by page, and can be hidden", async () => {
  const { photo, open } = await openTool();
  const flow = await open(140024);
  await flow.selectSource(photo);
  for (let count = 0; count < 21; count += 1) {
    await flow.order();
    await flow.wait();
    if (count < 20) await flow.next();
  }
  const rows = () => flow.history.getState().rows.map(({ requestId }) => requestId);
  const pending = flow.state().receipt?.requestId ?? "";
  expect(await flow.hideHistory([pending])).toBe(false);
  expect(flow.state().error).toBe("请先完成并保存当前写真操作");
  await flow.next();
  expect([rows().length, flow.history.getState().hasMore]).toEqual([20, true]);
  await flow.moreHistory();
  expect([rows().length, flow.history.getState().hasMore]).toEqual([21, false]);
  const hidden = [rows()[4] ?? "", rows()[1] ?? ""];
  expect(await flow.hideHistory(hidden)).toBe(true);
  expect(rows()).toHaveLength(19);
  expect(rows()).not.toContain(hidden[0]);
});
