/*
 * Draws one template as a tile for the feed or, in compact form, for a shelf: cover, play mark,
 * name and, in the feed, a line about its author. The cover's height comes from the caller, while
 * the text below it uses the shared tile measures. Those same measures balance the feed's columns
 * before drawing, so the two have to agree.
 */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { LumoTemplate } from "../catalog/catalogRows";
import { lumoCover, lumoMedia } from "../catalog/lumoCatalog";
import { tile } from "./feedLayout";
import { LumoCover } from "./LumoCover";

interface LumoTileProps {
  item: LumoTemplate;
  /** Of its cover. */
  height: number;
  /** Stands on a shelf: without who made it. */
  isCompact?: boolean;
  /**
   * Should keep its identity between renders. The memo compares props shallowly, and a new
   * function each time would redraw every tile.
   */
  onOpen(item: LumoTemplate): void;
}

/** Drawn once: a page more leaves the tiles before it alone. */
export const LumoTile = memo(function LumoTile({
  item,
  height,
  isCompact = false,
  onOpen,
}: LumoTileProps) {
  const { ink } = useTheme();
  return (
    <Touch label={item.name} style={isCompact && styles.compact} onPress={() => onOpen(item)}>
      <LumoCover url={lumoCover(item)} height={height} />
      <View style={styles.film}>
        <UIIcon name="play" size={12} color={ink} />
      </View>
      <Text
        tone="ink"
        numberOfLines={tile.mostLines}
        style={[styles.name, isCompact && styles.compactName]}
      >
        {item.name}
      </Text>
      {!isCompact && <Byline item={item} />}
    </Touch>
  );
});

/**
 * An empty avatar leaves out the picture and a missing count shows as 0. The line's height stays
 * fixed either way, as the column layout counts on it.
 */
const Byline = ({ item: { author_avatar, author_name, like_counts } }: { item: LumoTemplate }) => (
  <View style={styles.byline}>
    {author_avatar !== "" && <Picture address={lumoMedia(author_avatar)} style={styles.author} />}
    <Text kind="tiny" numberOfLines={1} style={styles.authorName}>
      {author_name}
    </Text>
    <Text kind="tiny">♡ {like_counts ?? 0}</Text>
  </View>
);

/**
 * The name and byline take their sizes from the tile measures; a number written here instead would
 * let the feed's columns drift from their computed ends. The compact name has its own sizes, which
 * that computation doesn't cover.
 */
const styles = StyleSheet.create({
  compact: { width: 106 },
  film: {
    position: "absolute",
    top: 8,
    right: 8,
    width: 22,
    height: 22,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 11,
    backgroundColor: veils.dark,
  },
  name: { marginTop: tile.nameTop, fontSize: tile.letter, lineHeight: tile.line },
  compactName: { fontSize: 12, lineHeight: 17 },
  byline: {
    height: tile.byline,
    flexDirection: "row",
    alignItems: "center",
    gap: 5,
    marginTop: tile.bylineTop,
  },
  author: { width: 16, height: 16, borderRadius: 8 },
  authorName: { flex: 1 },
});
