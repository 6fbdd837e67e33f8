import type { ReactNode } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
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
export function PageHeader({
  title,
  onBack,
  backLabel = "返回",
  disabled,
  ...props
}: PageHeaderProps) {
  const { color = orlim.ink, children } = props;
  return (
    <View style={styles.header}>
      <View style={styles.side}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={backLabel}
          disabled={disabled}
          onPress={onBack}
          style={[styles.back, disabled && styles.disabled]}
        >
          <Text style={[styles.mark, { color }]}>‹</Text>
        </Pressable>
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
  back: { width: 44, height: 44, justifyContent: "center" },
  disabled: { opacity: 0.4 },
  mark: { marginTop: -5, fontSize: 30, lineHeight: 36 },
  title: { flex: 1, fontSize: 17, fontWeight: "600", textAlign: "center" },
});
