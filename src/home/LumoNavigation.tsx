import { Pressable, StyleSheet, Text, View } from "react-native";
import { Gradient } from "@/ui/Gradient";
import { lumoPalette } from "@/ui/palettes";
import { LumoOriginalIcon } from "./LumoOriginalIcon";

/** `workspaceTab` is the shell's page for which a tab stands. */
const lumoNavigationTabs = [
  { id: "home", label: "首页", workspaceTab: "首页" },
  { id: "inspiration", label: "灵感", workspaceTab: "同款" },
  { id: "works", label: "作品", workspaceTab: "任务" },
  { id: "mine", label: "我的", workspaceTab: "我的" },
] as const;

type LumoTab = (typeof lumoNavigationTabs)[number]["id"];

export const lumoWorkspaceTab = (id: LumoTab) =>
  lumoNavigationTabs.find((tab) => tab.id === id)?.workspaceTab ?? "首页";

/** None for the pages without a tab of their own. */
export const lumoTabForWorkspace = (page: string): LumoTab | undefined =>
  lumoNavigationTabs.find((tab) => tab.workspaceTab === page)?.id;

interface LumoNavigationProps {
  active?: LumoTab;
  onSelect(id: LumoTab): void;
}

export function LumoNavigation({ active, onSelect }: LumoNavigationProps) {
  return (
    <View accessibilityRole="tablist" accessibilityLabel="Lumo 导航" style={styles.bar}>
      <Gradient from="#232827f0" to={lumoPalette.page} direction="down" />
      {lumoNavigationTabs.map(({ id, label }) => {
        const isSelected = id === active;
        const color = isSelected ? lumoPalette.ink : lumoPalette.hint;
        return (
          <Pressable
            key={id}
            accessibilityRole="tab"
            accessibilityLabel={label}
            aria-selected={isSelected}
            style={({ pressed }) => [styles.tab, pressed && styles.pressed]}
            onPress={() => onSelect(id)}
          >
            <LumoOriginalIcon
              name={`${id}_${isSelected ? "selected" : "unselected"}`}
              size={27}
              color={color}
            />
            <Text style={[styles.label, { color }, isSelected && styles.selectedLabel]}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: 70,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: lumoPalette.page,
  },
  tab: { flex: 1, minHeight: 58, alignItems: "center", justifyContent: "center", gap: 2 },
  pressed: { opacity: 0.65 },
  label: { fontSize: 12, lineHeight: 17 },
  selectedLabel: { fontWeight: "600" },
});
