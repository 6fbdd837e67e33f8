/*
 * Draws one picture tile that acts as a radio button, with a play mark, a caption and an outline
 * over or beside the cover as the props ask. It keeps no state: a press only calls `onPress`, and
 * the outline appears once the caller passes `isChosen` back as true.
 */
import { StyleSheet, View } from "react-native";
import { OrlimCover } from "@/ui/OrlimCover";
import { PictureCaption } from "@/ui/PictureCaption";
import { PlayMark } from "@/ui/PlayMark";
import { veils } from "@/ui/palettes";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

interface SampleTileProps {
  title: string;
  imageUrl: string;
  /** Whether it shows a film. */
  isFilm?: boolean;
  isChosen: boolean;
  /**
   * Goes to the cover alone; the tile itself is given no height.
   */
  height: number;
  /** Where it doesn't fill its place. */
  width?: number;
  onPress(): void;
}

/** A template among others, by its picture. */
export function SampleTile({ title, imageUrl, isFilm = true, isChosen, ...tile }: SampleTileProps) {
  const { primary } = useTheme();
  return (
    <Touch
      accessibilityRole="radio"
      label={title}
      aria-checked={isChosen}
      style={[styles.tile, { width: tile.width }]}
      onPress={tile.onPress}
    >
      <OrlimCover url={imageUrl} height={tile.height} />
      {isFilm && (
        <View style={styles.play}>
          <PlayMark size={11} />
        </View>
      )}
      <PictureCaption>{title}</PictureCaption>
      {isChosen && <View style={[styles.outline, { borderColor: primary }]} />}
    </Touch>
  );
}

/**
 * The play mark and outline are positioned absolutely, so showing them moves nothing. The outline
 * repeats the tile's radius to follow the corners that `overflow` clips.
 */
const styles = StyleSheet.create({
  tile: { borderRadius: radii.control, overflow: "hidden" },
  play: {
    position: "absolute",
    top: 6,
    right: 6,
    width: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.round,
    backgroundColor: veils.dark,
  },
  outline: { ...StyleSheet.absoluteFill, borderWidth: 2, borderRadius: radii.control },
});
