import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { Notice } from "@/ui/Notice";
import type { NovelPipeline } from "../novelPipeline";

interface PipelineFootProps {
  flow: NovelPipeline;
  /** The buttons of the page. */
  children: ReactNode;
}

/** What went wrong last, and what can be done next. What a sheet asks for is said there. */
export function PipelineFoot({ flow, children }: PipelineFootProps) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const isCovered = useStore(flow.store, ({ approval, voiceOpen }) => !!approval || voiceOpen);
  return (
    <View style={styles.foot}>
      <Notice text={isCovered ? "" : error} />
      <BusyLine flow={flow} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
});
