import { useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import type { CloudFile } from "./cloudRecords";
import { mediaLook } from "./media/mediaLook";
import { SoundPlayer, type SoundWords } from "./media/SoundPlayer";
import { useTeamFile } from "./media/useTeamFile";

interface MusicPlaybackProps {
  accountId: string;
  file: CloudFile;
  dark?: boolean;
}

const reading = "正在读取完整音乐…";

const words: SoundWords = {
  play: "播放音乐",
  labels: { play: "播放音乐", pause: "暂停音乐" },
  loading: reading,
  noSession: "音乐播放会话未建立",
  notPlayed: "音乐暂时无法播放，请重新读取",
  broken: "音乐播放失败，请重新读取完整音频",
};

/** Plays a music work, which is read to the phone first. */
export function MusicPlayback(props: MusicPlaybackProps) {
  const { accountId, file } = props;
  const identity = [accountId, file.workspaceId, file.id, file.mime, file.status];
  return <Music key={identity.join()} {...props} />;
}

function Music({ accountId, file: newest, dark }: MusicPlaybackProps) {
  // A page that reads its task again and again hands over a new record of the same file each time.
  const [file] = useState(newest);
  const isPlayable = file.mime === "audio/mpeg" && file.status === "ready";
  const { uri, error, retry } = useTeamFile(
    accountId,
    isPlayable ? file : undefined,
    "原音乐暂时无法读取",
  );
  const problem = isPlayable ? error : "原音乐素材不可读取";
  const look = mediaLook(dark);
  return (
    <View style={styles.column}>
      {uri !== "" && <SoundPlayer key={uri} address={uri} words={words} dark={dark} />}
      {uri === "" && problem === "" && (
        <Text style={[styles.note, { color: look.muted }]}>{reading}</Text>
      )}
      {problem !== "" && (
        <Text accessibilityRole="alert" style={[styles.note, { color: look.error }]}>
          {problem}
        </Text>
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="重新读取音乐"
        style={[styles.again, { backgroundColor: look.control }]}
        onPress={retry}
      >
        <Text style={{ color: look.ink }}>重新读取音乐</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  note: { fontSize: 12, lineHeight: 18 },
  again: { minHeight: 44, alignItems: "center", justifyContent: "center", borderRadius: 10 },
});
