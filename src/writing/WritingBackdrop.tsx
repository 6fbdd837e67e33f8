import { StyleSheet } from "react-native";
import { Defs, Path, RadialGradient, Rect, Stop, Svg } from "@/platform/svg";
import { glow } from "@/ui/palettes";
import { useTheme } from "@/ui/theme";

const step = 24;
const rows = Array.from({ length: 10 }, (_, index) => `M0 ${(index + 1) * step}H430`);
const columns = Array.from({ length: 17 }, (_, index) => `M${(index + 1) * step} 0V264`);
const grid = [...rows, ...columns].join("");

/** Squared paper with a soft light on it, behind the top of a page. */
export function WritingBackdrop() {
  const { line, page } = useTheme();
  return (
    <Svg
      width="100%"
      height={264}
      viewBox="0 0 430 264"
      preserveAspectRatio="xMidYMin slice"
      style={[StyleSheet.absoluteFill, { pointerEvents: "none" }]}
    >
      <Defs>
        <RadialGradient id="writing-light" cx="50%" cy="45%" r="50%">
          <Stop offset={0} stopColor={glow.blue} stopOpacity={0.34} />
          <Stop offset={1} stopColor={glow.blue} stopOpacity={0} />
        </RadialGradient>
        <RadialGradient id="writing-edge" cx="50%" cy="45%" r="50%">
          <Stop offset={0.1} stopColor={page} stopOpacity={0} />
          <Stop offset={1} stopColor={page} stopOpacity={1} />
        </RadialGradient>
      </Defs>
      <Path d={grid} stroke={line} strokeWidth={1} />
      <Rect width={430} height={264} fill="url(#writing-light)" />
      <Rect width={430} height={264} fill="url(#writing-edge)" />
    </Svg>
  );
}
