/*
 * Draws a checkbox for each entry of `protection`, to say which parts of the model's picture stay
 * as they are. The chosen ids live in the flow's form: a press calls `flow.protect`, which adds or
 * removes the id, and the changed store draws the row again.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { protection } from "../catalog/fashionTool";
import type { FashionFlow } from "./fashionFlow";

/** What is to stay as it is on the model's picture. */
export function ProtectionChoice({ flow }: { flow: FashionFlow }) {
  const { subject, modeList } = useStore(flow.store, ({ form }) => form);
  const isLocked = useLocked(flow);
  const { surface, primary } = useTheme();
  // Protection is about the model's picture, so without a model there is nothing to offer. The
  // return comes after the hooks, as React needs the same hooks to be called on each render.
  if (!subject) return null;
  return (
    <View style={styles.part}>
      <Text kind="section">模特保护</Text>
      <View style={styles.row}>
        {protection.map(({ id, title }) => {
          // Decides colour, tick and checked state together. The border keeps its width and merely
          // turns transparent, so a choice doesn't move the row.
          const isChosen = modeList.includes(id);
          return (
            <Touch
              key={id}
              accessibilityRole="checkbox"
              aria-checked={isChosen}
              label={`模特保护${title}`}
              disabled={isLocked}
              style={[
                styles.choice,
                { backgroundColor: surface, borderColor: isChosen ? primary : "transparent" },
              ]}
              onPress={() => flow.protect(id)}
            >
              <Text kind="small" tone={isChosen ? "link" : "body"}>
                {isChosen && "✓ "}
                {title}
              </Text>
            </Touch>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 10, paddingHorizontal: 12 },
  row: { flexDirection: "row", gap: 8 },
  choice: {
    flex: 1,
    minHeight: 44,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radii.card,
  },
});
