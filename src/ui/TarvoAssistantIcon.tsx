import { useEffect, useState } from "react";
import { Animated, Easing, StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { assistantIconFrames } from "./assistantIconFrames";
import { move } from "./move";
import { useReducedMotion } from "./useReducedMotion";

const orb = require("../../assets/assistant-ai-orb-open-v1.png");
const size = 50;
const { cycleMs, keys } = assistantIconFrames;
const inputRange = keys.map(({ t }) => t);
const across = { inputRange, outputRange: keys.map(({ x }) => size * x) };
const down = { inputRange, outputRange: keys.map(({ y }) => size * y) };
const opening = { inputRange, outputRange: keys.map(({ open }) => open) };

/** The assistant's mark, 50 points wide. For another size it is scaled as a whole. */
export function TarvoAssistantIcon() {
  const clock = useGlanceClock();
  const glance = [
    { translateX: clock.interpolate(across) },
    { translateY: clock.interpolate(down) },
  ];
  const blink = { transform: [{ scaleY: clock.interpolate(opening) }] };
  return (
    <View style={styles.icon}>
      <ShippedPicture picture={orb} style={styles.orb} />
      <Animated.View style={[StyleSheet.absoluteFill, { transform: glance }]}>
        <Animated.View style={[styles.eye, { left: 16 }, blink]} />
        <Animated.View style={[styles.eye, { left: 30 }, blink]} />
      </Animated.View>
    </View>
  );
}

/** Runs through the cycle again and again, and stands at 0 for those who want less motion. */
function useGlanceClock() {
  const [clock] = useState(() => new Animated.Value(0));
  const isStill = useReducedMotion();
  useEffect(() => {
    clock.setValue(0);
    if (isStill) return;
    const cycle = move(clock, {
      toValue: cycleMs,
      duration: cycleMs,
      easing: Easing.linear,
      isInteraction: false,
    });
    const loop = Animated.loop(cycle);
    loop.start();
    return () => {
      loop.stop();
      clock.setValue(0);
    };
  }, [clock, isStill]);
  return clock;
}

const styles = StyleSheet.create({
  icon: { width: size, height: size, pointerEvents: "none" },
  orb: { width: size, height: size },
  eye: {
    position: "absolute",
    top: 24,
    width: 3,
    height: 5,
    borderRadius: 20,
    backgroundColor: "#00e3ef",
    boxShadow: "0 0 2px #00ecffb3",
  },
});
