/*
 * Shows how the order for dividing the story stands while there is no workflow yet. The status in
 * the store gives the message and decides whether sending again is offered; the flow's failed flag
 * changes the heading.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Page } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { StoryHeader } from "../../StoryHeader";
import { NewCreation } from "./NewCreation";
import type { PipelineViewProps } from "./NovelPipelineView";
import { PipelineFoot } from "./PipelineFoot";

/** Until the story has been divided. */
export function PlanPage({ flow }: PipelineViewProps) {
  const planStatus = useStore(flow.store, (state) => state.planStatus);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const isWaiting = useWaiting(flow);
  const { link } = useTheme();
  // Only "failed" is an end here; "unconfirmed" keeps the heading of a check in progress.
  const isOver = planStatus?.status === "failed";
  const heading = hasFailed ? "原角色与分镜请求待核对" : "正在核对原角色与分镜请求";
  // Asking after the order is offered at any status. Sending it again needs either no known
  // status, as after a lost answer, or one marked retryable.
  const foot = (
    <PipelineFoot flow={flow}>
      <Button title="核对原拆解请求" disabled={isWaiting} onPress={flow.query} />
      {(!planStatus || planStatus.retryable) && (
        <Button title="按原编号继续拆解" disabled={isWaiting} onPress={flow.retryOriginal} />
      )}
      <NewCreation flow={flow} />
    </PipelineFoot>
  );
  const header = (
    <StoryHeader current="角色绘制" backLabel="返回故事输入" onBack={() => flow.setActive(false)} />
  );
  return (
    <Page header={header} foot={foot}>
      <View style={styles.middle}>
        {!isOver && !hasFailed && <ActivityIndicator color={link} />}
        <Text kind="section">{isOver ? "角色与分镜拆解未完成" : heading}</Text>
        {planStatus?.message ? <Text style={styles.note}>{planStatus.message}</Text> : null}
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12, padding: 24 },
  note: { textAlign: "center" },
});
