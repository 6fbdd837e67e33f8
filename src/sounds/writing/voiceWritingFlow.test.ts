import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { holdBack } from "@/paid/testing/holdBack";
import { startPhone } from "@/platform/testing/phone";
import { readVoiceWritingInput, voiceWritingTopic } from "./voiceWritingInput";

const service = createService({ now: Date.now });
const fault = (path: string, fields: object) =>
  control(service, "faults", { path: `mobile/voice-writing/${path}`, ...fields });

/** Someone who wants a script in the place of a text. */
async function openWriter() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const { createVoiceWritingFlow } = await import("./voiceWritingFlow");
  const field = { content: "旧文案", apply: jest.fn(async () => true) };
  const openWindow = async () => {
    const flow = createVoiceWritingFlow({ ...member, profileId: 327, field: () => field });
    await flow.open();
    return flow;
  };
  const flow = await openWindow();
  await flow.generate(" 周末露营 ", 100);
  return {
    device,
    openWindow,
    field,
    flow,
    state: flow.store.getState,
    error: () => flow.steps.state.getState().error,
  };
}

type Writer = Awaited<ReturnType<typeof openWriter>>;

/** The request never arrives. */
async function lose({ flow, state }: Writer) {
  await fault("submit", { kind: "lost" });
  flow.setConsent(true);
  await flow.confirm();
  expect(state()).toMatchObject({ quote: undefined, result: undefined });
  return state().receipt;
}

/** Answers the next requests to the service in another way. */
function change({ device }: Writer, path: string, edit: (reply: object) => object) {
  const { network } = device;
  device.network = async (request) => {
    const reply = await network(request);
    if (!request.url.includes(path)) return reply;
    return Response.json(edit(await reply.json()), reply);
  };
}

test("a lost request is sent again at the agreed price, under its own id", async () => {
  const writer = await openWriter();
  const receipt = await lose(writer);
  await writer.flow.resume();
  const { result } = writer.state();
  expect(result).toMatchObject({ status: "completed", requestId: receipt?.requestId });
  expect(result?.content.length).toBeLessThan(100);
  await writer.flow.takeResult();
  expect(writer.field.apply).toHaveBeenCalledWith(result?.content, "旧文案");
  expect(writer.state()).toMatchObject({ receipt: undefined, open: false });
});

test("a script that was ordered is shown again, without another wish", async () => {
  const writer = await openWriter();
  const { flow, state } = writer;
  expect(flow.showPending()).toBe(false);
  await lose(writer);
  flow.dismiss();
  expect(flow.showPending()).toBe(true);
  expect(state()).toMatchObject({ open: true, receipt: expect.anything() });
});

test("a lost request can be given up once it can't arrive any more", async () => {
  const writer = await openWriter();
  const { flow, state, error } = writer;
  await lose(writer);
  await flow.giveUp();
  expect([error(), state().receipt]).toEqual([
    expect.stringContaining("原请求可能仍在途中"),
    expect.anything(),
  ]);
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  await flow.giveUp();
  expect(state()).toMatchObject({ receipt: undefined, open: false });
  expect(flow.showPending()).toBe(false);
});

test("a price that has risen meanwhile waits for a consent of its own", async () => {
  const writer = await openWriter();
  const receipt = await lose(writer);
  change(writer, "voice-writing/quote", (quote) => ({ ...quote, points: 9 }));
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  await writer.flow.resume();
  expect(writer.error()).toBe("报价已更新，请重新核对");
  expect(writer.state()).toMatchObject({
    receipt: undefined,
    quote: { points: 9 },
    requestId: receipt?.requestId,
    consent: false,
  });
  await writer.flow.confirm();
  expect(writer.error()).toBe("请重新核对口播文案报价");
});

test("a script that arrives late is there, though its price has fallen meanwhile", async () => {
  const { device, flow, state } = await openWriter();
  const { network } = device;
  const arrive = holdBack(device, "voice-writing/submit");
  flow.setConsent(true);
  await flow.confirm();
  device.network = async (request) => {
    const reply = await network(request);
    if (!request.url.includes("voice-writing/quote")) return reply;
    await arrive();
    return Response.json({ ...(await reply.json()), points: 0 }, reply);
  };
  await flow.resume();
  expect(state().result?.status).toBe("completed");
});

test("a request whose model was withdrawn may still arrive, and stays", async () => {
  const writer = await openWriter();
  const receipt = await lose(writer);
  change(writer, "voice-writing/models", (list) => ({ ...list, items: [] }));
  await writer.flow.resume();
  expect(writer.error()).toBe("原文字模型不可用，未重新生成");
  expect(writer.state().receipt).toBe(receipt);
});

test("a script that is on its way in another window isn't overwritten", async () => {
  const writer = await openWriter();
  const other = await writer.openWindow();
  const receipt = await lose(writer);
  await other.generate("周末露营", 100);
  other.setConsent(true);
  await other.confirm();
  expect(other.steps.state.getState().error).toBe(
    "另一窗口有更新的记录，请离开此工具后重新进入核对",
  );
  expect((await writer.openWindow()).store.getState().receipt).toEqual(receipt);
});

test("a price that ran out gives way to a new one", async () => {
  const { flow, state, error } = await openWriter();
  const { quote } = state();
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  flow.setConsent(true);
  await flow.confirm();
  expect(error()).toBe("报价已更新，请重新核对");
  expect(state().quote?.quoteToken).not.toBe(quote?.quoteToken);
  flow.setConsent(true);
  await flow.confirm();
  expect(state().result?.status).toBe("completed");
});

test("a text that was changed by hand stays", async () => {
  const { flow, field, state, error } = await openWriter();
  field.apply.mockResolvedValue(false);
  flow.setConsent(true);
  await flow.confirm();
  await flow.takeResult();
  expect(error()).toContain("原文案已被手动修改");
  expect(state().receipt).toBeDefined();
  await flow.clear();
  expect(state().receipt).toBeUndefined();
});

test("what a script is ordered with has one form only", () => {
  const topic = voiceWritingTopic(327, " 龙井茶\n“明前” ", 200);
  expect(topic).toBe('{"profileId":327,"topic":"龙井茶\\n“明前”","maxCharacters":200}');
  for (const other of [topic.replace(",", ", "), topic.replace("200", "250"), "x"])
    expect(() => readVoiceWritingInput(other, 327)).toThrow("原口播主题或字数要求无法核验");
  expect(() => voiceWritingTopic(327, "\u3000", 200)).toThrow();
});
