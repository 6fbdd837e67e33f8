import { type ReactNode, useState } from "react";
import { type GestureResponderEvent, StyleSheet, View } from "react-native";
import { arrowKeys } from "@/ui/arrowKeys";
import { caption, veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";

interface BeforeAfterProps {
  label: string;
  width: number;
  height: number;
  /** The two pictures, each drawn over the whole box. The divider uncovers the left one. */
  left: ReactNode;
  right: ReactNode;
}

const within = (share: number) => Math.min(100, Math.max(0, share));

/** Two pictures of the same thing, one over the other, with a divider to drag between them. */
export function BeforeAfter({ label, width, height, left, right }: BeforeAfterProps) {
  const [share, setShare] = useState(50);
  const follow = ({ nativeEvent }: GestureResponderEvent) =>
    setShare(within((nativeEvent.locationX / width) * 100));
  const turn = (direction: number) => setShare(within(share + 10 * direction));
  const edge = (width * share) / 100;
  return (
    <View
      accessible
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(share)}
      accessibilityActions={[{ name: "increment" }, { name: "decrement" }]}
      onAccessibilityAction={({ nativeEvent }) =>
        turn(nativeEvent.actionName === "increment" ? 1 : -1)
      }
      tabIndex={0}
      {...arrowKeys(turn)}
      // The page must not scroll away under the finger.
      onStartShouldSetResponder={() => true}
      onMoveShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={(event) => {
        follow(event);
        return true;
      }}
      onResponderMove={follow}
      style={[styles.box, { width, height }]}
    >
      <View style={styles.layer}>{right}</View>
      <View style={[styles.layer, { width: edge }]}>
        <View style={{ width, height }}>{left}</View>
      </View>
      <View style={[styles.divider, { left: edge }]}>
        <View style={styles.handle}>
          <Text kind="small" style={{ color: caption.ink }}>
            ‹ ›
          </Text>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: "hidden", userSelect: "none" },
  layer: {
    ...StyleSheet.absoluteFill,
    overflow: "hidden",
    pointerEvents: "none",
  },
  divider: {
    position: "absolute",
    top: 0,
    bottom: 0,
    width: 1,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: caption.ink,
    pointerEvents: "none",
  },
  handle: {
    width: 36,
    height: 36,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderColor: caption.ink,
    borderRadius: 18,
    backgroundColor: veils.dark,
  },
});
