/*
 * Drives whole pages against a service that runs within the test: forms are typed, priced,
 * ordered, left and opened again, as a user would do. Each test starts its own phone with a new
 * session, and pages opened on one phone share its storage, which is how drafts and receipts are
 * seen to survive. Some tests put a function in place of the phone's network to change or withhold
 * answers, and hand the first one back to go on. Time is Jest's, so waiting has to be done by
 * moving its clock.
 */
import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import type { VideoEntry } from "@/films/videoEntry";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

const service = createService({ now: Date.now, painter: quickPainter });
const prompt = "一只橘猫在窗台上晒太阳";

const pages: { close(): void }[] = [];
afterEach(() => {
  // The splice empties the list while closing, so no page is closed again after a later test.
  for (const page of pages.splice(0)) page.close();
});

/** Lets time pass until something has come about. The service works by a clock of its own. */
async function until(hasHappened: () => unknown) {
  // Each step waits 20 ms by Node's timer for the service and moves Jest's clock by 2 seconds for
  // the page, up to 2 minutes of page time. It gives up without an error, so the expectations
  // after it have to tell whether the thing came about.
  for (let step = 0; step < 60 && !hasHappened(); step += 1) {
    await wait(20);
    await jest.advanceTimersByTimeAsync(2000);
  }
}

/** A phone whose user can open the pages of all tools for films. */
async function openPhone() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const { createVideoFlow } = await import("./videoFlow");
  const { findTemplate, orlimTemplateSeed } = await import("@/templates/orlimTemplateCatalog");

  // Opens a page of a tool, on a template's page if an id is given. Called again on the same
  // phone, it stands for a user who comes back.
  async function openPage(profileId?: VideoEntry, templateId?: number, typed = "") {
    const template = findTemplate(templateId);
    const initialTemplate = template && (await orlimTemplateSeed(template));
    const flow = createVideoFlow({ ...member, profileId, initialTemplate });
    pages.push(flow);
    // The opening is not awaited yet, so that the typed words arrive while stored settings are
    // still being read.
    const opening = flow.open();
    if (typed) flow.edit({ prompt: typed });
    await opening;
    return {
      ...flow,
      // Joins the form and task with the state of the steps, from which the error comes, so one
      // expectation can cover both.
      state: () => ({ ...flow.store.getState(), ...flow.steps.state.getState() }),
      // Consent has to follow the price, because a new price takes it back.
      async order() {
        await flow.generate();
        flow.setConsent(true);
        await flow.confirm();
      },
    };
  }
  return { device, openPage };
}

test("a draft that makes no sense gives way to a new form, which says so once", async () => {
  const { device, openPage } = await openPhone();
  const page = await openPage(301);
  page.edit({ prompt });
  await page.generate();
  const key = [...device.storage.keys()].find((name) => name.includes("video-form"));
  // A lone brace is not valid JSON, so reading the draft must fail.
  device.storage.set(key ?? "", "{");

  const damaged = await openPage(301);
  expect(damaged.state().error).toContain("已另存并重新开始");
  expect(damaged.edit({ prompt })).toBe(true);
  // The third opening finds the new draft, with no error left to report.
  expect((await openPage(301)).state()).toMatchObject({ error: "", form: { prompt } });
});

test("what is typed while the page opens joins the stored settings", async () => {
  const { openPage } = await openPhone();
  const first = await openPage(405);
  first.edit({ prompt, ratio: "16:9" });
  const { form } = first.state();
  const typed = "外卖员其实是集团继承人";
  const later = await openPage(405, undefined, typed);
  // Only the prompt is replaced; the stored 16:9 stays. Opening once more shows that the joined
  // form was also saved.
  expect(later.state().form).toEqual({ ...form, prompt: typed });
  expect((await openPage(405)).state().form).toEqual({ ...form, prompt: typed });
});

