import { StyleSheet, View } from "react-native";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { ArchivedVideoPlayer } from "./ArchivedVideoPlayer";
import { AudioPlayback } from "./AudioPlayback";
import { CloudImagePreview } from "./CloudImagePreview";
import type { CloudFile } from "./cloudRecords";
import { MediaSaveActions } from "./MediaSaveActions";
import { MusicPlayback } from "./MusicPlayback";

interface MediaPreviewProps {
  accountId: string;
  file: CloudFile;
  /** A signed address; pictures and films without one are read in full. */
  url: string;
  /** Without it there is no heading: the page around tells what is shown, and how to leave it. */
  onClose?(): void;
  /** Of pictures and films. */
  height?: number;
  onShare?(): void;
  /** The sound is a music work, which plays from the phone. */
  music?: boolean;
  /** The user has asked to hear or see it, not only to open it. */
  playsAtOnce?: boolean;
}

/** Shows a team's file, with the ways to keep it. It stands on any page. */
export function MediaPreview(props: MediaPreviewProps) {
  const { accountId, file, onClose, onShare } = props;
  return (
    <View style={styles.column}>
      {onClose && (
        <View style={styles.heading}>
          <Text kind="section" numberOfLines={1} style={styles.name}>
            {file.name}
          </Text>
          <HeaderButton title="关闭" label="关闭预览" onPress={onClose} />
        </View>
      )}
      <Media {...props} />
      <MediaSaveActions accountId={accountId} file={file} />
      {onShare && <Button title="分享成片" onPress={onShare} />}
      {file.mime.startsWith("audio/") && (
        <Text kind="note">播放失败或链接过期时，请关闭后重新打开获取访问链接。</Text>
      )}
    </View>
  );
}

function Media({ accountId, file, url, music, height = 240, playsAtOnce }: MediaPreviewProps) {
  const [kind] = file.mime.split("/");
  if (kind === "image") {
    return (
      <CloudImagePreview
        accountId={accountId}
        teamId={file.workspaceId}
        fileId={file.id}
        file={file}
        initialUrl={url}
        label={file.name}
        showsWaiting
        style={{ width: "100%", height }}
        retryLabel="重新读取图片"
      />
    );
  }
  if (kind === "video") {
    return (
      <ArchivedVideoPlayer
        accountId={accountId}
        file={file}
        initialUrl={url}
        height={height}
        playsAtOnce={playsAtOnce}
      />
    );
  }
  if (kind !== "audio") return <Text tone="muted">暂不支持预览此格式</Text>;
  if (music) return <MusicPlayback accountId={accountId} file={file} />;
  return <AudioPlayback url={url} playsAtOnce={playsAtOnce} />;
}

const styles = StyleSheet.create({
  column: { gap: 14 },
  heading: { flexDirection: "row", alignItems: "center", gap: 12 },
  name: { flex: 1 },
});
