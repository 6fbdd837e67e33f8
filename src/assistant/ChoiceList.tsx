import { Pressable, StyleSheet, Text, type TextStyle } from "react-native";
import { Group } from "@/ui/Group";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";

interface ChoiceListProps<Choice extends string> {
  choices: readonly Choice[];
  chosen: Choice;
  /** Shows each choice in a type of its own. */
  typeOf?(choice: Choice): TextStyle;
  onChoose(choice: Choice): void;
}

export const ChoiceList = <Choice extends string>(props: ChoiceListProps<Choice>) => (
  <Group accessibilityRole="radiogroup">
    {props.choices.map((choice) => (
      <Pressable
        key={choice}
        accessibilityRole="radio"
        accessibilityLabel={choice}
        aria-checked={choice === props.chosen}
        style={({ pressed }) => [styles.row, pressed && styles.pressed]}
        onPress={() => props.onChoose(choice)}
      >
        <Text style={[styles.name, props.typeOf?.(choice)]}>{choice}</Text>
        {choice === props.chosen && <Text style={sheet.chosen}>✓</Text>}
      </Pressable>
    ))}
  </Group>
);

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: "row", alignItems: "center", paddingHorizontal: 16 },
  pressed: { backgroundColor: orlim.raised },
  name: { flex: 1, color: orlim.ink, fontSize: 15 },
});
