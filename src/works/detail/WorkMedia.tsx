/*
 * Chooses how to show a preview: cloud files go to MediaPreview, while results known only by their
 * address are drawn here as a picture or in the player. If such an address fails to load, a notice
 * replaces it.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { MediaPreview } from "@/library/MediaPreview";
import { Player } from "@/library/Player";
import { Picture } from "@/platform/Picture";
import { Notice } from "@/ui/Notice";
import { radii } from "@/ui/theme";
import type { WorkPreview } from "../workPreview";

interface WorkMediaProps {
  accountId: string;
  preview: WorkPreview;
  /** A song, which plays from the phone. */
  music: boolean;
}

/** Shows or plays a finished work. */
export function WorkMedia({ accountId, preview, music }: WorkMediaProps) {
  if (preview.kind === "cloud")
    return <MediaPreview accountId={accountId} {...preview} music={music} height={height} />;
  // The address is the key, so a new one gets a fresh component and a failure of the old one does
  // not hide it.
  return <WorkResultMedia key={preview.url} kind={preview.kind} url={preview.url} />;
}

const failures = {
  image: "原图片暂时无法读取，请返回后重新核对结果。",
  video: "原视频暂时无法播放，请返回后重新核对结果。",
};

/** A work that isn't in the team's library yet. */
function WorkResultMedia({ kind, url }: { kind: "image" | "video"; url: string }) {
  const [hasFailed, setFailed] = useState(false);
  if (hasFailed) return <Notice text={failures[kind]} />;
  if (kind === "video") return <Player url={url} height={height} onError={() => setFailed(true)} />;
  return (
    <Picture
      address={url}
      label="原生成图片"
      fit="contain"
      style={styles.picture}
      onError={() => setFailed(true)}
    />
  );
}

/**
 * Has to stay above styles, which reads it while the module loads. The components above read it
 * only when they are drawn.
 */
const height = 380;

const styles = StyleSheet.create({
  picture: { width: "100%", height, borderRadius: radii.control },
});
