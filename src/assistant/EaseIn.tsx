import { type ReactNode, useEffect, useState } from "react";
import { Animated, Easing, type StyleProp, type ViewStyle } from "react-native";
import { move } from "@/ui/move";

interface EaseInProps {
  /** How far from its place the content begins, in points. */
  across?: number;
  down?: number;
  /** Another value lets the content come in again. */
  cue?: unknown;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Lets its content fade in while it comes the last few points to its place. */
export function EaseIn({ across = 0, down = 0, cue, style, children }: EaseInProps) {
  const [progress] = useState(() => new Animated.Value(0));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the cue starts the movement
  useEffect(() => {
    progress.setValue(0);
    const arrival = move(progress, {
      toValue: 1,
      duration: 240,
      easing: Easing.out(Easing.cubic),
    });
    arrival.start();
    return () => arrival.stop();
  }, [progress, cue]);
  const from = (distance: number) =>
    progress.interpolate({ inputRange: [0, 1], outputRange: [distance, 0] });
  const transform = [{ translateX: from(across) }, { translateY: from(down) }];
  return (
    <Animated.View style={[style, { opacity: progress, transform }]}>{children}</Animated.View>
  );
}
