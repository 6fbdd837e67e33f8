/*
 * Runs the whole flow, from recording to handover, against a service within the test process.
 * openPhone signs in a new session, gives the device its recordings and returns the page with
 * helpers that build on each other: speak needs makeVoice, which needs record. The tests then read
 * the stores of the flow. The service is shared by all tests, and time passes only as the fake
 * clock is moved.
 */
import { createService } from "@service/service";
import { caller, control } from "@service/testing/signIn";
import { cutOff, newSession, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { idle } from "@/paid/testing/testPaidOnce";
import { startPhone } from "@/platform/testing/phone";
import { hum } from "../testing/hum";
import { openPage } from "../testing/speaker";

const service = createService({ now: Date.now, painter: quickPainter });
/**
 * Moves Jest's fake clock on and lets promises settle between the timers.
 */
const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);

/** Someone on the page, who says something of these lengths into the microphone. */
async function openPhone(...seconds: number[]) {
  const device = signedInDevice(service, await newSession(service));
  const say = (length: number) => ({ name: "", type: "audio/mp4", content: hum(length) });
  // The recordings are used in the order given, one each time the microphone is used.
  device.offers = seconds.map(say);
  startPhone(device);
  const page = await openPage();
  const { flow } = page;
  const { voice, speech, recording } = flow;

  async function settle() {
    await idle(voice.steps);
    await idle(speech.steps);
  }

  /** Gives whether the microphone was opened for it. */
  async function record(): Promise<boolean> {
    await flow.createVoice();
    // The microphone stays closed if an order, a sample or an unfinished upload comes first.
    if (!recording.store.getState().open) return false;
    // The clock moves equally far for each recording; the length of the sample comes from its
    // content.
    await pass(31);
    flow.takeRecording();
    return true;
  }

  async function makeVoice() {
    await record();
    await page.upload();
    await settle();
    voice.setConsent(true);
    await voice.confirm();
    // Ends only with a ready voice, so this helper suits orders that succeed.
    while (voice.store.getState().task?.status !== "ready") {
      await pass(3);
      await settle();
    }
    // Puts the id of the new voice into the speech form; without it no price for a text could be
    // had.
    await flow.takeVoice();
  }

  async function speak(text: string) {
    await makeVoice();
    flow.editText(text);
    await flow.openSpeech();
    speech.setConsent(true);
    await speech.confirm();
  }

  const sample = () => voice.store.getState().form.sample;
  return { ...page, device, record, settle, makeVoice, speak, sample };
}

test("a speech that its taker refuses stays; it goes with the page that the taker closes", async () => {
  const { flow, speak } = await openPhone(12);
  const { store, steps } = flow.speech;
  const onBack = jest.fn();
  await speak("今天的茶很香。");
  const refuse = async () => {
    throw new Error("请先核对当前口播视频");
  };
  // The receipt is cleared only after the taker has finished, so its error leaves the speech where
  // it was.
  await flow.handOver({ onSelect: refuse, onBack });
  expect(steps.state.getState().error).toBe("请先核对当前口播视频");
  expect(store.getState().receipt).toBeDefined();

  // The taker closes the flow while the handover still waits for it, as a page does that leads
  // elsewhere.
  const closeAll = jest.fn(async () => flow.close());
  await flow.handOver({ onSelect: closeAll, onBack });
  expect(closeAll.mock.lastCall).toMatchObject([{ mime: "audio/wav" }]);
  // The speech is no longer open by then, so there is no page to go back from.
  expect(onBack).not.toHaveBeenCalled();
  // A new page reads what was stored: the receipt was cleared although its page had closed, and
  // the text was kept.
  const { flow: next } = await openPage();
  expect(next.speech.store.getState()).toMatchObject({
    receipt: undefined,
    form: { text: "今天的茶很香。" },
  });
});

test("a page that stays open is left once its speech was taken", async () => {
  const { flow, speak } = await openPhone(12);
  const onBack = jest.fn();
  await speak("今天的茶很香。");
  await flow.handOver({ onSelect: async () => {}, onBack });
  expect(onBack).toHaveBeenCalledTimes(1);
});

