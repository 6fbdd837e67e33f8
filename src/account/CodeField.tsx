import { StyleSheet, View } from "react-native";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";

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
export const CodeField = ({ code, onChange, onSubmit, send, ...field }: CodeFieldProps) => (
  <View>
    <Field
      {...field}
      keyboardType="number-pad"
      autoComplete="sms-otp"
      textContentType="oneTimeCode"
      value={code}
      onChangeText={onChange}
      onSubmitEditing={onSubmit}
      style={styles.field}
    />
    <Touch
      label={send.label}
      disabled={send.disabled}
      faded={false}
      onPress={send.onPress}
      style={styles.send}
    >
      <Text tone={send.disabled ? "muted" : "link"}>{send.text}</Text>
    </Touch>
  </View>
);

const styles = StyleSheet.create({
  /** The button stands over the end of the field. */
  field: { height: 52, paddingRight: 156 },
  send: {
    position: "absolute",
    right: 0,
    height: 52,
    paddingHorizontal: 16,
    justifyContent: "center",
  },
});
