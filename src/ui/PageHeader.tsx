import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { BackButton } from "./BackButton";
import { Text } from "./Text";

export interface PageHeaderProps {
  title: string;
  onBack(): void;
  backLabel?: string;
  /** The page can't be left at the moment. */
  disabled?: boolean;
  /** A control at the right end. */
  children?: ReactNode;
}

/** The top of a page that leads back to another one. */
export const PageHeader = ({ title, onBack, backLabel, disabled, children }: PageHeaderProps) => (
  <View style={styles.header}>
    <View style={styles.side}>
      <BackButton label={backLabel} disabled={disabled} onPress={onBack} />
    </View>
    <Text kind="title" numberOfLines={1} style={styles.title}>
      {title}
    </Text>
    <View style={[styles.side, styles.end]}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", height: 52 },
  side: { width: 80, flexDirection: "row" },
  end: { justifyContent: "flex-end" },
  title: { flex: 1, textAlign: "center" },
});
