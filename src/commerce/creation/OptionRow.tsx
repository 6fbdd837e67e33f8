import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Choice } from "@/ui/Choices";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

interface Option {
  value: string;
  name: string;
}

interface OptionRowProps {
  title: string;
  options: readonly Option[];
  value: string;
  onChange(value: string): void;
}

/** Shows what is chosen, and unfolds what else there is. */
export function OptionRow({ title, options, value, onChange }: OptionRowProps) {
  const [isOpen, setOpen] = useState(false);
  const { raised } = useTheme();
  const chosen = options.find((option) => option.value === value);
  return (
    <View style={[styles.box, { backgroundColor: raised }]}>
      <Touch
        label={title}
        aria-expanded={isOpen}
        style={styles.row}
        onPress={() => setOpen(!isOpen)}
      >
        <Text kind="small">{title}</Text>
        <Text kind="small" tone="ink" numberOfLines={1} style={styles.value}>
          {chosen?.name ?? "请选择"}
          {"  ›"}
        </Text>
      </Touch>
      {isOpen && (
        <View accessibilityRole="radiogroup" style={styles.options}>
          {options.map((option) => (
            <Choice
              key={option.value}
              title={option.name}
              isChosen={option === chosen}
              onPress={() => {
                onChange(option.value);
                setOpen(false);
              }}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: radii.card, paddingHorizontal: 12 },
  row: { minHeight: 46, flexDirection: "row", alignItems: "center", gap: 8 },
  value: { flex: 1, textAlign: "right" },
  options: { flexDirection: "row", flexWrap: "wrap", gap: 8, paddingBottom: 12 },
});
