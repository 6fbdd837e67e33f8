import type { Canvas } from "@napi-rs/canvas";
import { alphaOf } from "../photos/mask";
import { range } from "../renderer/curves";
import { blank, cropped } from "../renderer/paint";
import { createScene, type Scene } from "./scene";

/** A head on a picture: its middle, its hairline, and how far its eyes are from its mouth. */
interface Crown {
  middle: number;
  hairline: number;
  unit: number;
}

/** How much room a picture needs above where it cuts off somebody's hair, and how that goes on there, and is round. */
export function crownOn(figure: Canvas, { middle, hairline, unit }: Crown) {
  const { width, height } = figure;
  const row = alphaOf(cropped(figure, { left: 0, right: width, top: 2, foot: 3 }).getContext("2d"));
  const seen = range(width).filter((x) => row[x]! > 128 && Math.abs(x - middle) < 2.2 * unit);
  const [from = 0, to = from] = [seen[0], seen.at(-1)];
  if (to - from < 0.2 * unit) return { room: 0, grown: (picture: Canvas) => picture };
  // The wider it is cut, the more of a round head is missing. No forehead is to be seen above it.
  const half = Math.min(0.95, (to - from) / (2.6 * unit));
  const whole = 1.3 * unit * (1 - Math.sqrt(1 - half ** 2));
  const room = Math.ceil(Math.min(whole, 0.45 * Math.max(0, hairline)));
  const grown = (picture: Canvas) => {
    const pen = blank(width, height + room);
    pen.drawImage(picture, 0, room);
    pen.beginPath();
    pen.moveTo(from, room);
    pen.quadraticCurveTo((from + to) / 2, -0.8 * room, to, room);
    pen.clip();
    pen.scale(1, -1);
    pen.drawImage(picture, 0, -room);
    return pen.canvas;
  };
  return { room, grown };
}

/** The same with hair that the photo cuts off. */
export function crowned(scene: Scene): Scene {
  const { photo, width, height, head, cut } = scene;
  const [middle] = head.at(0, 0);
  const [, hairline] = head.marks?.heights[0] ?? head.at(0, -1.3);
  const { room, grown } = crownOn(cut(), { middle, hairline, unit: head.unit });
  if (room === 0) return scene;
  return createScene(grown(photo), { width, height: height + room, seconds: 6 }, grown(cut()));
}
