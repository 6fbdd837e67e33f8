import { useEffect, useId, useState } from "react";
import { Animated, Easing, StyleSheet, View } from "react-native";
import { Circle, Defs, RadialGradient, Stop, Svg } from "@/platform/svg";
import { move } from "@/ui/move";
import { glow } from "@/ui/palettes";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { useReducedMotion } from "@/ui/useReducedMotion";
import { PictureFrame } from "./PictureFrame";

interface MakingPictureProps {
  /** Of the picture to come: width and height, as in "3:4". */
  ratio: string;
  height: number;
  /** Whether it is being made. Otherwise its place just waits. */
  isMoving: boolean;
}

/** Where on their way around the middle the lights begin. */
const lights = [
  { color: glow.blue, start: 0.12 },
  { color: glow.violet, start: 0.44 },
  { color: glow.teal, start: 0.78 },
];

/** Stands in the place of a picture that is still to come, in its shape. */
export function MakingPicture({ ratio, height, isMoving }: MakingPictureProps) {
  const clock = useRound(isMoving);
  const { ink } = useTheme();
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  // The lights fill a picture that lies on its side too.
  const longest = height * Math.max(1, across / down);
  return (
    <PictureFrame ratio={ratio} height={height}>
      {lights.map(({ color, start }) => (
        <View key={color} style={[styles.middle, { opacity: isMoving ? 1 : 0.3 }]}>
          <Animated.View
            style={{
              width: longest * 1.3,
              height: longest * 1.3,
              transform: around(clock, start, longest * 0.38),
            }}
          >
            <Glow color={color} />
          </Animated.View>
        </View>
      ))}
      <View style={styles.middle}>
        <View style={{ opacity: isMoving ? 0.8 : 0.3 }}>
          <UIIcon name="spark" size={26} color={ink} />
        </View>
      </View>
    </PictureFrame>
  );
}

function Glow({ color }: { color: string }) {
  const id = useId();
  return (
    <Svg width="100%" height="100%" viewBox="0 0 2 2">
      <Defs>
        <RadialGradient id={id}>
          <Stop offset="0" stopColor={color} stopOpacity={0.8} />
          <Stop offset="0.5" stopColor={color} stopOpacity={0.3} />
          <Stop offset="1" stopColor={color} stopOpacity={0} />
        </RadialGradient>
      </Defs>
      <Circle cx={1} cy={1} r={1} fill={`url(#${id})`} />
    </Svg>
  );
}

const parts = Array.from({ length: 25 }, (_, part) => part / 24);

/** Leads a light once around the middle, more down than across. */
function around(clock: Animated.Value, start: number, reach: number) {
  const along = (wave: (angle: number) => number, length: number) =>
    clock.interpolate({
      inputRange: parts,
      outputRange: parts.map((part) => wave((part + start) * 2 * Math.PI) * length),
    });
  return [{ translateX: along(Math.cos, reach * 0.8) }, { translateY: along(Math.sin, reach) }];
}

function useRound(isMoving: boolean) {
  const [clock] = useState(() => new Animated.Value(0));
  const isStill = useReducedMotion() || !isMoving;
  useEffect(() => {
    if (isStill) return;
    const turn = { toValue: 1, duration: 9000, easing: Easing.linear, isInteraction: false };
    const loop = Animated.loop(move(clock, turn));
    loop.start();
    return () => loop.stop();
  }, [clock, isStill]);
  return clock;
}

const styles = StyleSheet.create({
  middle: { ...StyleSheet.absoluteFill, alignItems: "center", justifyContent: "center" },
});
