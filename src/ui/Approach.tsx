import { StyleSheet, View } from "react-native";
import { mediaViewport } from "./mediaViewport";
import { useNearWindow } from "./useNearWindow";

/**
 * Fills its place until that has come near the window. A finger that rests on it would lose its tap when
 * the picture takes over.
 */
export const Approach = ({ onNear }: { onNear(): void }) => (
  <View
    ref={useNearWindow(onNear)}
    collapsable={false}
    style={styles.place}
    onLayout={mediaViewport.notify}
  />
);

const styles = StyleSheet.create({
  place: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
});
