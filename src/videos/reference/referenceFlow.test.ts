/*
 * Runs the whole flow of a page against an in-process service with a simulated phone, so that
 * forms, receipts and history pass through real storage and requests. openPhone signs a user in
 * and hands out openPage, which may be called several times on one phone to imitate leaving and
 * coming back. until moves the fake clock on until a state is reached. Tests that need a failing
 * or changed service replace device.network for a while.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import type { Steps } from "@/core/flow/steps";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

const service = createService({ now: Date.now, painter: quickPainter });
const prompt = "奶奶站在海边的沙滩上";
const uploadId = "11111111-1111-4111-8111-111111111111";

/**
 * Flows poll, so whatever a test opens is kept here and closed after it; splice(0) empties the
 * list as it hands the entries over, so none is closed twice.
 */
const pages: { close(): void }[] = [];
afterEach(() => {
  for (const page of pages.splice(0)) page.close();
});

/** A phone whose user has a picture in the team's library. */
async function openPhone() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const file = await addFile(service, token, member.teamId, { name: "图.png", content: picture() });
  const { createReferenceFlow } = await import("./referenceFlow");
  const { findTemplate } = await import("@/templates/orlimTemplateCatalog");
  const { loadTemplateTexts } = await import("@/templates/templateTexts");
  await loadTemplateTexts();

  async function openPage(profileId: number, templateId?: number) {
    const initialTemplate = findTemplate(templateId);
    const flow = createReferenceFlow({ ...member, profileId, initialTemplate });
    pages.push(flow);
    await flow.open();
    return {
      ...flow,
      // Form, task and receipt come from one store, error and busy from another; merging them lets
      // a test check both with one match.
      state: () => ({ ...flow.store.getState(), ...flow.steps.state.getState() }),
      async order() {
        await flow.getQuote();
        flow.setConsent(true);
        await flow.confirm();
      },
    };
  }
  return { device, member, file, openPage };
}

/** Lets time pass until something has come about. No answer is late meanwhile. */
async function until({ steps }: { steps: Steps }, hasHappened: () => unknown) {
  // At most 60 steps of 2000 ms, so two minutes of fake time. The inner loop holds the clock while
  // a step is busy. Running out doesn't fail here; the expectation after the call does.
  for (let step = 0; step < 60 && !hasHappened(); step += 1) {
    await jest.advanceTimersByTimeAsync(2000);
    while (steps.state.getState().busy) await new Promise(setImmediate);
  }
}

test("an upload that did not end holds up prices and examples until it is given up", async () => {
  const { openPage } = await openPhone();
  const { examplesOf } = await import("../profiles/exampleCase");
  const { referenceProfile } = await import("./referenceForm");
  const [example] = examplesOf(referenceProfile(428));
  if (!example) throw new Error("there is no example");
  // The first page notes the upload, and the second page below must find it in what the phone
  // stored.
  await (await openPage(428)).rememberUpload(2, uploadId, () => true);

  const page = await openPage(428);
  expect(page.state().form.pendingFrameUploads).toEqual([null, null, uploadId, null]);
  await page.getQuote();
  page.tryExample(example);
  // The empty prompt shows that the refused example changed nothing in the form.
  expect(page.state()).toMatchObject({
    error: "请先继续或取消待确认的参考图上传",
    quote: undefined,
    form: { prompt: "" },
  });
  // This was the one pending upload, so the whole list goes and tryExample gets past its guard.
  page.dismissUpload(2);
  page.tryExample(example);
  expect(page.state()).toMatchObject({ error: "", form: { prompt: example.prompt } });
});

test("a film is saved before the next one, which begins with the user's form", async () => {
  const { openPage, file } = await openPhone();
  const page = await openPage(427, 222068);
  // The template brings its own picture for the second place. It is kept beside the user's file,
  // since a form with a template accepts files and pictures of that same template.
  const [, groom = null] = page.state().form.frames ?? [];
  page.edit({ prompt, frames: [file, groom, null, null] });
  await page.order();
  await until(page, () => page.state().task?.status === "completed");
  expect(page.state().task).toMatchObject({ template: { id: 222068 } });
  await page.next();
  // The film is completed but not yet archived, and a completed film alone isn't enough to begin
  // the next one.
  expect(page.state().error).toBe("请先核对并保存原视频结果");
  await page.saveOriginal();
  await until(page, () => page.state().task?.archive?.status === "ready");
  await page.next();
  // The form comes back with the template and the template's picture, although the receipt is
  // gone.
  expect(page.state()).toMatchObject({
    error: "",
    receipt: undefined,
    form: { prompt, template: { id: 222068 }, frames: [file, groom, null, null] },
  });
  expect(page.history.getState().rows).toMatchObject([{ input: { prompt } }]);
});

