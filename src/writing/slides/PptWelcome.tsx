import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { PptOutlineFlow } from "./pptFlow";

const guide = require("../../../assets/orlim-apk/ppt/avatar.png");
const examples = ["年终述职报告", "实现财富自由的秘诀", "个人自媒体运营之道"];

/** Stands where the conversation is to begin. */
export function PptWelcome({ flow }: { flow: PptOutlineFlow }) {
  const ready = useStore(flow.store, (state) => state.ready);
  const isWaiting = useWaiting(flow);
  const { surface, line } = useTheme();
  return (
    <View style={styles.column}>
      <View accessible accessibilityRole="image" accessibilityLabel="PPT创作引导图">
        <ShippedPicture picture={guide} style={styles.guide} />
      </View>
      <Text style={styles.line}>😄向我发送PPT主题，或点击下面的示例</Text>
      {examples.map((topic) => (
        <Touch
          key={topic}
          label={topic}
          disabled={isWaiting || !ready}
          faded={false}
          style={[styles.example, { backgroundColor: surface, borderColor: line }]}
          onPress={() => flow.send(topic)}
        >
          <Text kind="entry">✦ {topic}</Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flexGrow: 1, justifyContent: "center", gap: 12, paddingHorizontal: 24 },
  guide: { width: 220, height: 165, alignSelf: "center" },
  line: { textAlign: "center", marginBottom: 8 },
  example: {
    minHeight: 50,
    justifyContent: "center",
    paddingHorizontal: 18,
    borderRadius: radii.group,
    borderWidth: 1,
  },
});
