/*
 * Lists the example instructions for the chosen card. Pressing one hands its text to page.suggest,
 * which fills the instruction and clears the card but sends nothing. The link in the heading
 * leaves the list as it is and just raises a notice through page.say.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { type AssistantCard, assistantSuggestions } from "./assistantCatalog";
import type { AssistantPage } from "./assistantPage";
import { EaseIn } from "./EaseIn";

interface SuggestionsProps {
  /**
   * Drawn from the catalog's cards, so the lookup in assistantSuggestions needs no fallback.
   */
  card: AssistantCard["key"];
  page: AssistantPage;
}

/**
 * A suggestion's text is also its React key, so no text may occur twice within one card's list.
 */
export function Suggestions({ card, page }: SuggestionsProps) {
  const { surface, line } = useTheme();
  return (
    <EaseIn down={14} style={[styles.panel, { backgroundColor: surface }]}>
      <View style={styles.heading}>
        <Text kind="note">试一试</Text>
        <Touch style={styles.more} onPress={() => page.say("暂时无法读取更多推荐，请稍后再试")}>
          <Text kind="note" tone="body">
            换一批 ⟳
          </Text>
        </Touch>
      </View>
      {assistantSuggestions[card].map((suggestion) => (
        <Touch
          key={suggestion}
          label={suggestion}
          style={[styles.suggestion, { borderTopColor: line }]}
          onPress={() => page.suggest(suggestion)}
        >
          <Text tone="ink">
            <Text tone="link">✦ </Text>
            {suggestion}
          </Text>
        </Touch>
      ))}
    </EaseIn>
  );
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: 16, paddingBottom: 6, borderRadius: radii.group },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  more: { minHeight: 44, justifyContent: "center" },
  suggestion: {
    minHeight: 44,
    justifyContent: "center",
    paddingVertical: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
