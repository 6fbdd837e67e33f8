/*
 * Draws the state of one ordered film from the last task read, or from the receipt while there is
 * none. A few flags worked out at the top decide on title, notes, animation and buttons, so that a
 * failed query is never shown as progress. A completed film goes on to the result part, which
 * prefers the team's saved file to the address in the task. Nothing is kept here: the buttons call
 * back to the owner, and busy disables those that act on the order.
 */
import { View } from "react-native";
import { useFilmHeight } from "@/films/useFilmHeight";
import type { VideoInput } from "@/films/videoInput";
import type { VideoTask } from "@/films/videoTask";
import { ArchivedVideoPlayer } from "@/library/ArchivedVideoPlayer";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { Player } from "@/library/Player";
import { MakingPicture } from "@/paid/MakingPicture";
import { isFinal } from "@/paid/taskStates";
import { unsentTitle } from "@/paid/toolWords";
import { UnsentNote } from "@/paid/UnsentNote";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

/**
 * Typed by the status, so a new status doesn't compile until it has a title.
 */
const titles: Record<VideoTask["status"], string> = {
  preparing: "准备生成",
  processing: "视频生成中",
  unconfirmed: "生成结果待核对",
  completed: "生成完成",
  failed: "生成失败",
  cancelled: "已关闭本次操作",
};

interface LumoVideoTaskProps {
  accountId: string;
  /** None before the first reply. */
  task?: VideoTask;
  /**
   * Shown until a task brings its own request number.
   */
  receiptRequestId: string;
  receiptInput?: VideoInput;
  busy: boolean;
  /** The last question failed, so what is shown may be out of date. */
  queryUnavailable: boolean;
  /** The service is sure that it never took up the order. */
  isUnsent?: boolean;
  onQuery(): void;
  /**
   * Without it there is no button to close the order. With it, the button shows before the first
   * reply or while the task can be cancelled.
   */
  onCancel?(): void;
  onArchive?(): void;
  onNext(): void;
}

/** What became of a film that was paid for. */
export function LumoVideoTask(props: LumoVideoTaskProps) {
  const { task, receiptRequestId, receiptInput, busy, queryUnavailable, isUnsent } = props;
  const { onQuery, onCancel, onNext } = props;
  // A final state can't change any more, so a failed query casts no doubt on it. Nor does it on an
  // order known to be unsent.
  const isDoubtful = queryUnavailable && !isUnsent && !(task && isFinal(task));
  const input = task?.input ?? receiptInput;
  const isMoving = !isDoubtful && (task?.status === "preparing" || task?.status === "processing");
  // A failed film is left out on purpose of this test: its request number stays on the page, as it
  // does for one still running.
  const isSettled = task?.status === "completed" || task?.status === "cancelled";
  const unheard = isUnsent ? unsentTitle : "提交结果待核对";
  // Doubt goes before the task's own status. If a film was processing and the next query fails,
  // the title asks for a check, the note names the processing state as the last one known, and the
  // animation stops.
  const title = isDoubtful ? titles.unconfirmed : task ? titles[task.status] : unheard;
  return (
    <View style={{ gap: 12 }}>
      <Text kind="heading">{title}</Text>
      {isDoubtful && (
        <Text kind="note">
          {task && `上次记录为${titles[task.status]}。`}
          本次查询尚未成功，请刷新原任务核对结果。
        </Text>
      )}
      {(isDoubtful || !isSettled) && (
        <Text selectable kind="note">
          请求编号 {task?.requestId ?? receiptRequestId}
        </Text>
      )}
      {input && (
        <>
          <Text kind="note">
            {input.duration} 秒 · {input.resolution} · {input.aspect_ratio}
          </Text>
          <Text numberOfLines={4}>{input.prompt}</Text>
        </>
      )}
      {task && task.message !== "" && (
        <Text tone={task.status === "failed" ? "error" : "muted"}>{task.message}</Text>
      )}
      {task?.creditLedger && <Points ledger={task.creditLedger} />}
      {isUnsent && <UnsentNote />}
      {task?.notSubmitted && <Text kind="note">本次操作尚未提交生成。</Text>}
      {isMoving && input && <Making ratio={input.aspect_ratio} />}
      {task?.status === "completed" && <Result {...props} task={task} />}
      <Button title="刷新生成结果" disabled={busy} onPress={onQuery} />
      {onCancel && (!task || task.canCancel) && (
        <Button title="关闭未提交操作" disabled={busy} onPress={onCancel} />
      )}
      {task && isFinal(task) && (
        <Button kind="main" title="继续创作" disabled={busy} onPress={onNext} />
      )}
    </View>
  );
}

/** The place of the film, in its shape. */
const Making = ({ ratio }: { ratio: string }) => (
  <MakingPicture isMoving ratio={ratio} height={useFilmHeight(ratio)} />
);

/**
 * Amounts come in thousandths of a point: 12000 reserved, 2000 returned and 10000 charged read as
 * 12, 2 and 10. An undefined charge is left out, while a charge of 0 is shown as 0.
 */
function Points({ ledger }: { ledger: NonNullable<VideoTask["creditLedger"]> }) {
  const { bucket, reservedMilli, returnedMilli, chargedMilli } = ledger;
  const charged = chargedMilli === undefined ? "" : ` · 实扣 ${chargedMilli / 1000} 点`;
  return (
    <Text kind="note">
      {bucket === "aigc" ? "AIGC" : "普通"}算力 · 预占 {reservedMilli / 1000} 点 · 已退回{" "}
      {returnedMilli / 1000} 点{charged}
    </Text>
  );
}

type ResultProps = Pick<LumoVideoTaskProps, "accountId" | "busy" | "onArchive"> & {
  task: VideoTask;
};

/**
 * The height is taken before the early return, since hooks must run in the same order on every
 * render.
 */
function Result({ accountId, task, busy, onArchive }: ResultProps) {
  const { archive, videoUrl, previewPath, input } = task;
  const height = useFilmHeight(input?.aspect_ratio);
  if (archive?.file)
    return (
      <>
        <ArchivedVideoPlayer
          key={archive.file.id}
          accountId={accountId}
          file={archive.file}
          height={height}
        />
        <Text kind="note">{archive.file.name}</Text>
        <MediaSaveActions accountId={accountId} file={archive.file} />
      </>
    );
  // A saved file that was removed or is unavailable also hides the player, even if the task still
  // has an address for the film. The archive's message then stands alone, with the save button if
  // there may be another try.
  const isGone = archive?.status === "removed" || archive?.status === "unavailable";
  return (
    <>
      {videoUrl && !isGone && (
        <Player key={task.requestId} url={previewPath ?? videoUrl} height={height} />
      )}
      <Text kind="note">{archive?.message || "视频已生成，等待保存到团队素材。"}</Text>
      {onArchive && (!archive || archive.canRetry) && (
        <Button title="保存到团队素材" disabled={busy} onPress={onArchive} />
      )}
    </>
  );
}