test("an example leaves the template, whose page keeps its own draft", async () => {
  const { openPage } = await openPhone();
  const { examplesOf } = await import("../profiles/exampleCase");
  const { orlimVideoProfile } = await import("../profiles/orlimVideoProfiles");
  const profile = orlimVideoProfile(348);
  const example = profile && examplesOf(profile)[0];
  if (!example) throw new Error("there is no example");
  const page = await openPage(348, 221074);
  page.edit({ prompt });
  // The 7 seconds come with the template, which proves that the page began from it.
  expect(page.state().form).toMatchObject({ duration: 7, template: { id: 221074 } });
  page.tryExample(example);
  const { form } = page.state();
  expect(form).toMatchObject({ prompt: example.prompt, preset: { kind: "case", id: example.id } });
  expect(form.template).toBeUndefined();
  // Lets work that is already due finish, so that the draft is written before other pages read it.
  await jest.advanceTimersByTimeAsync(0);

  // Without its template the form is stored as the tool's own draft. The template's page still has
  // the words typed before the example.
  expect((await openPage(348)).state().form).toEqual(form);
  expect((await openPage(348, 221074)).state().form).toMatchObject({ prompt });
});

test("an example on a template's page is ordered although a film of the tool itself is pending", async () => {
  const { openPage } = await openPhone();
  const { examplesOf } = await import("../profiles/exampleCase");
  const { orlimVideoProfile } = await import("../profiles/orlimVideoProfiles");
  const profile = orlimVideoProfile(405);
  const example = profile && examplesOf(profile)[0];
  if (!example) throw new Error("there is no example");
  const first = await openPage(405);
  first.edit({ prompt });
  await first.order();
  // Closed while its film is pending, the first page leaves the receipt of the tool itself behind.
  first.close();

  const page = await openPage(405, 222072);
  page.tryExample(example);
  // The form has left template 222072, so its receipt belongs where the first film still waits.
  // That one has to be settled before this order can be made.
  await page.order();
  expect(page.state()).toMatchObject({ error: "", task: { input: { prompt: example.prompt } } });
  page.openHistory();
  await jest.advanceTimersByTimeAsync(100);
  const rows = page.history.getState().rows.map(({ input }) => input?.prompt);
  // Both films are in the records, the later one first: the pending film was not lost.
  expect(rows).toEqual([example.prompt, prompt]);
});

test("a price that the team can't pay is not ordered", async () => {
  const { device, openPage } = await openPhone();
  const { network } = device;
  // Only the answer about the workspace is changed; all other requests go through as they are.
  device.network = async (request) => {
    const reply = await network(request);
    if (!request.url.endsWith("commerce/workspace")) return reply;
    return Response.json({ ...(await reply.json()), aigcBalance: 1.5 }, { headers: reply.headers });
  };
  const page = await openPage(301);
  page.edit({ prompt });
  await page.order();
  // The price is 30 and 1.5 is there, so 28.5 is missing. No receipt means that nothing was sent
  // off.
  expect(page.state()).toMatchObject({
    error: "当前可用算力不足，请核对报价余额",
    quote: { points: 30, funds: { available: 1.5, shortfall: 28.5 } },
    consent: false,
    receipt: undefined,
  });
  device.network = network;
  await page.refreshFunds();
  // The same price can be confirmed once the funds are read again, but consent has to be given
  // anew.
  page.setConsent(true);
  await page.confirm();
  expect(page.state()).toMatchObject({ error: "", task: { status: "processing" } });
});

test("a model that was withdrawn is no longer on offer once a price was refused", async () => {
  const { device, openPage } = await openPhone();
  const page = await openPage(301);
  page.edit({ prompt });
  const { network } = device;
  // The price is refused with 409, and the list of models loses its first entry, the one that this
  // form uses.
  device.network = async (request) => {
    if (request.url.endsWith("video/quote"))
      return Response.json({ error: "所选视频模型已下架，请重新选择" }, { status: 409 });
    const reply = await network(request);
    if (!request.url.includes("video/models")) return reply;
    const { items, ...catalogue } = await reply.json();
    return Response.json({ ...catalogue, items: items.slice(1) }, { headers: reply.headers });
  };
  await page.generate();
  expect(page.state().error).toBe("所选视频模型已下架，请重新选择");
  // The list is read again after the refusal, beside the step that failed, so the test has to wait
  // for it.
  await until(() => page.catalogue.modelOf(page.state().form) === undefined);
  device.network = network;
  page.edit({ modelId: "tarvo_film_lite" });
  await page.generate();
  expect(page.state()).toMatchObject({ error: "", quote: { model: "tarvo_film_lite" } });
});

