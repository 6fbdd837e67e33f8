import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { PromptField } from "@/ui/PromptField";
import { Text } from "@/ui/Text";
import { novelConfig } from "../novelForm";
import type { StoryForm } from "./storyForm";

interface FullTextProps {
  story: StoryForm;
  askForLink(): void;
}

/** The story with all the room that there is. */
export function FullText({ story, askForLink }: FullTextProps) {
  const form = useStore(story.store, (state) => state.form);
  const { maxToken, content: hint } = novelConfig(form);
  const { height } = useWindowSize();
  return (
    <>
      <PromptField
        label="全屏故事内容"
        placeholder={hint}
        takesFocus
        maxLength={Math.max(maxToken, form.content.length)}
        value={form.content}
        style={{ height: height * 0.56, maxHeight: height * 0.56 }}
        onChange={(content) => story.edit({ content })}
      />
      <View style={styles.tools}>
        <Button kind="link" title="粘贴" label="粘贴全屏故事内容" onPress={story.paste} />
        <Button kind="link" title="提取文案" onPress={askForLink} />
        <View style={styles.room} />
        <IconButton
          icon="trash"
          label="清空全屏故事内容"
          size={18}
          disabled={form.content === ""}
          onPress={() => story.edit({ content: "" })}
        />
        <Text kind="note">
          {form.content.length}/{maxToken}
        </Text>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  tools: { flexDirection: "row", alignItems: "center", marginLeft: -20 },
  room: { flex: 1 },
});
