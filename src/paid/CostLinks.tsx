import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";

interface CostLink {
  title: string;
  /** What the link is called, where that isn't its text. */
  label?: string;
  onPress(): void;
}

/** At the foot of a tool: what its work costs, and where more of it is to be had. */
export function CostLinks({ rules, plans }: { rules: CostLink; plans: CostLink }) {
  const { line } = useTheme();
  return (
    <View style={[styles.row, { borderTopColor: line }]}>
      {[rules, plans].map(({ title, label = title, onPress }) => (
        <Touch key={title} label={label} style={styles.link} onPress={onPress}>
          <Text kind="note">{title}</Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    justifyContent: "space-between",
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  link: { minHeight: 44, justifyContent: "center" },
});
