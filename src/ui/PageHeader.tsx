import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { BackButton } from "./BackButton";
import { orlim } from "./palettes";

interface PageHeaderProps {
  title: string;
  onBack(): void;
  backLabel?: string;
  /** The page can't be left at the moment. */
  disabled?: boolean;
  /** For the mark and the title; light pages give a dark one. */
  color?: string;
  /** A control at the right end. */
  children?: ReactNode;
}

/** The top of a page that leads back to another one. */
export function PageHeader({ title, onBack, backLabel, disabled, ...props }: PageHeaderProps) {
  const { color = orlim.ink, children } = props;
  return (
    <View style={styles.header}>
      <View style={styles.side}>
        <BackButton label={backLabel} disabled={disabled} color={color} onPress={onBack} />
      </View>
      <Text accessibilityRole="header" numberOfLines={1} style={[styles.title, { color }]}>
        {title}
      </Text>
      <View style={[styles.side, styles.end]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", height: 52 },
  side: { width: 80, flexDirection: "row" },
  end: { justifyContent: "flex-end" },
  title: { flex: 1, fontSize: 17, fontWeight: "600", textAlign: "center" },
});
