import { useEffect, useRef, useState } from "react";
import { ActivityIndicator, type GestureResponderEvent, StyleSheet, View } from "react-native";
import type { Size } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { pictureSize } from "@/platform/pictureSize";
import { useTheme } from "@/ui/theme";
import { Checker } from "../edits/Checker";
import type { OutpaintOptions } from "./outpaintOptions";

interface OutpaintStageProps {
  /** Where the photo can be seen; empty while that is not known. */
  url: string;
  options: OutpaintOptions;
  /** Nothing is seen there. */
  onLost(): void;
  onMove(offset: Pick<OutpaintOptions, "offsetX" | "offsetY">): void;
}

/** The canvas as it will be, with the photo in its place. */
export function OutpaintStage({ url, options, onLost, onMove }: OutpaintStageProps) {
  const [stage, setStage] = useState<Size>({ width: 390, height: 360 });
  const shape = usePhotoShape(url);
  const { muted } = useTheme();
  const { canvas, photo, room } = layOut(shape ?? 1, options, stage);
  const { offsetX, offsetY } = options;
  const drag = useDrag({ x: offsetX, y: offsetY }, room, ({ x, y }) =>
    onMove({ offsetX: x, offsetY: y }),
  );
  return (
    <View style={styles.stage} onLayout={({ nativeEvent }) => setStage(nativeEvent.layout)}>
      {shape === undefined ? (
        <ActivityIndicator color={muted} />
      ) : (
        <View accessibilityLabel="扩图输出画布" style={[styles.canvas, canvas]}>
          <Checker />
          <View
            style={[
              styles.photo,
              photo,
              { left: room.x * (1 + offsetX), top: room.y * (1 + offsetY) },
            ]}
          >
            <Picture address={url} label="扩图原图" style={styles.whole} onError={onLost} />
          </View>
          {options.mode === "free" && (
            <View accessibilityLabel="拖动原图位置" style={styles.touch} {...drag} />
          )}
        </View>
      )}
    </View>
  );
}

/** Width by height; nothing while that isn't known. */
function usePhotoShape(url: string): number | undefined {
  const [measured, setMeasured] = useState({ url: "", shape: 0 });
  useEffect(() => {
    if (!url) return;
    let isCurrent = true;
    const take = (shape: number) => isCurrent && setMeasured({ url, shape });
    pictureSize(url).then(
      ({ width, height }) => take(width / height),
      () => take(4 / 3),
    );
    return () => {
      isCurrent = false;
    };
  }, [url]);
  return url && measured.url === url ? measured.shape : undefined;
}

/** The largest box of a shape that fits into another one. */
const fitted = (shape: number, { width, height }: Size): Size =>
  shape > width / height ? { width, height: width / shape } : { width: height * shape, height };

/** `room` is how far the photo can go from the middle to each side. */
function layOut(shape: number, { mode, scale, ratio }: OutpaintOptions, stage: Size) {
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  const canvas = fitted(mode === "equal" ? shape : across / down, stage);
  const whole = fitted(shape, canvas);
  const part = mode === "equal" ? 100 / scale : 1;
  const photo = { width: whole.width * part, height: whole.height * part };
  const room = {
    x: (canvas.width - photo.width) / 2,
    y: (canvas.height - photo.height) / 2,
  };
  return { canvas, photo, room };
}

interface Point {
  x: number;
  y: number;
}

/** Moves something with the finger, from -1 to 1 each way; nowhere where there is no room. */
function useDrag(place: Point, room: Point, onMove: (place: Point) => void) {
  const start = useRef({ finger: { x: 0, y: 0 }, place });
  /** As fine as it can be seen, since the place is told in words. Less than a dot is no room. */
  const moved = (from: number, by: number, most: number) =>
    most < 0.5 ? 0 : Math.round(Math.min(1, Math.max(-1, from + by / most)) * 1000) / 1000;
  return {
    onStartShouldSetResponder: () => true,
    // The page must not scroll away under the finger.
    onResponderTerminationRequest: () => false,
    onResponderGrant({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) {
      start.current = { finger: { x: pageX, y: pageY }, place };
      return true;
    },
    onResponderMove({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) {
      const { finger, place: from } = start.current;
      onMove({
        x: moved(from.x, pageX - finger.x, room.x),
        y: moved(from.y, pageY - finger.y, room.y),
      });
    },
  };
}

const styles = StyleSheet.create({
  stage: { flex: 1, minHeight: 240, alignItems: "center", justifyContent: "center" },
  canvas: { overflow: "hidden" },
  photo: { position: "absolute" },
  whole: { width: "100%", height: "100%" },
  touch: { ...StyleSheet.absoluteFill, userSelect: "none" },
});
