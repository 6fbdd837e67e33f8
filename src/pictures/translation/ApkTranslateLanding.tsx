/*
 * Lays out the entrance to translation: a cover with a back button on it, then a card for each
 * configured entry. The first two cards share a row and the later ones each take the full width.
 * Pressing a card reports its place, not its id, so the order of the configured items matters to
 * whoever handles onChoose. Sizes are mostly multiples of the design scale.
 */
import { StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { BackButton } from "@/ui/BackButton";
import { Page } from "@/ui/Page";
import { useDesignScale } from "@/ui/pageWidth";
import { caption, veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii } from "@/ui/theme";
import { type TranslationEntry, translationEntryConfig } from "./translationEntryConfig";

interface ApkTranslateLandingProps {
  onBack(): void;
  /** Gets the place of the card. */
  onChoose(index: number): void;
}

const { cover, items } = translationEntryConfig;

/** The ways to translate, of which the first two stand side by side. */
export function ApkTranslateLanding({ onBack, onChoose }: ApkTranslateLandingProps) {
  const unit = useDesignScale();
  // Places 0 and 1 are narrow cards, and from 2 on they are wide. The reported place stops at 2,
  // so a fourth card, at place 3, also reports 2.
  const card = (item: TranslationEntry, index: number) => (
    <EntryCard
      key={item.id}
      entry={item}
      isWide={index > 1}
      onPress={() => onChoose(Math.min(index, 2))}
    />
  );
  // After slice(2) the count starts at 0 again, so 2 is added back. Without it the third card
  // would come out narrow and report place 0.
  return (
    <Page header={null}>
      <View style={styles.hero}>
        <Picture
          address={cover}
          label="翻译功能介绍"
          fit="fill"
          style={{ width: "100%", height: 1440 * unit }}
        />
        <BackButton
          label="返回全部"
          style={[styles.back, { left: 40 * unit, top: 34 * unit }]}
          onPress={onBack}
        />
      </View>
      <View style={[styles.cards, { gap: 21 * unit, marginTop: 20 * unit }]}>
        <View style={styles.row}>{items.slice(0, 2).map(card)}</View>
        {items.slice(2).map((item, index) => card(item, index + 2))}
      </View>
    </Page>
  );
}

interface EntryCardProps {
  entry: TranslationEntry;
  isWide: boolean;
  onPress(): void;
}

function EntryCard({ entry, isWide, onPress }: EntryCardProps) {
  const unit = useDesignScale();
  const icon = { width: 128 * unit, height: 128 * unit };
  // On a narrow card the icon rises 64 units above the upper edge, half of its 128. On a wide one
  // it lies inside, at the left.
  const place = isWide ? { left: 42 * unit, top: 37 * unit } : { left: 52 * unit, top: -64 * unit };
  // The wide card's icon ends at 42 + 128 = 170 units, so words that begin at 200 clear it by 30.
  // On a narrow card the words are pushed down instead, below the icon.
  const words = isWide
    ? { paddingLeft: 200 * unit }
    : { paddingLeft: 40 * unit, paddingTop: 50 * unit };
  // The half style lets two cards divide the row evenly. The ground comes first so that icon and
  // words are drawn over it.
  return (
    <Touch
      label={entry.title}
      style={[{ height: (isWide ? 202 : 236) * unit }, !isWide && styles.half]}
      onPress={onPress}
    >
      <Picture address={entry.cover} fit="fill" style={styles.ground} />
      <Picture address={entry.icon} style={[styles.icon, icon, place]} />
      <View style={[styles.words, words]}>
        <Text style={[styles.title, { fontSize: 40 * unit, lineHeight: 56 * unit }]}>
          {entry.title}
        </Text>
        <Text style={[styles.subtitle, { fontSize: 30 * unit, lineHeight: 44 * unit }]}>
          {entry.subtitle}
        </Text>
      </View>
      <Text style={[styles.marks, { top: 22 * unit, right: 30 * unit, fontSize: 22 * unit }]}>
        ▸▸▸
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  // The page leaves a little room above what it shows.
  hero: { marginTop: -4 },
  back: {
    position: "absolute",
    height: 44,
    alignItems: "center",
    borderRadius: radii.round,
    backgroundColor: veils.dark,
  },
  cards: { paddingHorizontal: 12 },
  row: { flexDirection: "row", gap: 10 },
  half: { flex: 1 },
  ground: { ...StyleSheet.absoluteFill, borderRadius: radii.card },
  icon: { position: "absolute" },
  words: { flex: 1, justifyContent: "center" },
  title: { fontWeight: "700", color: caption.ink },
  subtitle: { color: caption.ink },
  marks: { position: "absolute", color: caption.ink, opacity: 0.6 },
});
