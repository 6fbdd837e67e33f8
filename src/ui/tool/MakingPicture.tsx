/*
 * Draws a frame in the shape of the coming picture, with three blurred lights circling behind an
 * icon. One clock running from 0 to 1 drives them all: `useRound` turns it, and `round` maps it to
 * each light's own offset on its circle. When nothing is being made, or the user wants less
 * motion, the clock isn't started and the lights stand at their places.
 */
import { useEffect, useId, useState } from "react";
import { Animated, Easing, StyleSheet, View } from "react-native";
import Svg, { Circle, Defs, RadialGradient, Stop } from "react-native-svg";
import { move } from "../move";
import { orlim } from "../palettes";
import { UIIcon } from "../UIIcon";
import { useReducedMotion } from "../useReducedMotion";

interface MakingPictureProps {
  /** Of the picture to come: width and height, as in "3:4". */
  ratio: string;
  height: number;
  /** Whether anything is being made. Otherwise the place just waits. */
  isMoving: boolean;
}

/** Where in its round each light begins, and how wide it goes, in parts of the picture. */
const lights = [
  { color: "#2862ff", start: 0, reach: 0.34 },
  { color: "#8f5bff", start: 0.36, reach: 0.42 },
  { color: "#16b8c9", start: 0.7, reach: 0.38 },
];

/** Stands in the place of a picture that is still to come, in its shape. */
export function MakingPicture({ ratio, height, isMoving }: MakingPictureProps) {
  const clock = useRound(isMoving);
  // "3:4" gives 3 / 4 = 0.75. A text without a colon, such as "2", counts as "2:1".
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  return (
    <View style={[styles.place, { height }]}>
      <View style={[styles.frame, { aspectRatio: across / down }]}>
        {lights.map(({ color, start, reach }) => (
          <Animated.View
            key={color}
            style={[
              StyleSheet.absoluteFill,
              { opacity: isMoving ? 1 : 0.35, transform: round(clock, start, reach * height) },
            ]}
          >
            <Glow color={color} />
          </Animated.View>
        ))}
        <UIIcon name="spark" size={26} color="#ffffffb8" />
      </View>
    </View>
  );
}

function Glow({ color }: { color: string }) {
  // Each light has a gradient of its own, so each needs its own id for `url(#…)` to find the right
  // colour.
  const id = useId();
  return (
    <Svg width="100%" height="100%" viewBox="0 0 100 100" preserveAspectRatio="xMidYMid slice">
      <Defs>
        <RadialGradient id={id}>
          <Stop offset="0" stopColor={color} stopOpacity={0.85} />
          <Stop offset="1" stopColor={color} stopOpacity={0} />
        </RadialGradient>
      </Defs>
      <Circle cx={50} cy={50} r={50} fill={`url(#${id})`} />
    </Svg>
  );
}

/**
 * `interpolate` takes points, not a function, so the circle is cut into 24 parts of 15° with
 * straight lines between them. The 25th point is the first one again, a full turn later, so the
 * loop closes without a jump.
 */
const steps = Array.from({ length: 25 }, (_, step) => step / 24);

/** Leads a light once around the middle. */
function round(clock: Animated.Value, start: number, reach: number) {
  // With a height of 200 and a reach of 0.34 the radius is 68. A light with start 0 is at (68, 0)
  // when the clock is 0, and at (0, 68), below the middle, when it is 0.25.
  const along = (wave: (angle: number) => number) =>
    clock.interpolate({
      inputRange: steps,
      outputRange: steps.map((step) => wave((step + start) * 2 * Math.PI) * reach),
    });
  return [{ translateX: along(Math.cos) }, { translateY: along(Math.sin) }];
}

function useRound(isMoving: boolean) {
  const [clock] = useState(() => new Animated.Value(0));
  const isStill = useReducedMotion() || !isMoving;
  useEffect(() => {
    if (isStill) return;
    // Linear, as any easing would slow the lights down where one round meets the next. An endless
    // turn that counted as an interaction would hold back work that waits for interactions to end.
    const turn = { toValue: 1, duration: 9000, easing: Easing.linear, isInteraction: false };
    const loop = Animated.loop(move(clock, turn));
    loop.start();
    return () => loop.stop();
  }, [clock, isStill]);
  return clock;
}

const styles = StyleSheet.create({
  place: { alignItems: "center", justifyContent: "center" },
  frame: {
    maxWidth: "100%",
    maxHeight: "100%",
    flexGrow: 1,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 16,
    overflow: "hidden",
    backgroundColor: orlim.surface,
  },
});
