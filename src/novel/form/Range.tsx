import { useState } from "react";
import { type GestureResponderEvent, StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";

interface RangeProps {
  label: string;
  value: number;
  least: number;
  most: number;
  step?: number;
  /** What stands for the value, where that isn't the number. */
  words?: string;
  onChange(value: number): void;
}

/** Sets a number by sliding. */
export function Range({ label, value, least, most, step = 1, words, onChange }: RangeProps) {
  const [width, setWidth] = useState(0);
  const { ink, raised, primary } = useTheme();

  function set(wanted: number) {
    const snapped = Math.round(Math.round(wanted / step) * step * 10) / 10;
    onChange(Math.min(most, Math.max(least, snapped)));
  }

  const follow = ({ nativeEvent }: GestureResponderEvent) => {
    if (width > 0) set(least + ((most - least) * nativeEvent.locationX) / width);
  };

  const share = `${((value - least) / (most - least)) * 100}%` as const;
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text>{label}</Text>
        <Text tone="link">{words ?? value}</Text>
      </View>
      <View
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        accessibilityValue={{ min: least, max: most, now: value }}
        accessibilityActions={[{ name: "increment" }, { name: "decrement" }]}
        onAccessibilityAction={({ nativeEvent }) =>
          set(value + (nativeEvent.actionName === "increment" ? step : -step))
        }
        // What it stands on must not scroll away under the finger.
        onStartShouldSetResponder={() => true}
        onResponderTerminationRequest={() => false}
        onResponderGrant={follow}
        onResponderMove={follow}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.touch}
      >
        <View style={[styles.track, { backgroundColor: raised }]}>
          <View style={[styles.fill, { width: share, backgroundColor: primary }]} />
        </View>
        <View style={[styles.thumb, { left: share, backgroundColor: ink }]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 2 },
  heading: { flexDirection: "row", justifyContent: "space-between" },
  touch: { height: 40, justifyContent: "center" },
  track: { height: 4, overflow: "hidden", borderRadius: 2, pointerEvents: "none" },
  fill: { height: 4 },
  thumb: {
    position: "absolute",
    width: 20,
    height: 20,
    marginLeft: -10,
    borderRadius: 10,
    pointerEvents: "none",
  },
});
