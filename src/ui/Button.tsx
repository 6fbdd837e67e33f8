import { Children, type ReactNode } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";
import { orlim } from "./palettes";

interface ButtonProps {
  title: string;
  /** What the button is called, where that isn't its text. */
  label?: string;
  kind?: "main" | "plain" | "link";
  disabled?: boolean;
  /** Whether it looks disabled. A short pause need not show. */
  faded?: boolean;
  /** The user waits for what it has begun. */
  isAtWork?: boolean;
  onPress(): void;
}

export function Button({ title, label = title, kind = "plain", ...props }: ButtonProps) {
  const { disabled = false, faded = disabled, isAtWork = false, onPress } = props;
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
      {isAtWork && <ActivityIndicator size="small" color={orlim.onPrimary} />}
      <Text style={[styles.title, kind === "main" && styles.mainTitle]}>{title}</Text>
    </Pressable>
  );
}

/** Buttons side by side, each as wide as the others. */
export const ButtonRow = ({ children }: { children: ReactNode }) => (
  <View style={styles.row}>
    {Children.map(children, (button) => (
      <View style={styles.cell}>{button}</View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    paddingHorizontal: 20,
    borderRadius: 24,
  },
  main: { backgroundColor: orlim.primary },
  plain: { backgroundColor: orlim.raised },
  link: { minHeight: 44 },
  pressed: { opacity: 0.7 },
  faded: { opacity: 0.45 },
  title: { color: orlim.secondary, fontSize: 14, textAlign: "center" },
  mainTitle: { color: orlim.onPrimary, fontSize: 15, fontWeight: "600" },
  row: { flexDirection: "row", gap: 10 },
  cell: { flex: 1 },
});
