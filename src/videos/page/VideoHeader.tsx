/*
 * Puts a gradient of violet and blue behind the page header, ending in the page's own colour at
 * zero opacity so that no edge shows.
 */
import type { ComponentProps } from "react";
import { StyleSheet, View } from "react-native";
import { Gradient } from "@/ui/Gradient";
import { PageHeader } from "@/ui/PageHeader";
import { glow } from "@/ui/palettes";
import { useTheme } from "@/ui/theme";

/** The top of a tool's page, under a light that fades into it. */
export function VideoHeader(header: ComponentProps<typeof PageHeader>) {
  // Must be a six-digit hex colour, since two alpha digits are appended to it.
  const { page } = useTheme();
  return (
    <View style={styles.header}>
      <View style={styles.glow}>
        <Gradient
          from={`${glow.violet}3d`}
          middle={{ color: `${glow.blue}1f`, offset: 0.45 }}
          to={`${page}00`}
          direction="down"
        />
      </View>
      <PageHeader {...header} />
    </View>
  );
}

/**
 * The glow reaches 240 down, past the header, so it takes no touches.
 */
const styles = StyleSheet.create({
  header: { paddingHorizontal: 12 },
  glow: { position: "absolute", top: 0, right: 0, left: 0, height: 240, pointerEvents: "none" },
});
