import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { soundWords, type UploadEntry } from "@/library/upload/directUploadSource";
import { hasUnfinishedUpload } from "@/library/upload/unfinishedUpload";
import { createVoiceRecording, type RecordedSample } from "../../clones/recorder/voiceRecording";
import { longestSound, type SoundPlace } from "../soundPlace";

interface View {
  /** What lies over the page. */
  shown?: "recorder" | "upload";
  /** The recording that is to be uploaded; none where an earlier upload goes on. */
  recorded?: RecordedSample;
}

/** Where its recordings get into the team's library. */
const recordingEntry = (profileId: SoundPlace["profileId"]): UploadEntry => ({
  ...soundWords,
  mark: { recordedAudioProfile: profileId },
  allowedMediaKinds: ["audio"],
  foreign: "原录音上传不属于此音频来源，请保留原回执核对",
  limit: { type: "audio/", most: 50 * 1024 * 1024, refusal: "请选择本次50MB以内的完整录音" },
});

/** From the microphone to the team's library. */
export function createRecordedSound({ accountId, teamId, profileId }: SoundPlace) {
  const entry = recordingEntry(profileId);
  const maxSeconds = longestSound[profileId];
  const recording = createVoiceRecording({ accountId, teamId, maxSeconds });
  const steps = createSteps("原录音上传回执需核对");
  const view = createStore<View>(() => ({}));
  /** Learns that the user left without a recording. */
  let onAbandoned = () => {};

  /** What was recorded earlier and is still on its way comes before anything new. */
  const lookForUpload = () =>
    steps.run(async () => {
      const isFound = await hasUnfinishedUpload({ accountId, teamId, entry });
      if (isFound && view.getState().shown) view.setState({ shown: "upload" });
    });

  function leave() {
    const { recorded } = view.getState();
    view.setState({ shown: undefined, recorded: undefined });
    // What can't be cleared now is cleared at the next start.
    recorded?.dispose().catch(() => {});
  }

  return {
    accountId,
    teamId,
    entry,
    maxSeconds,
    recording,
    steps,
    view,
    leave,
    begin(whenAbandoned = () => {}) {
      onAbandoned = whenAbandoned;
      view.setState({ shown: "recorder" });
      return lookForUpload();
    },
    async record() {
      const isLookedFor = !steps.state.getState().failed || (await lookForUpload());
      if (isLookedFor && view.getState().shown === "recorder") await recording.start();
    },
    async cancel() {
      leave();
      onAbandoned();
      await recording.cancel();
    },
    takeRecording() {
      const recorded = recording.use();
      if (recorded) view.setState({ shown: "upload", recorded });
    },
    open: recording.open,
    close() {
      recording.close();
      leave();
    },
  };
}

export type RecordedSoundFlow = ReturnType<typeof createRecordedSound>;
