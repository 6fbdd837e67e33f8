import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { hasUnfinishedUpload } from "@/library/upload/unfinishedUpload";
import { createVoiceRecording, type RecordedSample } from "../../clones/recorder/voiceRecording";
import type { SoundPlace } from "../soundPlace";

interface View {
  /** What lies over the page. */
  shown?: "recorder" | "upload";
  /** The recording that is to be uploaded; none where an earlier upload goes on. */
  recorded?: RecordedSample;
}

/** From the microphone to the team's library. */
export function createRecordedSound({ accountId, teamId, profileId }: SoundPlace) {
  const recording = createVoiceRecording({ accountId, teamId, maxSeconds: 180 });
  const steps = createSteps("原录音上传回执需核对");
  const view = createStore<View>(() => ({}));
  /** Learns that the user left without a recording. */
  let onAbandoned = () => {};

  /** What was recorded earlier and is still on its way comes before anything new. */
  const lookForUpload = () =>
    steps.run(async () => {
      const inputs = { accountId, teamId, directRecordedAudioProfile: profileId };
      const isFound = await hasUnfinishedUpload(inputs);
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
    profileId,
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
