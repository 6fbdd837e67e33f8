/*
 * Draws the running time of a recording with buttons to cancel or finish it, or a single button to
 * try again after a failure. It reads phase, seconds and error from the flow's store and sends
 * presses back to the flow, which decides whether a recording is long enough to end.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { spaces, texts, useTheme } from "@/ui/theme";
import type { NativeVoiceRecordingFlow } from "./voiceRecording";

/** What the controls of a recorder are called; each page that records has names of its own. */
export interface RecorderLabels {
  time: string;
  cancel: string;
  finish: string;
  /**
   * The controls don't use this name or the next; they are for the player that follows.
   */
  play: string;
  pause: string;
}

interface RecordingControlsProps {
  flow: NativeVoiceRecordingFlow;
  labels: RecorderLabels;
}

/** How long it has been recording, and the ways to end that. */
export function RecordingControls({ flow, labels }: RecordingControlsProps) {
  const { phase, seconds, error } = useStore(flow.store);
  const { raised, primary, onPrimary } = useTheme();
  const isStarting = phase === "starting";
  // A failed attempt falls back to this phase with an error, and the flow then accepts a new
  // start. The error for a recording that is too short comes in the recording phase, so the
  // controls stay and the user can read on.
  if (isStarting && error !== "")
    return <Button kind="main" icon="microphone" title="重新录音" onPress={flow.start} />;
  return (
    <View style={styles.controls}>
      <View style={styles.state}>
        <Text kind="small">{isStarting ? "正在准备麦克风…" : "正在录音中..."}</Text>
        <Text kind="heading" accessibilityLabel={labels.time} style={styles.time}>
          {twoDigits(seconds / 60)}:{twoDigits(seconds % 60)}
        </Text>
      </View>
      <Touch
        label={labels.cancel}
        style={[styles.round, { backgroundColor: raised }]}
        onPress={flow.cancel}
      >
        <Text style={styles.sign}>×</Text>
      </Touch>
      <Touch
        label={labels.finish}
        disabled={isStarting}
        style={[styles.round, { backgroundColor: primary }]}
        onPress={flow.finish}
      >
        <Text style={[styles.sign, { color: onPrimary }]}>✓</Text>
      </Touch>
    </View>
  );
}

/**
 * Rounds down before padding: 75 seconds give 75 / 60 = 1.25 and 75 % 60 = 15, shown as 01:15.
 */
const twoDigits = (value: number) => String(Math.floor(value)).padStart(2, "0");

const styles = StyleSheet.create({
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
