import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { Picture, type PictureSize } from "@/platform/Picture";
import { Text } from "@/ui/Text";
import { PictureFrame } from "./PictureFrame";

interface SavedImageProps {
  accountId: string;
  /** A finished picture in its team's library; none while it gets there. */
  file?: CloudFile;
  /** Its width and height, as in "3:4", as far as they are known before it is there. */
  ratio: string;
  /** At most; a page with words on it needs more. */
  height?: number;
  /** Where the picture came from; it shows until the saved one is there. */
  original?: string | null;
  label?: string;
  /** What to know while there is no file. */
  note?: string;
  /** The picture can't be read where it came from, and is not in the library yet. */
  onError?(): void;
}

/** A finished picture. Nothing moves when it has been saved. */
export function SavedImage({ accountId, file, ratio, original, ...props }: SavedImageProps) {
  const { height = 360, label = "已生成图片", note = "", onError } = props;
  const [size, setSize] = useState<PictureSize>();
  // A phone reads a picture anew when its frame changes, and rounds: only the first reading counts.
  const measure = (read: PictureSize) => setSize((known) => known ?? read);
  return (
    <View style={styles.column}>
      <PictureFrame ratio={size ? `${size.width}:${size.height}` : ratio} height={height}>
        {original && (
          <Picture
            address={original}
            label={file ? undefined : label}
            fit="contain"
            style={StyleSheet.absoluteFill}
            onLoad={measure}
            onError={file ? undefined : onError}
          />
        )}
        {file && (
          <CloudImagePreview
            accountId={accountId}
            teamId={file.workspaceId}
            fileId={file.id}
            file={file}
            label={label}
            retryLabel="重新读取图片"
            onLoad={measure}
          />
        )}
      </PictureFrame>
      <Text kind="note" numberOfLines={file ? 1 : 3} style={styles.name}>
        {file ? `${file.name} · 已保存到团队素材` : note}
      </Text>
      <MediaSaveActions accountId={accountId} file={file} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  name: { textAlign: "center" },
});
