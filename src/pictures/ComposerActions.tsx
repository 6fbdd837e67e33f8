import { Pressable, StyleSheet, Text, View } from "react-native";
import { Button } from "@/ui/Button";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";

interface ComposerActionsProps {
  prompt: string;
  /** The options as they are chosen, and the way to them. */
  options: { text: string; label: string; onPress(): void };
  disabled: boolean;
  /** What "生成" is called, where that isn't its text. */
  generateLabel?: string;
  onGenerate(): void;
}

/** Below the words that a picture is made from. Without any there is nothing to make. */
export const ComposerActions = ({ prompt, options, disabled, ...props }: ComposerActionsProps) => (
  <View style={styles.row}>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={options.label}
      disabled={disabled}
      style={({ pressed }) => [styles.options, pressed && styles.pressed]}
      onPress={options.onPress}
    >
      <UIIcon name="settings" size={16} color={orlim.secondary} />
      <Text style={styles.text}>{options.text}</Text>
    </Pressable>
    {prompt.trim() !== "" && (
      <Button
        kind="main"
        title="生成"
        label={props.generateLabel}
        disabled={disabled}
        onPress={props.onGenerate}
      />
    )}
  </View>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: 12,
  },
  options: {
    flexShrink: 1,
    height: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: 7,
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: orlim.raised,
  },
  pressed: { opacity: 0.7 },
  text: { color: orlim.secondary, fontSize: 13 },
});
