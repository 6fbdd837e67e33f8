/*
 * Drives the whole drawing flow against one service that lives in this process, with a phone stood
 * in for and a clock that the tests move. Each test opens a page through `openPage`, which signs
 * in, starts the phone and opens the app before the flow is loaded. Faults are ordered from the
 * service beforehand, and the tests then read the merged state of store and steps. A second `open`
 * on the same page stands for coming back later, since it shares the device and what was kept
 * there.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { control } from "@service/testing/signIn";
import { Impossible } from "@studio/studio";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import type { DrawingScope } from "./drawingFlow";

const unpaintable = "橘猫在雪地里";
/**
 * The order itself is accepted and paid as usual; this one prompt fails later, when the painter
 * gets to it.
 */
const painter: typeof quickPainter = {
  async draw(job) {
    if (job.kind === "drawing" && job.text === unpaintable) throw new Impossible("画不出来");
    return quickPainter.draw(job);
  },
};
const service = createService({ now: Date.now, painter });
const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
/**
 * The path is completed below `mobile/image/`, so an empty one names that whole branch and
 * "submit" just the one call.
 */
const fault = (path: string, kind: string, times = 1) =>
  control(service, "faults", { path: `mobile/image/${path}`, kind, times });
// The service is shared by the whole file, so faults left over would hit the next test. The first
// test, for one, orders nine and counts three reads.
afterEach(() => service.request("http://127.0.0.1/_local/faults", { method: "DELETE" }));

/** Someone with the drawing page in front of them. */
async function openPage() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  // The import at the top brings a type and no code; the module itself loads here, after the phone
  // has started and the app is open.
  const { createDrawingFlow } = await import("./drawingFlow");

  async function open(page: Partial<DrawingScope> = {}) {
    // Fields of `page` win over those of the member, which is how a test adds a template or a
    // drawing to restore.
    const flow = createDrawingFlow({ ...member, ...page });
    await flow.open();
    const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
    /** Lets time pass, and what then begins by itself come to its end. */
    const wait = async (milliseconds: number) => {
      await pass(milliseconds);
      // Moving the clock does not finish requests already begun, so this gives way to the event
      // loop until no step is busy.
      while (state().busy) await new Promise(setImmediate);
    };
    return { ...flow, state, wait };
  }

  const addPhoto = () =>
    addFile(service, token, member.teamId, { name: "图.png", content: picture() });
  return { ...member, device, open, addPhoto };
}

type Flow = Awaited<ReturnType<Awaited<ReturnType<typeof openPage>>["open"]>>;

/**
 * The order of calls matters: an edit drops the price and the consent, so the prompt comes first
 * and the consent follows the quote.
 */
async function order(flow: Flow, prompt = "橘猫在窗台上晒太阳") {
  flow.edit({ prompt });
  await flow.getQuote();
  flow.setConsent(true);
  await flow.confirm();
}

test("a submit in doubt is asked about after 5, 15 and 30 seconds, and then only by the user", async () => {
  const { device, open } = await openPage();
  const flow = await open();
  await fault("submit", "reply-lost");
  // Nine is more than the page will ask for, so each read that is counted below fails.
  await fault("requests/", "status", 9);
  await order(flow);
  expect(flow.state()).toMatchObject({ error: "原提交结果待核对，将按原请求编号查询" });
  const reads = () => device.calls.filter(({ name }) => name.includes("/requests/")).length;
  const seen: number[] = [];
  // Each pair stops one millisecond short of a read and then reaches it: 4,999 + 1 gives the
  // first, 14,999 + 1 the second, 29,999 + 1 the third. The last ten minutes bring none.
  for (const time of [4_999, 1, 14_999, 1, 29_999, 1, 600_000]) {
    await flow.wait(time);
    seen.push(reads());
  }
  expect(seen).toEqual([0, 1, 1, 2, 2, 3, 3]);
});

