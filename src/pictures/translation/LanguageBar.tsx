/*
 * Shows the two languages of a pair with a swap button between them. The bar holds no choice
 * itself: a press on a side goes to the parent, which says through open whose list is showing, and
 * swapping is done by the pair.
 */
import { StyleSheet, View } from "react-native";
import { IconButton } from "@/ui/IconButton";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { LanguagePair, Side } from "./languagePair";

const arrows = require("../../../assets/orlim-apk/translate/trans.png");

interface LanguageBarProps {
  pair: LanguagePair;
  /** The side whose languages are listed below the bar. */
  open?: Side;
  onPress(side: Side): void;
}

const labels = { from: "选择源语言", to: "选择目标语言" };
/**
 * Used for both sides as soon as either list is open, so the labels differ from those of the
 * closed bar.
 */
const listLabels = { from: "切换源语言列表", to: "切换目标语言列表" };

/** From which language into which. */
export function LanguageBar({ pair, open, onPress }: LanguageBarProps) {
  const { raised } = useTheme();
  // The size follows the page but stops at 10: a scale of 0.25 would give 8 and gets 10, while 0.5
  // gives 16.
  const size = Math.max(10, 32 * useDesignScale());
  // A title of more than four characters gets one and a half times the share of the other side, if
  // that one is short.
  const tab = (side: Side) => {
    const { title } = pair[side];
    const isOpen = side === open;
    return (
      <Touch
        label={(open ? listLabels : labels)[side]}
        aria-expanded={isOpen}
        disabled={pair.isLocked}
        style={[styles.tab, { flex: title.length > 4 ? 1.5 : 1 }]}
        onPress={() => onPress(side)}
      >
        <Text
          tone={isOpen ? "link" : "ink"}
          numberOfLines={1}
          style={[styles.title, { fontSize: size }]}
        >
          {title}
        </Text>
        <Text kind="tiny" tone={isOpen ? "link" : "muted"}>
          {isOpen ? "⌃" : "⌄"}
        </Text>
      </Touch>
    );
  };
  return (
    <View style={[styles.bar, { backgroundColor: raised }]}>
      {tab("from")}
      <IconButton
        picture={arrows}
        label={open ? "在语言面板交换语言" : "交换翻译语言"}
        size={16}
        disabled={!pair.canSwap || pair.isLocked}
        onPress={pair.swap}
      />
      {tab("to")}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: "row", alignItems: "center", height: 44, borderRadius: radii.round },
  tab: {
    height: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 2,
  },
  title: { flexShrink: 1 },
});
