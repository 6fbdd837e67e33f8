/*
 * Runs the photo avatar flow against a test service, from a script or a sound to the finished
 * film, with a speech flow joined in where the script has to be spoken first. openTool sets up a
 * team and an opened flow, and order pays for what is on show and waits for the outcome. The tests
 * then look at the store and the errors, and in places call the service directly to delete files,
 * ask for prices or read the ledger.
 */
import { control } from "@service/testing/signIn";
import { pass } from "@service/testing/workTeam";
import { addPortrait, addVoice } from "@/avatars/testing/avatarFiles";
import { openAvatarTeam } from "@/avatars/testing/avatarTeam";
import type { Steps } from "@/core/flow/steps";
import { quickPainter } from "@/paid/testing/quickPainter";
import { idle } from "@/paid/testing/testPaidOnce";

/**
 * The flow module is loaded only after the team is open, and error() reads the state anew at each
 * call.
 */
async function openTool(...[painter]: Parameters<typeof openAvatarTeam>) {
  const place = await openAvatarTeam(painter);
  const { createPhotoAvatarFlow } = await import("./photoAvatarFlow");
  const flow = createPhotoAvatarFlow(place.member);
  await flow.open();
  return { ...place, flow, error: () => flow.steps.state.getState().error };
}

const scriptOnly = { mode: "text", speakerId: 106, rate: 1, pitch: 0 };

interface Paid {
  steps: Steps;
  store: { getState(): { task?: { status: string } } };
  setConsent(consent: boolean): void;
  confirm(): Promise<unknown>;
}

/** Agrees to the price on show, and waits until nothing moves any more. */
async function order(flow: Paid) {
  flow.setConsent(true);
  await flow.confirm();
  // Gives up after 20 readings. A failed task is returned like a ready one, so the caller has to
  // check the status.
  for (let reading = 0; reading < 20; reading += 1) {
    await pass(3000);
    await idle(flow.steps);
    const { task } = flow.store.getState();
    if (task && !["processing", "save_pending"].includes(task.status)) return task;
  }
  throw new Error("the film was not made");
}

test("a script is spoken, and a face speaks it until the script changes", async () => {
  const { flow, error, member } = await openTool();
  const { createAnchorSpeechFlow } = await import("../speech/anchorSpeechFlow");
  const speech = createAnchorSpeechFlow(member);
  await speech.open();
  flow.edit({ characterId: 1, text: "大家好", rate: 1.2 });
  await flow.getQuote();
  expect(error()).toBe("请先核对当前文案、音色和语速的完整配音");

  await speech.getQuote({ text: "大家好", speakerId: 106, bgmId: 0, rate: 1.2 });
  await order(speech);
  // onSelect checks the speech against the form; onContinue asks for the price, which idle() waits
  // for below.
  const taker = { onSelect: flow.selectTextAudio, onContinue: () => flow.getQuote() };
  const { task } = speech.store.getState();
  // At rate 1 the form no longer matches the speech made at 1.2, and the refusal shows up in the
  // speech flow.
  flow.edit({ rate: 1 });
  await speech.handOver(taker);
  expect(speech.steps.state.getState().error).toContain("语速或语调已变化");
  flow.edit({ rate: 1.2 });
  await speech.handOver(taker);
  await idle(flow.steps);
  const { quote } = flow.store.getState();
  expect(quote?.source.textSource).toMatchObject({ requestId: task?.requestId, text: "大家好" });

  expect(await order(flow)).toMatchObject({ status: "ready", segmentsReady: 1 });
  // The same call is refused while the paid film still stands, and succeeds after next(), which
  // also lets go of the receipt.
  expect(await flow.applyWriting("你好", "大家好")).toBe(false);
  await flow.next();
  expect(await flow.applyWriting("你好", "大家好")).toBe(true);
  const { form, receipt } = flow.store.getState();
  expect([form.textAudioRequestId, form.audio?.id, receipt]).toEqual([
    undefined,
    task?.file?.id,
    undefined,
  ]);
  speech.close();
  flow.close();
});

