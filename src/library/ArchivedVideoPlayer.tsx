import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import type { CloudFile } from "./cloudRecords";
import { createTeamMedia } from "./media/teamMediaFlow";
import { useTeamFile } from "./media/useTeamFile";
import { Player } from "./Player";

interface ArchivedVideoPlayerProps {
  accountId: string;
  file: CloudFile;
  /** A signed address to play first. An empty one means: read the whole film at once. */
  initialUrl?: string;
  height?: number;
  playsAtOnce?: boolean;
}

const failure = "原成片暂时无法读取";

/** Plays a film of a team's library. */
export function ArchivedVideoPlayer(props: ArchivedVideoPlayerProps) {
  const { accountId, file, initialUrl } = props;
  const identity = [accountId, file.workspaceId, file.id, file.size, file.mime, initialUrl];
  return <FilmPlayer key={identity.join()} {...props} />;
}

function FilmPlayer(props: ArchivedVideoPlayerProps) {
  const { accountId, file, initialUrl, height = 235, playsAtOnce } = props;
  const [media] = useState(() => {
    const { workspaceId: teamId, id: fileId } = file;
    return createTeamMedia({ accountId, teamId, fileId, file, initialUrl, failure });
  });
  useEffect(() => media.open(), [media]);
  const { attempt, url, whole, error } = useStore(media.store);
  const kept = useTeamFile(accountId, whole, failure);
  const address = whole ? kept.uri : url;
  const problem = error || kept.error;
  const { primary } = useTheme();
  return (
    <View style={styles.column}>
      {address === "" && problem === "" && (
        <View style={[styles.reading, { height }]}>
          <ActivityIndicator color={primary} />
          {whole && <Text kind="note">正在从团队素材读取成片…</Text>}
        </View>
      )}
      {address !== "" && (
        <Player
          key={attempt}
          url={address}
          height={height}
          recoverStalledLink={!whole}
          playsAtOnce={playsAtOnce}
          onError={() =>
            media.giveUp("已完整读取团队素材中的视频，当前播放器无法播放。可导出原文件查看。")
          }
        />
      )}
      {problem !== "" && (
        <>
          <Text kind="note" tone="error" accessibilityRole="alert">
            {problem}
          </Text>
          <Button title="重新读取成片" onPress={media.retry} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  reading: { alignItems: "center", justifyContent: "center", gap: 12 },
});
