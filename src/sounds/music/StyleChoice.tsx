/*
 * Shows one category of styles as a grid in which one or none is chosen. The choice lives in the
 * flow's form under the id of the category, while the folding is state of this component alone. A
 * tap goes to flow.choose, which takes back a style that was chosen already.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Choice } from "@/ui/Choices";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { MusicFlow } from "./musicFlow";
import type { MusicStyleCategory } from "./musicTool";

interface StyleChoiceProps {
  flow: MusicFlow;
  category: MusicStyleCategory;
}

/** Two rows of them. */
const shownAtFirst = 8;

/** One style of a category, or none. */
export function StyleChoice({ flow, category }: StyleChoiceProps) {
  const { categoryId, styleCategory, styleList } = category;
  // Undefined before the first tap and null after a choice was taken back; neither equals an id,
  // so nothing is marked.
  const chosen = useStore(flow.store, ({ form }) => form.selected[categoryId]);
  // Locks the choices only: the heading still folds and unfolds.
  const disabled = useLocked(flow);
  const [isUnfolded, setUnfolded] = useState(false);
  // Eight styles are all shown under a plain heading; with nine the last one is folded away.
  const canFold = styleList.length > shownAtFirst;
  const shown = isUnfolded ? styleList : styleList.slice(0, shownAtFirst);
  return (
    <View style={styles.column}>
      {canFold ? (
        <Touch
          label={`${isUnfolded ? "收起" : "展开"}${styleCategory}`}
          style={styles.heading}
          onPress={() => setUnfolded(!isUnfolded)}
        >
          <Text kind="section">{styleCategory}</Text>
          <Text tone="muted">{isUnfolded ? "⌃" : "⌄"}</Text>
        </Touch>
      ) : (
        <Text kind="section">{styleCategory}</Text>
      )}
      <View accessibilityRole="radiogroup" style={styles.grid}>
        {shown.map(({ id, styleName }) => (
          <Choice
            key={id}
            title={styleName}
            label={`${styleCategory} ${styleName}`}
            isChosen={id === chosen}
            disabled={disabled}
            style={[styles.chip, styleName.length > 5 && styles.wide]}
            onPress={() => flow.choose(categoryId, id)}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * Four chips and three gaps fill a row: 4 × 23.5 + 3 × 2 = 100. A wide chip takes the room of two
 * with their gap, 49. The heading is 44 high to the touch, but its margins leave it 24 in the
 * column.
 */
const styles = StyleSheet.create({
  column: { gap: 10 },
  heading: {
    minHeight: 44,
    marginVertical: -10,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  grid: { flexDirection: "row", flexWrap: "wrap", rowGap: 8, columnGap: "2%" },
  chip: { width: "23.5%", paddingHorizontal: 4 },
  wide: { width: "49%" },
});
