import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { SoundPlayer } from "@/library/media/SoundPlayer";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { spaces, texts, useTheme } from "@/ui/theme";
import type { NativeVoiceRecordingFlow } from "./voiceRecording";

const passage =
  "音色复刻朗读语料第一条：湖面的雾在清晨最浓，因为夜里的水比空气更暖。太阳升起以后，空气慢慢变热，雾就一点一点散开，远处的山峰也露了出来。";

export const auditionWords = {
  play: "试听录音",
  pause: "暂停试听",
  labels: { play: "试听本次录音", pause: "暂停录音试听" },
  loading: "正在读取录音…",
  noSession: "录音暂时无法试听",
  notPlayed: "录音暂时无法试听",
  broken: "录音暂时无法试听，请重新录制",
};

interface NativeVoiceRecorderProps {
  flow: NativeVoiceRecordingFlow;
  /** The user wants this recording. */
  onUse(): void;
}

/** Comes up while the user reads a text aloud, and lets them listen to it. */
export function NativeVoiceRecorder({ flow, onUse }: NativeVoiceRecorderProps) {
  const { open, phase, sample, error } = useStore(flow.store);
  const isReview = phase === "review";
  return (
    <Sheet name={open ? "recorder" : undefined} closeLabel="取消本次录音" onClose={flow.cancel}>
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
            <SoundPlayer key={sample.asset.uri} address={sample.asset.uri} words={auditionWords} />
            <Button kind="main" title="使用本次录音" onPress={onUse} />
          </>
        ) : (
          <RecordingControls flow={flow} />
        )}
        <Notice text={error} />
        {(isReview || error !== "") && (
          <Button kind="link" title="取消" label="取消本次录音" onPress={flow.cancel} />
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

/** How long it has been recording, and the ways to end that. */
export function RecordingControls({ flow }: { flow: NativeVoiceRecordingFlow }) {
  const { phase, seconds, error } = useStore(flow.store);
  const { raised, primary, onPrimary } = useTheme();
  const isStarting = phase === "starting";
  if (isStarting && error !== "")
    return <Button kind="main" icon="microphone" title="重新录音" onPress={flow.start} />;
  return (
    <View style={styles.controls}>
      <View style={styles.state}>
        <Text kind="small">{isStarting ? "正在准备麦克风…" : "正在录音中..."}</Text>
        <Text kind="heading" accessibilityLabel="录音时长" style={styles.time}>
          {twoDigits(seconds / 60)}:{twoDigits(seconds % 60)}
        </Text>
      </View>
      <Touch
        label="取消本次录音"
        style={[styles.round, { backgroundColor: raised }]}
        onPress={flow.cancel}
      >
        <Text style={styles.sign}>×</Text>
      </Touch>
      <Touch
        label="完成本次录音"
        disabled={isStarting}
        style={[styles.round, { backgroundColor: primary }]}
        onPress={flow.finish}
      >
        <Text style={[styles.sign, { color: onPrimary }]}>✓</Text>
      </Touch>
    </View>
  );
}

const twoDigits = (value: number) => String(Math.floor(value)).padStart(2, "0");

const styles = StyleSheet.create({
  column: { gap: spaces.medium, padding: spaces.large, paddingTop: 20 },
  passage: { padding: spaces.large },
  read: { fontWeight: "400", lineHeight: 28 },
  controls: { flexDirection: "row", alignItems: "center", gap: spaces.large, paddingVertical: 8 },
  state: { flex: 1, gap: 2 },
  time: { fontVariant: ["tabular-nums"] },
  round: {
    width: 56,
    height: 56,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 28,
  },
  sign: { ...texts.heading, fontWeight: "400" },
});
