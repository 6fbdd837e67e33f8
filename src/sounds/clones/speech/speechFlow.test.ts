import { createService } from "@service/service";
import { caller } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { addVoice } from "../testing/addVoice";

const service = createService({ now: Date.now, painter: quickPainter });

test("after a speech in a voice that is gone, the page goes on with the voice it was opened for", async () => {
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
  const [fresh] = (await openPage()).voices;
  const { flow } = await openPage(fresh?.id);
  expect(flow.store.getState().form).toMatchObject({ voiceId: old?.id });
  expect(await flow.next()).toBe(true);
  expect(flow.store.getState().form).toMatchObject({
    voiceId: fresh?.id,
    text: "今天的茶很香。",
  });
});
