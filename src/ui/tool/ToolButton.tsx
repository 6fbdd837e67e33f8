/*
 * A button with a text, in three kinds that share one shape and differ in fill, height and the
 * look of the title. Being disabled and looking disabled are separate, so a caller can block
 * presses without a flicker.
 */
import { Pressable, StyleSheet, Text } from "react-native";
import { orlim } from "../palettes";

interface ToolButtonProps {
  title: string;
  /** What the button is called, where that isn't its text. */
  label?: string;
  kind?: "main" | "plain" | "link";
  disabled?: boolean;
  /** Whether it looks disabled. A short pause need not show. */
  faded?: boolean;
  onPress(): void;
}

export function ToolButton({ title, label = title, kind = "plain", ...props }: ToolButtonProps) {
  // `faded` follows `disabled` unless it is given: `disabled` with `faded={false}` ignores presses
  // at full strength.
  const { disabled = false, faded = disabled, onPress } = props;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      style={({ pressed }) => [
        styles.button,
        styles[kind],
        pressed && styles.pressed,
        faded && styles.faded,
      ]}
      onPress={onPress}
    >
      <Text style={[styles.title, kind === "main" && styles.mainTitle]}>{title}</Text>
    </Pressable>
  );
}

/**
 * The kind's style comes after `button`, so `link` lowers the minimum height from 48 to 44. It
 * sets no fill, so the page shows through.
 */
const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    paddingHorizontal: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
  },
  main: { backgroundColor: orlim.primary },
  plain: { backgroundColor: orlim.raised },
  link: { minHeight: 44 },
  pressed: { opacity: 0.7 },
  faded: { opacity: 0.45 },
  title: { color: orlim.secondary, fontSize: 14 },
  mainTitle: { color: orlim.onPrimary, fontSize: 15, fontWeight: "600" },
});
