import { StyleSheet, View } from "react-native";
import { clipboard } from "@/platform/clipboard";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";

interface ScriptFieldProps {
  label: string;
  /** Shown while the field is empty. */
  placeholder: string;
  text: string;
  longest: number;
  minHeight: number;
  disabled?: boolean;
  paste: { title: string; label?: string };
  link: { title: string; disabled?: boolean; onPress(): void };
  clearLabel: string;
  onText(text: string): void;
  /** Tells the user what went wrong. */
  say(message: string): void;
}

/** A text that is to be spoken, typed or pasted, with what can be done about it below. */
export function ScriptField({ text, longest, disabled, onText, ...props }: ScriptFieldProps) {
  const paste = () => clipboard.read().then(onText, () => props.say("请手动粘贴内容"));
  return (
    <Group style={styles.card}>
      <Field
        label={props.label}
        placeholder={props.placeholder}
        value={text}
        maxLength={longest}
        editable={!disabled}
        multiline
        style={[styles.field, { minHeight: props.minHeight }]}
        onChangeText={onText}
      />
      <View style={styles.tools}>
        <Button {...props.paste} disabled={disabled} onPress={paste} />
        <Button {...props.link} />
        <IconButton
          icon="trash"
          label={props.clearLabel}
          disabled={disabled}
          onPress={() => onText("")}
        />
        <Text kind="note" style={styles.count}>
          {text.length}/{longest}
        </Text>
      </View>
    </Group>
  );
}

const styles = StyleSheet.create({
  card: { padding: 12, gap: 12 },
  field: { paddingHorizontal: 0, borderWidth: 0, backgroundColor: "transparent" },
  tools: { flexDirection: "row", alignItems: "center", gap: 8 },
  count: { flex: 1, textAlign: "right" },
});
