import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Dialog } from "@/ui/overlays/Dialog";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import type { MatrixItem, SubmittedMatrixTask } from "./matrixTask";
import { createRetryFlow, retryableItems, type TaskHost } from "./retryFlow";

interface RetryControlsProps {
  host: TaskHost;
  task: SubmittedMatrixTask;
}

/** Sends single videos again that failed for certain. */
export function MatrixRetryControls({ host, task }: RetryControlsProps) {
  const flow = useFlow(() => createRetryFlow(host));
  const { isLoaded, pending, message } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const error = useStore(flow.steps.state, (state) => state.error);
  const [chosen, setChosen] = useState<MatrixItem>();
  const placeOf = ({ id }: MatrixItem) => task.items.findIndex((item) => item.id === id) + 1;
  const items = retryableItems(task);
  if (items.length === 0 && !pending && error === "" && message === "") return null;
  return (
    <View style={styles.column}>
      {!chosen && <Notice text={error} />}
      <Notice kind="info" text={message} />
      {pending ? (
        <>
          <Text kind="note">原失败重试结果待核对，保留原视频、账号和尝试编号。</Text>
          <Button kind="link" title="查询原重试" disabled={busy} onPress={flow.query} />
          {!task.stopRequested && (
            <Button
              kind="link"
              title={pending.registered ? "重新确认原重试" : "按原编号核对提交"}
              disabled={busy}
              onPress={flow.submit}
            />
          )}
        </>
      ) : (
        items.map((item) => (
          <Button
            key={item.id}
            title={`重试视频 ${placeOf(item)}`}
            disabled={busy || !isLoaded}
            onPress={() => {
              flow.steps.clearError();
              setChosen(item);
            }}
          />
        ))
      )}
      <Dialog
        visible={chosen !== undefined}
        title="确认重试失败视频"
        onClose={() => !busy && setChosen(undefined)}
      >
        {chosen && (
          <View style={styles.column}>
            <Text>
              视频 {placeOf(chosen)} · 账号 {chosen.accountId}
            </Text>
            <Text kind="note">
              只重试这条明确失败的原视频，保留原账号、文案和旧回执。本次会立即提交，不沿用原定时时间；平台原有额度和规则继续适用。
            </Text>
            <Notice text={error} />
            <Button title="取消" disabled={busy} onPress={() => setChosen(undefined)} />
            <Button
              kind="main"
              title="确认重试此视频"
              disabled={busy || task.stopRequested}
              onPress={async () => {
                const isDone = await flow.retry(chosen);
                if (isDone || flow.store.getState().pending) setChosen(undefined);
              }}
            />
          </View>
        )}
      </Dialog>
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: spaces.medium } });
