/*
 * Shows all tools of one catalog category as large cards, two in a row, under a header with a way
 * back. The category is looked up by its id in the shipped catalog, so nothing is loaded. A
 * pressed card hands its whole entry to onFeature.
 */
import { StyleSheet, View } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { BackButton } from "@/ui/BackButton";
import { usePageWidth } from "@/ui/pageWidth";
import { caption } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { type CatalogEntry, orlimHomeCatalog } from "./homeCatalog";
import { ToolCard } from "./ToolCard";

interface OrlimCategoryScreenProps {
  categoryId: number;
  onBack(): void;
  onFeature(entry: CatalogEntry): void;
}

export function OrlimCategoryScreen({ categoryId, onBack, onFeature }: OrlimCategoryScreenProps) {
  // The page itself spans the window, while the cards are measured by the page width.
  const { width } = useWindowSize();
  // Two cards, the gap between them and the margins fill a phone exactly.
  const cardWidth = (usePageWidth() - 21) / 2;
  const { page: backgroundColor } = useTheme();
  const category = orlimHomeCatalog.categoryList.find(({ id }) => id === categoryId);
  // An unknown id shows nothing at all, not even the way back. The hooks stand above this return,
  // since React needs them called in the same order each time.
  if (!category) return null;
  return (
    <View style={[styles.page, { width, backgroundColor }]}>
      <View style={styles.header}>
        <BackButton label="返回首页" style={styles.back} onPress={onBack} />
        <Text kind="section" style={styles.title}>
          {category.name}
        </Text>
      </View>
      <View style={styles.grid}>
        {category.insList.map((entry, index) => (
          <ToolCard
            // biome-ignore lint/suspicious/noArrayIndexKey: a tool may stand twice in a list that never changes
            key={`${index}:${entry.id}`}
            isLarge
            entry={entry}
            width={cardWidth}
            onPress={() => onFeature(entry)}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * The grid's padding of 8 on both sides and its gap of 5 are the 21 taken off for the card width.
 * On a page 375 wide a card gets 177, and 2 × 177 + 21 is 375 again. Change them together, or the
 * second card wraps.
 */
const styles = StyleSheet.create({
  // The shell's pages have margins, which this page takes back.
  page: { flexGrow: 1, marginHorizontal: -16, paddingBottom: 12 },
  header: { height: 56, flexDirection: "row", alignItems: "center" },
  back: { alignItems: "center" },
  title: { color: caption.ink, fontWeight: "400" },
  grid: { flexDirection: "row", flexWrap: "wrap", gap: 5, paddingHorizontal: 8 },
});
