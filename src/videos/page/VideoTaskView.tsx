import { StyleSheet, View } from "react-native";
import { useFilmHeight } from "@/films/useFilmHeight";
import type { VideoInput } from "@/films/videoInput";
import type { VideoTask } from "@/films/videoTask";
import { MakingPicture } from "@/paid/MakingPicture";
import { isFinal } from "@/paid/taskStates";
import { unsentTitle } from "@/paid/toolWords";
import { UnsentNote } from "@/paid/UnsentNote";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { FinishedVideo } from "./FinishedVideo";
import { taskLabel } from "./taskLabel";

interface VideoTaskViewProps {
  accountId: string;
  /** As it was last heard of. */
  task: VideoTask | null;
  /** Of the request, for as long as no task is known. */
  receiptRequestId?: string;
  /** What was agreed to, which is known before the task is. */
  binding?: VideoInput;
  busy: boolean;
  /** The service is being asked about the film, by the user or by a timed read. */
  isAsked?: boolean;
  /** The film was asked about in vain. */
  queryUnavailable?: boolean;
  /** The service is sure that it never took up the request. */
  isUnsent?: boolean;
  onQuery(): void;
  /** Closes a request that was never taken up. */
  onCancel?(): void;
  onNext?(): void;
  onArchive?(): void;
}

/** One film that was ordered, and what can be done about it. */
export function VideoTaskView(props: VideoTaskViewProps) {
  const { accountId, task, busy, isAsked = busy, onQuery, onCancel, onNext, onArchive } = props;
  const input = task?.input ?? props.binding;
  const isOpen = !task || !isFinal(task);
  const isRefused = props.isUnsent === true && !task && !isAsked;
  const isUnsure = props.queryUnavailable === true && isOpen && !isRefused;
  const isDone = task?.status === "completed";
  const requestId = task?.requestId ?? props.receiptRequestId;
  // Nothing is wrong with a request that has only just gone out.
  const isSent = !task && isAsked && !isUnsure;
  const isShown = !isSent && !isDone && task?.status !== "cancelled";
  return (
    <Group style={styles.card}>
      <View style={styles.texts}>
        <Text kind="title" accessibilityLiveRegion="polite">
          {isSent ? "正在核对，请稍候" : isRefused ? unsentTitle : titleOf(task, isUnsure)}
        </Text>
        {isUnsure && (
          <Text kind="note">
            {task && `上次记录：${taskLabel(task)}。`}
            本次查询未成功，暂时无法确认最终结果。核对原任务不会重新生成或重复扣算力。
          </Text>
        )}
        {isShown && requestId && (
          <Text kind="note" selectable>
            请求编号 {requestId}
          </Text>
        )}
        {task?.creditLedger && <Text kind="note">{ledgerText(task.creditLedger)}</Text>}
        {task?.template && <Text>{task.template.title}</Text>}
        {input && <Wish input={input} />}
        {task?.message && task.status !== "failed" && <Text>{task.message}</Text>}
        {(isRefused || task?.notSubmitted) && <UnsentNote />}
      </View>
      {isOpen && !isRefused && (
        <Waiting ratio={input?.aspect_ratio} isMoving={!isUnsure} task={task} />
      )}
      {isDone && (
        <FinishedVideo accountId={accountId} task={task} busy={busy} onArchive={onArchive} />
      )}
      <View style={styles.actions}>
        <Button title="核对原视频任务" disabled={busy} onPress={onQuery} />
        {onCancel && (!task || task.canCancel) && (
          <Button title="关闭未提交操作" disabled={busy} onPress={onCancel} />
        )}
        {task?.status === "unconfirmed" && (
          <Text kind="note">保留原编号核对供应商受理结果，未重新生成或再次扣费。</Text>
        )}
        {onNext && !isOpen && (
          <Button kind="main" title="继续创作" disabled={busy} onPress={onNext} />
        )}
      </View>
    </Group>
  );
}

function titleOf(task: VideoTask | null, isUnsure: boolean): string {
  if (isUnsure) return "生成结果待核对";
  if (!task) return "提交结果待核对";
  return (task.status === "failed" && task.message) || taskLabel(task);
}

/** What the user had asked for. */
const Wish = ({ input }: { input: VideoInput }) => (
  <>
    <Text numberOfLines={4}>{input.prompt}</Text>
    <Text kind="note">
      {input.duration}秒 · {input.resolution} · {input.aspect_ratio}
      {!!input.references?.length && ` · ${input.references.length}份参考素材`}
    </Text>
  </>
);

interface WaitingProps {
  ratio?: string;
  isMoving: boolean;
  task: VideoTask | null;
}

/** The place of the film, in its shape. */
function Waiting({ ratio = "16:9", isMoving, task }: WaitingProps) {
  const height = useFilmHeight(ratio);
  const isStill = !isMoving || task?.status === "unconfirmed";
  return <MakingPicture ratio={ratio} height={height} isMoving={!isStill} />;
}

function ledgerText(ledger: NonNullable<VideoTask["creditLedger"]>): string {
  const { bucket, reservedMilli, returnedMilli, chargedMilli } = ledger;
  const points = (milli: number) => `${milli / 1000} 点`;
  return [
    `本单${bucket === "aigc" ? " AIGC " : "普通"}算力流水`,
    `已预占 ${points(reservedMilli)}`,
    `已退回 ${points(returnedMilli)}`,
    ...(chargedMilli === undefined ? [] : [`实扣 ${points(chargedMilli)}`]),
  ].join(" · ");
}

const styles = StyleSheet.create({
  card: { gap: 14, marginHorizontal: 12, padding: 16 },
  texts: { gap: 6 },
  actions: { gap: 10 },
});
