import { type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { Text } from "./Text";
import { Touch } from "./Touch";
import { useAndroidBack } from "./useAndroidBack";

interface BackButtonProps {
  label?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

/** The way back from a page. The phone's own back button leads there too. */
export function BackButton({ label = "返回", style, ...touch }: BackButtonProps) {
  const { disabled = false, onPress } = touch;
  useAndroidBack(() => {
    if (!disabled) onPress();
    return !disabled;
  });
  return (
    <Touch {...touch} label={label} style={[styles.button, style]}>
      <Text tone="ink" style={styles.mark}>
        ‹
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 48, justifyContent: "center" },
  mark: { marginTop: -5, fontSize: 30, lineHeight: 36 },
});
