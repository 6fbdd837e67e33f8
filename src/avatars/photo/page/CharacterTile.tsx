import { StyleSheet } from "react-native";
import { OrlimCover } from "@/ui/OrlimCover";
import { PictureCaption } from "@/ui/PictureCaption";
import { usePageWidth } from "@/ui/pageWidth";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

export const tileGap = 8;
export const tileMargin = 16;

/** The size of a tile where several stand in a row. */
export function useTileSize(count: number, ratio = 1.34) {
  const room = usePageWidth() - 2 * tileMargin - (count - 1) * tileGap;
  const width = Math.floor(room / count);
  return { width, height: Math.round(width * ratio) };
}

interface CharacterTileProps {
  label: string;
  /** On the lower edge of the picture. */
  name?: string;
  url: string;
  size: { width: number; height: number };
  /** For one of several choices. */
  isChosen?: boolean;
  disabled?: boolean;
  /** Gets a new address for the picture. */
  onRetry?(): Promise<unknown>;
  onPress(): void;
}

/** Someone to be chosen by their picture. */
export function CharacterTile({ label, name, url, size, isChosen, ...props }: CharacterTileProps) {
  const { disabled, onRetry, onPress } = props;
  const isChoice = isChosen !== undefined;
  const edge = isChoice ? 2 : 0;
  const { primary } = useTheme();
  return (
    <Touch
      accessibilityRole={isChoice ? "radio" : "button"}
      aria-checked={isChosen}
      label={label}
      disabled={disabled}
      style={[
        styles.tile,
        size,
        { borderWidth: edge, borderColor: isChosen ? primary : "transparent" },
      ]}
      onPress={onPress}
    >
      <OrlimCover url={url} height={size.height - 2 * edge} onRetry={onRetry} />
      {name !== undefined && <PictureCaption>{name}</PictureCaption>}
    </Touch>
  );
}

const styles = StyleSheet.create({
  tile: { borderRadius: radii.card, overflow: "hidden" },
});
