/*
 * Shows a finished film with what can still be done with it. The archive decides nearly
 * everything: its file is preferred to the film's own address, and its status and canRetry choose
 * between saving to the library, trying that again and the actions for a saved file.
 */
import { StyleSheet, View } from "react-native";
import { useFilmHeight } from "@/films/useFilmHeight";
import type { VideoTask } from "@/films/videoTask";
import { ArchivedVideoPlayer } from "@/library/ArchivedVideoPlayer";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { Player } from "@/library/Player";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

interface FinishedVideoProps {
  accountId: string;
  task: VideoTask;
  busy: boolean;
  /**
   * Without it there is no button for the library, not even for another try.
   */
  onArchive?(): void;
}

/** A film that was made: as it came, or as it lies in the team's library. */
export function FinishedVideo({ accountId, task, busy, onArchive }: FinishedVideoProps) {
  const { requestId, archive, previewPath, videoUrl, input } = task;
  const height = useFilmHeight(input?.aspect_ratio);
  const file = archive?.file;
  // Such a film is neither played from its own address nor offered the save actions; the note
  // remains.
  const isGone = archive?.status === "removed" || archive?.status === "unavailable";
  // An empty message counts as none here, so the usual hint takes its place.
  const note = archive?.message || "生成完成，可将原视频保存到团队素材。";
  return (
    <View style={styles.column}>
      {file && <ArchivedVideoPlayer accountId={accountId} file={file} height={height} />}
      {!file && videoUrl && !isGone && (
        <Player key={requestId} url={previewPath ?? videoUrl} height={height} />
      )}
      <Text kind="note" numberOfLines={file ? 1 : undefined}>
        {file ? `已保存到团队素材 · ${file.name}` : note}
      </Text>
      {!archive || archive.canRetry
        ? onArchive && (
            <>
              <Button
                icon="folder"
                title={archive ? "核对并重试保存" : "保存到团队素材"}
                disabled={busy}
                onPress={onArchive}
              />
              <Text kind="note">只保存原视频，不重新生成或扣算力。</Text>
            </>
          )
        : !isGone && <MediaSaveActions accountId={accountId} file={file} />}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 10 } });
