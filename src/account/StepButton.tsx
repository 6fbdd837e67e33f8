import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text } from "react-native";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlim } from "@/ui/palettes";

interface StepButtonProps {
  text: string;
  primary?: boolean;
  disabled: boolean;
  onPress(): unknown;
}

/** Starts a step of a flow, and shows for as long as it lasts that it is the one at work. */
export function StepButton({ text, primary = false, disabled, onPress }: StepButtonProps) {
  const [isAtWork, setAtWork] = useState(false);
  async function press() {
    setAtWork(true);
    await onPress();
    setAtWork(false);
  }
  const shape = primary ? sheet.primary : sheet.textButton;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      onPress={press}
      style={[shape, styles.line, disabled && !isAtWork && sheet.disabled]}
    >
      {isAtWork && (
        <ActivityIndicator size="small" color={primary ? orlim.onPrimary : orlim.secondary} />
      )}
      <Text style={primary ? sheet.white : sheet.blue}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({ line: { flexDirection: "row", gap: 8 } });
