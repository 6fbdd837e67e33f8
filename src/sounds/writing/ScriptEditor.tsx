import { StyleSheet, View } from "react-native";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { ScriptField } from "./ScriptField";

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

  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text kind="section">输入文案</Text>
        <HeaderButton title="✦没有文案？AI帮你写" label="AI帮你写" onPress={props.onWrite} />
      </View>
      <ScriptField
        label={words.field}
        placeholder={words.placeholder}
        text={text}
        longest={longest}
        minHeight={160}
        disabled={disabled}
        paste={{ title: "粘贴", label: words.paste }}
        link={{ title: "提取文案", onPress: props.onLink }}
        clearLabel={words.clear}
        onText={change}
        say={say}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 4 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
