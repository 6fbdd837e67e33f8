import { type StyleProp, TextInput, type TextStyle } from "react-native";
import { useSheetFocus } from "./overlays/useSheetFocus";
import { orlim } from "./palettes";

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
export const PromptField = ({ label, takesFocus, style, onChange, ...field }: PromptFieldProps) => (
  <TextInput
    {...field}
    ref={useSheetFocus(takesFocus)}
    multiline
    accessibilityLabel={label}
    placeholderTextColor={orlim.muted}
    style={[growing, style]}
    onChangeText={onChange}
  />
);

// From three lines to five. A browser's field grows with its text only when it is told to.
const growing = {
  minHeight: 63,
  maxHeight: 105,
  padding: 0,
  color: orlim.ink,
  fontSize: 15,
  lineHeight: 21,
  textAlignVertical: "top" as const,
  fieldSizing: "content",
};
