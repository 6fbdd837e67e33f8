import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { ConnectionSheet, deviceText } from "@/desktop/relay/ConnectionForm";
import type { RelayPlace } from "@/desktop/relay/relayRecords";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { MatrixFormPage } from "./MatrixFormPage";
import { MatrixHistory } from "./MatrixHistory";
import { MatrixPicker, type PickerName } from "./MatrixPicker";
import { MatrixPlanPage } from "./MatrixPlanPage";
import { MatrixTaskControls } from "./MatrixTaskControls";
import { createMatrixFlow, type MatrixFlow } from "./matrixFlow";
import { matrixCanLeave } from "./matrixTask";
import { TaskDetail } from "./TaskDetail";

/** Publishes many videos to many accounts, by the user's own computer. */
export function MatrixScreen(place: RelayPlace) {
  const flow = useFlow(() => createMatrixFlow(place));
  const [picker, setPicker] = useState<PickerName>();
  const [isConnecting, setConnecting] = useState(false);
  const [isHistoryOpen, setHistoryOpen] = useState(false);
  const { saved, isLoaded } = useStore(flow.store);
  const { connection } = useStore(flow.relay.store);
  const asked = useStore(flow.catalogue.store, (request) => request.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const error = useStore(flow.steps.state, (state) => state.error);

  // Without a computer there is nothing to choose from.
  const isUnpaired = connection?.connected === false;
  useEffect(() => {
    if (isUnpaired) setConnecting(true);
  }, [isUnpaired]);

  /** Leads to the projects, or to the computer that has them. */
  function pick(name: PickerName) {
    if (name === "project" && !connection?.connected) return setConnecting(true);
    setPicker(name);
  }

  async function closeAfter(step: Promise<boolean>) {
    const isDone = await step;
    if (isDone && flow.relay.store.getState().connection?.connected) setConnecting(false);
    return isDone;
  }

  return (
    <View style={styles.page}>
      {!isConnecting && !picker && <Notice text={error} />}
      {!saved && <MatrixFormPage flow={flow} onPick={pick} />}
      {saved && !saved.intent && <MatrixPlanPage flow={flow} input={saved.draft.input} />}
      {saved?.intent && <Publishing flow={flow} accountId={place.accountId} />}
      {(asked === "expired" || asked === "unconfirmed") && (
        <Button kind="link" title="核对原项目目录" disabled={busy} onPress={flow.checkCatalogue} />
      )}
      <View style={styles.foot}>
        <HeaderButton
          title={`${connection?.connected ? deviceText(connection.device) : "连接执行电脑"} ›`}
          disabled={busy}
          onPress={() => setConnecting(true)}
        />
        <HeaderButton title="发布记录" disabled={busy} onPress={() => setHistoryOpen(true)} />
      </View>
      {busy && <BusySign />}
      <MatrixPicker flow={flow} place={place} name={picker} onClose={() => setPicker(undefined)} />
      {isHistoryOpen && <MatrixHistory {...place} onBack={() => setHistoryOpen(false)} />}
      <ConnectionSheet
        visible={isConnecting}
        closeLabel="关闭矩阵电脑连接"
        relay={flow.relay}
        steps={flow.steps}
        isLoaded={isLoaded}
        note="由本人授权的在线Tarvo电脑版执行发布。账号登录、本人认证和发布开关请在电脑版完成。"
        isolatedNote="隔离环境使用合成账号与回执，不登录平台、不上传或发布内容。"
        onCheck={() => void closeAfter(flow.connect())}
        onPair={(ticket) => closeAfter(flow.pair(ticket))}
        onClose={() => setConnecting(false)}
      />
    </View>
  );
}

const unheard = {
  status: "unknown" as const,
  message: "原确认已保留，请核对回执后继续",
  stopRequested: false,
  items: [],
};

/** What became of the plan that was agreed to. */
function Publishing({ flow, accountId }: { flow: MatrixFlow; accountId: string }) {
  const task = useStore(flow.store, (state) => state.task);
  const busy = useStore(flow.steps.state, isUserBusy);
  const hasNoBatch = task && !task.notSubmitted && task.batchId === undefined;
  return (
    <>
      <TaskDetail task={task ?? unheard} busy={busy} onQuery={flow.queryTask} onStop={flow.stop} />
      {task ? (
        <MatrixTaskControls accountId={accountId} task={task} onTask={flow.showTask} />
      ) : (
        <Button title="按原编号确认" disabled={busy} onPress={flow.confirm} />
      )}
      {hasNoBatch && !task.stopRequested && task.status !== "accepted" && (
        <>
          <Text kind="note">仅恢复同一批次的原确认；不会自动重试已上传或结果不明的条目。</Text>
          <Button title="恢复原批次确认" disabled={busy} onPress={flow.retryConfirmation} />
        </>
      )}
      {matrixCanLeave(task) && (
        <Button kind="main" title="配置新的发布方案" disabled={busy} onPress={flow.reset} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spaces.large },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
