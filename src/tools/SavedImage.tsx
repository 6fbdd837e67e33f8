/*
 * Shows a finished picture with its name and the actions for saving it below. The preview's team
 * and file ids are both taken from `file`, so they can't disagree with the file that is saved; the
 * caller adds only the account.
 */
import { StyleSheet, Text, View } from "react-native";
import { CloudImagePreview } from "@/cloud/CloudImagePreview";
import type { CloudFile } from "@/cloud/cloudRecords";
import { MediaSaveActions } from "@/cloud/MediaSaveActions";
import { orlim } from "@/ui/palettes";

interface SavedImageProps {
  accountId: string;
  /** A finished picture in its team's library. */
  file: CloudFile;
}

export const SavedImage = ({ accountId, file }: SavedImageProps) => (
  <View style={styles.column}>
    <CloudImagePreview
      accountId={accountId}
      teamId={file.workspaceId}
      fileId={file.id}
      file={file}
      label="已生成图片"
      retryLabel="重新读取图片"
      style={styles.picture}
    />
    <Text numberOfLines={1} style={styles.name}>
      {file.name} · 已保存到团队素材
    </Text>
    <MediaSaveActions dark accountId={accountId} file={file} />
  </View>
);

/**
 * The picture's height is fixed and doesn't follow the file's proportions.
 */
const styles = StyleSheet.create({
  column: { gap: 12 },
  picture: { width: "100%", height: 360 },
  name: { color: orlim.muted, fontSize: 12, textAlign: "center" },
});