test("a drawing is followed to its end, also past a read that failed", async () => {
  const flow = await (await openPage()).open();
  await order(flow);
  expect(flow.state()).toMatchObject({ failed: false, task: { status: "processing" } });
  await fault("", "status", 2);
  await flow.wait(1800);
  // The failed read leaves the task as it was last seen, so the page can show both.
  expect(flow.state()).toMatchObject({ failed: true, task: { status: "processing" } });
  await flow.wait(5000);
  await flow.wait(1800);
  expect(flow.state()).toMatchObject({ error: "", task: { archive: { status: "ready" } } });
  await flow.next();
  expect(flow.state()).toMatchObject({
    receipt: undefined,
    form: { prompt: "橘猫在窗台上晒太阳" },
  });
});

test("a request that never arrived is offered again, under the same id", async () => {
  const { open } = await openPage();
  const flow = await open();
  // Unlike "reply-lost" above, the service never gets this order, so the read after 5 seconds
  // finds nothing.
  await fault("submit", "lost");
  await order(flow);
  // Taken before the retry, to prove that the retry reuses the id and does not order a second
  // drawing.
  const { requestId } = flow.state().receipt ?? {};
  await flow.wait(5000);
  expect(flow.state()).toMatchObject({ error: "尚未查到原提交", task: undefined });
  await flow.retrySubmit();
  expect(flow.state().task).toMatchObject({ requestId, status: "processing" });
});

test("a page closed after the consent sends nothing, and the next one finds the drawing", async () => {
  const { device, open } = await openPage();
  const flow = await open();
  flow.edit({ prompt: "橘猫" });
  await flow.getQuote();
  flow.setConsent(true);
  // Not awaited, because the page has to close while the confirmation is still at work.
  const confirmed = flow.confirm();
  flow.close();
  await confirmed;
  expect(device.calls.some(({ name }) => name.endsWith("image/submit"))).toBe(false);
  // The receipt was kept although nothing was sent, so this page asks about it and learns that the
  // service has no such order.
  const later = await open();
  expect(later.state()).toMatchObject({
    error: "尚未查到原提交",
    receipt: { form: { prompt: "橘猫" } },
  });
});

test("a price that has run out by the service's clock is not paid", async () => {
  const flow = await (await openPage()).open();
  flow.edit({ prompt: "橘猫" });
  await flow.getQuote();
  flow.setConsent(true);
  // Ten minutes and one second, enough to outlast the price.
  await flow.wait(10 * 60_000 + 1000);
  await flow.confirm();
  expect(flow.state()).toMatchObject({ error: "报价已更新，请重新核对", receipt: undefined });
  flow.edit({ prompt: "黑猫" });
  expect(flow.state()).toMatchObject({ error: "", quote: undefined, consent: false });
});

test("a form without a model takes the first that fits, and a chosen one that doesn't is changed by the user", async () => {
  const flow = await (await openPage()).open();
  expect(flow.state().form.modelId).toBe("tarvo-image-3");
  // Two characters 251 times make 502, an order that this model refuses and `tarvo-image-3` takes.
  flow.edit({ modelId: "tarvo-image-lite", prompt: "橘猫".repeat(251) });
  await flow.getQuote();
  expect(flow.state().error).toBe("当前模型不支持这组绘图参数，请选择其他模型");
  expect(flow.choice.getState().needsModelChoice).toBe(true);
  await flow.chooseModel("tarvo-image-3");
  // No second `getQuote` is needed: choosing a model that fits brings the price as well.
  expect(flow.state().quote).toMatchObject({ model: "tarvo-image-3" });
});

test("a list of models that never came is no trouble once another is there", async () => {
  const { accountId, teamId } = await openPage();
  const { createDrawingFlow } = await import("./drawingFlow");
  // Built by hand, since `open` above would wait for `flow.open()`, which has to stay unfinished
  // here.
  const flow = createDrawingFlow({ accountId, teamId });
  const delay = { path: "mobile/image/models", kind: "delay", delayMs: 40_000 };
  await control(service, "faults", delay);
  const opened = flow.open();
  // The form is ready before the list of models has come, so the user can already work.
  while (!flow.store.getState().ready) await new Promise(setImmediate);
  flow.edit({ prompt: "橘猫" });
  await flow.getQuote();
  // The delayed list is due after 40 seconds. Opening ends without it after 30, and its absence
  // must not show as an error.
  await pass(30_000);
  await opened;
  expect(flow.steps.state.getState().error).toBe("");
});

