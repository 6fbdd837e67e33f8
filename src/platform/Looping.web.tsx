import { useEffect, useRef } from "react";
import { StyleSheet } from "react-native";
import type { LoopingProps } from "./Looping";

/** The browser moves it by itself. What React Native brings for that is a fifth of the first load. */
export function Looping({ poses, style, isStill, children }: LoopingProps) {
  const frame = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (isStill) return;
    const cycle = poses.at(-1)?.t ?? 1;
    const steps = poses.map(({ t, x, y, open }) => ({
      offset: t / cycle,
      transform: `translate(${x}px, ${y}px) scaleY(${open})`,
    }));
    const loop = frame.current?.animate(steps, {
      duration: cycle,
      iterations: Number.POSITIVE_INFINITY,
    });
    return () => loop?.cancel();
  }, [poses, isStill]);
  return (
    <div ref={frame} style={Object(StyleSheet.flatten(style))}>
      {children}
    </div>
  );
}
