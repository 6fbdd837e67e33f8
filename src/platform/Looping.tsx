import { type ReactNode, useEffect, useState } from "react";
import { Animated, Easing, type ViewStyle } from "react-native";

/** Where something is and how far it is open, at a time of the cycle. */
interface Pose {
  /** In milliseconds, from 0 to the end of the cycle. */
  t: number;
  /** In points. */
  x: number;
  y: number;
  /** A part of its height. */
  open: number;
}

export interface LoopingProps {
  poses: Pose[];
  style: ViewStyle;
  /** Stands in its first pose. */
  isStill: boolean;
  children: ReactNode;
}

/** Goes through its poses again and again. */
export function Looping({ poses, style, isStill, children }: LoopingProps) {
  const [clock] = useState(() => new Animated.Value(0));
  const cycle = poses.at(-1)?.t ?? 0;
  useEffect(() => {
    if (isStill) return;
    const timing = { toValue: cycle, duration: cycle, easing: Easing.linear, isInteraction: false };
    const loop = Animated.loop(Animated.timing(clock, { ...timing, useNativeDriver: true }));
    loop.start();
    return () => {
      loop.stop();
      clock.setValue(0);
    };
  }, [clock, cycle, isStill]);
  const follow = (key: "x" | "y" | "open") =>
    clock.interpolate({
      inputRange: poses.map(({ t }) => t),
      outputRange: poses.map((pose) => pose[key]),
    });
  const transform = [
    { translateX: follow("x") },
    { translateY: follow("y") },
    { scaleY: follow("open") },
  ];
  return <Animated.View style={[style, { transform }]}>{children}</Animated.View>;
}
