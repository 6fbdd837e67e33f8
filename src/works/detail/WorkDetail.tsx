/*
 * Lays out one work: its state, its preview, and the actions that its kind and status allow. The
 * preview comes from useWorkPreview, while checking and opening the origin go through the page's
 * own steps. How the work was made is left to VideoOrigin for films and ImageWorkRecord for
 * pictures, each with its own loading and errors. Handlers that are not passed in take their
 * buttons away.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { MakingPicture } from "@/paid/MakingPicture";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import {
  canOpenVideoWork,
  hasPage,
  isOpenWork,
  type WorkRecord,
  workKindLabel,
  workState,
} from "../workRecords";
import type { WorksPage, WorkWays } from "../worksPage";
import { hasOriginalMediaTask } from "../workTasks";
import { ImageWorkRecord } from "./ImageWorkRecord";
import { canReadImageWork, isPictureWork } from "./imageWorkRequest";
import { useWorkPreview } from "./useWorkPreview";
import { VideoOrigin } from "./VideoOrigin";
import { WorkMedia } from "./WorkMedia";

interface WorkDetailProps extends WorkWays {
  accountId: string;
  work: WorkRecord;
  page: WorksPage;
  onShare?(work: WorkRecord): void;
}

/** A work with its result, how it was made, and what can be done with it. */
export function WorkDetail({ accountId, work, page, onShare, ...ways }: WorkDetailProps) {
  const { onOpenVideo, onEditDrawing, onOpenWork } = ways;
  // These steps belong to the page and not to this work, so anything running in them disables
  // sharing, checking and opening the origin here. Their error is shown only while the preview has
  // none.
  const { busy, error: failure } = useStore(page.steps.state);
  const { preview, error = "", isReading } = useWorkPreview(accountId, work);
  const { primary } = useTheme();
  // Id, status and fileId also form the key of the picture record below. When one of them changes,
  // the record is mounted anew instead of showing what was read for the earlier state.
  const { id, status, fileId, mediaKind, source } = work;
  // Such a work is unfinished or failed and has neither a task to check here nor a film request to
  // open, so a note takes the place of the check button.
  const isStuck = status !== "completed" && !hasOriginalMediaTask(work) && !canOpenVideoWork(work);
  // What a record shows of a picture leads back by itself.
  const leadsBack = hasPage(work) || (isPictureWork(work) && !canReadImageWork(work));
  // Sharing needs a loaded preview, and works with a mediaKind, such as pictures and audio, are
  // left out. The handler is not one of the ways that WorkOverlay wraps, so the overlay does not
  // close before it runs.
  const canShare = preview && mediaKind === undefined && onShare;
  return (
    <View style={styles.column}>
      <View>
        <Text kind="title">{work.name || workKindLabel(work)}</Text>
        <Text kind="small" tone={status === "failed" ? "error" : "muted"}>
          {workState(work)}
        </Text>
      </View>
      {isReading && <ActivityIndicator color={primary} style={styles.reading} />}
      {isOpenWork(work) && mediaKind !== "audio" && (
        <MakingPicture ratio="1:1" height={300} isMoving />
      )}
      {preview && <WorkMedia accountId={accountId} preview={preview} music={source === "music"} />}
      <Notice text={error || failure} />
      {canShare && (
        <Button
          kind="main"
          title="分享成片"
          disabled={busy}
          isAtWork={busy}
          onPress={() => onShare(work)}
        />
      )}
      {hasOriginalMediaTask(work) && (
        <Button
          title={busy ? "正在核对…" : "核对这条任务"}
          label="核对这条任务"
          disabled={busy}
          isAtWork={busy}
          onPress={() => page.check(work)}
        />
      )}
      {isStuck && <Text kind="note">此处显示已保存的任务状态，可返回原创作入口继续核对。</Text>}
      {onOpenVideo && <VideoOrigin accountId={accountId} work={work} onOpen={onOpenVideo} />}
      {canReadImageWork(work) && (
        <ImageWorkRecord
          key={[id, status, fileId].join()}
          accountId={accountId}
          work={work}
          open={status !== "completed"}
          onEdit={onEditDrawing}
          onOpenWork={onOpenWork}
        />
      )}
      {onOpenWork && leadsBack && (
        <Button
          title="打开创作页面"
          disabled={busy}
          onPress={() => page.openOrigin(work, { onOpenWork })}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14, paddingHorizontal: 16 },
  reading: { height: 235 },
});
