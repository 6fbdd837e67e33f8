import { StyleSheet, View } from "react-native";
import { useTheme } from "./theme";

interface ProgressBarProps {
  /** From 0 to 1. */
  share: number;
  /** Too much of it is used up. */
  isWarning?: boolean;
}

/** How much of something is done, played or full. */
export function ProgressBar({ share, isWarning = false }: ProgressBarProps) {
  const { line, primary, error } = useTheme();
  const percent = Math.min(100, Math.max(0, share * 100));
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityValue={{ min: 0, max: 100, now: Math.round(percent) }}
      style={[styles.track, { backgroundColor: line }]}
    >
      <View
        style={[styles.bar, { width: `${percent}%`, backgroundColor: isWarning ? error : primary }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 4, overflow: "hidden", borderRadius: 2 },
  bar: { height: 4, borderRadius: 2 },
});
