/*
 * Plays a user who wants one sentence spoken in their own cloned voice, even if the page closes on
 * the way. createSpeaker holds what outlasts a page: the taps, the requests and the ids of the
 * sounds handed over. Its use opens the page again and again on a device, visit taps until that
 * page closes or the work is done, and tap looks at the flow's state and takes the step that fits.
 * At the end complaint compares the ledger with what the user received.
 */
import type { createService } from "@service/service";
import { caller, control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { idle } from "@/paid/testing/testPaidOnce";
import type { Device } from "@/platform/testing/device";
import { hum } from "./hum";

type Service = ReturnType<typeof createService>;
type Page = Awaited<ReturnType<typeof openPage>>;

export const recorded = { name: "说.m4a", type: "audio/mp4", content: hum(12) };

/** The page on which one's own voice speaks, in an app that has just started. */
export async function openPage() {
  const member = await openApp();
  const { createNativeCloneDubbing } = await import("../phone/phoneCloneFlow");
  const { createDirectUpload } = await import("@/library/upload/directUploadFlow");
  const { isUnsent } = await import("../request/voiceRequest");
  const { sampleEntry } = await import("../phone/unfinishedSample");
  const flow = createNativeCloneDubbing(member);
  await flow.open();

  /** What the uploader on the page does. */
  async function upload() {
    const { recorded } = flow.view.getState();
    const uploader = createDirectUpload({
      ...member,
      entry: sampleEntry,
      recorded,
      onSelect: flow.selectSample,
    });
    await uploader.open();
    uploader.close();
    // The answer is the error that the uploads or the steps hold; tap leaves the upload when there
    // is one.
    return uploader.uploads.store.getState().error || uploader.steps.state.getState().error;
  }

  return { flow, upload, isUnsent };
}

const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);
/**
 * The most taps a user makes over all pages and devices together, so that a flow which gets
 * nowhere still ends the loops.
 */
const patience = 80;

/**
 * Wants to hear a sentence in their own voice, and taps what the page offers until it was handed over.
 * With `closesAt` the page closes while that request is under way, and is opened again.
 */
export async function createSpeaker(service: Service, closesAt?: number) {
  const token = await newSession(service);
  const { teamId } = (await caller(service, token)("commerce/workspace")).value;
  const phone = signedInDevice(service, token);
  let requests = 0;
  let closePage = () => {};
  // Holds ids, so the same file handed over twice counts once, while a second file shows up in
  // complaint.
  const taken = new Set<number>();
  let taps = 0;
  let isDone = false;

  async function use(device: Device, isOn: () => boolean) {
    // Each device takes over the secrets of the one phone that signed in, so a test can go on with
    // another device under the same session.
    device.secrets = phone.secrets;
    // Every visit costs a tap here besides those made on the page, so even a page that never
    // becomes ready ends the loop. Errors of a visit are dropped, and the next one starts afresh.
    for (; !isDone && isOn() && taps < patience; taps += 1) {
      device.offers = [recorded, recorded];
      await visit(isOn).catch(() => {});
    }
  }

  async function visit(isOn: () => boolean) {
    const page = await openPage();
    let isOpen = true;
    // network and the hand-over close the page through this, and isOpen then ends the loop after
    // the tap under way.
    closePage = () => {
      isOpen = false;
      page.flow.close();
    };
    const { voice, speech } = page.flow;
    // What could not be read is read when the page is opened again.
    const isReady = () => voice.store.getState().ready && speech.store.getState().ready;
    while (isReady() && !isDone && isOn() && isOpen && taps < patience) {
      taps += 1;
      await tap(page);
    }
    page.flow.close();
  }

  function network(request: Request) {
    requests += 1;
    // The count starts at 1 and runs on over all pages, so a closesAt of 3 closes the page once,
    // just before the third request is passed on. Without closesAt no number matches.
    if (requests === closesAt) closePage();
    return phone.network(request);
  }

  async function tap({ flow, upload, isUnsent }: Page) {
    const { voice, speech, recording } = flow;
    await idle(voice.steps);
    await idle(speech.steps);
    // A sound that was taken is not enough: the receipt of the speech must be gone as well. If the
    // page closed before that, the user opens it again and goes on.
    isDone = taken.size > 0 && !speech.store.getState().receipt;
    if (isDone) return;
    // The branches below follow an order of precedence. An upload or recording that is open comes
    // first, then an order for the voice, then one for the speech, and a new one is begun only
    // when none of these is left.
    const [own, said] = [voice.store.getState(), speech.store.getState()];
    if (flow.view.getState().isUploading) {
      if (await upload()) flow.leaveUpload();
    } else if (recording.store.getState().open) {
      // One second more than the 30 that CloneNotice names as the longest recording. After it
      // there is either a sample to take or a recording to cancel.
      await pass(31);
      if (recording.store.getState().sample) flow.takeRecording();
      else await recording.cancel();
    } else if (own.receipt) {
      // own was read before this query and doesn't change with it. After a successful query the
      // tap ends, and the next one sees the new task.
      if (!own.task && (await voice.query())) return;
      if (isUnsent(own.task)) await voice.retrySubmit();
      else if (own.task?.status === "ready") await flow.takeVoice();
      else if (voice.steps.state.getState().failed) await voice.query();
      else await pass(3);
    } else if (own.quote) {
      voice.setConsent(true);
      await voice.confirm();
    } else if (said.receipt) {
      if (!said.task && (await speech.query())) return;
      if (isUnsent(said.task)) await speech.retrySubmit();
      else if (!said.task?.file) await speech.query();
      else
        await flow.handOver({
          // Closes the page while handOver is still waiting for this call, as a screen that takes
          // the sound may do.
          async onSelect({ id }) {
            taken.add(id);
            closePage();
          },
          onBack() {},
        });
    } else if (said.quote) {
      speech.setConsent(true);
      await speech.confirm();
    } else if (said.form.voiceId === "") await flow.createVoice();
    else {
      flow.editText("今天的茶很香。");
      await flow.openSpeech();
    }
  }

  async function complaint() {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    const charges = entries.filter(({ kind }: { kind: string }) => kind === "charge");
    // Two charges are due, one for the voice and one for the speech. A third would mean that
    // something was paid twice, and undefined means there is nothing to complain of.
    if (isDone && taken.size === 1 && charges.length === 2) return undefined;
    return `${charges.length} charges, ${taken.size} speeches, done: ${isDone}`;
  }

  return { network, use, complaint, requests: () => requests };
}
