import type { Canvas } from "@napi-rs/canvas";
import { alphaOf } from "../photos/mask";
import { range } from "../renderer/curves";
import { blank, cropped } from "../renderer/paint";
import { createScene, type Scene } from "./scene";

/** Hair that a photo cuts off goes on above its edge, and is round there. */
export function crowned(scene: Scene): Scene {
  const { photo, width, height, head, cut } = scene;
  const row = alphaOf(cropped(cut(), { left: 0, right: width, top: 2, foot: 3 }).getContext("2d"));
  const [middle] = head.at(0, 0);
  const seen = range(width).filter((x) => row[x]! > 128 && Math.abs(x - middle) < 2.2 * head.unit);
  const [from = 0, to = from] = [seen[0], seen.at(-1)];
  if (to - from < 0.2 * head.unit) return scene;
  // The wider it is cut, the more of a round head is missing. No forehead is to be seen above it.
  const [, hairline] = head.marks?.heights[0] ?? head.at(0, -1.3);
  const half = Math.min(0.95, (to - from) / (2.6 * head.unit));
  const whole = 1.3 * head.unit * (1 - Math.sqrt(1 - half ** 2));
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
  const size = { width, height: height + room, seconds: 6 };
  return createScene(grown(photo), size, grown(cut()));
}
