/*
 * Shows the prompt as one line in a round field at the foot of the page; a press opens the
 * composer. It edits nothing itself, so it needs no more of the form than the prompt.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { DrawingPartProps } from "./drawingPage";

/** The closed composer. */
export function ComposerBar({ flow, page }: DrawingPartProps) {
  // An empty prompt is replaced by the placeholder words, and the muted tone tells them from real
  // text.
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const { line, surface, body } = useTheme();
  return (
    <View style={styles.bar}>
      <Touch
        label="展开图片描述"
        disabled={useWaiting(flow)}
        style={[styles.field, { borderColor: line, backgroundColor: surface }]}
        onPress={() => page.show("composer")}
      >
        <Text
          kind="entry"
          tone={prompt === "" ? "muted" : "ink"}
          numberOfLines={1}
          style={styles.text}
        >
          {prompt || "输入图片描述"}
        </Text>
        <UIIcon name="plus" size={20} color={body} />
      </Touch>
    </View>
  );
}

/**
 * The field fills what the padding leaves of the bar: 76 - 8 - 16 = 52 points.
 */
const styles = StyleSheet.create({
  bar: { height: 76, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
  field: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 18,
    borderRadius: radii.round,
    borderWidth: 1,
  },
  text: { flex: 1 },
});
