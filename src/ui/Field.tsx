/*
 * Draws a text input in the theme's colours, with an optional title above it and a count of
 * characters below. Whatever else the caller passes is spread over the input's defaults, so it can
 * replace the placeholder colour or the spoken label, while the caller's style is merged last and
 * wins over the field's own.
 */
import type { Ref } from "react";
import { StyleSheet, TextInput, type TextInputProps, View } from "react-native";
import { Text } from "./Text";
import { largestLetters, texts, useTheme } from "./theme";

interface FieldProps extends TextInputProps {
  ref?: Ref<TextInput>;
  /** What the field is called; with `isTitled` it stands above it too. */
  label: string;
  isTitled?: boolean;
  /** Shows how much of `maxLength` is used. */
  isCounted?: boolean;
}

/** Where the user writes. */
export function Field({ label, isTitled, isCounted, style, ...input }: FieldProps) {
  const { ink, muted, raised, line } = useTheme();
  // Only the counter reads these, and both still reach the input through the spread. Without a
  // value it counts an empty text: 0/20 for a maxLength of 20.
  const { value = "", maxLength } = input;
  return (
    <View style={styles.column}>
      {isTitled && <Text style={styles.title}>{label}</Text>}
      <TextInput
        maxFontSizeMultiplier={largestLetters}
        accessibilityLabel={label}
        placeholderTextColor={muted}
        {...input}
        style={[
          styles.field,
          texts.entry,
          { color: ink, backgroundColor: raised, borderColor: line },
          input.multiline && styles.tall,
          style,
        ]}
      />
      {isCounted && (
        <Text kind="note" style={styles.count}>
          {value.length}/{maxLength}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  title: { fontWeight: "500" },
  field: {
    minHeight: 46,
    paddingHorizontal: 14,
    paddingVertical: 11,
    borderRadius: 10,
    borderWidth: 1,
  },
  tall: { minHeight: 120, textAlignVertical: "top" },
  count: { textAlign: "right" },
});
