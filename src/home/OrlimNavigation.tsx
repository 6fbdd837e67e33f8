/*
 * Draws the bar at the bottom of the shell: four tabs and, beside them, a button for the
 * assistant. It holds no state. The shell passes in the name of its page, the bar marks the tab of
 * that name, and a press only reports the tab's name back, so the mark moves once the shell passes
 * a new name.
 */
import { StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { dock } from "@/ui/palettes";
import { TarvoAssistantIcon } from "@/ui/TarvoAssistantIcon";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";

/**
 * A name is the visible text, the key, the label for screen readers and the value given to
 * onChange. Renaming a tab therefore means renaming the shell's page too, or the tab is no longer
 * marked. The paths are written out in full because the bundler finds pictures only through
 * literal require calls.
 */
const tabs = [
  {
    name: "首页",
    selected: require("../../assets/tabs/home-selected.png"),
    idle: require("../../assets/tabs/home-idle.png"),
  },
  {
    name: "同款",
    selected: require("../../assets/tabs/discover-selected.png"),
    idle: require("../../assets/tabs/discover-idle.png"),
  },
  {
    name: "消息",
    selected: require("../../assets/tabs/message-selected.png"),
    idle: require("../../assets/tabs/message-idle.png"),
  },
  {
    name: "我的",
    selected: require("../../assets/tabs/user-selected.png"),
    idle: require("../../assets/tabs/user-idle.png"),
  },
] as const;

/**
 * Derived from the list, so a tab added there is a legal value for onChange at once.
 */
type OrlimTab = (typeof tabs)[number]["name"];

interface OrlimNavigationProps {
  /** The shell's page. One without a tab here selects none. */
  selected: string;
  /**
   * Called for the selected tab as well; leaving out a needless change is up to the receiver.
   */
  onChange(tab: OrlimTab): void;
  /**
   * The assistant is an action and not a page, so its button stands outside the tablist and is
   * never marked as selected.
   */
  onAssistant(): void;
}

export function OrlimNavigation({ selected, onChange, onAssistant }: OrlimNavigationProps) {
  return (
    <View style={styles.dock}>
      <View accessibilityRole="tablist" style={styles.tabs}>
        {tabs.map((tab) => {
          // One comparison drives the picture, the colours and what a screen reader is told, so
          // they can't disagree.
          const isSelected = tab.name === selected;
          return (
            <Touch
              key={tab.name}
              accessibilityRole="tab"
              label={tab.name}
              aria-selected={isSelected}
              style={[styles.tab, isSelected && styles.selectedTab]}
              onPress={() => onChange(tab.name)}
            >
              <View style={styles.picture}>
                <TabPicture picture={tab.idle} isShown={!isSelected} />
                <TabPicture picture={tab.selected} isShown={isSelected} />
              </View>
              <Text style={[styles.label, isSelected && styles.selectedLabel]}>{tab.name}</Text>
            </Touch>
          );
        })}
      </View>
      <Touch label="Tarvo AI 助手" style={styles.assistant} onPress={onAssistant}>
        <TarvoAssistantIcon />
      </Touch>
    </View>
  );
}

/** Both pictures of a tab are there from the start: a browser would have to fetch one at the press. */
const TabPicture = ({ picture, isShown }: { picture: number; isShown: boolean }) => (
  <ShippedPicture
    picture={picture}
    style={[StyleSheet.absoluteFill, styles.picture, !isShown && styles.hidden]}
  />
);

/**
 * The assistant's height of 59 is that of the bar beside it: a tab of 51 and the padding of 4
 * above and below. A picture that isn't shown is only made transparent; it stays mounted, and
 * since both lie on top of each other, the tab doesn't move when they change.
 */
const styles = StyleSheet.create({
  dock: {
    position: "absolute",
    left: 12,
    right: 12,
    bottom: 12,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
  },
  tabs: {
    flex: 1,
    flexDirection: "row",
    gap: 4,
    padding: 4,
    borderRadius: 21,
    backgroundColor: dock.bar,
  },
  tab: {
    flex: 1,
    minHeight: 51,
    alignItems: "center",
    justifyContent: "center",
    gap: 2,
    borderRadius: 16,
    backgroundColor: dock.tab,
  },
  selectedTab: { backgroundColor: dock.selected },
  picture: { width: 23, height: 23 },
  hidden: { opacity: 0 },
  label: { color: dock.label, fontSize: 10, lineHeight: 14 },
  selectedLabel: { color: dock.onSelected, fontWeight: "600" },
  assistant: {
    width: 58,
    height: 59,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 18,
    backgroundColor: dock.assistant,
  },
});
