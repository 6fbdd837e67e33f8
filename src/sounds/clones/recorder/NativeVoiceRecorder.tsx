/*
 * Shows the sheet in which a voice is recorded and then heard, driven by the store of the flow it
 * is given. As long as there is no sample it shows the recording controls; once the flow has
 * stored one, the player and the button that accepts it take their place. Closing the sheet and
 * pressing cancel both go to flow.cancel, which stops a running attempt or discards a finished
 * recording.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { spaces, useTheme } from "@/ui/theme";
import { RecordedSound } from "./RecordedSound";
import { RecordingControls } from "./RecordingControls";
import type { NativeVoiceRecordingFlow } from "./voiceRecording";

const passage =
  "音色复刻朗读语料第一条：湖面的雾在清晨最浓，因为夜里的水比空气更暖。太阳升起以后，空气慢慢变热，雾就一点一点散开，远处的山峰也露了出来。";

/**
 * The controls and the player get the same set, so both stages of one recording are named alike;
 * the sheet's close button shares the name for cancelling.
 */
const labels = {
  time: "录音时长",
  cancel: "取消本次录音",
  finish: "完成本次录音",
  play: "试听本次录音",
  pause: "暂停录音试听",
};

interface NativeVoiceRecorderProps {
  /**
   * The sheet doesn't take the sample out of the flow itself: its main button just calls onUse,
   * and whoever handles that has to call flow.use.
   */
  flow: NativeVoiceRecordingFlow;
  /** The user wants this recording. */
  onUse(): void;
}

/** Comes up while the user reads a text aloud, and lets them listen to it. */
export function NativeVoiceRecorder({ flow, onUse }: NativeVoiceRecorderProps) {
  const { open, phase, sample, error } = useStore(flow.store);
  // The flow stores the sample and this phase in one step, so the title and the player change
  // together.
  const isReview = phase === "review";
  return (
    <Sheet name={open ? "recorder" : undefined} closeLabel={labels.cancel} onClose={flow.cancel}>
      <View style={styles.column}>
        <Text kind="title">{isReview ? "试听录音" : "录音中，请朗读"}</Text>
        <Text kind="note">
          我们将录制一段您说话的声音，供您确认后用于音色复刻，最低录制10秒，最大支持30秒
        </Text>
        <Text kind="small">请在安静的环境下，认真朗读以下内容</Text>
        <Passage />
        {sample ? (
          <>
            <Text kind="note">
              先试听自己的完整录音，再确认上传到Tarvo团队空间。上传不自动创建音色或扣费。
            </Text>
            <RecordedSound sample={sample} labels={labels} />
            <Button kind="main" title="使用本次录音" onPress={onUse} />
          </>
        ) : (
          <RecordingControls flow={flow} labels={labels} />
        )}
        <Notice text={error} />
        {(isReview || error !== "") && (
          <Button kind="link" title="取消" label={labels.cancel} onPress={flow.cancel} />
        )}
      </View>
    </Sheet>
  );
}

function Passage() {
  const { raised } = useTheme();
  return (
    <Group style={[styles.passage, { backgroundColor: raised }]}>
      <Text kind="section" style={styles.read}>
        {passage}
      </Text>
    </Group>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.medium, padding: spaces.large, paddingTop: 20 },
  passage: { padding: spaces.large },
  read: { fontWeight: "400", lineHeight: 28 },
});
