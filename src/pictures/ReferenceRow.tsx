import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

interface ReferenceRowProps {
  label: string;
  disabled: boolean;
  onPress(): void;
  /** Does without the picture, where there is one. */
  drop?: { title: string; label: string; onPress(): void };
  /** The picture, or what stands in its place. */
  children: ReactNode;
}

/** The one picture that another one may go by. */
export function ReferenceRow({ label, disabled, onPress, drop, children }: ReferenceRowProps) {
  const { faint } = useTheme();
  return (
    <View style={styles.row}>
      <Touch
        label={label}
        disabled={disabled}
        style={[styles.picture, { borderColor: faint }]}
        onPress={onPress}
      >
        {children}
      </Touch>
      {drop && (
        <Touch label={drop.label} disabled={disabled} style={styles.drop} onPress={drop.onPress}>
          <Text kind="small">{drop.title}</Text>
        </Touch>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  picture: {
    width: 49,
    height: 49,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.control,
    borderWidth: 1,
    borderStyle: "dashed",
    overflow: "hidden",
  },
  drop: { minHeight: 44, justifyContent: "center" },
});
