import { useState } from "react";
import { View } from "react-native";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { CloudFile } from "./cloudRecords";
import { SoundPlayer, type SoundWords } from "./media/SoundPlayer";
import { useTeamFile } from "./media/useTeamFile";

interface MusicPlaybackProps {
  accountId: string;
  file: CloudFile;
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

function Music({ accountId, file: newest }: MusicPlaybackProps) {
  // A page that reads its task again and again hands over a new record of the same file each time.
  const [file] = useState(newest);
  const isPlayable = file.mime === "audio/mpeg" && file.status === "ready";
  const { uri, error, retry } = useTeamFile(
    accountId,
    isPlayable ? file : undefined,
    "原音乐暂时无法读取",
  );
  const problem = isPlayable ? error : "原音乐素材不可读取";
  return (
    <View style={{ gap: 12 }}>
      {uri !== "" && <SoundPlayer key={uri} address={uri} words={words} />}
      {uri === "" && problem === "" && <Text kind="note">{reading}</Text>}
      {problem !== "" && (
        <Text kind="note" tone="error" accessibilityRole="alert">
          {problem}
        </Text>
      )}
      <Button title="重新读取音乐" onPress={retry} />
    </View>
  );
}
