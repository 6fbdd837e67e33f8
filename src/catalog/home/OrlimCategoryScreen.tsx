/*
 * Shows the tools of one catalogue category as a wrapping grid of cover cards under a header with
 * a back button. The category is looked up by id at each render, and a press hands the whole entry
 * to the parent. Card sizes are worked out once here from the window, so that the cards of the
 * grid agree.
 */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { OrlimCover } from "@/ui/OrlimCover";
import { orlim } from "@/ui/palettes";
import { CardMask } from "./CardMask";
import { type CatalogEntry, entryLabel, isAnalysis, orlimHomeCatalog } from "./homeCatalog";
import { phoneWidth } from "./useDesignScale";

interface OrlimCategoryScreenProps {
  categoryId: number;
  onBack(): void;
  onFeature(entry: CatalogEntry): void;
}

export function OrlimCategoryScreen({ categoryId, onBack, onFeature }: OrlimCategoryScreenProps) {
  // The page spans the whole window, but cards stop growing at the phone width. At 390 a card is
  // (390 - 21) / 2 = 184.5, and two cards, the gap of 5 and the margins of 16 make 390 again. A
  // wider window fits more cards in a row.
  const { width } = useWindowSize();
  const category = orlimHomeCatalog.categoryList.find(({ id }) => id === categoryId);
  // An unknown id draws nothing at all, not even the back button, so the parent should pass an id
  // from the catalogue.
  if (!category) return null;
  // Two cards, the gap between them and the margins fill a phone exactly.
  const cardWidth = (Math.min(width, phoneWidth) - 21) / 2;
  return (
    <View style={[styles.page, { width }]}>
      <View style={styles.header}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="返回首页"
          style={styles.back}
          onPress={onBack}
        >
          <Text style={styles.backMark}>‹</Text>
        </Pressable>
        <Text style={styles.title}>{category.name}</Text>
      </View>
      <View style={styles.grid}>
        {category.insList.map((entry, index) => (
          <ToolCard
            // biome-ignore lint/suspicious/noArrayIndexKey: a tool may stand twice in a list that never changes
            key={`${index}:${entry.id}`}
            entry={entry}
            width={cardWidth}
            onPress={() => onFeature(entry)}
          />
        ))}
      </View>
    </View>
  );
}

interface ToolCardProps {
  entry: CatalogEntry;
  width: number;
  onPress(): void;
}

/**
 * The cover is four thirds as high as wide: a card of 184.5 gets one of 246. The name lies over it
 * either as a picture of lettering or as plain text.
 */
function ToolCard({ entry, width, onPress }: ToolCardProps) {
  // Analysis entries get the text caption, as does any entry without a largeMask.
  const lettering = isAnalysis(entry) ? undefined : entry.largeMask;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={entryLabel(entry)}
      style={[styles.card, { width }]}
      onPress={onPress}
    >
      <OrlimCover url={entry.largeCover ?? entry.cover} height={(width * 4) / 3} />
      {lettering ? (
        <CardMask address={lettering} />
      ) : (
        <Text style={styles.caption}>{entryLabel(entry)}</Text>
      )}
    </Pressable>
  );
}

/**
 * The grid's gap of 5 and padding of 8 on each side make up the 21 subtracted from the window's
 * width above; changing one requires changing the other.
 */
const styles = StyleSheet.create({
  // The shell's pages have margins, which this page takes back.
  page: { flexGrow: 1, marginHorizontal: -16, paddingBottom: 12, backgroundColor: orlim.page },
  header: { height: 56, flexDirection: "row", alignItems: "center" },
  back: { width: 44, height: 48, alignItems: "center", justifyContent: "center" },
  backMark: { color: "#ffffff", fontSize: 30, fontWeight: "300" },
  title: { color: "#ffffff", fontSize: 16 },
  grid: { flexDirection: "row", flexWrap: "wrap", gap: 5, paddingHorizontal: 8 },
  card: { borderRadius: 17, overflow: "hidden" },
  caption: {
    position: "absolute",
    top: 14,
    left: 16,
    right: 8,
    color: "#ffffff",
    fontSize: 16,
    fontWeight: "600",
    textShadowColor: "#000000",
    textShadowRadius: 3,
  },
});
