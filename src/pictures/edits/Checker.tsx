import { StyleSheet, View } from "react-native";
import { Path, Svg } from "@/platform/svg";
import { useTheme } from "@/ui/theme";

const tile = 12;
/** Larger than any page; every other row begins one tile later. */
const side = 100 * tile;
const rows = Array.from(
  { length: side / tile },
  (_, row) => `M${(row % 2) * tile} ${(row + 0.5) * tile}H${side}`,
).join("");

/** Fills what it stands in, and shows where a picture on it is clear. */
export function Checker() {
  const { surface, raised } = useTheme();
  return (
    <View style={[styles.ground, { backgroundColor: surface }]}>
      <Svg width="100%" height="100%">
        <Path d={rows} stroke={raised} strokeWidth={tile} strokeDasharray={`${tile}`} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { ...StyleSheet.absoluteFill, overflow: "hidden", pointerEvents: "none" },
});
