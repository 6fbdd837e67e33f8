/*
 * Runs the character flow against a service created in the test, whose painter returns a fixed
 * picture, and a simulated phone. openTool joins the two and hands out helpers to open flows,
 * trash the photo and order a fault. The tests drive flows through editing and quoting, some on to
 * consent and confirmation, and look at the store and the step state merged into one object. Time
 * moves through Jest's timers.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { caller, control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { idle } from "@/paid/testing/testPaidOnce";
import { startPhone } from "@/platform/testing/phone";
import type { CharacterScope } from "./characterFlow";

const painter = { draw: async () => Buffer.from(picture()) };
const template = { id: 7, characterPrompt: "一位青年讲师" };

/** Someone who wants a character, with a picture to go by. */
async function openTool() {
  const service = createService({ now: Date.now, painter });
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const photo = await addFile(service, token, member.teamId, {
    name: "我.png",
    content: picture(),
  });
  // Loaded only after startPhone and openApp have run; the import at the top is of a type, which
  // leaves nothing behind at run time.
  const { createCharacterFlow } = await import("./characterFlow");

  async function open(scope: Partial<CharacterScope> = {}) {
    const flow = createCharacterFlow({ ...member, ...scope });
    await flow.open();
    // A function, so that each call reads both stores afresh; an object taken once would go stale
    // after the next step.
    const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
    return { ...flow, state };
  }
  const remove = () =>
    caller(service, token)(`mobile/cloud-library/files/${photo.id}/trash`, {
      workspaceId: member.teamId,
    });
  const breakOnce = (path: string, kind: string) => control(service, "faults", { path, kind });
  return { device, open, photo, remove, breakOnce, place: `${member.accountId}:${member.teamId}` };
}

type Flow = Awaited<ReturnType<Awaited<ReturnType<typeof openTool>>["open"]>>;

/**
 * Advancing the timers only starts the reads that fall due, so it also waits until the steps are
 * idle before anything is expected.
 */
async function pass(flow: Flow, milliseconds: number) {
  await jest.advanceTimersByTimeAsync(milliseconds);
  await idle(flow.steps);
}

test("a model that can't take the form gives way to the first that can", async () => {
  const { open, photo } = await openTool();
  const flow = await open();
  flow.edit({ prompt: "一位老师", modelId: "tarvo-image-lite" });
  await flow.getQuote();
  expect(flow.state().quote).toMatchObject({ model: "tarvo-image-lite" });
  // With the photo the form needs a model that takes one picture. The lite model drops out, and
  // the quote comes from tarvo-image-3 though the form had named the other.
  await flow.selectReference(photo);
  await flow.getQuote();
  expect(flow.state().quote).toMatchObject({ model: "tarvo-image-3", points: 14 });
  flow.edit({ modelId: "withdrawn" });
  await flow.getQuote();
  expect(flow.state().quote).toMatchObject({ model: "tarvo-image-3" });
});

test("each template and each purpose of the commerce edition has a draft of its own", async () => {
  const { device, open, place } = await openTool();
  const flows = await Promise.all([{}, { template }, { scope: "actor" }].map(open));
  expect(flows.map(({ state }) => state().form.prompt)).toEqual(["", "一位青年讲师", ""]);
  for (const flow of flows) flow.edit({ prompt: "一位老师" });
  // Gives the draft writes set off by the edits a turn before storage is inspected.
  await jest.advanceTimersByTimeAsync(0);
  const keys = ["", ":template-7", ":lumo-actor"].map(
    (own) => `tarvo.mobile.photo-character-form.v1:${place}${own}`,
  );
  expect([...device.storage.keys()]).toEqual(expect.arrayContaining(keys));
});

test.each([
  ["orlim", {}],
  ["lumo", { scope: "actor" }],
])("a service that asks for it is told of the edition %s", async (edition, scope) => {
  const { device, open } = await openTool();
  const { network } = device;
  const told: unknown[] = [];
  // Notes what each quote request says of its origin, and announces workProductOrigins in the
  // model list only after the first quote. The request is cloned because its body can be read
  // once, and the real network still needs it.
  device.network = async (request) => {
    if (request.url.endsWith("/quote")) told.push((await request.clone().json()).originProduct);
    const reply = await network(request);
    if (!request.url.includes("/models?") || told.length === 0) return reply;
    return Response.json({ ...(await reply.json()), workProductOrigins: true }, reply);
  };
  // The first flow reads its models while told is empty, so its quote names no origin. The second
  // is opened afterwards, sees the flag and sends the edition, which gives [undefined, edition].
  for (const _ of [1, 2]) {
    const flow = await open(scope);
    flow.edit({ prompt: "一位老师" });
    await flow.getQuote();
    expect(flow.state().quote).toBeDefined();
  }
  expect(told).toEqual([undefined, edition]);
});

test("nothing that went missing closes the tool", async () => {
  const { device, open, place, photo, remove } = await openTool();
  // A prompt that is a number fails the form reader. The flow still has to become ready, with an
  // error that mentions the draft.
  device.storage.set(`tarvo.mobile.photo-character-form.v1:${place}`, '{"prompt":1}');
  const flow = await open();
  expect(flow.state()).toMatchObject({ ready: true, error: expect.stringContaining("草稿") });
  flow.edit({ prompt: "一位老师" });
  await flow.selectReference(photo);
  await remove();
  await flow.getQuote();
  expect(flow.state()).toMatchObject({ quote: undefined, error: expect.stringMatching(/./) });
  flow.dropReference();
  await flow.getQuote();
  flow.setConsent(true);
  // Eleven minutes outlast the quote, so confirming brings a new price and takes the consent back;
  // only a second consent and confirmation submit it.
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await flow.confirm();
  expect(flow.state()).toMatchObject({ consent: false, error: "报价已更新，请重新核对" });
  flow.setConsent(true);
  await flow.confirm();
  expect(flow.state().task).toMatchObject({ requestId: flow.state().receipt?.requestId });
});

test("it reads on while nobody knows how it stands, and while the picture is yet to be saved", async () => {
  const { open, breakOnce } = await openTool();
  const flow = await open();
  flow.edit({ prompt: "一位老师" });
  await breakOnce("studio/pictures", "reply-lost");
  await breakOnce("studio/save", "lost");
  await flow.getQuote();
  flow.setConsent(true);
  await flow.confirm();
  expect(flow.state().task?.status).toBe("unconfirmed");
  // Reads are set 3000 ms apart, so 33 seconds leave room for several. The picture exists by then
  // but its saving failed, which is why next is refused until retryArchive has brought the archive
  // to ready.
  await pass(flow, 33_000);
  expect(flow.state().task?.archive?.status).toBe("retry");
  await flow.next();
  expect(flow.state()).toMatchObject({ error: "请先核对并保存原角色结果" });
  await flow.retryArchive();
  await pass(flow, 6_000);
  expect(flow.state().task?.archive?.status).toBe("ready");
  await flow.next();
  expect(flow.state()).toMatchObject({ receipt: undefined, form: { prompt: "一位老师" } });
});
