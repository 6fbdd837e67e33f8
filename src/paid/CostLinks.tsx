import { Pressable, StyleSheet, Text, View } from "react-native";
import { orlim } from "@/ui/palettes";

interface CostLink {
  title: string;
  /** What the link is called, where that isn't its text. */
  label?: string;
  onPress(): void;
}

/** At the foot of a tool: what its work costs, and where more of it is to be had. */
export const CostLinks = ({ rules, plans }: { rules: CostLink; plans: CostLink }) => (
  <View style={styles.row}>
    {[rules, plans].map(({ title, label = title, onPress }) => (
      <Pressable
        key={title}
        accessibilityRole="button"
        accessibilityLabel={label}
        style={({ pressed }) => [styles.link, pressed && styles.pressed]}
        onPress={onPress}
      >
        <Text style={styles.text}>{title}</Text>
      </Pressable>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    justifyContent: "space-between",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: orlim.edge,
  },
  link: { minHeight: 44, justifyContent: "center" },
  pressed: { opacity: 0.7 },
  text: { color: orlim.muted, fontSize: 12 },
});
