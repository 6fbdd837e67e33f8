import { Pressable, StyleSheet, Text, View } from "react-native";
import { ArchivedVideoPlayer } from "./ArchivedVideoPlayer";
import { AudioPlayback } from "./AudioPlayback";
import { CloudImagePreview } from "./CloudImagePreview";
import type { CloudFile } from "./cloudRecords";
import { MediaSaveActions } from "./MediaSaveActions";
import { MusicPlayback } from "./MusicPlayback";
import { mediaLook } from "./media/mediaLook";

interface MediaPreviewProps {
  accountId: string;
  file: CloudFile;
  /** A signed address; pictures and films without one are read in full. */
  url: string;
  onClose(): void;
  onShare?(): void;
  /** For full-screen dark sheets. */
  dark?: boolean;
  /** The sound is a music work, which plays from the phone. */
  music?: boolean;
}

export function MediaPreview(props: MediaPreviewProps) {
  const { accountId, file, onClose, onShare, dark = false } = props;
  const look = mediaLook(dark);
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text numberOfLines={1} style={[styles.name, { color: look.ink }]}>
          {file.name}
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="关闭预览"
          style={styles.close}
          onPress={onClose}
        >
          <Text style={[styles.closeTitle, { color: look.muted }]}>关闭</Text>
        </Pressable>
      </View>
      <Media {...props} />
      <MediaSaveActions accountId={accountId} file={file} dark={dark} />
      {onShare && (
        <Pressable
          accessibilityRole="button"
          style={[styles.share, { backgroundColor: look.control }]}
          onPress={onShare}
        >
          <Text style={[styles.shareTitle, { color: look.ink }]}>分享成片</Text>
        </Pressable>
      )}
      {file.mime.startsWith("audio/") && (
        <Text style={[styles.note, { color: look.muted }]}>
          播放失败或链接过期时，请关闭后重新打开获取访问链接。
        </Text>
      )}
    </View>
  );
}

function Media({ accountId, file, url, dark, music }: MediaPreviewProps) {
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
        style={styles.picture}
        retryLabel="重新读取图片"
      />
    );
  }
  if (kind === "video") {
    return <ArchivedVideoPlayer accountId={accountId} file={file} initialUrl={url} dark={dark} />;
  }
  if (kind !== "audio") {
    return <Text style={{ color: mediaLook(dark).muted }}>暂不支持预览此格式</Text>;
  }
  return music ? (
    <MusicPlayback accountId={accountId} file={file} dark={dark} />
  ) : (
    <AudioPlayback url={url} dark={dark} />
  );
}

const styles = StyleSheet.create({
  column: { gap: 14 },
  heading: { flexDirection: "row", alignItems: "center", gap: 12 },
  name: { flex: 1, fontSize: 16, fontWeight: "600" },
  close: { minWidth: 44, minHeight: 44, alignItems: "flex-end", justifyContent: "center" },
  closeTitle: { fontSize: 14 },
  picture: { width: "100%", height: 240 },
  share: { minHeight: 44, alignItems: "center", justifyContent: "center", borderRadius: 10 },
  shareTitle: { fontSize: 14, fontWeight: "500" },
  note: { fontSize: 12, lineHeight: 18 },
});
