/*
 * Shows one of two sheets over the page, as the flow's view says: the recorder, or the upload of
 * what was recorded. Recording ends in a sample that can be heard; taking it moves the view on to
 * the upload, which hands the finished sound to `onSelect`. An earlier upload that is still
 * unfinished opens the second sheet without a new recording.
 */
import { useState } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { DirectUpload } from "@/library/upload/DirectUpload";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { RecordedSound } from "../../clones/recorder/RecordedSound";
import { RecordingControls } from "../../clones/recorder/RecordingControls";
import type { SelectSound } from "../soundPlace";
import type { RecordedSoundFlow } from "./recordedSoundFlow";

interface RecordedAudioServiceProps {
  flow: RecordedSoundFlow;
  onSelect: SelectSound;
}

const title = "通过录音添加音频";
/**
 * Shared by the controls while recording and by the playback of the result.
 */
const labels = {
  time: "音频录音时长",
  cancel: "取消音频录音",
  finish: "完成音频录音",
  play: "试听音频录音",
  pause: "暂停音频录音试听",
};

/** Comes up to record something, and brings it into the team's library. */
export function RecordedAudioService({ flow, onSelect }: RecordedAudioServiceProps) {
  // A completed upload ends with `leave`. `flow.cancel` does more: it also tells whoever began
  // that the user gave up, and cancels the recording.
  const { accountId, teamId, entry, leave } = flow;
  // Both sheets look at the one `shown`, so they are never asked for together.
  const { shown, recorded } = useStore(flow.view);
  return (
    <>
      <Sheet
        name={shown === "recorder" ? shown : undefined}
        closeLabel={labels.cancel}
        onClose={flow.cancel}
      >
        <Recorder flow={flow} />
      </Sheet>
      <VoiceSheet
        visible={shown === "upload"}
        title={title}
        backLabel="返回录音来源"
        onClose={flow.cancel}
      >
        {shown === "upload" && (
          <DirectUpload
            accountId={accountId}
            teamId={teamId}
            entry={entry}
            recorded={recorded}
            onSelect={onSelect}
            onComplete={leave}
          />
        )}
      </VoiceSheet>
    </>
  );
}

/**
 * `flow.record` doesn't go straight to the microphone if the look for an unfinished upload had
 * failed. It looks again first, and an upload found then replaces this sheet instead.
 */
function Recorder({ flow }: { flow: RecordedSoundFlow }) {
  const { recording, steps } = flow;
  // `open` without a sample shows the controls, a sample shows its playback and the button to use
  // it, and the start button is there whenever `open` is false. The script can't be edited while
  // `open` holds.
  const { open, sample, error } = useStore(recording.store);
  // Comes from the look for an unfinished upload, and hides an error of the recording itself when
  // both are there.
  const lookError = useStore(steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  /** Only to read from. */
  const [script, setScript] = useState("");
  return (
    <ScrollView contentContainerStyle={styles.column} keyboardShouldPersistTaps="handled">
      <Text kind="title">{title}</Text>
      <Text kind="note">
        为保证录音质量，请选择安静、没有打扰的环境完成录音，最低录制10秒，最大支持{flow.maxSeconds}
        秒
      </Text>
      <Field
        label="录音朗读文案"
        placeholder="建议输入您想录制的文案内容，录音时对照文本朗读，效果更佳"
        value={script}
        multiline
        editable={!open}
        style={styles.script}
        onChangeText={setScript}
      />
      {open && !sample && <RecordingControls flow={recording} labels={labels} />}
      {sample && (
        <>
          <Text kind="note">
            先试听本次完整录音，再确认上传到自己的团队空间。不调用付费模型或扣算力。
          </Text>
          <RecordedSound sample={sample} labels={labels} />
          <Button
            kind="main"
            title="使用此录音"
            label="使用此完整录音"
            onPress={flow.takeRecording}
          />
        </>
      )}
      <Notice text={lookError || error} />
      {!open && (
        <Button
          kind="main"
          icon="microphone"
          title="开始录音"
          disabled={isWaiting}
          isAtWork={isWaiting}
          onPress={flow.record}
        />
      )}
      <Button kind="link" title="取消" label={labels.cancel} onPress={flow.cancel} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.medium, padding: spaces.large, paddingTop: 20 },
  script: { minHeight: 160 },
});
