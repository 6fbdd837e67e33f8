import { StyleSheet, View, type ViewProps } from "react-native";
import { orlimAccount } from "./palettes";

/** Rows that belong together. */
export const Group = (props: ViewProps) => <View {...props} style={styles.group} />;

const styles = StyleSheet.create({
  group: {
    borderRadius: orlimAccount.groupRadius,
    overflow: "hidden",
    backgroundColor: orlimAccount.surface,
  },
});
