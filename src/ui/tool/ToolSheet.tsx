/*
 * A modal sheet that is open as long as it has a `name`. `useSlide` turns that into an openness
 * between 0 and 1, which fades the shade and moves the sheet. As the caller may drop the content
 * at the moment of closing, `useLast` keeps the previous one on show until the sheet is gone.
 * `FadeIn` brings in each newly named content.
 */
import { type ReactNode, useEffect, useState } from "react";
import { Animated, KeyboardAvoidingView, Modal, Pressable, StyleSheet } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { useWindowSize } from "@/platform/frame";
import { mediaViewport } from "../mediaViewport";
import { move } from "../move";
import { orlim } from "../palettes";
import { useSlide } from "../useSlide";

interface ToolSheetProps {
  /** Names the content. None closes the sheet; another one changes what it shows. */
  name?: string;
  /** What the shade around the sheet is called. */
  closeLabel: string;
  /**
   * Called for a tap on the shade and for the system's back button. The sheet closes only when the
   * caller then takes `name` away.
   */
  onClose(): void;
  children: ReactNode;
}

/** Slides up over a page, at most to 82% of the window. */
export function ToolSheet({ name, closeLabel, onClose, children }: ToolSheetProps) {
  const { height: windowHeight } = useWindowSize();
  const { isShown, openness } = useSlide(name !== undefined, mediaViewport.notify);
  // Until the sheet has been measured the window's height stands in, which is enough to put it
  // wholly below the edge.
  const [height, setHeight] = useState(windowHeight);
  const last = useLast({ name, children });
  // A sheet 500 high is 500 too low at openness 0, 300 too low at 0.4 and in place at 1.
  const rise = openness.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={isShown}
      onRequestClose={onClose}
    >
      <Animated.View style={[styles.shade, { opacity: openness }]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={closeLabel}
          style={StyleSheet.absoluteFill}
          onPress={onClose}
        />
      </Animated.View>
      <KeyboardAvoidingView behavior="padding" style={styles.place}>
        <Animated.View
          style={[
            styles.sheet,
            { maxHeight: windowHeight * 0.82, transform: [{ translateY: rise }] },
          ]}
          onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        >
          <SafeAreaView edges={["bottom"]} style={styles.content}>
            <FadeIn key={last.name}>{last.children}</FadeIn>
          </SafeAreaView>
        </Animated.View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

/** What the sheet shows while it slides out: the content that it had. */
function useLast(current: Pick<ToolSheetProps, "name" | "children">) {
  const [last, setLast] = useState(current);
  const isNew = current.name !== undefined && current.children !== last.children;
  // Setting state while rendering makes React render again at once. The children are then the same
  // as the kept ones, so it stops there.
  if (isNew) setLast(current);
  return isNew ? current : last;
}

/**
 * Keyed by name where it is used: another name mounts it anew and the fade starts from 0, while
 * new children under the same name appear without one.
 */
function FadeIn({ children }: { children: ReactNode }) {
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    move(opacity, { toValue: 1, duration: 160 }).start(mediaViewport.notify);
  }, [opacity]);
  return <Animated.View style={[styles.content, { opacity }]}>{children}</Animated.View>;
}

/**
 * `box-none` lets taps beside the sheet through to the shade behind it. `content` may shrink, so
 * that long content fits under the sheet's maximum height.
 */
const styles = StyleSheet.create({
  shade: { ...StyleSheet.absoluteFill, backgroundColor: "#000000a6" },
  place: { flex: 1, justifyContent: "flex-end", alignItems: "center", pointerEvents: "box-none" },
  sheet: {
    flexShrink: 1,
    width: "100%",
    maxWidth: 430,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    overflow: "hidden",
    backgroundColor: orlim.surface,
  },
  content: { flexShrink: 1 },
});
