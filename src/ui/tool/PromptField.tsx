import { TextInput } from "react-native";
import { orlim } from "../palettes";
import { useSheetFocus } from "./useSheetFocus";

interface PromptFieldProps {
  label: string;
  placeholder: string;
  value: string;
  maxLength: number;
  editable: boolean;
  /** Whether the user is to write at once. */
  takesFocus: boolean;
  onChange(text: string): void;
}

/** Where the user says what is to be made. */
export const PromptField = ({ label, takesFocus, onChange, ...field }: PromptFieldProps) => (
  <TextInput
    {...field}
    ref={useSheetFocus(takesFocus)}
    multiline
    accessibilityLabel={label}
    placeholderTextColor={orlim.muted}
    style={growing}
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
