import { useEffect, useEffectEvent, useState } from "react";
import { Animated, Easing } from "react-native";
import { move } from "../move";

/** Brings something up from below by as much as it is tall. */
export const riseFrom = (height: number, openness: Animated.Value) => [
  { translateY: openness.interpolate({ inputRange: [0, 1], outputRange: [height, 0] }) },
];

/** How far a sheet has come up, from 0 to 1. It is there until it has slid out. */
export function useSlide(visible: boolean, onArrive?: () => void) {
  const [openness] = useState(() => new Animated.Value(0));
  const [isMoving, setMoving] = useState(visible);
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    setMoving(true);
  }
  const arrive = useEffectEvent(() => onArrive?.());
  useEffect(() => {
    if (!isMoving) return;
    const slide = move(openness, {
      toValue: visible ? 1 : 0,
      duration: visible ? 280 : 200,
      easing: visible ? Easing.out(Easing.cubic) : Easing.in(Easing.quad),
    });
    slide.start(({ finished }) => {
      if (!finished) return;
      setMoving(false);
      if (visible) arrive();
    });
    return () => slide.stop();
  }, [openness, visible, isMoving]);
  return { isShown: visible || isMoving, isMoving, openness };
}