test("only the speech of the very script is a speech of it, and a deleted one is none", async () => {
  const { flow, error, member, team, call } = await openTool();
  const { createAnchorSpeechFlow } = await import("../speech/anchorSpeechFlow");
  const speech = createAnchorSpeechFlow(member);
  await speech.open();
  flow.edit({ characterId: 1, text: "大家好" });
  await speech.getQuote({ text: "大家好", speakerId: 106 });
  await order(speech);
  await speech.handOver({ onSelect: flow.selectTextAudio, onContinue() {} });
  const { audio, textAudioRequestId: requestId } = flow.store.getState().form;
  // Asks the service directly, past the form's own checks, so the sound of one script can be sent
  // with the text of another.
  const quoteOf = (text: string) =>
    call("mobile/photo-avatar/quote", {
      teamId: member.teamId,
      requestId,
      mode: "text",
      textSource: { requestId, text, speakerId: 106, rate: 1, pitch: 0 },
      character: { kind: "builtin", id: 1 },
      audioId: audio?.id,
    });
  expect((await quoteOf("大家好")).status).toBe(200);
  expect((await quoteOf("再见")).status).toBe(409);

  await call(`mobile/cloud-library/files/${audio?.id}/trash`, { workspaceId: team[2] });
  // The flow finds the sound deleted and clears it together with its request id, so that a new
  // speech can be ordered. toEqual below takes undefined keys as absent.
  expect(await flow.getQuote()).toBe(false);
  expect(error()).toContain("重新配音");
  expect(flow.store.getState().form).toEqual({ ...scriptOnly, characterId: 1, text: "大家好" });
  speech.close();
  flow.close();
});

test("a photo becomes a character, also when the list can't be read afterwards", async () => {
  const { service, flow, error, team, call } = await openTool();
  const rows = () => flow.characters.getState().rows.map(({ file }) => file.id);
  expect(await flow.saveCharacter(await addPortrait(...team, "200x400"))).toBe(false);
  expect(error()).toContain("当前为200×400");

  const photo = await addPortrait(...team);
  // The fault is still waiting at the second save, because the unwanted one returns before it
  // refreshes the list.
  await control(service, "faults", {
    method: "GET",
    path: "mobile/photo-avatar/characters",
    kind: "status",
  });
  flow.edit({ characterId: 1 });
  // Whoever has gone back meanwhile keeps the character that they had.
  expect(await flow.saveCharacter(photo, () => false)).toBe(false);
  expect([error(), flow.store.getState().form.characterId]).toEqual(["", 1]);
  expect(await flow.saveCharacter(photo)).toBe(true);
  // saveCharacter doesn't wait for the list, so the failed reading shows only here, and the flow's
  // own error stays empty.
  await idle(flow.characterSteps);
  expect(flow.characterSteps.state.getState().error).not.toBe("");
  expect(error()).toBe("");
  expect(flow.store.getState().form).toMatchObject({ characterFile: { id: photo.id } });
  await flow.refreshCharacters();
  expect(rows()).toEqual([photo.id]);

  await call(`mobile/cloud-library/files/${photo.id}/trash`, { workspaceId: photo.workspaceId });
  await flow.refreshCharacters();
  expect(rows()).toEqual([]);
  // The form needs a sound to pass its own check; only then is the deleted photo the reason for
  // the refusal.
  await flow.selectAudio(await addVoice(...team));
  flow.edit({ mode: "audio" });
  await flow.getQuote();
  expect(error()).toContain("原角色照片已被删除");
  flow.close();
});

test("a photo without a face costs only the look at it", async () => {
  const painter: typeof quickPainter = {
    // Only the job that looks for a face gets the answer false; the others are drawn as usual.
    draw: async (job) => (job.kind === "speaker" ? Buffer.from("false") : quickPainter.draw(job)),
  };
  const { service, flow, member, team } = await openTool(painter);
  const [characterFile, audio] = await Promise.all([addPortrait(...team), addVoice(...team)]);
  await flow.adopt({ mode: "audio", characterFile, audio });
  await flow.getQuote();
  expect(await order(flow)).toMatchObject({
    status: "failed",
    message: expect.stringContaining("人物检测已结算2普通算力"),
  });
  const { entries } = await control(service, `ledger?teamId=${member.teamId}`);
  // Skips the first two entries and expects exactly two more: the look has cost 2 basic points,
  // and the aigc points come back.
  expect(entries.slice(2)).toMatchObject([
    { kind: "charge", bucket: "basic", points: 2 },
    { kind: "return", bucket: "aigc" },
  ]);
  flow.close();
});
