import { StyleSheet, TextInput, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";
import { largestLetters, texts, useTheme } from "@/ui/theme";
import { novelConfig } from "../novelForm";
import type { StoryPartProps } from "./storyParts";

/** The story itself: typed, pasted, taken from a link or written for the user. */
export function StoryText({ story, isOneClick, open, askForLink }: StoryPartProps) {
  const form = useStore(story.store, (state) => state.form);
  const { maxToken, content: hint } = novelConfig(form);
  const { ink } = useTheme();
  const isEmpty = form.content === "";
  return (
    <Group style={styles.box}>
      <View>
        <TextInput
          maxFontSizeMultiplier={largestLetters}
          accessibilityLabel="故事内容"
          multiline
          // What is too long already can still be shortened.
          maxLength={Math.max(maxToken, form.content.length)}
          value={form.content}
          style={[styles.field, { color: ink }]}
          onChangeText={(content) => story.edit({ content })}
        />
        {isEmpty && (
          <View style={styles.hint}>
            <View style={styles.line}>
              <Text tone="muted">请输入故事内容或使用</Text>
              <Button
                kind="link"
                title="✦AI创作故事"
                label="AI创作故事"
                onPress={() => open("story")}
              />
            </View>
            {!isOneClick && (
              <Text kind="small" tone="faint">
                {hint}
              </Text>
            )}
          </View>
        )}
      </View>
      <View style={styles.tools}>
        <Button kind="link" title="粘贴" label="粘贴故事内容" onPress={story.paste} />
        {isOneClick ? (
          <Button kind="link" title="提取文案" label="提取故事文案" onPress={askForLink} />
        ) : (
          <Button kind="link" title="↗ 全屏编辑" label="全屏编辑" onPress={() => open("editor")} />
        )}
        <View style={styles.room} />
        <IconButton
          icon="trash"
          label="清空故事内容"
          size={18}
          disabled={isEmpty}
          onPress={() => story.edit({ content: "" })}
        />
        <Text kind="note" tone={form.content.length > maxToken ? "error" : "muted"}>
          {form.content.length}/{maxToken}
        </Text>
      </View>
    </Group>
  );
}

const styles = StyleSheet.create({
  box: { marginHorizontal: 12, paddingTop: 12, paddingHorizontal: 14 },
  field: { height: 168, padding: 0, ...texts.entry, textAlignVertical: "top" },
  hint: { position: "absolute", top: 0, right: 0, left: 0, gap: 2, pointerEvents: "box-none" },
  line: { flexDirection: "row", alignItems: "center", marginTop: -11, pointerEvents: "box-none" },
  tools: { flexDirection: "row", alignItems: "center", marginLeft: -20 },
  room: { flex: 1 },
});
