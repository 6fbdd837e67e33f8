/*
 * Lists the image models and stores the chosen one in the form, with any error of the flow's steps
 * above the list.
 */
import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { ModelList } from "@/ui/tool/ModelChoice";
import { ToolError } from "@/ui/tool/ToolError";
import { useLocked } from "@/ui/tool/toolControls";
import type { DrawingFlow } from "./drawingFlow";

export function ModelPicker({ flow }: { flow: DrawingFlow }) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const models = useStore(flow.models, ({ list }) => list);
  const modelId = useStore(flow.store, ({ form }) => form.modelId);
  return (
    <View style={styles.column}>
      <Text accessibilityRole="header" style={sheet.sectionTitle}>
        选择图像模型
      </Text>
      <ToolError text={error} />
      <ModelList
        models={models}
        modelId={modelId}
        disabled={useLocked(flow)}
        onChoose={(id) => {
          // Only an accepted edit leads back to the composer. If edit returns a falsy value, the
          // picker stays open, where an error can be read.
          if (flow.edit({ modelId: id })) flow.show("composer");
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 12 },
});
