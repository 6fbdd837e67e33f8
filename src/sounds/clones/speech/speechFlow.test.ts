import { createService } from "@service/service";
import { caller } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { addVoice } from "../testing/addVoice";

const service = createService({ now: Date.now, painter: quickPainter });

test("a page that is opened for another voice leaves the old speech, and goes on with that one", async () => {
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const member = await openApp();
  const { createSpeechFlow } = await import("./speechFlow");
  const { teamId } = member;

  async function openPage(initialVoiceId?: string) {
    const flow = createSpeechFlow({ ...member, initialVoiceId });
    await flow.open();
    return { flow, voices: flow.catalog.getState().options?.items ?? [] };
  }

  await addVoice(service, token, teamId);
  const first = await openPage();
  const [old] = first.voices;
  first.flow.write("今天的茶很香。");
  await first.flow.getQuote();
  first.flow.setConsent(true);
  await first.flow.confirm();
  first.flow.close();

  await addVoice(service, token, teamId);
  await caller(service, token)(`mobile/voice/voices/${old?.id}/remove`, { teamId });
  const { voices, flow: again } = await openPage();
  expect(again.store.getState().receipt?.form).toMatchObject({ voiceId: old?.id });
  const [fresh] = voices;
  const { flow } = await openPage(fresh?.id);
  expect(flow.store.getState()).toMatchObject({
    receipt: undefined,
    form: { voiceId: fresh?.id, text: "今天的茶很香。" },
  });
});

test("a speech that an older app has ordered leaves the draft as it was", async () => {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const { createSpeechFlow } = await import("./speechFlow");
  await addVoice(service, token, member.teamId);
  const flow = createSpeechFlow(member);
  await flow.open();
  flow.write("今天的茶很香。");
  await flow.getQuote();
  flow.setConsent(true);
  await flow.confirm();
  flow.close();

  const key = `tarvo.mobile.speech-receipt.v1:${member.accountId}:${member.teamId}`;
  const { form: _, ...older } = JSON.parse(device.storage.get(key) ?? "");
  device.storage.set(key, JSON.stringify(older));
  const later = createSpeechFlow(member);
  await later.open();
  expect(await later.next()).toBe(true);
  expect(later.store.getState()).toMatchObject({
    receipt: undefined,
    form: { text: "今天的茶很香。" },
  });
  later.close();
});
