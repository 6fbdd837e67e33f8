import { StyleSheet, View } from "react-native";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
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
export function ComposerActions({ prompt, options, disabled, ...props }: ComposerActionsProps) {
  const { raised, body } = useTheme();
  return (
    <View style={styles.row}>
      <Touch
        label={options.label}
        disabled={disabled}
        style={[styles.options, { backgroundColor: raised }]}
        onPress={options.onPress}
      >
        <UIIcon name="settings" size={16} color={body} />
        <Text kind="small">{options.text}</Text>
      </Touch>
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
}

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
    borderRadius: radii.round,
  },
});
