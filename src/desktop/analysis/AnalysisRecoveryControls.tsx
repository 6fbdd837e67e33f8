import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { isBroken } from "../execution/desktopTask";
import type { AnalysisControlProps } from "./analysisTask";
import { createRecoveryFlow } from "./recoveryFlow";
import { useTaskHost } from "./useTaskHost";

/** Looks for the result of an analysis that broke off. */
export function AnalysisRecoveryControls(props: AnalysisControlProps) {
  const host = useTaskHost(props);
  const flow = useFlow(() => createRecoveryFlow(host));
  const { isReady, pending, outcome } = useStore(flow.store);
  const { error, failed } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const canCheck = isBroken(props.task.status);
  const isOffline = outcome?.computerOnline === false;
  const status = outcome?.receipt.status;
  const hasEnded = status !== undefined && status !== "pending" && status !== "waiting";
  // What was found before the analysis went on is no longer true of it.
  const isSearched = pending && !hasEnded;
  if (!canCheck && !isSearched && error === "") return null;
  const notice = isOffline
    ? "请保持原解析电脑在线，未重新提交解析"
    : (outcome?.receipt.message ?? "");
  return (
    <View style={styles.column}>
      <Notice text={error} />
      <Notice kind="info" text={notice} />
      <Text kind="note">
        只核对这次解析的原受理结果，不重新上传、创建解析或追加付费；已停止的预算保持停止。
      </Text>
      {pending && (
        <>
          <Button kind="link" title="查询原核对记录" disabled={busy} onPress={flow.query} />
          {(failed || isOffline || hasEnded) && (
            <Button title="按原编号再次核对" disabled={busy} onPress={flow.sendAgain} />
          )}
        </>
      )}
      {!pending && canCheck && (
        <Button
          title="核对原解析结果"
          disabled={busy || !isReady}
          isAtWork={busy}
          onPress={flow.check}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: spaces.medium } });
