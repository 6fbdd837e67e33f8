import { StyleSheet } from "react-native";
import { caption, veils } from "./palettes";
import { Text } from "./Text";
import { Touch } from "./Touch";

interface CloseMarkProps {
  label: string;
  onPress(): void;
}

/** The cross in the corner of a picture that lies over a page. */
export const CloseMark = ({ label, onPress }: CloseMarkProps) => (
  <Touch label={label} style={styles.place} onPress={onPress}>
    <Text style={styles.cross}>×</Text>
  </Touch>
);

const styles = StyleSheet.create({
  place: {
    position: "absolute",
    top: 4,
    right: 4,
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
  },
  cross: {
    width: 28,
    height: 28,
    borderRadius: 14,
    overflow: "hidden",
    fontSize: 19,
    lineHeight: 27,
    textAlign: "center",
    color: caption.ink,
    backgroundColor: veils.dark,
  },
});
