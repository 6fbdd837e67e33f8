import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";

interface DisclosureProps {
  title: string;
  /** What the row is called, where that isn't its title. */
  label: string;
  /** What is chosen in there. */
  value?: string;
  isOpen: boolean;
  disabled: boolean;
  onPress(): void;
  children: ReactNode;
}

/** A row that opens what belongs to it, and closes it again. */
export function Disclosure({ isOpen, children, ...row }: DisclosureProps) {
  const { raised } = useTheme();
  const closedSign = row.value === undefined ? "›" : "⌄";
  return (
    <View style={[styles.box, { backgroundColor: raised }]}>
      <Row {...row} trailing={<Text tone="muted">{isOpen ? "⌃" : closedSign}</Text>} />
      {isOpen && <View style={styles.content}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: radii.card, overflow: "hidden" },
  content: { gap: 10, paddingBottom: 14, paddingHorizontal: 14 },
});
