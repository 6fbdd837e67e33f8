import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { type ContinuationFlow, createContinuationFlow } from "./continuationFlow";
import { canPlanMatrixContinuation } from "./continuationRecords";
import type { SubmittedMatrixTask } from "./matrixTask";
import type { TaskHost } from "./retryFlow";

interface ContinuationControlsProps {
  host: TaskHost;
  task: SubmittedMatrixTask;
}

const statusTexts = {
  pending: "正在核对原电脑回执",
  ready: "已核对原批次的未领取条目",
  applied: "原电脑已受理本次继续",
  unconfirmed: "本次操作的原回执待核对",
  not_started: "原电脑尚未登记此操作",
  stopped: "本次授权已停止，原回执保留",
};

/** Leads to the videos of a stopped batch that were never taken up. */
export function MatrixContinuationControls({ host, task }: ContinuationControlsProps) {
  const flow = useFlow(() => createContinuationFlow(host));
  const { isLoaded, isShown, pending, reply } = useStore(flow.store);
  const isDone = task.status === "accepted" && !isShown;
  if (isDone || (!pending && !canPlanMatrixContinuation(task))) return null;
  const isOpen = pending?.kind === "continue" && reply?.status !== "applied";
  return (
    <>
      <Button
        kind="link"
        title={isOpen ? "核对原继续发布" : "继续未领取条目"}
        disabled={!isLoaded}
        onPress={() => flow.show(true)}
      />
      <PageOverlay
        visible={isShown}
        title="继续原批次"
        backLabel="返回矩阵任务"
        onBack={() => flow.show(false)}
      >
        <Steps flow={flow} task={task} />
      </PageOverlay>
    </>
  );
}

function Steps({ flow, task }: { flow: ContinuationFlow; task: SubmittedMatrixTask }) {
  const { isLoaded, pending, reply } = useStore(flow.store);
  const { error, failed } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const status = reply?.status;
  const isInDoubt = status === "unconfirmed" || status === "not_started";
  const isOver = status === "stopped" || status === "applied";
  const mayResend = !isOver && (failed || !reply || !reply.computerOnline || isInDoubt);
  // A plan publishes nothing, so one whose answer is of no use makes room for another.
  const isFree =
    !pending ||
    status === "stopped" ||
    (pending.kind === "plan" ? isInDoubt || failed : status === "applied");
  return (
    <View style={styles.column}>
      <Text kind="note">
        保留原视频、账号和文案，只继续原批次中尚未领取的条目。已受理、失败或结果不明的条目不会随本次继续重发。
      </Text>
      <Notice text={error} />
      {reply && <Notice kind="info" text={reply.message || statusTexts[reply.status]} />}
      {reply?.computerOnline === false && <Text kind="small">请保持原授权电脑在线。</Text>}
      {pending && (
        <>
          <Button kind="link" title="查询原继续发布记录" disabled={busy} onPress={flow.query} />
          {mayResend && (
            <Button
              title={pending.kind === "plan" ? "按原编号核对未领取条目" : "按原编号确认继续发布"}
              disabled={busy}
              onPress={flow.submit}
            />
          )}
          {pending.kind === "continue" && status !== "stopped" && (
            <Button kind="grave" title="停止本次继续发布" disabled={busy} onPress={flow.stop} />
          )}
        </>
      )}
      {isLoaded && isFree && canPlanMatrixContinuation(task) && (
        <Button kind="main" title="核对原批次未领取条目" disabled={busy} onPress={flow.plan} />
      )}
      {pending?.kind === "plan" && status === "ready" && <Review flow={flow} task={task} />}
      {status === "applied" && (
        <Text kind="note">返回任务页查看原批次进度。重新进入只查询原受理记录，不会重新确认。</Text>
      )}
      {busy && <BusySign />}
    </View>
  );
}

/** What would be sent, to be agreed to. */
function Review({ flow, task }: { flow: ContinuationFlow; task: SubmittedMatrixTask }) {
  const { reply, consent } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const targets = reply?.plan?.targets ?? [];
  return (
    <>
      <Text kind="section">本次继续 {targets.length} 个视频</Text>
      <Group>
        {targets.map(({ id, accountId }) => (
          <Row
            key={id}
            title={`视频 ${task.items.findIndex((item) => item.id === id) + 1}`}
            value={`原账号 ${accountId}`}
          />
        ))}
      </Group>
      <Text kind="note">
        确认后立即领取，不沿用原定时时间。原平台每日额度、账号发布开关和登录状态仍然适用。
      </Text>
      <VoiceConsent
        checked={consent}
        label="同意继续矩阵未领取条目"
        text="我已核对原条目与账号，同意立即继续"
        disabled={busy}
        onChange={() => flow.setConsent(!consent)}
      />
      <Button
        kind="main"
        title="确认并继续未领取条目"
        disabled={busy || !consent}
        onPress={flow.confirm}
      />
      <Button kind="link" title="重新核对继续计划" disabled={busy} onPress={flow.checkAgain} />
    </>
  );
}

const styles = StyleSheet.create({ column: { gap: spaces.medium, paddingHorizontal: 12 } });