test("a film of an older app is found on the page of its template only", async () => {
  const { device, member, openPage } = await openPhone();
  await (await openPage(428, 222082)).order();
  // The older place has no template in its key. Moving the text there imitates a receipt that was
  // stored before keys ended in the template's id.
  const place = `tarvo.mobile.reference-video-receipt.v1:${member.accountId}:${member.teamId}:428`;
  const text = device.storage.get(`${place}:template-222082`) ?? "";
  device.storage.delete(`${place}:template-222082`);
  device.storage.set(place, text);

  // The plain page must not show a receipt that belongs to a template, while the template's page
  // finds it under the old key.
  expect((await openPage(428)).state().receipt).toBeUndefined();
  expect((await openPage(428, 222082)).state().receipt).toMatchObject(JSON.parse(text));
});

test("a price that is refused leaves a way on: the models are read again", async () => {
  const { device, file, openPage } = await openPhone();
  const page = await openPage(428);
  page.edit({ prompt, frames: [file, null, null, null] });
  const { network } = device;
  // The quote alone is refused, with status 409; the list of models still comes from the service.
  device.network = (request) =>
    request.url.endsWith("video/quote")
      ? Response.json({ error: "所选视频模型已下架，请重新选择" }, { status: 409 })
      : network(request);
  await page.getQuote();
  expect(page.state().error).toBe("所选视频模型已下架，请重新选择");
  device.network = async (request) => {
    const reply = await network(request);
    if (!request.url.includes("video/models")) return reply;
    const catalogue = await reply.json();
    // The model that was priced first disappears from the list, so the second quote can succeed
    // only if the list is read again and another model is taken.
    const items = catalogue.items.filter(({ id }: { id: string }) => id !== "sd2_tarvo_film");
    return Response.json({ ...catalogue, items }, { headers: reply.headers });
  };
  await page.getQuote();
  expect(page.state()).toMatchObject({ error: "", quote: { model: "tarvo_film_next" } });
});

test("a record follows its film by itself; after a failed reading it waits for the user", async () => {
  const { device, member, openPage } = await openPhone();
  const page = await openPage(428, 222082);
  await page.order();
  const { createRecordFlow } = await import("./recordFlow");
  const { task: original } = page.state();
  // With the page closed, the record is left as the one that follows the film.
  page.close();
  if (!original) throw new Error("nothing was ordered");
  const told: string[] = [];
  const record = createRecordFlow({
    ...member,
    profileId: 428,
    original,
    onUpdated: ({ status }) => told.push(status),
  });
  pages.push(record);
  const { network } = device;
  let asked = 0;
  // Counts every request and lets it fail, so that a repeated reading would show in the number.
  device.network = () => {
    asked += 1;
    throw new Error("no network");
  };
  await record.open();
  // A minute would hold twelve readings of 5000 ms each. The count must stay where the opening
  // left it, and onUpdated must not have been told of anything.
  const once = asked;
  await jest.advanceTimersByTimeAsync(60_000);
  expect([asked, told]).toEqual([once, []]);
  device.network = network;
  // A reading by hand that succeeds clears the failure, after which the timed readings take the
  // film to its end.
  await record.query();
  await until(record, () => record.store.getState().task.status === "completed");
  await record.archive();
  await until(record, () => record.store.getState().task.archive?.status === "ready");
  // Archiving has a status of its own inside the task, so the film's status stays completed while
  // it is being saved.
  expect(told.at(-1)).toBe("completed");
  expect(record.steps.state.getState().error).toBe("");
});

test("an upload that was left halfway is begun again in the same place", async () => {
  const { openPage } = await openPhone();
  const page = await openPage(428);
  const left = crypto.randomUUID();
  const begun = crypto.randomUUID();
  // Both ids go to place 1, one after the other; the second replaces the first instead of being
  // refused or put elsewhere.
  for (const id of [left, begun]) await page.rememberUpload(1, id, () => true);
  expect(page.state().form.pendingFrameUploads).toEqual([null, begun, null, null]);
});
