import { Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlim } from "@/ui/palettes";
import { digits } from "./digits";

interface CodeFieldProps {
  label: string;
  placeholder: string;
  code: string;
  editable: boolean;
  onChange(code: string): void;
  onSubmit?(): void;
  send: {
    /** The waiting time or what a press does. */
    text: string;
    label?: string;
    disabled: boolean;
    onPress(): void;
  };
}

/** Takes the six digits of a text message, with the button that has them sent. */
export function CodeField({ label, placeholder, code, editable, ...props }: CodeFieldProps) {
  const { onChange, onSubmit, send } = props;
  return (
    <View style={styles.row}>
      <TextInput
        accessibilityLabel={label}
        placeholder={placeholder}
        placeholderTextColor={orlim.muted}
        keyboardType="number-pad"
        autoComplete="sms-otp"
        textContentType="oneTimeCode"
        maxLength={6}
        value={code}
        editable={editable}
        onChangeText={(text) => onChange(digits(text, 6))}
        onSubmitEditing={onSubmit}
        style={styles.input}
      />
      <View style={styles.edge} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={send.label}
        disabled={send.disabled}
        onPress={send.onPress}
        style={styles.send}
      >
        <Text style={[sheet.blue, send.disabled && styles.muted]}>{send.text}</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    height: 52,
    borderRadius: 14,
    backgroundColor: orlim.raised,
  },
  input: {
    flex: 1,
    minWidth: 0,
    height: "100%",
    paddingHorizontal: 16,
    color: orlim.ink,
    fontSize: 16,
  },
  edge: { width: 1, height: 18, backgroundColor: orlim.edge },
  send: { height: "100%", paddingHorizontal: 16, justifyContent: "center" },
  muted: { color: orlim.muted },
});