test("an upload belongs to the page that it began in, and goes on before a price", async () => {
  const { open, addPhoto, device } = await openPage();
  const flow = await open();
  const photo = await addPhoto();
  device.offers.push({ name: "猫.png", type: "image/png", content: picture() });
  await flow.openReference();
  expect(flow.photo.store.getState()).toMatchObject({ isUploading: true, picked: {} });
  const uploadId = crypto.randomUUID();
  // An uploader is bound to the page as it is now; after `leave` it must refuse the file, even one
  // that arrived whole.
  const first = flow.photo.uploader();
  await flow.rememberUpload(uploadId, first.isWanted);
  flow.photo.leave();
  await expect(first.take(photo)).rejects.toThrow("绘图页面已变化，请返回原草稿");
  flow.close();

  const later = await open();
  expect(later.state().form.pendingReferenceUpload).toBe(uploadId);
  later.edit({ prompt: "照着它画" });
  // Not awaited: the price waits for the upload, which the next line completes by handing over the
  // file.
  later.generate();
  await later.photo.uploader().take(photo);
  while (later.state().busy) await new Promise(setImmediate);
  expect(later.state()).toMatchObject({ form: { reference: photo }, quote: { referenceCount: 1 } });
  expect(later.state().form.pendingReferenceUpload).toBe(undefined);
});

test("a failed drawing makes way for its new edition; one that still runs does not", async () => {
  const { open, accountId, teamId } = await openPage();
  const flow = await open();
  // The order goes through and the task still runs; its failure is first seen by the read after
  // 1800 ms.
  await order(flow, unpaintable);
  const { receipt, form } = flow.state();
  const restore = { accountId, teamId, requestId: receipt?.requestId ?? "", form };
  // Restoring would let go of the old receipt, so it is refused until the task is known to have
  // failed.
  const early = await open({ restore });
  expect(early.state()).toMatchObject({ ready: false, error: "原任务尚未确认失败，请先核对" });
  await flow.wait(1800);
  const again = await open({ restore });
  expect(again.state()).toMatchObject({ ready: true, receipt: undefined, form });
  // The plain page is free as well, so the old receipt is gone and not merely hidden from the
  // restoring page.
  expect((await open()).state().receipt).toBe(undefined);
  // The restored drawing names another team than the page does, which is refused.
  const foreign = await open({ restore: { ...restore, teamId: 1 } });
  expect(foreign.state().error).toBe("原绘图记录所属账号、团队或同款已变化");
});

test("an example leaves the template, unless the plain page has a drawing under way", async () => {
  const { open } = await openPage();
  const { orlimTemplates } = await import("@/templates/orlimTemplateCatalog");
  const { imageTemplateSeed } = await import("./drawingForm");
  const { drawingProfile } = await import("./drawingProfile");
  const [template] = orlimTemplates.filter(({ insId }) => insId === drawingProfile.insId);
  const [example] = drawingProfile.examples;
  if (!template || !example) throw new Error("the catalogs are empty");
  const plain = await open();
  await order(plain);
  const initialTemplate = await imageTemplateSeed(template);
  const flow = await open({ initialTemplate });
  await flow.chooseExample(example);
  // The template's page has no drawing of its own; the one pending on the plain page blocks the
  // move.
  expect(flow.state().error).toBe("AI绘图入口有待核对的原任务，请先返回该入口查看");
  await plain.wait(1800);
  await plain.next();
  await flow.chooseExample(example);
  const { form } = flow.state();
  const { prompt, style, proportion } = example;
  expect(form).toMatchObject({ prompt, styleId: style.id, proportionId: proportion.id });
  expect(form.template).toBe(undefined);
  await flow.getQuote();
  expect(flow.state()).toMatchObject({ error: "", quote: { teamId: flow.teamId } });
  // The form now belongs to the plain page, so opening that page anew finds the same draft.
  expect((await open()).state().form).toEqual(flow.state().form);
});
