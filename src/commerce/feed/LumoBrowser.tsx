import { ScrollView, StyleSheet, View } from "react-native";
import { lumoPalette } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { LumoTemplate } from "../catalog/catalogRows";
import { templateTool } from "../catalog/commerceTools";
import { lumoCategories, lumoEntries, lumoShopping, lumoToolItems } from "../catalog/lumoCatalog";
import { LumoFeed } from "./LumoFeed";

/** Which templates are looked at: of a category, or of a tool. */
export interface LumoFeedSelection {
  kind: "category" | "tool";
  id: number;
}

function listOf({ kind, id }: LumoFeedSelection) {
  const entry =
    kind === "tool"
      ? lumoEntries.find(({ type, redirect_to }) => type !== 0 && Number(redirect_to) === id)
      : undefined;
  const made = id === templateTool.id ? lumoShopping : lumoToolItems(id);
  if (entry) return { title: entry.name, items: made };
  const category = lumoCategories.find((one) => one.id === id) ?? lumoCategories[0];
  return { chosen: category?.id, items: category?.items ?? [] };
}

interface LumoBrowserProps {
  selection: LumoFeedSelection;
  /** Of the page. */
  width: number;
  onBrowse(selection: LumoFeedSelection): void;
  onOpen(item: LumoTemplate): void;
}

/** All templates, category by category, or those of one tool. */
export function LumoBrowser({ selection, width, onBrowse, onOpen }: LumoBrowserProps) {
  const { title, chosen, items } = listOf(selection);
  return (
    <View style={styles.page}>
      {title && (
        <Text kind="heading" style={styles.side}>
          {title}
        </Text>
      )}
      <ScrollView
        horizontal
        accessibilityRole="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.chips}
      >
        {lumoCategories.map((category) => (
          <Chip
            key={category.id}
            title={category.title}
            isChosen={category.id === chosen}
            onPress={() => onBrowse({ kind: "category", id: category.id })}
          />
        ))}
      </ScrollView>
      {items.length === 0 && (
        <Text tone="muted" style={styles.empty}>
          此工具暂无公开案例
        </Text>
      )}
      <LumoFeed templates={items} width={width} onOpen={onOpen} />
    </View>
  );
}

interface ChipProps {
  title: string;
  isChosen: boolean;
  onPress(): void;
}

const Chip = ({ title, isChosen, onPress }: ChipProps) => (
  <Touch
    accessibilityRole="tab"
    label={title}
    aria-selected={isChosen}
    style={[styles.chip, isChosen && styles.chosen]}
    onPress={onPress}
  >
    <Text kind="small" style={isChosen && styles.chosenTitle}>
      {title}
    </Text>
  </Touch>
);

const styles = StyleSheet.create({
  page: { gap: 12, paddingTop: 10 },
  side: { paddingHorizontal: 12 },
  chips: { gap: 8, paddingHorizontal: 12 },
  chip: {
    minHeight: 44,
    justifyContent: "center",
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: lumoPalette.surface,
  },
  chosen: { backgroundColor: lumoPalette.selected },
  chosenTitle: { color: lumoPalette.onTint, fontWeight: "600" },
  empty: { paddingVertical: 72, textAlign: "center" },
});
