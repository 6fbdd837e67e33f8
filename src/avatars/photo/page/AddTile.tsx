import { type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";

interface AddTileProps {
  title: string;
  style: StyleProp<ViewStyle>;
  onPress(): void;
}

/** The place of a character that is still to come. */
export function AddTile({ title, style, onPress }: AddTileProps) {
  const { surface, line, muted } = useTheme();
  return (
    <Touch
      label={title}
      style={[styles.tile, { backgroundColor: surface, borderColor: line }, style]}
      onPress={onPress}
    >
      <UIIcon name="upload" size={26} color={muted} />
      <Text kind="small" style={styles.title}>
        {title}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  tile: {
    alignItems: "center",
    justifyContent: "center",
    gap: 10,
    padding: 8,
    borderWidth: 1,
    borderStyle: "dashed",
    borderRadius: radii.card,
  },
  title: { textAlign: "center" },
});
