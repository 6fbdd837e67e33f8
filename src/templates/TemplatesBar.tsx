import { Pressable, StyleSheet, Text, View } from "react-native";
import { Path, Svg } from "@/platform/svg";
import { mobile, orlim } from "@/ui/palettes";
import { orlimStyles } from "./orlimStyles";
import { searchHint } from "./TemplateSearch";

interface TemplatesBarProps {
  onSearch(): void;
  onMembership(): void;
}

export const TemplatesBar = ({ onSearch, onMembership }: TemplatesBarProps) => (
  <View style={styles.bar}>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="搜索同款"
      style={styles.search}
      onPress={onSearch}
    >
      <Text style={styles.searchText}>{`⌕\u3000${searchHint}`}</Text>
    </Pressable>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="会员权益"
      style={styles.crown}
      onPress={onMembership}
    >
      <Svg width={20} height={20} viewBox="0 0 24 24">
        <Path d="M4 7 8 11 12 5 16 11 20 7 18 19H6Z" fill="#ffffff" />
      </Svg>
    </Pressable>
  </View>
);

const styles = StyleSheet.create({
  bar: { flexDirection: "row", gap: 10, paddingHorizontal: 12 },
  search: {
    flex: 1,
    height: 40,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: orlim.raised,
  },
  searchText: { color: orlimStyles.muted, fontSize: 14 },
  crown: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    backgroundColor: mobile.primary,
  },
});
