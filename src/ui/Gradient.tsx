import { useId } from "react";
import { StyleSheet } from "react-native";
import { Defs, LinearGradient, Rect, Stop, Svg } from "@/platform/svg";

interface GradientProps {
  from: string;
  to: string;
  direction: "down" | "right" | "diagonal";
}

/** Fills the view that it stands in, behind what comes after it. */
export function Gradient({ from, to, direction }: GradientProps) {
  const id = useId();
  return (
    <Svg width="100%" height="100%" style={[StyleSheet.absoluteFill, { pointerEvents: "none" }]}>
      <Defs>
        <LinearGradient
          id={id}
          x1="0"
          y1="0"
          x2={direction === "down" ? "0" : "1"}
          y2={direction === "right" ? "0" : "1"}
        >
          <Stop offset="0" {...stopOf(from)} />
          <Stop offset="1" {...stopOf(to)} />
        </LinearGradient>
      </Defs>
      <Rect width="100%" height="100%" fill={`url(#${id})`} />
    </Svg>
  );
}

/** Takes "#rrggbbaa" apart: a phone's drawings ignore how clear the colour of a stop is. */
const stopOf = (color: string) => ({
  stopColor: color.slice(0, 7),
  stopOpacity: color.length === 9 ? Number.parseInt(color.slice(7), 16) / 255 : 1,
});
