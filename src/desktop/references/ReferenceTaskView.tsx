/*
 * Shows one creation in words and offers the actions its status allows. The task comes in as a
 * prop, and a tap hands that same task back to the flow, whose answer reaches this view through
 * the store. Asking again is offered at any status, resuming only where canResume agrees, and
 * stopping only until the task has ended.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import type { ReferenceFlow } from "./referenceFlow";
import {
  canResume,
  kindName,
  type ReferenceTask,
  referenceStatus,
  referenceTerminal,
} from "./referenceRecords";

interface ReferenceTaskViewProps {
  flow: ReferenceFlow;
  task: ReferenceTask;
}

/** How a creation stands, with what can be done about it. */
export function ReferenceTaskView({ flow, task }: ReferenceTaskViewProps) {
  const busy = useStore(flow.steps.state, isUserBusy);
  // The model's name is shown only where it differs from the task's: a task and model both called
  // "店长" show just the kind.
  const { status, message, model, name } = task;
  // One busy flag disables all the actions together, so a second tap can't start another step
  // while one is running.
  const button = (title: string, act: (task: ReferenceTask) => void) => (
    <Button kind="link" title={title} disabled={busy} onPress={() => act(task)} />
  );
  return (
    <View style={styles.column}>
      <Text kind="section">{referenceStatus(status)}</Text>
      {message && <Text kind="small">{message}</Text>}
      {model && (
        <Text kind="small">
          {model.name !== name && `${model.name} · `}
          {kindName(model.kind)}
        </Text>
      )}
      {status === "ready" && (
        <Text kind="note">已保存至原项目，可用于后续分身成片。此步骤没有训练专属模型。</Text>
      )}
      <View style={styles.actions}>
        {button("核对原形象结果", flow.read)}
        {canResume(task) && button("恢复原任务", flow.resume)}
        {!referenceTerminal(task) && button("停止后续创建", flow.stop)}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.small },
  /** Links have room around them; their words begin where the others do. */
  actions: { flexDirection: "row", flexWrap: "wrap", marginLeft: -20 },
});
