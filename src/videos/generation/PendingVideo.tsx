import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLasting, useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { VideoTaskView } from "../page/VideoTaskView";
import type { VideoFlow } from "./videoFlow";

/** The film that the page waits for, with the ways on from there. */
export function PendingVideo({ flow }: { flow: VideoFlow }) {
  const { receipt, task, isUnsent } = useStore(flow.store);
  const { busy: isAsked, failed: hasFailed } = useStore(flow.steps.state);
  const busy = useWaiting(flow);
  // Mostly a film is registered before anyone could want something else.
  const isSlow = useLasting(receipt !== undefined && !receipt.id, 5000);
  if (!receipt) return null;
  const { id, binding, requestId } = receipt;
  const { status = "processing", canCancel } = task ?? {};
  const isUnderWay = status === "processing" || status === "unconfirmed";
  const canLeave = id !== undefined && binding && isUnderWay;
  const isHeldUp = !id && (isSlow || hasFailed);
  const isWaiting = status === "preparing" && canCancel && !hasFailed;
  return (
    <>
      <VideoTaskView
        accountId={flow.accountId}
        task={task ?? null}
        receiptRequestId={requestId}
        binding={binding}
        busy={busy}
        isAsked={isAsked}
        queryUnavailable={hasFailed}
        isUnsent={isUnsent}
        onQuery={flow.query}
        onCancel={isHeldUp ? flow.cancel : undefined}
        onNext={() => flow.nextVideo()}
        onArchive={task && flow.saveOriginal}
      />
      <View style={styles.more}>
        {canLeave && (
          <>
            <Text kind="note">这笔视频可在「创作记录」中继续查看。</Text>
            <Button title="新建创作" disabled={busy} onPress={flow.startAnotherVideo} />
          </>
        )}
        {isHeldUp && (!task || isWaiting) && (
          <Button
            title={status === "preparing" ? "按原编号继续准备" : "按原编号重新提交"}
            disabled={busy}
            onPress={flow.retrySubmit}
          />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({ more: { gap: 10, marginHorizontal: 12 } });