test("a price that has run out makes way for a new one", async () => {
  const { openPage } = await openPhone();
  const page = await openPage(301);
  page.edit({ prompt });
  await page.generate();
  page.setConsent(true);
  // Moves the date on by an hour without running any timers, so the price is out of date when it
  // is confirmed.
  jest.setSystemTime(Date.now() + 3600_000);
  await page.confirm();
  // The first confirmation only fetches a new price and drops the consent. Nothing is ordered
  // until the user agrees to that one.
  expect(page.state()).toMatchObject({ error: "报价已更新，请重新核对", consent: false });
  expect(page.state().quote?.expiresAt).toBeGreaterThan(Date.now());
  page.setConsent(true);
  await page.confirm();
  expect(page.state()).toMatchObject({ error: "", task: { status: "processing" } });
});

test("a running film is left to the records, once it can be found there", async () => {
  const { device, openPage } = await openPhone();
  const page = await openPage(301);
  page.edit({ prompt });
  await page.order();
  const { network } = device;
  let read = 0;
  device.network = (request) => {
    const { pathname, searchParams } = new URL(request.url);
    if (!pathname.endsWith("mobile/video/tasks")) return network(request);
    read += 1;
    const [teamId, number] = ["teamId", "page"].map((name) => Number(searchParams.get(name)));
    // Every page is empty but claims that more follow, so the search would go on for ever without
    // a limit.
    return Response.json({ teamId, page: number, items: [], hasMore: true });
  };
  await page.startAnotherVideo();
  // The search stops after 50 pages. The receipt stays, as the film could not be found elsewhere.
  expect(read).toBe(50);
  expect(page.state().error).toContain("创作记录尚未读到这笔视频");
  // Taken now, since the receipt is gone after the next attempt, and needed to know the film again
  // in the records.
  const { requestId } = page.state().receipt ?? {};

  device.network = network;
  await page.startAnotherVideo();
  expect(page.state()).toMatchObject({ error: "", receipt: undefined, form: { prompt: "" } });
  const later = await openPage(301);
  expect(later.state().receipt).toBeUndefined();
  later.openHistory();
  await jest.advanceTimersByTimeAsync(100);
  const [row] = later.history.getState().rows;
  expect(row).toMatchObject({ requestId, input: { prompt } });
});

test("a film is kept in the library when its user wants it, also from the records", async () => {
  const { openPage } = await openPhone();
  const page = await openPage(301);
  page.edit({ prompt });
  await page.order();
  page.openHistory();
  // The task is not read while the records are shown, so the page must come back before it can
  // complete.
  page.back();
  await until(() => page.state().task?.status === "completed");
  // Completion alone puts nothing in the library.
  expect(page.state().task?.archive).toBeUndefined();

  page.openHistory();
  const { history, records } = page;
  await until(() => history.getState().rows.length > 0);
  for (const row of history.getState().rows) {
    await page.openRecord(row);
    await page.archiveRecord(row);
  }
  await until(() => records.getState().opened?.archive?.status === "ready");
  // Archiving from the records also reaches the task on the page, as both are the same film.
  expect(page.state().task?.archive?.file).toMatchObject({ mime: "video/mp4" });
});

test("records that can't be read hold up nothing once their user has left them", async () => {
  const { device, openPage } = await openPhone();
  const page = await openPage(301);
  page.edit({ prompt });
  await page.order();
  const { network } = device;
  device.network = async (request) => {
    // The question mark limits this to the list of records; other requests still get their
    // answers.
    if (!request.url.includes("mobile/video/tasks?")) return network(request);
    await new Promise((goOn) => setTimeout(goOn, 5000));
    throw new TypeError("the line is dead");
  };
  page.openHistory();
  // Long enough for the read to begin, far less than the 5 seconds after which it fails. The user
  // is gone by then, so the failure must not show.
  await jest.advanceTimersByTimeAsync(100);
  page.back();
  await until(() => page.state().task?.status === "completed");
  expect(page.state()).toMatchObject({ error: "", task: { status: "completed" } });
});

test("a price that comes after its user has gone to the records is not wanted any more", async () => {
  const { openPage } = await openPhone();
  const page = await openPage(301);
  page.edit({ prompt });
  // Not awaited, so the records are opened while the price is still on its way.
  const pricing = page.generate();
  page.openHistory();
  await pricing;
  expect(page.state().quote).toBeUndefined();
});
