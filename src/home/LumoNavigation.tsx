/*
 * Draws the bottom tab bar and translates between its tabs and the pages of the shell. One table
 * drives the labels, the icons and both translations, so a tab is added or renamed there. The bar
 * holds no state: the caller passes the active tab and hears of a press through `onSelect`.
 */
import { StyleSheet, View } from "react-native";
import { Gradient } from "@/ui/Gradient";
import { lumoPalette } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { LumoOriginalIcon } from "./LumoOriginalIcon";

/** `workspaceTab` is the shell's page for which a tab stands. */
const lumoNavigationTabs = [
  { id: "home", label: "首页", workspaceTab: "首页" },
  { id: "inspiration", label: "灵感", workspaceTab: "同款" },
  { id: "works", label: "作品", workspaceTab: "任务" },
  { id: "mine", label: "我的", workspaceTab: "我的" },
] as const;

/**
 * Taken from the table, which needs its `as const`: without it the ids would be plain strings.
 */
type LumoTab = (typeof lumoNavigationTabs)[number]["id"];

/**
 * A typed id is found in the table. The fallback is there because `find` may return undefined as
 * far as the types know.
 */
export const lumoWorkspaceTab = (id: LumoTab) =>
  lumoNavigationTabs.find((tab) => tab.id === id)?.workspaceTab ?? "首页";

/** None for the pages without a tab of their own. */
export const lumoTabForWorkspace = (page: string): LumoTab | undefined =>
  lumoNavigationTabs.find((tab) => tab.workspaceTab === page)?.id;

interface LumoNavigationProps {
  /**
   * Left out for a page without a tab, and then no tab is marked as selected.
   */
  active?: LumoTab;
  onSelect(id: LumoTab): void;
}

export function LumoNavigation({ active, onSelect }: LumoNavigationProps) {
  // The `f0` is appended as the alpha of a hex colour, about 94%, so `surface` has to be a
  // six-digit hex value.
  return (
    <View accessibilityRole="tablist" accessibilityLabel="Lumo 导航" style={styles.bar}>
      <Gradient from={`${lumoPalette.surface}f0`} to={lumoPalette.page} direction="down" />
      {lumoNavigationTabs.map(({ id, label }) => {
        // Decides colour, weight, icon and the state told to screen readers together. The icon set
        // needs a `_selected` and an `_unselected` name for every tab id.
        const isSelected = id === active;
        const color = isSelected ? lumoPalette.ink : lumoPalette.hint;
        return (
          <Touch
            key={id}
            accessibilityRole="tab"
            label={label}
            aria-selected={isSelected}
            style={styles.tab}
            onPress={() => onSelect(id)}
          >
            <LumoOriginalIcon
              name={`${id}_${isSelected ? "selected" : "unselected"}`}
              size={27}
              color={color}
            />
            <Text kind="note" style={[{ color }, isSelected && styles.selected]}>
              {label}
            </Text>
          </Touch>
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
  selected: { fontWeight: "600" },
});
