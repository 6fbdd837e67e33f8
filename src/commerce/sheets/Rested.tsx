import { type ReactNode, useEffect, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";

interface RestedProps {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Longer than two quick taps are apart. */
const rest = 350;

/** Takes no taps at first: the second one of a quick pair was meant for what stood here before. */
export function Rested({ style, children }: RestedProps) {
  const [isRested, setRested] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setRested(true), rest);
    return () => clearTimeout(timer);
  }, []);
  return <View style={[style, { pointerEvents: isRested ? "auto" : "none" }]}>{children}</View>;
}
