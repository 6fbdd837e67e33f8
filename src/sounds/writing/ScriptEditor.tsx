import { StyleSheet, View } from "react-native";
import { clipboard } from "@/platform/clipboard";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";

interface ScriptWords {
  /** Of the field, and what it says while it is empty. */
  field: string;
  placeholder: string;
  paste?: string;
  clear: string;
  /** Said of a text that is too long to be pasted. */
  tooLong?: string;
}

interface ScriptEditorProps {
  words: ScriptWords;
  text: string;
  disabled?: boolean;
  onText(text: string): void;
  onWrite(): void;
  onLink(): void;
  /** Tells the user what went wrong. */
  say(message: string): void;
}

const longest = 500;

/** What is to be said, typed, pasted or written by a tool. */
export function ScriptEditor({ words, text, disabled, say, ...props }: ScriptEditorProps) {
  /** A text can be refused, however it comes in. */
  function change(written: string) {
    if (words.tooLong && written.length > longest) return say(words.tooLong);
    try {
      props.onText(written);
      say("");
    } catch {
      say("请手动粘贴内容");
    }
  }

  const paste = () => clipboard.read().then(change, () => say("请手动粘贴内容"));

  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text kind="section">输入文案</Text>
        <HeaderButton title="✦没有文案？AI帮你写" label="AI帮你写" onPress={props.onWrite} />
      </View>
      <Group style={styles.card}>
        <Field
          label={words.field}
          placeholder={words.placeholder}
          value={text}
          maxLength={longest}
          editable={!disabled}
          multiline
          style={styles.field}
          onChangeText={change}
        />
        <View style={styles.tools}>
          <Button title="粘贴" label={words.paste} disabled={disabled} onPress={paste} />
          <Button title="提取文案" onPress={props.onLink} />
          <IconButton
            icon="trash"
            label={words.clear}
            disabled={disabled}
            onPress={() => change("")}
          />
          <Text kind="note" style={styles.count}>
            {text.length}/{longest}
          </Text>
        </View>
      </Group>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 4 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  card: { padding: 12, gap: 12 },
  field: { minHeight: 160, paddingHorizontal: 0, borderWidth: 0, backgroundColor: "transparent" },
  tools: { flexDirection: "row", alignItems: "center", gap: 8 },
  count: { flex: 1, textAlign: "right" },
});
