/*
 * Shows one order of a talking film as a card: its title, what was ordered, any message, and a
 * moving placeholder while the task is under way. Once the task has a file, the card offers to
 * play it and to save it. The parent decides on the title and on the buttons below, while playing
 * is kept in FinishedFilm with a state of its own.
 */
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { BusyLine } from "@/paid/BusyLine";
import { MakingPicture } from "@/paid/MakingPicture";
import { useWaiting } from "@/paid/toolControls";
import { isMoving, type SynthesisStatus } from "@/sounds/synthesis/synthesisTask";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import type { VideoAvatarFlow } from "./videoAvatarFlow";
import type { VideoAvatarTask } from "./videoAvatarTask";

/**
 * Record asks for a label for each status, so a status added to SynthesisStatus does not compile
 * until it has words here. AvatarRecords.tsx holds the same words under SavedStatus, and a change
 * here does not reach them.
 */
export const videoAvatarStatusLabels: Record<SynthesisStatus, string> = {
  processing: "数字人制作中",
  awaiting_resume: "原数字人待继续",
  unconfirmed: "原数字人提交结果待核对",
  save_pending: "数字人成片保存待核对",
  blocked: "原数字人任务待核对",
  failed: "数字人制作未完成",
  ready: "数字人制作已完成",
  removed: "原数字人成片已移除",
  cancelled: "未提交操作已关闭",
};

interface AvatarTaskCardProps {
  flow: VideoAvatarFlow;
  /** None before the service was heard. */
  task?: VideoAvatarTask;
  /**
   * The title comes from outside because the card can be shown before there is a task whose status
   * could name it.
   */
  title: string;
  /** What can be done about it. */
  children: ReactNode;
}

/** A film that was ordered, from its submission to its place in the library. */
export function AvatarTaskCard({ flow, task, title, children }: AvatarTaskCardProps) {
  // A missing task is read as an empty record, so the parts below that depend on it drop out. The
  // 0 keeps toFixed from failing on a task that has a source but no length of its voice.
  const { source, fullAudioSeconds = 0, points, message, file } = task ?? {};
  return (
    <View style={styles.column}>
      <BusyLine flow={flow} />
      <Group style={styles.card}>
        <View style={styles.texts}>
          <Text kind="title" accessibilityLiveRegion="polite">
            {title}
          </Text>
          {source && (
            <Text kind="note">
              标准模式 · 完整配音 {fullAudioSeconds.toFixed(1)}秒 · {points} AIGC算力
            </Text>
          )}
          {!!message && <Text>{message}</Text>}
          {task?.billingReview && (
            <Text kind="note">原供应商用量待核账，未追加本次已确认范围以外的扣费。</Text>
          )}
        </View>
        {source && task && isMoving(task) && (
          <MakingPicture
            ratio={`${source.video.width}:${source.video.height}`}
            height={300}
            isMoving
          />
        )}
        {file && <FinishedFilm key={file.id} flow={flow} file={file} />}
        <View style={styles.actions}>{children}</View>
      </Group>
    </View>
  );
}

/** To be seen, and to be kept outside the library. */
function FinishedFilm({ flow, file }: { flow: VideoAvatarFlow; file: CloudFile }) {
  const { accountId, teamId, steps } = flow;
  // The signed media lives only in this state: closing the player drops it, and the next press
  // asks for a new one. The key on file.id makes another file start without the media of the one
  // before.
  const [shown, setShown] = useState<SignedMedia>();
  const disabled = useWaiting(flow);
  const play = () =>
    steps
      .hold(() => cloudPreview(teamId, file.id, accountId))
      .then(setShown, (error) => steps.setError(error, "原数字人成片暂不可播放"));
  // The hooks have to stay above this return, since React needs the same hooks in the same order
  // at each render.
  if (shown)
    return (
      <MediaPreview
        {...shown}
        accountId={accountId}
        height={420}
        onClose={() => setShown(undefined)}
      />
    );
  return (
    <>
      <Button
        kind="main"
        icon="play"
        title="播放口播数字人成片"
        disabled={disabled}
        onPress={play}
      />
      <MediaSaveActions accountId={accountId} file={file} />
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  card: { gap: 14, padding: 16 },
  texts: { gap: 6 },
  actions: { gap: 10 },
});
