import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useWaiting } from "@/paid/toolControls";
import { IconButton } from "@/ui/IconButton";
import { Notice } from "@/ui/Notice";
import { PromptField } from "@/ui/PromptField";
import { useTheme } from "@/ui/theme";
import type { PptOutlineFlow } from "./pptFlow";

const pictures = {
  send: require("../../../assets/orlim-apk/ppt/send.png"),
  off: require("../../../assets/orlim-apk/ppt/disable_send.png"),
};

/** Where the topic is written. With a request under way, sending asks what became of that. */
export function PptComposer({ flow }: { flow: PptOutlineFlow }) {
  const text = useStore(flow.store, (state) => state.text);
  const isReady = useStore(flow.store, ({ ready }) => ready);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const isSheetOpen = useStore(flow.store, (state) => state.isSheetOpen);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  const { surface, line } = useTheme();
  const canSend = isReady && !isWaiting && (isPending || text.trim() !== "");
  return (
    <View style={styles.foot}>
      <BusyLine flow={flow} />
      <Notice text={isSheetOpen ? "" : error} />
      <View style={[styles.bar, { borderColor: line, backgroundColor: surface }]}>
        <View style={styles.field}>
          <PromptField
            label="输入PPT主题"
            placeholder="输入PPT主题"
            value={text}
            maxLength={6000}
            takesFocus={false}
            style={styles.text}
            onChange={flow.edit}
          />
        </View>
        <IconButton
          picture={canSend ? pictures.send : pictures.off}
          size={32}
          label="发送PPT主题"
          disabled={!canSend}
          faded={false}
          onPress={() => flow.send()}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
  bar: {
    flexDirection: "row",
    alignItems: "flex-end",
    paddingLeft: 16,
    paddingRight: 4,
    borderRadius: 24,
    borderWidth: 1,
  },
  field: { flex: 1, paddingVertical: 11 },
  text: { minHeight: 21, maxHeight: 126 },
});
