import { Animated, Platform } from "react-native";

type Movement = Omit<Animated.TimingAnimationConfig, "useNativeDriver">;

/** The phone moves things beside the interface thread. A browser has no driver for that. */
export const move = (value: Animated.Value, movement: Movement) =>
  Animated.timing(value, { ...movement, useNativeDriver: Platform.OS !== "web" });
