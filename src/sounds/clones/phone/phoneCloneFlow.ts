import { createStore } from "zustand/vanilla";
import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { isFinal } from "@/paid/taskStates";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import type { DubbingPlace } from "../../dubbing/dubbingFlow";
import { takeScript } from "../../writing/takeScript";
import { createVoiceRecording, type RecordedSample } from "../recorder/voiceRecording";
import { typedScript } from "../records/voiceFields";
import { voiceFile } from "../records/voiceForms";
import type { CloneResult } from "../records/voiceRequests";
import { createOwnSpeech } from "./ownSpeech";
import { createOwnVoice } from "./ownVoice";
import { createPhoneForm, ownVoiceName } from "./phoneCloneForm";
import { hasUnfinishedSample } from "./unfinishedSample";

export interface NativeCloneScope {
  accountId: string;
  teamId: number;
  /** The template in whose style the avatar speaks. */
  template?: { id: number; text: string };
}

interface View {
  sheet?: "voice" | "speech";
  /** The page that brings a recording into the team's library is open. */
  isUploading: boolean;
  /** The recording that is to be uploaded; none where an earlier upload goes on. */
  recorded?: RecordedSample;
}

export type NativeCloneDubbingFlow = ReturnType<typeof createNativeCloneDubbing>;

/** From the user's own voice to a text that it speaks: recorded, cloned, spoken, handed over. */
export function createNativeCloneDubbing({ accountId, teamId, template }: NativeCloneScope) {
  const scope = avatarDraftScope(accountId, teamId, template);
  const form = createPhoneForm({ teamId, scope, firstText: template?.text });
  const voice = createOwnVoice({ accountId, teamId, scope }, form);
  const speech = createOwnSpeech({ accountId, teamId, scope }, form);
  const recording = createVoiceRecording({ accountId, teamId });
  const view = createStore<View>(() => ({ isUploading: false }));
  const closeSheet = () => view.setState({ sheet: undefined });

  /** With a price for the recording, or with what became of the last order. */
  function openCreation() {
    view.setState({ sheet: "voice" });
    return voice.store.getState().receipt ? voice.query() : voice.getQuote();
  }

  async function openSpeech() {
    if (speech.store.getState().receipt) {
      view.setState({ sheet: "speech" });
      return speech.query();
    }
    const { receipt, task } = voice.store.getState();
    if (receipt && task?.status !== "ready") return openCreation();
    // Why there is no price, the page says: there the text and the voice can be changed.
    if (await speech.getQuote()) view.setState({ sheet: "speech" });
  }

  /** What was recorded earlier and is still on its way comes before anything new. */
  async function record() {
    closeSheet();
    let isUploading = false;
    const isKnown = await voice.steps.run(async () => {
      isUploading = await hasUnfinishedSample({ accountId, teamId });
    });
    if (!isKnown || !voice.isOpen()) return;
    if (isUploading) view.setState({ isUploading });
    else recording.start();
  }

  function createVoice() {
    const { receipt, form } = voice.store.getState();
    return receipt || form.sample ? openCreation() : record();
  }

  function leaveUpload() {
    const { recorded } = view.getState();
    view.setState({ isUploading: false, recorded: undefined });
    // What can't be cleared now is cleared at the next start.
    recorded?.dispose().catch(() => {});
  }

  /** Leaves a finished order. Its recording goes too, unless the order was closed before it began. */
  async function leaveVoice(settle: (task?: CloneResult) => { voiceId?: string }) {
    const isLeft = await voice.leave(async (receipt, task) => {
      const sample = task?.status === "cancelled" ? receipt.form.sample : null;
      await form.change({ ...settle(task), sample });
      await voice.receipts.clear(receipt);
      return { ...voice.store.getState().form, sample };
    });
    if (isLeft) closeSheet();
    return isLeft;
  }

  /** A new voice is there to be chosen as soon as it is made. */
  voice.store.subscribe(({ task }, before) => {
    if (task !== before.task && task?.status === "ready") speech.loadOptions().catch(() => {});
  });

  return {
    accountId,
    teamId,
    view,
    voice,
    speech,
    recording,
    closeSheet,
    openCreation,
    openSpeech,
    createVoice,
    leaveUpload,
    clearVoice: () =>
      leaveVoice((task) => {
        demand(task && isFinal(task), "请先核对原声音结果");
        return {};
      }),
    async takeVoice() {
      let voiceId = "";
      const isLeft = await leaveVoice((task) => {
        demand(task?.voice, "原本人音色尚未创建完成");
        voiceId = task.voice.id;
        return { voiceId };
      });
      if (isLeft) speech.edit({ voiceId });
    },
    async recordAgain() {
      await voice.forgetSample();
      await record();
    },
    takeRecording() {
      const recorded = recording.use();
      view.setState({ isUploading: recorded !== undefined, recorded });
    },
    /** Takes the uploaded recording. A failure keeps the upload, which is then taken up again. */
    async selectSample(file: CloudFile) {
      const voices = await speech.loadOptions().then(
        ({ items }) => items,
        () => speech.catalog.getState().options?.items ?? [],
      );
      const sample = voiceFile(file, teamId, "sample");
      await voice.adopt({ sample, name: ownVoiceName(voices) });
      leaveUpload();
      openCreation();
    },
    /** Fails where the text is too long, and leaves the form as it is. */
    editText(text: string) {
      const isTaken = speech.edit({ text: typedScript(text) }) || speech.isLocked();
      demand(isTaken, speech.steps.state.getState().error);
    },
    applyWriting: (text: string, madeFrom: string) => takeScript(speech, text, madeFrom),
    selectVoice: (voiceId: string) => speech.edit({ voiceId }),
    /** Whether or not the page is still there. */
    async handOver({ onSelect, onBack }: DubbingPlace) {
      if (!(await speech.passOn((file) => onSelect(file)))) return;
      closeSheet();
      if (speech.isOpen()) onBack();
    },
    async clearSpeech() {
      if (await speech.next()) closeSheet();
    },
    open() {
      recording.open();
      return Promise.all([voice.open(), speech.open()]);
    },
    close() {
      voice.close();
      speech.close();
      recording.close();
      leaveUpload();
    },
  };
}
