/*
 * Draws what stands above the works: a line with title and links, a scrolling row of filter chips,
 * and a notice when reading has failed. The chosen filter comes from the gallery's store, loading
 * and error from its page. Presses go back to the gallery or to onViewAll, and the changed stores
 * then redraw the heading, so it keeps no state of its own.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { type Gallery, workFilters } from "./galleryFlow";

interface WorksHeadingProps {
  gallery: Gallery;
  /** None where the page has a title already. */
  title?: string;
  /** Leads from the short list to all works. */
  onViewAll?(): void;
}

/** Above the works: what else there is, and what they can be narrowed down to. */
export function WorksHeading({ gallery, title = "", onViewAll }: WorksHeadingProps) {
  const { page, store } = gallery;
  // Each value is selected by itself, so a change elsewhere in the stores, such as in `wanted`,
  // doesn't redraw the heading.
  const chosen = useStore(store, ({ filter }) => filter);
  const loading = useStore(page.state, (state) => state.loading);
  const error = useStore(page.state, (state) => state.error);
  // With onViewAll there is one link; without it there are two, for reloading and for the shared
  // links. An empty title is still drawn, as its flex of 1 keeps the links at the right edge.
  // Reloading by the link is barred while a read is running.
  return (
    <View style={styles.column}>
      <View style={styles.line}>
        <Text kind="section" style={styles.title}>
          {title}
        </Text>
        {onViewAll && <HeadingLink title="查看全部 ›" onPress={onViewAll} />}
        {!onViewAll && <HeadingLink title="刷新" disabled={loading} onPress={gallery.reload} />}
        {!onViewAll && (
          <HeadingLink title="分享记录" label="成片分享记录" onPress={gallery.showShares} />
        )}
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.filters}
        contentContainerStyle={styles.chips}
      >
        {workFilters.map((filter) => (
          <FilterChip
            key={filter}
            title={filter}
            isChosen={filter === chosen}
            onPress={() => gallery.choose(filter)}
          />
        ))}
      </ScrollView>
      <Notice text={error} action={{ title: "重新读取", onPress: gallery.reload }} />
    </View>
  );
}

interface HeadingLinkProps {
  title: string;
  label?: string;
  disabled?: boolean;
  onPress(): void;
}

/**
 * The label is what a screen reader says. It defaults to the title and is given separately where
 * the visible words say too little alone, as with "分享记录".
 */
const HeadingLink = ({ title, label = title, disabled, onPress }: HeadingLinkProps) => (
  <Touch label={label} disabled={disabled} style={styles.link} onPress={onPress}>
    <Text kind="small" tone="link">
      {title}
    </Text>
  </Touch>
);

interface FilterChipProps {
  title: string;
  isChosen: boolean;
  onPress(): void;
}

/**
 * One of a group of which exactly one is chosen, hence the radio role. Pressing the chosen chip
 * again is not ignored: `choose` sets the number of wanted works back to one page, though rows
 * already read stay.
 */
function FilterChip({ title, isChosen, onPress }: FilterChipProps) {
  const { surface, primary } = useTheme();
  return (
    <Touch
      accessibilityRole="radio"
      label={title}
      aria-checked={isChosen}
      style={[styles.chip, { backgroundColor: isChosen ? primary : surface }]}
      onPress={onPress}
    >
      <Text kind="small" tone={isChosen ? "onPrimary" : "body"}>
        {title}
      </Text>
    </Touch>
  );
}

/**
 * The column's padding of 16 is undone by the filters' margin of -16, and the chips' own padding
 * puts the first chip back in line with the title.
 */
const styles = StyleSheet.create({
  column: { gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
  line: { flexDirection: "row", alignItems: "center", gap: 16 },
  title: { flex: 1 },
  link: { minHeight: 44, justifyContent: "center" },
  // They scroll from one edge of the page to the other.
  filters: { marginHorizontal: -16 },
  chips: { gap: 8, paddingHorizontal: 16 },
  chip: {
    minHeight: 36,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: radii.round,
  },
});
