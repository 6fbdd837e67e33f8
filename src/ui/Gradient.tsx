import { useId } from "react";
import { StyleSheet } from "react-native";
import { Defs, LinearGradient, Rect, Stop, Svg } from "@/platform/svg";

interface GradientProps {
  from: string;
  /** On the way between the two. */
  middle?: { color: string; offset: number };
  to: string;
  direction: "down" | "right" | "diagonal";
}

/** Fills the view that it stands in, behind what comes after it. */
export function Gradient({ from, middle, to, direction }: GradientProps) {
  const id = useId();
  const stops = [{ color: from, offset: 0 }, ...(middle ? [middle] : []), { color: to, offset: 1 }];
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
          {stops.map(({ color, offset }) => (
            <Stop key={offset} offset={offset} {...stopOf(color)} />
          ))}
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
