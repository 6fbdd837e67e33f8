import type { ReactNode } from "react";
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from "react-native";

interface TouchProps extends Omit<PressableProps, "style" | "children"> {
  /** What it is called, where that isn't the text in it. */
  label?: string;
  /** Whether it looks disabled. A short pause need not show. */
  faded?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Anything that can be tapped; it answers the finger at once. */
export function Touch({ label, disabled, faded = disabled === true, style, ...touch }: TouchProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      {...touch}
      style={({ pressed }) => [style, pressed && { opacity: 0.6 }, faded && { opacity: 0.45 }]}
    />
  );
}
