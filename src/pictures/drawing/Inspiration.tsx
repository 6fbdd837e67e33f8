import { StyleSheet, Text, View } from "react-native";
import { useFormLock } from "@/paid/toolControls";
import { orlim } from "@/ui/palettes";
import { ExampleStrip } from "../ExampleStrip";
import type { DrawingFlow } from "./drawingFlow";
import { drawingProfile } from "./drawingProfile";

export function Inspiration({ flow }: { flow: DrawingFlow }) {
  const lock = useFormLock(flow);
  return (
    <View>
      <Text style={styles.mark}>✦ Inspiration Example</Text>
      <Text accessibilityRole="header" style={styles.title}>
        灵感示例 »
      </Text>
      <ExampleStrip
        examples={drawingProfile.examples}
        width={88}
        labelOf={({ title }) => `灵感示例 ${title}`}
        {...lock}
        onChoose={(example) => flow.show("example", example)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  mark: { paddingHorizontal: 16, color: orlim.muted, fontSize: 11, fontStyle: "italic" },
  title: {
    paddingHorizontal: 16,
    marginTop: 2,
    marginBottom: 10,
    color: orlim.ink,
    fontSize: 17,
    fontWeight: "600",
  },
});
