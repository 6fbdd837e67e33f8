import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { Notice } from "@/ui/Notice";
import type { DrawingFlow } from "./drawingFlow";

/** How the last step went. A page that couldn't read what it had stored stays closed. */
export function DrawingFeedback({ flow }: { flow: DrawingFlow }) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const isReady = useStore(flow.store, ({ ready }) => ready);
  return (
    <View style={styles.column}>
      <BusyLine flow={flow} />
      <Notice text={error} note={isReady ? undefined : "已暂停新提交，请返回后核对原记录。"} />
    </View>
  );
}

const styles = StyleSheet.create({ column: { paddingHorizontal: 16, gap: 8 } });
