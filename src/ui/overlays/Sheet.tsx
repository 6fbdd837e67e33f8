import { type ReactNode, useEffect, useState } from "react";
import { Animated, KeyboardAvoidingView, StyleSheet } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { useWindowSize } from "@/platform/frame";
import { mediaViewport } from "../mediaViewport";
import { move } from "../move";
import { pageWide } from "../pageWidth";
import { radii, useTheme } from "../theme";
import { Overlay } from "./Overlay";
import { riseFrom } from "./useSlide";

interface SheetProps {
  /** Names the content. None closes the sheet; another one changes what it shows. */
  name?: string;
  /** What the shade around the sheet is called. */
  closeLabel: string;
  onClose(): void;
  /** The share of the window that it takes at most. */
  most?: number;
  children: ReactNode;
}

/** Slides up over a page. */
export function Sheet({ name, closeLabel, onClose, most = 0.88, children }: SheetProps) {
  const { height: windowHeight } = useWindowSize();
  const [height, setHeight] = useState(windowHeight);
  const { surface } = useTheme();
  const last = useLast({ name, children });
  return (
    <Overlay
      visible={name !== undefined}
      closeLabel={closeLabel}
      onClose={onClose}
      onArrive={mediaViewport.notify}
    >
      {(openness) => (
        <KeyboardAvoidingView behavior="padding" style={styles.place}>
          <Animated.View
            style={[
              styles.sheet,
              { backgroundColor: surface, maxHeight: windowHeight * most },
              { transform: riseFrom(height, openness) },
            ]}
            onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
          >
            <SafeAreaView edges={["bottom"]} style={styles.content}>
              <FadeIn key={last.name}>{last.children}</FadeIn>
            </SafeAreaView>
          </Animated.View>
        </KeyboardAvoidingView>
      )}
    </Overlay>
  );
}

/** What the sheet shows while it slides out: the content that it had. */
function useLast(current: Pick<SheetProps, "name" | "children">) {
  const [last, setLast] = useState(current);
  const isNew = current.name !== undefined && current.children !== last.children;
  if (isNew) setLast(current);
  return isNew ? current : last;
}

function FadeIn({ children }: { children: ReactNode }) {
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    move(opacity, { toValue: 1, duration: 160 }).start(mediaViewport.notify);
  }, [opacity]);
  return <Animated.View style={[styles.content, { opacity }]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({
  place: { flex: 1, justifyContent: "flex-end", alignItems: "center", pointerEvents: "box-none" },
  sheet: {
    flexShrink: 1,
    ...pageWide,
    borderTopLeftRadius: radii.sheet,
    borderTopRightRadius: radii.sheet,
    overflow: "hidden",
  },
  content: { flexShrink: 1 },
});
