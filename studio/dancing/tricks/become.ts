import { smooth } from "../../renderer/curves";
import type { Pen } from "../../renderer/paint";
import type { Scene } from "../scene";
import { glare, pieces } from "./pieces";

/** From this beat on the world usually becomes another one, around the face first. */
const CHANGE = 2.2;

/** Draws the photo as it is, and within a growing circle what becomes of it. */
export function become(pen: Pen, scene: Scene, beat: number, draw: () => void) {
  const { width, height } = pen.canvas;
  const [x, y] = scene.head.at(0, -0.6);
  const part = smooth(CHANGE, CHANGE + 1.8, beat) ** 1.6;
  const reach = 1.25 * Math.hypot(width, height) * part;
  if (part < 1) pen.drawImage(scene.alive(beat), 0, 0);
  if (part === 0) return;
  pen.save();
  if (part < 1) {
    pen.beginPath();
    pen.arc(x, y, reach, 0, 7);
    pen.clip();
  }
  draw();
  pen.restore();
  if (part === 1) return;
  pen.save();
  pen.globalCompositeOperation = "lighter";
  pen.lineWidth = 0.035 * width;
  pen.strokeStyle = "rgba(255,244,200,0.8)";
  pen.filter = `blur(${0.012 * width}px)`;
  pen.beginPath();
  pen.arc(x, y, reach, 0, 7);
  pen.stroke();
  pen.restore();
  for (const { start, size } of pieces(16, 9)) {
    const way = start * 6.3;
    glare(
      pen,
      [x + reach * Math.cos(way), y + reach * Math.sin(way)],
      0.06 * width * size,
      1 - part,
    );
  }
}
