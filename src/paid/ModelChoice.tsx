import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { Notice } from "@/ui/Notice";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import type { ToolFlow } from "./toolControls";

interface Model {
  id: string;
  name: string;
}

interface ModelRowProps {
  models: Model[];
  modelId: string;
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
  flow: Pick<ToolFlow, "steps">;
  title: string;
  models: Model[];
  modelId: string;
  /** Stands before the name in a row's label. */
  kind?: string;
  disabled: boolean;
  onChoose(id: string): void;
}

/** All models to choose from, in a sheet. */
export function ModelList({ flow, title, models, modelId, kind = "", ...props }: ModelListProps) {
  const { disabled, onChoose } = props;
  const error = useStore(flow.steps.state, (state) => state.error);
  return (
    <View style={styles.column}>
      <Text accessibilityRole="header" style={sheet.sectionTitle}>
        {title}
      </Text>
      <Notice text={error} />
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
            <Text style={[styles.name, id === modelId && sheet.chosen]}>{name}</Text>
            {id === modelId && <Text style={sheet.chosen}>✓</Text>}
          </Pressable>
        ))}
      </ScrollView>
    </View>
  );
}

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
  column: { flexShrink: 1, gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 12 },
  list: { flexShrink: 1 },
  last: { borderBottomWidth: 0 },
});
