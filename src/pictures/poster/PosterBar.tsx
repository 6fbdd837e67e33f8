/*
 * Keeps the prompt in reach at the foot of the page while the editor is closed. It reads the
 * prompt from the flow's form, the same one the editor writes to, so both show the same text. The
 * field opens the editor through the page, while the round button talks to the flow directly, and
 * both are blocked while the flow is waiting.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useWaiting } from "@/paid/toolControls";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { PosterPartProps } from "./posterPage";

const pictures = {
  add: require("../../../assets/orlim-apk/poster/add.png"),
  send: require("../../../assets/orlim-apk/poster/send.png"),
};

/** The closed editor, with the next thing to do: send the text, or add a picture while there is none. */
export function PosterBar({ flow, page }: PosterPartProps) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const disabled = useWaiting(flow);
  const { surface, line } = useTheme();
  // Spaces alone count as no text here: a prompt of two spaces still offers to add a picture, so
  // no quote is asked for an empty description. The field compares with the empty string instead,
  // so it shows those spaces in ink and not the placeholder.
  const isBlank = prompt.trim() === "";
  return (
    <View style={styles.foot}>
      <BusyLine flow={flow} />
      <View style={[styles.bar, { borderColor: line, backgroundColor: surface }]}>
        <Touch
          label="编辑海报描述"
          disabled={disabled}
          style={styles.field}
          onPress={() => page.compose(true)}
        >
          <Text kind="entry" tone={prompt === "" ? "muted" : "ink"} numberOfLines={1}>
            {prompt || "输入图片描述"}
          </Text>
        </Touch>
        <Touch
          label={isBlank ? "添加海报图片" : "发送海报描述"}
          disabled={disabled}
          style={styles.action}
          onPress={() => (isBlank ? flow.photo.choose() : flow.getQuote())}
        >
          <ShippedPicture picture={isBlank ? pictures.add : pictures.send} style={styles.picture} />
        </Touch>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 6, paddingHorizontal: 16, paddingBottom: 16 },
  bar: {
    height: 52,
    flexDirection: "row",
    alignItems: "center",
    borderRadius: radii.round,
    borderWidth: 1,
  },
  field: { flex: 1, height: 50, justifyContent: "center", paddingLeft: 18 },
  action: { width: 52, height: 50, alignItems: "center", justifyContent: "center" },
  picture: { width: 32, height: 32 },
});