test("a recording that can't be cloned, or was cloned, makes way for another one", async () => {
  // The 5 seconds fall short of the 10–30 allowed. One recording of 12 becomes the voice, and the
  // last shows that the microphone opens again.
  const { flow, record, upload, settle, makeVoice, sample } = await openPhone(5, 12, 12);
  await record();
  await upload();
  await settle();
  expect(flow.voice.steps.state.getState().error).toBe("声音样本须为10–30秒，当前为5.0秒");
  expect(sample()).toBeNull();
  await makeVoice();
  expect(sample()).toBeNull();
  expect(await record()).toBe(true);
});

test("a recording outlasts a refusal that isn't its fault, and an order that never arrived", async () => {
  const { flow, record, upload, settle, sample } = await openPhone(12);
  const { voice } = flow;
  const fail = (path: string, kind: object) => control(service, "faults", { path, ...kind });
  // A 409 says nothing about the recording, so there is no price but the sample stays.
  await fail("mobile/voice/quote", { kind: "status", status: 409 });
  await record();
  await upload();
  await settle();
  expect([voice.store.getState().quote, sample()?.kind]).toEqual([undefined, "file"]);
  await flow.openCreation();
  voice.setConsent(true);
  await fail("mobile/voice/submit", { kind: "lost" });
  await voice.confirm();
  // Closing an order that never arrived makes it cancelled, the one state in which leaving it
  // gives the sample back.
  await voice.closeUnsent();
  await flow.clearVoice();
  expect([voice.store.getState().receipt, sample()?.kind]).toEqual([undefined, "file"]);
});

test("each voice has a name of its own, and one that was removed is missed on the page", async () => {
  const { flow, device, makeVoice } = await openPhone(12, 12);
  const { catalog, steps } = flow.speech;
  await makeVoice();
  await makeVoice();
  const voices = catalog.getState().options?.items ?? [];
  // Sorted, because only the names matter here and not their order in the list.
  expect(voices.map(({ name }) => name).sort()).toEqual(["我的声音", "我的声音2"]);
  const call = caller(service, device.secrets.get("tarvo.mobile.session.v1") ?? "");
  // Removed directly at the service, so the speech form still holds the id of a voice that is
  // gone.
  for (const { id, teamId } of voices) await call(`mobile/voice/voices/${id}/remove`, { teamId });
  flow.editText("今天的茶很香。");
  await flow.openSpeech();
  expect(steps.state.getState().error).toBe("所选音色已移出团队，请重新选择");
  // The sheet opens only with a price, so the error is left for the page to show.
  expect(flow.view.getState().sheet).toBeUndefined();
});

test("a recording that is still on its way comes before a new one", async () => {
  const { flow, device, record, upload, settle, sample } = await openPhone(12, 20);
  // The connection is cut before the upload, which therefore fails with a message and stays
  // unfinished.
  const mend = cutOff(device);
  await record();
  expect(await upload()).not.toBe("");
  flow.leaveUpload();
  mend();
  expect(await record()).toBe(false);
  // No recording is given along, as the earlier upload goes on from what it has.
  expect(flow.view.getState()).toMatchObject({ isUploading: true, recorded: undefined });
  await upload();
  await settle();
  // The sample is the first recording of 12 seconds, not the 20 that were next in line.
  expect(sample()?.size).toBe(hum(12).length);
  expect(flow.voice.store.getState().quote).toMatchObject({ duration: 12 });
});

test("a text that the page can't keep is refused, also as its first one", async () => {
  const { flow } = await openPhone();
  const { store, steps } = flow.speech;
  // The vertical tab becomes a line break as the text is taken over. This text must then outlast
  // the refusal of the next one.
  flow.editText("第一行\v第二行");
  expect(() => flow.editText("长".repeat(501))).toThrow("原复刻音色文案或配置无法核验");
  expect(store.getState().form.text).toBe("第一行\n第二行");
  const { createNativeCloneDubbing } = await import("./phoneCloneFlow");
  const template = { id: 5, text: "长".repeat(501) };
  // The flow carries accountId and teamId, so it can serve as the scope of a second one, now with
  // a template whose text is too long.
  const other = createNativeCloneDubbing({ ...flow, template });
  await other.open();
  // The refused first text leaves an empty form, yet the page is ready and can be used.
  expect(other.speech.store.getState()).toMatchObject({ ready: true, form: { text: "" } });
  expect(other.speech.steps.state.getState().error).toBe("原复刻音色文案或配置无法核验");
  // A refused edit gives an error to show but doesn't count as a failed step.
  expect(steps.state.getState().failed).toBe(false);
});
