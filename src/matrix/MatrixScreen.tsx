import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { ComputerNews } from "@/desktop/relay/ComputerNews";
import { ConnectionSheet, computerText } from "@/desktop/relay/ConnectionForm";
import { isOnline, type RelayPlace } from "@/desktop/relay/relayRecords";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { CatalogueCheck } from "./CatalogueCheck";
import { MatrixFormPage } from "./MatrixFormPage";
import { MatrixHistory } from "./MatrixHistory";
import { MatrixPicker, type PickerName } from "./MatrixPicker";
import { MatrixPlanPage } from "./MatrixPlanPage";
import { MatrixTaskControls } from "./MatrixTaskControls";
import { createMatrixFlow, type MatrixFlow } from "./matrixFlow";
import { isMoving, matrixCanLeave } from "./matrixTask";
import { TaskDetail } from "./TaskDetail";

/** Publishes many videos to many accounts, by the user's own computer. */
export function MatrixScreen(place: RelayPlace) {
  const flow = useFlow(() => createMatrixFlow(place));
  const [picker, setPicker] = useState<PickerName>();
  const [isConnecting, setConnecting] = useState(false);
  const [isHistoryOpen, setHistoryOpen] = useState(false);
  const { saved, isLoaded } = useStore(flow.store);
  const { connection } = useStore(flow.relay.store);
  const busy = useStore(flow.steps.state, isUserBusy);

  // Without a computer there is nothing to choose from.
  const isUnpaired = connection?.connected === false;
  useEffect(() => {
    if (isUnpaired) setConnecting(true);
  }, [isUnpaired]);

  /** Leads to the projects, or to the computer that has them. */
  function pick(name: PickerName) {
    if (name === "project" && !isOnline(connection)) return setConnecting(true);
    setPicker(name);
    if (name === "project" && !flow.store.getState().catalogue) void flow.readCatalogue();
  }

  function closeHistory() {
    setHistoryOpen(false);
    void flow.lookAgain();
  }

  async function closeAfter(step: Promise<boolean>) {
    const isDone = await step;
    if (isDone && isOnline(flow.relay.store.getState().connection)) setConnecting(false);
    return isDone;
  }

  return (
    <ComputerNews value={flow.relay.hear}>
      <View style={styles.page}>
        {!isConnecting && !picker && <StepError steps={flow.steps} />}
        <CatalogueCheck flow={flow} />
        {!saved && <MatrixFormPage flow={flow} onPick={pick} />}
        {saved && !saved.intent && <MatrixPlanPage flow={flow} input={saved.draft.input} />}
        {saved?.intent && (
          <Publishing flow={flow} accountId={place.accountId} isCovered={isHistoryOpen} />
        )}
        <View style={styles.foot}>
          <HeaderButton
            title={`${computerText(connection)} ›`}
            disabled={busy}
            onPress={() => setConnecting(true)}
          />
          <HeaderButton title="发布记录" disabled={busy} onPress={() => setHistoryOpen(true)} />
        </View>
        {busy && <BusySign />}
        <MatrixPicker
          flow={flow}
          place={place}
          name={picker}
          onClose={() => setPicker(undefined)}
        />
        {isHistoryOpen && <MatrixHistory {...place} onBack={closeHistory} />}
        <ConnectionSheet
          visible={isConnecting}
          closeLabel="关闭矩阵电脑连接"
          relay={flow.relay}
          steps={flow.steps}
          words={{ link: "矩阵电脑连接链接", check: "核对连接并继续", pair: "连接本人电脑" }}
          isLoaded={isLoaded}
          note="由本人授权的在线Tarvo电脑版执行发布。账号登录、本人认证和发布开关请在电脑版完成。"
          isolatedNote="隔离环境使用合成账号与回执，不登录平台、不上传或发布内容。"
          onCheck={() => void closeAfter(flow.connect())}
          onPair={(ticket) => closeAfter(flow.pair(ticket))}
          onClose={() => setConnecting(false)}
        />
      </View>
    </ComputerNews>
  );
}

const held = "原电脑当前离线，开机后继续发布…";
const unheard = {
  title: "原发布确认",
  status: "unknown" as const,
  message: "原确认已保留，请核对回执后继续",
  stopRequested: false,
  items: [],
};

interface PublishingProps {
  flow: MatrixFlow;
  accountId: string;
  /** The record lies over it, and may show the same task: there is one place to do something about it. */
  isCovered: boolean;
}

/** What became of the plan that was agreed to. */
function Publishing({ flow, accountId, isCovered }: PublishingProps) {
  const task = useStore(flow.store, (state) => state.task);
  const steps = useStore(flow.steps.state);
  const busy = isUserBusy(steps);
  const hasNoBatch = task && !task.notSubmitted && task.batchId === undefined;
  const { connection } = useStore(flow.relay.store);
  const isHeldUp = task && isMoving(task) && connection && !isOnline(connection);
  // Whoever has just agreed, or come back, waits for the answer and has nothing to check yet.
  if (!task && steps.busy) return <Text kind="section">正在核对原发布确认…</Text>;
  return (
    <>
      <TaskDetail
        task={isHeldUp ? { ...task, message: held } : (task ?? unheard)}
        busy={busy}
        onQuery={flow.queryTask}
        onStop={flow.stop}
      />
      {!task && <Button title="按原编号确认" disabled={busy} onPress={flow.confirm} />}
      {task && !isCovered && (
        <MatrixTaskControls accountId={accountId} task={task} onTask={flow.showTask} />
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
