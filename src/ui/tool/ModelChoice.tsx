/*
 * Two views of one choice: a row that names the current model and asks for a change, and a list of
 * radio buttons to choose from. Neither keeps the choice. Both get `modelId` from the caller, and
 * the list hands the tapped id back through `onChoose`, so the mark moves only when the caller
 * passes the new id in.
 */
import { Pressable, ScrollView, StyleSheet, Text } from "react-native";
import { orlimSheetStyles as sheet } from "../orlimSheetControls";
import { orlim } from "../palettes";

interface Model {
  /**
   * Compared with `modelId` and used as the key of a row, so it must be unique within a list.
   */
  id: string;
  name: string;
}

interface ModelRowProps {
  models: Model[];
  modelId: string;
  /**
   * Read out in place of the row's text. Without it the texts inside name the button.
   */
  label?: string;
  disabled: boolean;
  onPress(): void;
}

/** The model that a quote is for, and the way to another one. */
export function ModelRow({ models, modelId, label, disabled, onPress }: ModelRowProps) {
  // A model that was withdrawn has no name any more.
  const name = models.find(({ id }) => id === modelId)?.name ?? modelId;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      style={({ pressed }) => [styles.row, pressed && styles.pressed, disabled && sheet.disabled]}
      onPress={onPress}
    >
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      <Text style={styles.change}>更换 ›</Text>
    </Pressable>
  );
}

interface ModelListProps {
  models: Model[];
  modelId: string;
  /** Stands before the name in a row's label. */
  kind?: string;
  disabled: boolean;
  onChoose(id: string): void;
}

/**
 * `kind` and the name are joined with nothing between them, so a space has to come with `kind`. An
 * id that isn't in the list leaves every row unchecked. Tapping the row that is already chosen
 * calls `onChoose` too.
 */
export const ModelList = ({ models, modelId, kind = "", disabled, onChoose }: ModelListProps) => (
  <ScrollView accessibilityRole="radiogroup" style={styles.list}>
    {models.map(({ id, name }, index) => (
      <Pressable
        key={id}
        accessibilityRole="radio"
        accessibilityLabel={kind + name}
        aria-checked={id === modelId}
        disabled={disabled}
        style={({ pressed }) => [
          sheet.choice,
          index === models.length - 1 && styles.last,
          pressed && styles.pressed,
        ]}
        onPress={() => onChoose(id)}
      >
        <Text style={[styles.name, id === modelId && styles.chosen]}>{name}</Text>
        {id === modelId && <Text style={styles.chosen}>✓</Text>}
      </Pressable>
    ))}
  </ScrollView>
);

/**
 * `chosen` follows `name` on a chosen row, so its colour and size win, while `flex: 1` from `name`
 * still pushes the tick to the right end.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 14,
    borderRadius: 12,
    backgroundColor: orlim.raised,
  },
  pressed: { opacity: 0.7 },
  name: { flex: 1, color: orlim.ink, fontSize: 14 },
  change: { color: orlim.muted, fontSize: 13 },
  list: { flexShrink: 1 },
  last: { borderBottomWidth: 0 },
  chosen: { color: "#6f9bff", fontSize: 15, fontWeight: "600" },
});
