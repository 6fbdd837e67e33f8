/*
 * Draws one tool as a coloured card, made to stand two in a row. The width is worked out from the
 * page, so it fits only in a container that uses cardGrid and leaves the same margin at both
 * sides. A press looks up the full profile by id and passes that on, not the short one from the
 * props.
 */
import { StyleSheet, View } from "react-native";
import { Gradient } from "@/ui/Gradient";
import { useDesignScale, usePageWidth } from "@/ui/pageWidth";
import { writingCards } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { WritingProfile } from "./catalog/writingCatalog";
import { writingProfile } from "./writingTask";

interface WritingToolCardProps {
  profile: Pick<WritingProfile, "id" | "title" | "subtitle">;
  /** Its place among the others, which gives its colour. */
  index: number;
  /** How many people use the tool. */
  usageCount?: number;
  /** Smaller, where related tools are offered. */
  compact?: boolean;
  /**
   * The border is there in both states and merely transparent when not selected, so a selection
   * doesn't shift the content.
   */
  selected?: boolean;
  onOpen(profile: WritingProfile): void;
}

/**
 * Used for the card width and for cardGrid; if the two differed, a row would no longer come out
 * even.
 */
const gap = 10;
const margin = 16;

export function WritingToolCard(props: WritingToolCardProps) {
  const { profile, index, usageCount = -1, compact = false, selected = false, onOpen } = props;
  const scale = useDesignScale();
  // On a page 390 wide this gives (390 - 32 - 10) / 2 - 0.1 = 173.9. The small cut keeps rounding
  // from pushing the second card onto the next line.
  const width = (usePageWidth() - 2 * margin - gap) / 2 - 0.1;
  // Colours repeat once the palette is used up; the fallback covers an index that finds none, such
  // as a negative one.
  const { from, to, accent } = writingCards[index % writingCards.length] ?? writingCards[0];
  // Zero is a count and is shown; the default of -1, fractions and NaN give a dash.
  const isCounted = Number.isSafeInteger(usageCount) && usageCount >= 0;
  return (
    <Touch
      label={profile.title}
      aria-selected={selected}
      style={[
        styles.card,
        { width, minHeight: (compact ? 280 : 360) * scale },
        { borderColor: selected ? accent : "transparent" },
      ]}
      onPress={() => onOpen(writingProfile(profile.id))}
    >
      <Gradient from={from} to={to} direction="diagonal" />
      <Text kind={compact ? "body" : "entry"} numberOfLines={1} style={styles.title}>
        {profile.title}
      </Text>
      <View style={[styles.rule, { backgroundColor: accent }]} />
      <Text kind="note" numberOfLines={3} style={styles.subtitle}>
        {profile.subtitle}
      </Text>
      <View style={styles.foot}>
        <Text kind="tiny">{isCounted ? usageCount : "— "}人使用</Text>
        <Text kind="small" style={{ color: accent }}>
          ➜
        </Text>
      </View>
    </Touch>
  );
}

/**
 * Used outside StyleSheet.create, so "as const" is what keeps "row" and "wrap" from widening to
 * plain strings.
 */
export const cardGrid = { flexDirection: "row", flexWrap: "wrap", gap } as const;

const styles = StyleSheet.create({
  card: { gap: 8, padding: 14, borderRadius: 16, borderWidth: 1, overflow: "hidden" },
  title: { fontWeight: "600" },
  rule: { width: 22, height: 2, borderRadius: 1 },
  subtitle: { flex: 1 },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
