/*
 * Shows a catalog film as a still cover with a play mark and puts the video player in its place
 * once tapped. The tap flips local state that nothing here flips back, so the cover returns with a
 * new mount. Cover and player share one height, which keeps the layout still during the swap.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { PlayMark } from "@/ui/PlayMark";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { lumoMedia } from "../catalog/lumoCatalog";
import { useContentWidth } from "../contentWidth";

interface SamplePlayerProps {
  name: string;
  video: string;
  cover: string;
  height?: number;
}

/** A film of the catalog: its cover until it is tapped. */
export function SamplePlayer({ name, video, cover, ...size }: SamplePlayerProps) {
  // Computed even when a height is passed, because a hook may not be called conditionally; a
  // content width of 350 gives 149.8, rounded to 150.
  const usual = Math.round(useContentWidth() * 0.428);
  const { height = usual } = size;
  const { raised } = useTheme();
  const [isPlaying, setPlaying] = useState(false);
  if (isPlaying) return <ApkSampleVideo url={lumoMedia(video)} height={height} label={name} />;
  return (
    <Touch
      label={`播放${name}`}
      style={[styles.poster, { height, backgroundColor: raised }]}
      onPress={() => setPlaying(true)}
    >
      <Picture address={lumoMedia(cover)} fit="contain" style={StyleSheet.absoluteFill} />
      <PlayMark size={24} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  poster: {
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.card,
    overflow: "hidden",
  },
});
