import { useState } from "react";
import { type GestureResponderEvent, StyleSheet, View } from "react-native";
import { arrowKeys } from "./arrowKeys";
import { Text } from "./Text";
import { useTheme } from "./theme";

interface RangeProps {
  label: string;
  /** What stands above it, where that isn't the label. */
  title?: string;
  value: number;
  min: number;
  max: number;
  step?: number;
  /** How far it goes without sliding, where that is more than one step. */
  stride?: number;
  /** What stands for the value, where that isn't the number. */
  words?: string;
  disabled?: boolean;
  onChange(value: number): void;
}

/** Sets a number by sliding, or with the arrow keys. */
export function Range({ label, title = label, value, min, max, step = 1, ...props }: RangeProps) {
  const { words = value, stride = step, disabled = false, onChange } = props;
  const [width, setWidth] = useState(0);
  const { ink, raised, primary } = useTheme();

  function set(wanted: number) {
    if (disabled) return;
    const snapped = Math.round(Math.round(wanted / step) * step * 10) / 10;
    onChange(Math.min(max, Math.max(min, snapped)));
  }

  const follow = ({ nativeEvent }: GestureResponderEvent) => {
    if (width > 0) set(min + ((max - min) * nativeEvent.locationX) / width);
  };

  const turn = (direction: number) => set(value + direction * stride);

  const share = `${((value - min) / (max - min)) * 100}%` as const;
  return (
    <View style={[styles.column, disabled && styles.disabled]}>
      <View style={styles.heading}>
        <Text>{title}</Text>
        <Text tone="link">{words}</Text>
      </View>
      <View
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={value}
        aria-disabled={disabled}
        tabIndex={disabled ? -1 : 0}
        accessibilityActions={[{ name: "increment" }, { name: "decrement" }]}
        onAccessibilityAction={({ nativeEvent }) =>
          turn(nativeEvent.actionName === "increment" ? 1 : -1)
        }
        {...arrowKeys(turn)}
        // What it stands on must not scroll away under the finger.
        onStartShouldSetResponder={() => true}
        onResponderTerminationRequest={() => false}
        onResponderGrant={(event) => {
          follow(event);
          // A phone's scroller would still take the finger over.
          return true;
        }}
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
  disabled: { opacity: 0.45 },
  heading: { flexDirection: "row", justifyContent: "space-between" },
  touch: { height: 40, justifyContent: "center", userSelect: "none" },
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
