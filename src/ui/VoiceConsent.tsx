import { Pressable, Text, View } from "react-native";
import { useSheetStyles } from "./sheetStyles";
import { largestLetters, useTheme } from "./theme";
import { UIIcon } from "./UIIcon";

interface VoiceConsentProps {
  checked: boolean;
  onChange(): void;
  label: string;
  /** What stands beside the box, where that isn't the label. */
  text?: string;
  disabled?: boolean;
}

/** The box that is ticked before anything is paid or binding. */
export function VoiceConsent({ checked, onChange, label, ...props }: VoiceConsentProps) {
  const { text = label, disabled = false } = props;
  const styles = useSheetStyles();
  const { onPrimary } = useTheme();
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={checked}
      disabled={disabled}
      style={styles.consent}
      onPress={onChange}
    >
      <View style={[styles.checkbox, checked && styles.checked]}>
        {checked && <UIIcon name="check" size={13} color={onPrimary} />}
      </View>
      <Text maxFontSizeMultiplier={largestLetters} style={styles.consentText}>
        {text}
      </Text>
    </Pressable>
  );
}
