import { StyleSheet, Text } from "react-native";

/** The second character keeps phones from showing an emoji. */
export const PlayMark = ({ size }: { size: number }) => (
  <Text style={[styles.mark, { fontSize: size }]}>{"▶\ufe0e"}</Text>
);

const styles = StyleSheet.create({
  // A triangle looks centred a little to the right.
  mark: { paddingLeft: 1.5, color: "#ffffff" },
});
