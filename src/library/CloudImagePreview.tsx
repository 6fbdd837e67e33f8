import { type ReactNode, useEffect, useState } from "react";
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { useStore } from "zustand";
import { demand } from "@/core/records";
import { Picture, type PictureSize } from "@/platform/Picture";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import type { CloudFile } from "./cloudRecords";
import { createTeamMedia } from "./media/teamMediaFlow";
import { useTeamFile } from "./media/useTeamFile";

interface CloudImagePreviewProps {
  accountId: string;
  teamId: number;
  fileId: number;
  file?: CloudFile;
  /** A signed address to show first. An empty one means: read the whole picture at once. */
  initialUrl?: string;
  label: string;
  fit?: "contain" | "cover";
  /** Of people, whose heads are to be seen. */
  keeps?: "top";
  /** Shows that the picture is on its way, where nothing else fills its place. */
  showsWaiting?: boolean;
  /** Without one the picture fills its parent. */
  style?: StyleProp<ViewStyle>;
  /** Names the way out of a failure; the reason is then shown above it. */
  retryLabel?: string;
  /** Stands for a picture that can't be read, in place of that way out. */
  whenGone?: ReactNode;
  onLoad?(size: PictureSize): void;
}

const failure = "原图片暂时无法读取";

export function CloudImagePreview(props: CloudImagePreviewProps) {
  const { accountId, teamId, fileId, file, initialUrl } = props;
  const identity = [accountId, teamId, fileId, file?.size, file?.mime, file?.status, initialUrl];
  return <ImagePreview key={identity.join()} {...props} />;
}

function ImagePreview(props: CloudImagePreviewProps) {
  const { accountId, label, fit = "contain", keeps, style = StyleSheet.absoluteFill } = props;
  const { retryLabel, showsWaiting = false, whenGone } = props;
  const [media] = useState(() => createTeamMedia({ ...props, ...rulesFor(props), failure }));
  useEffect(() => media.open(), [media]);
  const { url, whole, error } = useStore(media.store);
  const kept = useTeamFile(accountId, whole, failure);
  const address = whole ? kept.uri : url;
  const problem = error || kept.error;
  const [shown, setShown] = useState<string>();
  const { primary } = useTheme();
  const isWaiting = problem === "" && shown !== address;
  return (
    <View style={style}>
      {isWaiting && showsWaiting && (
        <ActivityIndicator color={primary} style={StyleSheet.absoluteFill} />
      )}
      {address !== "" && problem === "" && (
        <Picture
          key={address}
          address={address}
          label={label}
          fit={fit}
          keeps={keeps}
          style={styles.picture}
          onLoad={(size) => {
            setShown(address);
            props.onLoad?.(size);
          }}
          onError={() => media.giveUp("已读取原文件，当前设备无法显示这张图片。")}
        />
      )}
      {problem !== "" && whenGone}
      {problem !== "" && whenGone === undefined && (
        <Touch
          label={retryLabel ?? `重试预览${label}`}
          accessibilityHint={problem}
          style={styles.retry}
          onPress={media.retry}
        >
          {retryLabel !== undefined && (
            <Text kind="note" style={styles.words}>
              {problem}
            </Text>
          )}
          <Text kind="small" tone="link" style={styles.words}>
            {retryLabel ?? "重试预览"}
          </Text>
        </Touch>
      )}
    </View>
  );
}

const rulesFor = ({ teamId, fileId }: CloudImagePreviewProps) => ({
  demandSigned: ({ mime }: CloudFile) => demand(mime.startsWith("image/"), "所选素材不是图片。"),
  demandWhole(file: CloudFile) {
    const isSame = file.id === fileId && file.workspaceId === teamId;
    const isReady = file.kind === "file" && file.status === "ready";
    demand(isSame && isReady && file.mime.startsWith("image/"), "原图片的归属或状态已变化");
  },
});

const styles = StyleSheet.create({
  picture: { width: "100%", height: "100%" },
  retry: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    padding: 8,
  },
  words: { textAlign: "center" },
});
