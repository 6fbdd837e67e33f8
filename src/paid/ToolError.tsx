import { StyleSheet, Text, View } from "react-native";
import { orlim } from "@/ui/palettes";

interface ToolErrorProps {
  /** Nothing shows for an empty one. */
  text: string;
  /** What follows from it. */
  note?: string;
}

export function ToolError({ text, note }: ToolErrorProps) {
  if (text === "") return null;
  return (
    <View style={styles.box}>
      <Text accessibilityRole="alert" style={styles.text}>
        {text}
      </Text>
      {note && <Text style={styles.note}>{note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    gap: 4,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 12,
    backgroundColor: "#ffb5a414",
  },
  text: { color: orlim.error, fontSize: 13, lineHeight: 20 },
  note: { color: orlim.muted, fontSize: 12, lineHeight: 18 },
});
