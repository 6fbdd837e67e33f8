/*
 * Draws strings as a column of radio rows, ticks the one equal to the chosen value and hands a
 * pressed one to the parent. It keeps no choice itself, so the tick moves only when the parent
 * passes a new value.
 */
import { Pressable, StyleSheet, Text, type TextStyle, View } from "react-native";
import { orlim } from "@/ui/palettes";

interface ChoiceListProps<Choice extends string> {
  /**
   * Each string serves as key, label and value at once, so the entries must be distinct.
   */
  choices: readonly Choice[];
  chosen: Choice;
  /** Shows each choice in a type of its own. */
  typeOf?(choice: Choice): TextStyle;
  /**
   * Also called when the row already chosen is pressed.
   */
  onChoose(choice: Choice): void;
}

export const ChoiceList = <Choice extends string>(props: ChoiceListProps<Choice>) => (
  <View accessibilityRole="radiogroup" style={styles.group}>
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
        {choice === props.chosen && <Text style={styles.tick}>✓</Text>}
      </Pressable>
    ))}
  </View>
);

const styles = StyleSheet.create({
  group: { borderRadius: 20, overflow: "hidden", backgroundColor: orlim.surface },
  row: { minHeight: 56, flexDirection: "row", alignItems: "center", paddingHorizontal: 16 },
  pressed: { backgroundColor: orlim.raised },
  name: { flex: 1, color: orlim.ink, fontSize: 15 },
  tick: { color: "#6f9bff", fontSize: 16, fontWeight: "600" },
});
