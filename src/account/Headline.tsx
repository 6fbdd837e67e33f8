import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";

interface HeadlineProps {
  /** Above the title. */
  picture?: ReactNode;
  title: string;
  note?: string;
  children?: ReactNode;
}

/** Says in the middle of a page what it is about, or how something has ended. */
export const Headline = ({ picture, title, note, children }: HeadlineProps) => (
  <View style={styles.column}>
    {picture && <View style={styles.picture}>{picture}</View>}
    <Text kind={picture ? "heading" : "title"} style={styles.centred}>
      {title}
    </Text>
    {note && <Text style={styles.centred}>{note}</Text>}
    {children}
  </View>
);

/** One of the line icons as the picture of a headline. */
export function RoundIcon({ name, isBright = false }: { name: string; isBright?: boolean }) {
  const { primary, onPrimary, raised, icon } = useTheme();
  return (
    <View style={[styles.round, { backgroundColor: isBright ? primary : raised }]}>
      <UIIcon name={name} size={28} color={isBright ? onPrimary : icon} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: "center", gap: 10 },
  picture: { marginBottom: 6 },
  centred: { textAlign: "center" },
  round: {
    width: 64,
    height: 64,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 32,
  },
});
