/*
 * Draws one catalog tool as a card: a cover, and on it either a lettering picture or the tool's
 * name as text. The small and the large form choose their own pictures, corners and text style.
 */
import { StyleSheet } from "react-native";
import { OrlimCover } from "@/ui/OrlimCover";
import { useDesignScale } from "@/ui/pageWidth";
import { caption } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { CardMask } from "./CardMask";
import { type CatalogEntry, entryLabel, isAnalysis } from "./homeCatalog";

interface ToolCardProps {
  entry: CatalogEntry;
  width: number;
  /** Shows the pictures that are made for a large card. */
  isLarge?: boolean;
  onPress(): void;
}

/**
 * The cover is always 3 to 4, so a width of 276 gives a height of 368.
 */
export function ToolCard({ entry, width, isLarge = false, onPress }: ToolCardProps) {
  const scale = useDesignScale();
  const borderRadius = isLarge ? 17 : 32 * scale;
  // The first is made for this size; the other steps in when the entry has none.
  const [cover, otherCover] = isLarge
    ? [entry.largeCover, entry.cover]
    : [entry.cover, entry.largeCover];
  const lettering = isLarge ? entry.largeMask : entry.mask;
  return (
    <Touch
      label={entryLabel(entry)}
      style={[styles.card, { width, borderRadius }]}
      onPress={onPress}
    >
      <OrlimCover url={cover ?? otherCover} height={(width * 4) / 3} />
      {lettering && !isAnalysis(entry) ? (
        <CardMask address={lettering} />
      ) : (
        <Text kind="tiny" style={[styles.name, isLarge && styles.largeName]}>
          {entryLabel(entry)}
        </Text>
      )}
    </Touch>
  );
}

const styles = StyleSheet.create({
  card: { overflow: "hidden" },
  name: {
    position: "absolute",
    top: 9,
    left: 8,
    right: 6,
    color: caption.ink,
    fontWeight: "700",
    textShadowColor: caption.shadow,
    textShadowRadius: 3,
  },
  largeName: { top: 14, left: 16, right: 8, fontSize: 16, lineHeight: 22, fontWeight: "600" },
});
