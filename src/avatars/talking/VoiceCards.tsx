/*
 * Lays out a row of equal cards, each an icon, a title and a note that act as one button. It holds
 * no state: the caller brings the cards with their actions, and one flag disables them all
 * together.
 */
import { StyleSheet, View } from "react-native";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";

interface VoiceCardsProps {
  /**
   * The title is also the React key and the spoken label, so two cards of one row must not share
   * it.
   */
  cards: { title: string; note: string; icon: string; onPress(): void }[];
  disabled: boolean;
}

/** The ways to what is heard. */
export function VoiceCards({ cards, disabled }: VoiceCardsProps) {
  // The least height follows the page, 366 at a scale of 1 and 183 at 0.5, and a longer note can
  // still make a card grow.
  const scale = useDesignScale();
  const { surface, link } = useTheme();
  return (
    <View style={styles.row}>
      {cards.map(({ title, note, icon, onPress }) => (
        <Touch
          key={title}
          label={title}
          disabled={disabled}
          style={[styles.card, { minHeight: 366 * scale, backgroundColor: surface }]}
          onPress={onPress}
        >
          <UIIcon name={icon} size={28} color={link} />
          <Text kind="small" tone="ink">
            {title}
          </Text>
          <Text kind="tiny" style={styles.middle}>
            {note}
          </Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 8 },
  card: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    paddingHorizontal: 6,
    borderRadius: radii.card,
  },
  middle: { textAlign: "center" },
});
