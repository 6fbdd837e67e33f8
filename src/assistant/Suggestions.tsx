import { Pressable, StyleSheet, Text, View } from "react-native";
import { orlim } from "@/ui/palettes";
import type { AssistantCard } from "./assistantCards";
import { assistantSuggestions } from "./assistantCatalog";
import type { AssistantPage } from "./assistantPage";
import { EaseIn } from "./EaseIn";

interface SuggestionsProps {
  card: AssistantCard["key"];
  page: AssistantPage;
}

export const Suggestions = ({ card, page }: SuggestionsProps) => (
  <EaseIn down={14} style={styles.panel}>
    <View style={styles.heading}>
      <Text style={styles.title}>试一试</Text>
      <Pressable
        accessibilityRole="button"
        style={({ pressed }) => [styles.more, pressed && styles.pressed]}
        onPress={() => page.say("暂时无法读取更多推荐，请稍后再试")}
      >
        <Text style={styles.moreText}>换一批 ⟳</Text>
      </Pressable>
    </View>
    {assistantSuggestions[card].map((suggestion) => (
      <Pressable
        key={suggestion}
        accessibilityRole="button"
        accessibilityLabel={suggestion}
        style={({ pressed }) => [styles.suggestion, pressed && styles.pressed]}
        onPress={() => page.suggest(suggestion)}
      >
        <Text style={styles.text}>
          <Text style={styles.spark}>✦ </Text>
          {suggestion}
        </Text>
      </Pressable>
    ))}
  </EaseIn>
);

const styles = StyleSheet.create({
  panel: {
    paddingHorizontal: 16,
    paddingBottom: 6,
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  title: { color: orlim.muted, fontSize: 12 },
  more: { minHeight: 40, justifyContent: "center" },
  moreText: { color: orlim.secondary, fontSize: 12 },
  pressed: { opacity: 0.6 },
  suggestion: {
    minHeight: 44,
    justifyContent: "center",
    paddingVertical: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: orlim.edge,
  },
  text: { color: orlim.ink, fontSize: 14, lineHeight: 21 },
  spark: { color: "#8fa8ff" },
});
