/*
 * Takes a team voice through the whole flow against a service in the same process: quote, consent,
 * confirmation and handover. First the taker refuses the finished speech, and the flow must still
 * move on. Then the voice is removed, and asking for a new quote must fail without leaving a lock
 * or a quote behind.
 */
import { createService } from "@service/service";
import { caller } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { addVoice } from "@/sounds/clones/testing/addVoice";

const service = createService({ now: Date.now, painter: quickPainter });

async function openTool() {
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const member = await openApp();
  const { teamId } = member;
  await addVoice(service, token, teamId);
  const { createTeamSpeechFlow } = await import("./teamSpeechFlow");
  const flow = createTeamSpeechFlow(member);
  await flow.open();
  const voiceId = flow.catalog.getState().options?.items[0]?.id ?? "";
  const removeVoice = () =>
    caller(service, token)(`mobile/voice/voices/${voiceId}/remove`, { teamId });
  return { flow, voiceId, removeVoice };
}

test("neither a speech that isn't wanted any more nor a voice that is gone stays in the way", async () => {
  const { flow, voiceId, removeVoice } = await openTool();
  const { store, steps } = flow;
  // The spaces and the pitch of 0 are there to be tidied away: the taker is expected to get the
  // trimmed text and no pitch.
  const script = { voiceId, text: " 今天的茶很香。 ", rate: 1.2, pitch: 0 };
  const onSelect = jest.fn().mockRejectedValueOnce(new Error("原文案已变化"));
  const onContinue = jest.fn();
  await flow.getQuote(script);
  flow.setConsent(true);
  await flow.confirm();
  await flow.handOver({ onSelect, onContinue });
  const spoken = { teamVoiceId: voiceId, text: "今天的茶很香。", rate: 1.2 };
  const { requestId } = store.getState().receipt ?? {};
  expect(onSelect.mock.lastCall).toEqual([store.getState().task?.file, requestId, spoken]);
  expect(steps.state.getState().error).toBe("原文案已变化");
  // The refusal doesn't hold the flow: `next` succeeds, and `onContinue` stays uncalled because
  // nothing was taken.
  expect(await flow.next()).toBe(true);
  expect(onContinue).not.toHaveBeenCalled();

  await flow.getQuote(script);
  expect(store.getState().quote?.source).toMatchObject({ rate: 1.2 });
  await removeVoice();
  // The earlier quote is given up first, so the last check shows that the refused request left
  // none.
  flow.cancelQuote();
  await flow.getQuote(script);
  expect(steps.state.getState().error).toBe("所选团队音色尚未就绪，请重新选择");
  expect([flow.isLocked(), store.getState().quote]).toEqual([false, undefined]);
});
