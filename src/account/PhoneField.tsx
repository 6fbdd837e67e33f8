/*
 * A field for a phone number with an optional prefix laid over its left edge. The parent owns the
 * value: what Field reports goes straight to onChange, and the phone prop is what is shown.
 */
import { StyleSheet, View } from "react-native";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";

interface PhoneFieldProps {
  label: string;
  placeholder: string;
  /** Stands before the number. */
  prefix?: string;
  phone: string;
  editable: boolean;
  onChange(phone: string): void;
}

/** Takes the eleven digits of a mainland number. */
export const PhoneField = ({ prefix, phone, onChange, ...field }: PhoneFieldProps) => (
  <View>
    <Field
      {...field}
      keyboardType="phone-pad"
      autoComplete="tel"
      value={phone}
      onChangeText={onChange}
      style={[styles.field, prefix !== undefined && styles.prefixed]}
    />
    {prefix && (
      <Text kind="entry" tone="body" style={styles.prefix}>
        {prefix}
      </Text>
    )}
  </View>
);

/**
 * The prefix's line height equals the field's height of 52, which centres it, and the left padding
 * of 58 keeps the digits clear of it. A longer prefix needs more padding.
 */
const styles = StyleSheet.create({
  field: { height: 52 },
  prefixed: { paddingLeft: 58 },
  prefix: { position: "absolute", left: 16, lineHeight: 52, pointerEvents: "none" },
});
