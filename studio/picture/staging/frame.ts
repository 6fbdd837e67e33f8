import type { Canvas } from "@napi-rs/canvas";
import { type Camera, onPicture } from "../../renderer/camera";
import { css, scale } from "../../renderer/colour";
import { blank, boxes, fall, spot } from "../../renderer/paint";
import type { Vec } from "../../renderer/space";
import { boundsOf } from "../../things/holding";
import type { Brief } from "../brief";
import type { Mood } from "../mood";

/** What a subject is put into. */
export type Frame = { brief: Brief; mood: Mood; width: number; height: number };

/** In a wide picture the subject stands aside, on the side of the sun: what else there is stands across from it. */
export function middleOf({ brief, mood, width, height }: Frame): number {
  const { aside, setting, subject } = brief;
  const isGroup = subject.kind === "person" && (subject.beside?.length ?? 0) > 1;
  const isFree = width > height * 1.25 && setting !== "studio" && !isGroup;
  const usual = isFree ? (mood.sun[0] < 0.5 ? -0.16 : 0.16) : 0;
  return 0.5 + (aside ?? usual);
}

/** Where those are who stand on the ground, in parts of the height. */
const FLOOR = 0.94;

interface Lens {
  /** How much of the height they fill. */
  most: number;
  distance?: number;
  /** The largest zoom. */
  nearest?: number;
}

/**
 * The camera that shows all of these points as large as there is room for. In a wide picture they leave room for their
 * place, and what fills little of a high one stands further up.
 */
export function cameraAround(
  frame: Frame,
  points: readonly Vec[],
  { most, distance = 16, nearest = Number.POSITIVE_INFINITY }: Lens,
): Camera {
  const { brief, width, height } = frame;
  const { rim = 0 } = brief;
  const seen = points.map((point) => onPicture({ zoom: 1, x: 0, y: 0, distance }, point));
  const { left, right, top, foot } = boundsOf(seen);
  const room = width * (0.92 - 2 * rim);
  const zoom = Math.min(nearest, room / (right - left), (height * most) / (foot - top));
  const half = Math.min(width / 2, (zoom * (right - left)) / 2 + width * (0.02 + 1.3 * rim));
  const middle = Math.min(width - half, Math.max(half, width * middleOf(frame)));
  const free = most - (zoom * (foot - top)) / height;
  const ground = height * (FLOOR - 0.15 * free);
  const x = middle - (zoom * (left + right)) / 2;
  return { zoom, x, y: ground - foot * zoom, distance };
}

/** The shadow that falls behind whoever stands there and, on a wet floor, the mirrored figure. */
export function ground(
  figure: Canvas,
  x: number,
  floor: number,
  zoom: number,
  wet: number,
  mood: Mood,
) {
  const { width, height } = figure;
  const shadow = blank(Math.ceil(width / SOFT), Math.ceil(height / SOFT));
  shadow.scale(1 / SOFT, 1 / SOFT);
  // The lower the light, the further the shadow of a head is from its feet.
  const lean = 0.45 * Math.sign(mood.light.key[0]);
  shadow.transform(1, 0, lean, LOW, -lean * floor, floor * (1 - LOW));
  shadow.drawImage(figure, 0, 0);
  shadow.resetTransform();
  shadow.globalCompositeOperation = "source-in";
  const colour = scale(mood.sky[0], 0.1);
  const [end, start] = [floor - zoom * 8 * LOW, floor].map((y) => y / SOFT);
  boxes(
    shadow,
    fall(shadow, end!, start!, css(colour, 0.1), css(colour, 0.6)),
  )`0 0 ${width} ${height}`;
  const pen = figure.getContext("2d");
  pen.save();
  pen.globalCompositeOperation = "destination-over";
  spot(pen, x, floor - zoom * 0.1, zoom * 1.5, zoom * 0.3, colour, 0.6 * mood.shade);
  pen.globalAlpha = mood.shade;
  pen.filter = `blur(${zoom * 0.06}px)`;
  pen.drawImage(shadow.canvas, 0, 0, width, height);
  pen.filter = "none";
  if (wet > 0) {
    pen.globalAlpha = wet * 0.7;
    pen.translate(0, 2 * floor);
    pen.scale(1, -1);
    pen.drawImage(figure, 0, 0);
  }
  pen.restore();
}

/** A shadow is painted so many times smaller, and lies so flat on the ground. */
const SOFT = 3,
  LOW = 0.24;

/** Of whoever swims one sees what is above the water, its image and the rings around it. */
export function sink(figure: Canvas, x: number, line: number, zoom: number) {
  const pen = figure.getContext("2d");
  pen.clearRect(0, line, figure.width, figure.height - line);
  pen.save();
  pen.globalAlpha = 0.3;
  // Waves break it up before it gets to the bank.
  pen.translate(0, 1.35 * line);
  pen.scale(1, -0.35);
  pen.drawImage(figure, 0, 0);
  pen.restore();
  pen.strokeStyle = "rgba(255,255,255,0.5)";
  pen.lineWidth = zoom * 0.04;
  for (const ring of [1.3, 1.8, 2.4]) {
    pen.beginPath();
    pen.ellipse(x, line, zoom * ring, zoom * ring * 0.12, 0, 0, Math.PI);
    pen.stroke();
  }
}
