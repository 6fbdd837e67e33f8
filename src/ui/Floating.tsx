import { createContext, type ReactNode, use, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

const Layer = createContext<((content: ReactNode) => void) | undefined>(undefined);

/** Around a scroller: holds what floats over its content. */
export function FloatingLayer({ children }: { children: ReactNode }) {
  const [content, setContent] = useState<ReactNode>(null);
  return (
    <Layer value={setContent}>
      <View style={styles.layer}>
        {children}
        {content !== null && <View style={styles.corner}>{content}</View>}
      </View>
    </Layer>
  );
}

/**
 * Keeps a control in the lower right corner of the nearest layer, whatever is scrolled. Without a
 * layer it stands where it is written.
 */
export function Floating({ children }: { children: ReactNode }) {
  const show = use(Layer);
  useEffect(() => {
    show?.(children);
  }, [show, children]);
  useEffect(() => () => show?.(null), [show]);
  return show ? <View style={styles.room} /> : <View style={styles.place}>{children}</View>;
}

const styles = StyleSheet.create({
  layer: { flex: 1 },
  corner: { position: "absolute", right: 18, bottom: 22 },
  // The last of the content can be scrolled clear of the control.
  room: { height: 84 },
  place: { alignSelf: "flex-end" },
});
