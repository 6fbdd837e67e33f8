import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { orlim } from "./palettes";

/** A titled part of a page. */
export function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  title: { color: orlim.ink, fontSize: 16, fontWeight: "600" },
});
