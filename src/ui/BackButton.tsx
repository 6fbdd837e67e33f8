import { Pressable, type StyleProp, StyleSheet, Text, type ViewStyle } from "react-native";
import { orlim } from "./palettes";

interface BackButtonProps {
  label?: string;
  disabled?: boolean;
  /** Of the mark; light pages give a dark one. */
  color?: string;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

export const BackButton = ({
  label = "返回",
  disabled = false,
  color = orlim.ink,
  style,
  onPress,
}: BackButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={onPress}
    style={[styles.button, disabled && styles.disabled, style]}
  >
    <Text style={[styles.mark, { color }]}>‹</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  button: { width: 44, height: 48, justifyContent: "center" },
  disabled: { opacity: 0.4 },
  mark: { marginTop: -5, fontSize: 30, lineHeight: 36 },
});
