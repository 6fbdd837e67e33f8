/*
 * Puts a grip, a title row with a close button, a scrolling body and an optional footer into the
 * sliding overlay. The overlay and the × button share one onClose, and no open state is kept here.
 * The children are drawn under a theme of their own, while title and footer keep the surrounding
 * one.
 */
import type { ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { mediaViewport } from "@/ui/mediaViewport";
import { Sheet as SlidingSheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { commerce, type Theme, Themed, useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import { margin } from "../contentWidth";

/** What lies on a sheet stands out from it. */
const onSheet: Theme = { ...commerce, surface: commerce.raised };

interface SheetProps {
  title: string;
  /** Stays below what scrolls. */
  footer?: ReactNode;
  /**
   * Fixes the height at 0.766 of the window, so 800 gives 613, where otherwise the content decides
   * it.
   */
  tall?: boolean;
  /**
   * Has to make the owner stop rendering the sheet; calling it changes nothing in here.
   */
  onClose(): void;
  children: ReactNode;
}

/** A sheet of the commerce edition. It is open for as long as it is there. */
export function Sheet({ title, footer, tall = false, onClose, children }: SheetProps) {
  const { height } = useWindowSize();
  // Read outside the inner Themed, so grip and close button take the colours around the sheet, not
  // those of its content.
  const { line, raised } = useTheme();
  return (
    <SlidingSheet name={title} closeLabel={`关闭${title}`} onClose={onClose}>
      <View style={[styles.sheet, tall && { height: Math.round(height * 0.766) }]}>
        <View style={[styles.grip, { backgroundColor: line }]} />
        <View style={styles.heading}>
          <Text kind="title">{title}</Text>
          <Touch
            label="关闭面板"
            hitSlop={6}
            style={[styles.close, { backgroundColor: raised }]}
            onPress={onClose}
          >
            <Text kind="title">×</Text>
          </Touch>
        </View>
        <ScrollView
          {...whileScrolling(mediaViewport.notify)}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={styles.body}
          contentContainerStyle={styles.content}
        >
          <Themed value={onSheet}>{children}</Themed>
        </ScrollView>
        {footer && <View style={styles.footer}>{footer}</View>}
      </View>
    </SlidingSheet>
  );
}

/**
 * Sheet and body both may shrink, which React Native views don't do by default: when the content
 * is too tall, the scrolling part gives way and heading and footer keep their size.
 */
const styles = StyleSheet.create({
  sheet: { flexShrink: 1, paddingBottom: 16 },
  grip: { width: 36, height: 4, marginTop: 8, borderRadius: 2, alignSelf: "center" },
  heading: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: margin,
    paddingVertical: 10,
  },
  close: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: "center",
    justifyContent: "center",
  },
  body: { flexShrink: 1 },
  content: { gap: 14, paddingHorizontal: margin, paddingBottom: 8 },
  footer: { gap: 10, paddingHorizontal: margin, paddingTop: 10 },
});
