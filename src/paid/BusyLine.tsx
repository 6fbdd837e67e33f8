import { useEffect, useState } from "react";
import { Animated, Easing, StyleSheet, View } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { move } from "@/ui/move";
import { useTheme } from "@/ui/theme";
import { type ToolFlow, useWaiting } from "./toolControls";

/** A light that runs along a thin line while the user waits for a step. Nothing moves to make room. */
export const BusyLine = ({ flow }: { flow: Pick<ToolFlow, "steps"> }) => (
  <View style={styles.line}>{useWaiting(flow) && <Runner />}</View>
);

function Runner() {
  const { width } = useWindowSize();
  const { primary } = useTheme();
  const [way] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const run = move(way, {
      toValue: 1,
      duration: 1100,
      easing: Easing.inOut(Easing.quad),
      isInteraction: false,
    });
    const loop = Animated.loop(run);
    loop.start();
    return () => loop.stop();
  }, [way]);
  const translateX = way.interpolate({ inputRange: [0, 1], outputRange: [-width / 3, width] });
  return (
    <Animated.View
      accessibilityRole="progressbar"
      accessibilityLabel="正在处理"
      style={[styles.light, { backgroundColor: primary, transform: [{ translateX }] }]}
    />
  );
}

const styles = StyleSheet.create({
  line: { height: 2, borderRadius: 1, overflow: "hidden" },
  light: { width: "33%", height: 2, borderRadius: 1 },
});
