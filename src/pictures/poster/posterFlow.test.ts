/*
 * Runs the poster flow against a service in the same process, with a fake painter and a phone
 * whose storage the tests can read and fill. openTool signs a member in and returns a way to open
 * flows for that member, so one test can close a page and open it again on the same storage. The
 * tests cover how templates and examples replace each other, and what survives saving, closing and
 * reopening.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

/**
 * Each drawing gives the same small test picture, so no real image model is called.
 */
const painter = { draw: async () => Buffer.from(picture()) };
const service = createService({ now: Date.now, painter });
/**
 * The id and title must match a row of the template catalog, since readPosterOrigin checks them
 * against it.
 */
const template = { id: 96020, title: "桃花宴", kind: "poster-generation" } as const;

/** Someone with the poster tool in front of them. */
async function openTool() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  // Imported here and not at the top, so that startPhone has run before this module is first
  // loaded.
  const { createPosterFlow } = await import("./posterFlow");

  // Without the flag the tool's own page opens, because spreading false adds nothing to the scope.
  async function open(isOfTemplate = false) {
    const origin = { initialPrompt: "桃花海报", initialTemplate: template };
    const flow = createPosterFlow({ ...member, ...(isOfTemplate && origin) });
    await flow.open();
    // Form, quote, receipt and task live in one store, busy and error in another. Merging them on
    // each call gives the state of that moment, not a snapshot from opening.
    const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
    return { ...flow, state };
  }
  const place = `${member.accountId}:${member.teamId}`;
  const addPhoto = () =>
    addFile(service, token, member.teamId, { name: "手袋.png", content: picture() });
  return { device, open, place, addPhoto };
}

// Style 1040 marks a poster of a template and 1059 one of the tool's own, so the change of style
// shows that the example really replaced the template.
test("an example leaves the template, and another text leaves the example", async () => {
  const { open } = await openTool();
  const flow = await open(true);
  expect(flow.state().form).toMatchObject({ prompt: "桃花海报", legacyTemplate: template });
  await flow.getQuote();
  expect(flow.state().quote).toMatchObject({ template, styleId: 1040 });
  await flow.getQuote({ id: 31001, prompt: "奶茶海报" });
  expect(flow.state().quote).toMatchObject({ styleId: 1059, example: { title: "奶茶上新" } });
  expect(flow.state().form).not.toHaveProperty("legacyTemplate");
  // Typing also withdraws the quote, as its price was for the earlier text.
  flow.write("咖啡海报");
  expect(flow.state()).toMatchObject({ quote: undefined, form: { prompt: "咖啡海报" } });
  expect(flow.state().form).not.toHaveProperty("exampleId");
});

test("the picture stays for later posters, and the next begins once the last is saved", async () => {
  const { open, addPhoto } = await openTool();
  const flow = await open();
  const photo = await addPhoto();
  await flow.selectReference(photo);
  flow.edit({ prompt: "手袋海报" });
  await flow.getQuote();
  flow.setConsent(true);
  // Makes saving the finished poster fail, so that the order ends up drawn but not archived.
  await control(service, "faults", { path: "studio/save", kind: "status" });
  await flow.confirm();
  // Each round moves the clock by 1800 ms and then waits for the flow to be idle, until the failed
  // save may be retried.
  while (!flow.state().task?.archive?.canRetry) {
    await jest.advanceTimersByTimeAsync(1800);
    while (flow.state().busy) await new Promise(setImmediate);
  }
  // The next poster is refused while this one is unsaved. The message is the one that
  // createPosterFlow gives as unsaved.
  await flow.next();
  expect(flow.state().error).toBe("原海报尚未保存，请先核对保存结果");
  await flow.retryArchive();
  await jest.advanceTimersByTimeAsync(1800);
  while (flow.state().busy) await new Promise(setImmediate);
  await flow.next();
  // Only the receipt goes; the reference stays in the form for the next poster.
  expect(flow.state()).toMatchObject({ error: "", receipt: undefined, form: { reference: photo } });
});

test("a poster is still ordered when its page closes after the consent", async () => {
  const { open, device, place } = await openTool();
  const flow = await open(true);
  await flow.getQuote();
  flow.setConsent(true);
  // Not awaited yet, so that the page closes while the order is still on its way.
  const confirmed = flow.confirm();
  flow.close();
  await confirmed;
  expect(flow.state().task?.status).toBe("processing");
  // The key ends in the template's id, so each template page has a receipt of its own. That is why
  // the tool's own page, opened next, finds none.
  expect(device.storage.get(`tarvo.mobile.poster-image-receipt.v1:${place}:96020`)).toBeDefined();
  expect((await open()).state().receipt).toBe(undefined);
  expect((await open(true)).state().task?.status).toBe("processing");
});

test("the model that needs no picture comes first", async () => {
  const { open } = await openTool();
  const flow = await open();
  const [model] = flow.models.getState().list;
  if (!model) throw new Error("there are no models");
  // The model that needs a picture is put first on purpose. The form has no reference, so the
  // choice has to pass over it and take the second.
  flow.models.setState({ list: [{ ...model, id: "needy", minImages: 1 }, model] });
  // An empty modelId leaves the choice of a model to the flow.
  flow.edit({ modelId: "", prompt: "面包店开业海报" });
  await flow.getQuote();
  expect(flow.state().quote?.model).toBe(model.id);
});

// Ordering the example clears legacyTemplate from the form, yet the receipt belongs to the page
// where the order was made. The search must therefore go by page and not by the form.
test("a poster after an example is found again, though its page was that of a template", async () => {
  const { open } = await openTool();
  const flow = await open(true);
  await flow.getQuote({ id: 31001, prompt: "奶茶海报" });
  flow.setConsent(true);
  await flow.confirm();
  flow.close();
  // Asked from the tool's own page, because a template page always answers with an empty list.
  expect(await (await open()).templateOrders()).toEqual([template]);
});

test("an older draft of a template opens in its style, and on another page makes way", async () => {
  const { open, device, place } = await openTool();
  // This draft names a template but has style 1059 of the tool's own posters, a pair that
  // readPosterForm refuses.
  const draft = {
    profileId: 314,
    modelId: "",
    prompt: "旧稿",
    styleId: 1059,
    proportionId: 1049,
    legacyTemplate: template,
  };
  // The same draft is stored twice: under 96020 for the template's page, and under 314, the tool's
  // profile, for its own page, where it doesn't belong.
  device.storage.set(`tarvo.mobile.poster-image-form.v1:${place}:96020`, JSON.stringify(draft));
  device.storage.set(`tarvo.mobile.poster-image-form.v1:${place}:314`, JSON.stringify(draft));
  expect((await open(true)).state().form).toMatchObject({ prompt: "旧稿", styleId: 1040 });
  expect((await open()).state()).toMatchObject({
    ready: true,
    error: "原草稿无法读取，已另存并重新开始",
    form: { prompt: "" },
  });
  // The unreadable draft was set aside by the opening before, so the message comes only once.
  expect((await open()).state().error).toBe("");
});
