import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Choice } from "@/ui/Choices";
import { useTheme } from "@/ui/theme";
import { novelConfig } from "../novelForm";
import type { StoryForm } from "./storyForm";

interface RatioChoiceProps {
  story: StoryForm;
  /** Stands before the name in a label. */
  kind: string;
}

/** The shapes that a film can have. */
export function RatioChoice({ story, kind }: RatioChoiceProps) {
  const form = useStore(story.store, (state) => state.form);
  const { body } = useTheme();
  return (
    <View accessibilityRole="radiogroup" style={styles.row}>
      {novelConfig(form).proportionList.map(({ id, name, width, high }) => (
        <Choice
          key={id}
          title={name}
          label={`${kind} ${name}`}
          isChosen={id === form.proportionId}
          style={styles.choice}
          onPress={() => story.chooseRatio(id)}
        >
          <View style={styles.place}>
            <View
              style={[styles.frame, { width: width / 16, height: high / 16, borderColor: body }]}
            />
          </View>
        </Choice>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 8 },
  choice: { flex: 1, paddingHorizontal: 4 },
  place: { height: 34, alignItems: "center", justifyContent: "center" },
  frame: { borderRadius: 3, borderWidth: 1.5 },
});
