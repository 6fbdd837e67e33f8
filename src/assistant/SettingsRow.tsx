/*
 * Draws a pressable row with a title and optional note on the left and the current value and an
 * arrow on the right. It keeps no state: the value comes from the caller, and a press goes back
 * through onPress.
 */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { orlim } from "@/ui/palettes";

interface SettingsRowProps {
  title: string;
  note?: string;
  value: string;
  onPress(): void;
}

export const SettingsRow = ({ title, note, value, onPress }: SettingsRowProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={title}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={onPress}
  >
    <View style={styles.names}>
      <Text style={styles.title}>{title}</Text>
      {note && <Text style={styles.note}>{note}</Text>}
    </View>
    <Text numberOfLines={1} style={styles.value}>
      {value}
    </Text>
    <Text style={styles.arrow}>　›</Text>
  </Pressable>
);

/**
 * The names grow and the value shrinks, so a long value is cut to its one line before it can push
 * the arrow out.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    paddingVertical: 10,
    paddingHorizontal: 16,
  },
  pressed: { backgroundColor: orlim.raised },
  names: { flexGrow: 1, gap: 2, paddingRight: 16 },
  title: { color: orlim.ink, fontSize: 15 },
  note: { color: orlim.muted, fontSize: 12 },
  value: { flexShrink: 1, color: orlim.secondary, fontSize: 14 },
  arrow: { color: orlim.muted, fontSize: 14 },
});
