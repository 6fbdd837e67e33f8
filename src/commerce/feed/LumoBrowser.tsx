import { useDeferredValue, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { Field } from "@/ui/Field";
import { HeaderButton } from "@/ui/HeaderButton";
import { lumoPalette } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useAndroidBack } from "@/ui/useAndroidBack";
import type { LumoTemplate } from "../catalog/catalogRows";
import { lumoCategories, lumoEntries, lumoShopping, lumoToolItems } from "../catalog/lumoCatalog";
import { LumoFeed } from "./LumoFeed";
import { searchLumo } from "./searchLumo";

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
  if (entry) return { title: entry.name, items: id === 11 ? lumoShopping : lumoToolItems(id) };
  const category = lumoCategories.find((one) => one.id === id) ?? lumoCategories[0];
  return { chosen: category?.id, items: category?.items ?? [] };
}

/** Who comes back from a form finds the search that led there. Another choice begins anew. */
const searches = new WeakMap<LumoFeedSelection, string>();

interface LumoBrowserProps {
  selection: LumoFeedSelection;
  /** Of the page. */
  width: number;
  onBrowse(selection: LumoFeedSelection): void;
  onOpen(item: LumoTemplate): void;
}

/** All templates, category by category or by what the user types. */
export function LumoBrowser({ selection, width, onBrowse, onOpen }: LumoBrowserProps) {
  const [query, setQuery] = useState(searches.get(selection) ?? "");
  const wanted = useDeferredValue(query.trim());
  const { title, chosen, items } = listOf(selection);
  const found = wanted === "" ? items : searchLumo(wanted);
  const search = (text: string) => {
    searches.set(selection, text);
    setQuery(text);
  };
  useAndroidBack(() => {
    if (query === "") return false;
    search("");
    return true;
  });
  return (
    <View style={styles.page}>
      {title && (
        <Text kind="heading" style={styles.side}>
          {title}
        </Text>
      )}
      <View style={[styles.side, styles.row]}>
        <View style={styles.room}>
          <Field
            label="搜索同款"
            placeholder="搜商品、剧情或作者"
            returnKeyType="search"
            value={query}
            maxLength={40}
            style={styles.search}
            onChangeText={search}
          />
        </View>
        {query !== "" && <HeaderButton title="取消" onPress={() => search("")} />}
      </View>
      {wanted === "" && (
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
      )}
      {found.length === 0 && (
        <Text tone="muted" style={styles.empty}>
          {wanted === "" ? "此工具暂无公开案例" : "没有找到相关同款"}
        </Text>
      )}
      <LumoFeed key={wanted} templates={found} width={width} onOpen={onOpen} />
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
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  room: { flex: 1 },
  search: { minHeight: 42, paddingVertical: 0, borderRadius: 21 },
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
