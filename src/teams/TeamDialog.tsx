/*
 * Draws a centred panel over the page, with a title bar, scrolling content and an optional fixed
 * footer. Visibility belongs to the parent: the overlay is always `visible`, so the dialog goes
 * away only when the parent stops rendering it after `onClose`. While `busy` is set, a spinner
 * shows and closing is refused.
 */
import { type ReactNode, useRef } from "react";
import {
  ActivityIndicator,
  Animated,
  KeyboardAvoidingView,
  ScrollView,
  StyleSheet,
  View,
} from "react-native";
import { useWindowSize } from "@/platform/frame";
import { ScrollTo } from "@/ui/Arrival";
import { Overlay } from "@/ui/overlays/Overlay";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

interface TeamDialogProps {
  title: string;
  /** While it works it can't be left. */
  busy?: boolean;
  /**
   * Called for the cross and for the overlay alike, but not while busy. It should end the
   * rendering of the dialog, which doesn't hide itself.
   */
  onClose(): void;
  /** Buttons that stay in sight below the content. */
  footer?: ReactNode;
  children: ReactNode;
}

/** Stands over a team page for as long as it is rendered. */
export function TeamDialog({ title, busy = false, onClose, footer, children }: TeamDialogProps) {
  // Gives `ScrollTo` a way to move this dialog's own scroll view to a position in the content. The
  // optional call covers the time when nothing is mounted.
  const scroller = useRef<ScrollView>(null);
  const { width, height } = useWindowSize();
  const { surface, line, muted } = useTheme();
  // The cross is disabled while busy, but the overlay gets no such flag, so the check has to be
  // made here.
  const close = () => {
    if (!busy) onClose();
  };
  // Leaves 12 at each side on narrow windows and stops growing at 354. A window 360 wide gives
  // 336, and one 400 wide gives 354; a height of 800 allows at most 688.
  const size = { width: Math.min(354, width - 24), maxHeight: height * 0.86 };
  return (
    <Overlay visible closeLabel={`关闭${title}遮罩`} onClose={close}>
      {(opacity) => (
        <KeyboardAvoidingView behavior="padding" style={styles.place}>
          <Animated.View style={[styles.panel, size, { opacity, backgroundColor: surface }]}>
            <View style={styles.header}>
              <View style={styles.side}>
                {busy && <ActivityIndicator accessibilityLabel="正在处理" color={muted} />}
              </View>
              <Text kind="title" numberOfLines={1} style={styles.title}>
                {title}
              </Text>
              <Touch label={`关闭${title}`} disabled={busy} style={styles.close} onPress={close}>
                <Text tone="muted" style={styles.cross}>
                  ×
                </Text>
              </Touch>
            </View>
            <ScrollView
              ref={scroller}
              keyboardShouldPersistTaps="handled"
              style={styles.scroller}
              contentContainerStyle={styles.content}
            >
              <ScrollTo value={(y) => scroller.current?.scrollTo({ y })}>{children}</ScrollTo>
            </ScrollView>
            {footer && <View style={[styles.footer, { borderColor: line }]}>{footer}</View>}
          </Animated.View>
        </KeyboardAvoidingView>
      )}
    </Overlay>
  );
}

/**
 * `side` is as wide as `close`, so the title stays centred whether or not the spinner shows. The
 * panel and its scroller both shrink, which keeps the header and footer visible when the content
 * is long.
 */
const styles = StyleSheet.create({
  place: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    pointerEvents: "box-none",
  },
  // Beside a keyboard only the content gives way.
  panel: { flexShrink: 1, borderRadius: radii.group, overflow: "hidden" },
  header: { flexDirection: "row", alignItems: "center", paddingTop: 8, paddingHorizontal: 8 },
  side: { width: 44 },
  title: { flex: 1, textAlign: "center" },
  close: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
  cross: { fontSize: 24, lineHeight: 30 },
  scroller: { flexShrink: 1 },
  content: { gap: 14, paddingTop: 8, paddingBottom: 18, paddingHorizontal: 18 },
  footer: { padding: 14, borderTopWidth: StyleSheet.hairlineWidth },
});
