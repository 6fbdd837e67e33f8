import { StyleSheet, Text, TextInput, View } from "react-native";
import { orlim } from "@/ui/palettes";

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
export const PhoneField = ({ label, prefix, phone, onChange, ...field }: PhoneFieldProps) => (
  <View style={styles.row}>
    {prefix && <Text style={styles.prefix}>{prefix}</Text>}
    <TextInput
      {...field}
      accessibilityLabel={label}
      placeholderTextColor={orlim.muted}
      keyboardType="phone-pad"
      autoComplete="tel"
      maxLength={11}
      value={phone}
      onChangeText={onChange}
      style={styles.input}
    />
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    height: 52,
    paddingHorizontal: 16,
    borderRadius: 14,
    backgroundColor: orlim.raised,
  },
  prefix: { color: orlim.secondary, fontSize: 16 },
  input: { flex: 1, minWidth: 0, height: "100%", color: orlim.ink, fontSize: 16 },
});
