import { useEffect, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { mobile } from "@/ui/palettes";
import type { CloudFile } from "./cloudRecords";
import { mediaLook } from "./media/mediaLook";
import { createTeamMedia } from "./media/teamMediaFlow";
import { useTeamFile } from "./media/useTeamFile";
import { Player } from "./Player";

interface ArchivedVideoPlayerProps {
  accountId: string;
  file: CloudFile;
  /** A signed address to play first. An empty one means: read the whole film at once. */
  initialUrl?: string;
  dark?: boolean;
}

const failure = "原成片暂时无法读取";

/** Plays a film of a team's library. */
export function ArchivedVideoPlayer(props: ArchivedVideoPlayerProps) {
  const { accountId, file, initialUrl } = props;
  const identity = [accountId, file.workspaceId, file.id, file.size, file.mime, initialUrl];
  return <FilmPlayer key={identity.join()} {...props} />;
}

function FilmPlayer({ accountId, file, initialUrl, dark }: ArchivedVideoPlayerProps) {
  const [media] = useState(() => {
    const { workspaceId: teamId, id: fileId } = file;
    return createTeamMedia({ accountId, teamId, fileId, file, initialUrl, failure });
  });
  useEffect(() => media.open(), [media]);
  const { attempt, url, whole, error } = useStore(media.store);
  const kept = useTeamFile(accountId, whole, failure);
  const address = whole ? kept.uri : url;
  const problem = error || kept.error;
  const look = mediaLook(dark);
  return (
    <View style={styles.column}>
      {address === "" && problem === "" && (
        <View style={styles.reading}>
          <ActivityIndicator color={mobile.primary} />
          {whole && (
            <Text style={[styles.note, { color: look.muted }]}>正在从团队素材读取成片…</Text>
          )}
        </View>
      )}
      {address !== "" && (
        <Player
          key={attempt}
          url={address}
          recoverStalledLink={!whole}
          onError={() =>
            media.giveUp("已完整读取团队素材中的视频，当前播放器无法播放。可导出原文件查看。")
          }
        />
      )}
      {problem !== "" && (
        <>
          <Text accessibilityRole="alert" style={[styles.note, { color: look.error }]}>
            {problem}
          </Text>
          <Pressable
            accessibilityRole="button"
            style={[styles.again, { backgroundColor: look.control }]}
            onPress={media.retry}
          >
            <Text style={{ color: look.ink }}>重新读取成片</Text>
          </Pressable>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  reading: { height: 235, alignItems: "center", justifyContent: "center", gap: 12 },
  note: { fontSize: 12, lineHeight: 18 },
  again: { minHeight: 44, alignItems: "center", justifyContent: "center", borderRadius: 10 },
});
