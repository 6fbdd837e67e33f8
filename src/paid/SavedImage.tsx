import { StyleSheet, Text, View } from "react-native";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { Picture } from "@/platform/Picture";
import { orlim } from "@/ui/palettes";
import { PictureFrame } from "./PictureFrame";

interface SavedImageProps {
  accountId: string;
  /** A finished picture in its team's library. */
  file: CloudFile;
  /** Its width and height, as in "3:4". */
  ratio: string;
  /** Where the picture came from; it shows until the saved one is there. */
  original?: string | null;
  label?: string;
}

export const SavedImage = ({
  accountId,
  file,
  ratio,
  original,
  label = "已生成图片",
}: SavedImageProps) => (
  <View style={styles.column}>
    <PictureFrame ratio={ratio} height={360}>
      {original && <Picture address={original} fit="contain" style={StyleSheet.absoluteFill} />}
      <CloudImagePreview
        accountId={accountId}
        teamId={file.workspaceId}
        fileId={file.id}
        file={file}
        label={label}
        retryLabel="重新读取图片"
      />
    </PictureFrame>
    <Text numberOfLines={1} style={styles.name}>
      {file.name} · 已保存到团队素材
    </Text>
    <MediaSaveActions dark accountId={accountId} file={file} />
  </View>
);

const styles = StyleSheet.create({
  column: { gap: 12 },
  name: { color: orlim.muted, fontSize: 12, textAlign: "center" },
});
