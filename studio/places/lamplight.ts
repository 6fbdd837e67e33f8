import type { Canvas } from "@napi-rs/canvas";
import type { Mood } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import { css, scale, tone } from "../renderer/colour";
import { blank, type Dot, halo } from "../renderer/paint";
import type { Part } from "../renderer/sculpt";
import { add, grow } from "../renderer/space";
import { pointsOf } from "../things/holding";

/** Lamps and fires; panes and screens have a picture of their own. */
export const isLamp = ({ material: { glow = 0, texture } }: Part) => glow > 0.65 && !texture;

/** The dark is behind the windows. */
export const isNight = ({ night }: Pick<Mood, "night">) => night > 0.6;

const dark = tone(0.55, 0.04, 285),
  warm = tone(0.96, 0.075, 75);

/** At night a room is as light as its lamps make it: dark in the corners, warm around each of them. */
export function lightByLamps(room: Canvas, camera: Camera, parts: readonly Part[]) {
  const { width, height } = room;
  const lamps: Dot[] = [];
  for (const lamp of parts.filter(isLamp)) {
    const points = pointsOf([lamp]);
    const [x, y] = onPicture(camera, grow(points.reduce(add), 1 / points.length));
    // A fire has many flames.
    if (lamps.every((other) => Math.hypot(x - other[0], y - other[1]) > 0.1 * height))
      lamps.push([x, y]);
  }
  const light = blank(width, height);
  light.fillStyle = css(dark);
  light.fillRect(0, 0, width, height);
  light.globalCompositeOperation = "screen";
  const pen = room.getContext("2d");
  const glow = (on: typeof pen, at: Dot, reach: number, strength: number) => {
    const colour = scale(warm, strength);
    on.fillStyle = halo(on, at, 0, reach * height, [0, css(colour)], [1, css(colour, 0)]);
    on.fillRect(0, 0, width, height);
  };
  for (const at of lamps) glow(light, at, 0.55, 0.6);
  pen.save();
  pen.globalCompositeOperation = "multiply";
  pen.drawImage(light.canvas, 0, 0);
  pen.globalCompositeOperation = "screen";
  for (const at of lamps) glow(pen, at, 0.16, 0.2);
  pen.restore();
}
