/*
 * Draws a row with a wide button that looks like a search field and a small crown button beside
 * it. The bar keeps no state: each press goes straight to a callback from the parent. Nothing is
 * typed here, since the field is a button showing the search hint.
 */
import { StyleSheet, View } from "react-native";
import { Path, Svg } from "@/platform/svg";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { searchHint } from "./TemplateSearch";

interface TemplatesBarProps {
  onSearch(): void;
  onMembership(): void;
}

export function TemplatesBar({ onSearch, onMembership }: TemplatesBarProps) {
  const { raised, primary, onPrimary } = useTheme();
  return (
    <View style={styles.bar}>
      <Touch
        label="搜索同款"
        style={[styles.search, { backgroundColor: raised }]}
        onPress={onSearch}
      >
        <Text tone="muted">{`⌕\u3000${searchHint}`}</Text>
      </Touch>
      <Touch
        label="会员权益"
        style={[styles.crown, { backgroundColor: primary }]}
        onPress={onMembership}
      >
        <Svg width={20} height={20} viewBox="0 0 24 24">
          <Path d="M4 7 8 11 12 5 16 11 20 7 18 19H6Z" fill={onPrimary} />
        </Svg>
      </Touch>
    </View>
  );
}

/**
 * The search button takes the width that the 40-wide crown leaves; its radius is half its height,
 * so its ends are round.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: "row", gap: 10, paddingHorizontal: 12 },
  search: {
    flex: 1,
    height: 40,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: 20,
  },
  crown: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.card,
  },
});
