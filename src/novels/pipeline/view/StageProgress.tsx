import { StyleSheet } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { ProgressBar } from "@/ui/ProgressBar";
import { Text } from "@/ui/Text";
import type { NovelPipeline } from "../novelPipeline";
import { stateWords } from "./pipelineWords";

interface StageProgressProps {
  flow: NovelPipeline;
  isOfPeople: boolean;
}

const resting = ["awaiting_resume", "interrupted", "stopped"];

/** How the stage stands that was paid for last. One that the service hasn't been heard of can be sent again. */
export function StageProgress({ flow, isOfPeople }: StageProgressProps) {
  const order = useStore(flow.store, ({ state }) => state?.operation);
  const operation = useStore(flow.store, (state) => state.operation);
  const isWaiting = useWaiting(flow);
  const isShownHere = (order?.kind === "characters") === isOfPeople;
  const known = operation?.requestId === order?.requestId ? operation : undefined;
  if (!order || !isShownHere || !(known || order.submitted)) return null;
  if (known?.status === "quoted" && !order.submitted) return null;
  const { status, total, completed = 0, message } = known ?? {};
  const unheard = isWaiting ? "正在处理，请稍候" : "原阶段任务待核对";
  const buttons = [
    { title: "核对原阶段任务", onPress: flow.query, isOn: true },
    {
      title: "继续原阶段任务",
      onPress: flow.resume,
      isOn: status !== undefined && resting.includes(status),
    },
    {
      title: "按原编号提交本阶段",
      onPress: flow.retryOriginal,
      isOn: order.submitted && (!status || status === "quoted"),
    },
    { title: "停止后续绘制", onPress: flow.stop, isOn: status === "running" },
  ];
  return (
    <Group style={styles.block}>
      <Text kind="section">{known ? stateWords(known) : unheard}</Text>
      {total !== undefined && total > 0 && (
        <>
          <ProgressBar share={completed / total} />
          <Text kind="note">
            {completed} / {total}
          </Text>
        </>
      )}
      {message ? <Text kind="small">{message}</Text> : null}
      {buttons
        .filter(({ isOn }) => isOn)
        .map(({ title, onPress }) => (
          <Button key={title} title={title} disabled={isWaiting} onPress={onPress} />
        ))}
    </Group>
  );
}

const styles = StyleSheet.create({ block: { gap: 10, padding: 14 } });
