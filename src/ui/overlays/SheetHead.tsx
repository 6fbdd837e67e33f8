import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "../Text";
import { Touch } from "../Touch";

interface SheetHeadProps {
  title?: string;
  closeLabel: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  onClose(): void;
  /** Between the title and the cross. */
  children?: ReactNode;
}

/** What a sheet is called, and the cross that closes it. */
export const SheetHead = ({ title, closeLabel, disabled, style, ...props }: SheetHeadProps) => (
  <View style={[styles.head, style]}>
    <Text kind="title">{title}</Text>
    <View style={styles.middle}>{props.children}</View>
    <Touch label={closeLabel} disabled={disabled} style={styles.close} onPress={props.onClose}>
      <Text kind="heading" tone="muted">
        ×
      </Text>
    </Touch>
  </View>
);

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: 10 },
  middle: { flex: 1 },
  close: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
});
