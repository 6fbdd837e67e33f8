import { type StyleProp, TextInput, type TextStyle } from "react-native";
import { useSheetFocus } from "./overlays/useSheetFocus";
import { largestLetters, texts, useTheme } from "./theme";

interface PromptFieldProps {
  label: string;
  placeholder: string;
  value: string;
  maxLength?: number;
  editable?: boolean;
  /** Whether the user is to write at once. */
  takesFocus: boolean;
  /** Where the words are larger or may take more room. */
  style?: StyleProp<TextStyle>;
  onChange(text: string): void;
}

/** Where the user says what is to be made. */
export function PromptField({ label, takesFocus, style, onChange, ...field }: PromptFieldProps) {
  const { ink, muted } = useTheme();
  return (
    <TextInput
      maxFontSizeMultiplier={largestLetters}
      {...field}
      ref={useSheetFocus(takesFocus)}
      multiline
      accessibilityLabel={label}
      placeholderTextColor={muted}
      style={[growing, { color: ink }, style]}
      onChangeText={onChange}
    />
  );
}

// From three lines to five. A browser's field grows with its text only when it is told to.
const growing = {
  minHeight: 63,
  maxHeight: 105,
  padding: 0,
  ...texts.entry,
  textAlignVertical: "top" as const,
  fieldSizing: "content",
};
