import type { Canvas } from "@napi-rs/canvas";
import { type Face, filledWith } from "../pages/exposure";
import type { Brief, Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { css, mix, white } from "../renderer/colour";
import { blank, copyOf, fall } from "../renderer/paint";
import type { Ground } from "../retouching/ground";
import { layersAt } from "./atPlace";
import { between, distance } from "./joints";
import { findFace } from "./sight";

/** The place is seen so much larger than on a picture of its own, and so far up that it stands beside their head. */
const LARGE = 1.2,
  UP = 0.2;

function faceOn(picture: Canvas): Face | undefined {
  const { eyes, mouth } = findFace(picture) ?? {};
  if (!eyes || !mouth) return undefined;
  const [x, y] = between(eyes, mouth, 0.3);
  const reach = 1.8 * distance(eyes, mouth);
  return { middle: [x / picture.width, y / picture.height], reach: reach / picture.width };
}

/** Two pictures on one piece of film: the place that words name, pale as the paper, and before it someone. */
export function exposeTwice(brief: Brief, wish: Wish, behind: Ground): Canvas {
  const { width, height } = wish;
  const mood = moodOf(brief);
  const paper = mix(mix(mood.sky[2], mood.glow, 0.3), white, 0.8);
  const [wide, high] = [LARGE * width, LARGE * height];
  const view: Brief = { ...brief, subject: { kind: "view" }, sitter: undefined };
  const { back, front } = paintScene(view, wide, high);
  const place = blank(width, height);
  const frame = [(width - wide) / 2, -UP * height, wide, high] as const;
  place.drawImage(back, ...frame);
  if (front) place.drawImage(front, ...frame);
  const pen = copyOf(place.canvas).getContext("2d");
  pen.fillStyle = fall(pen, 0, height, css(paper, 0.25), css(paper, 0.75));
  pen.fillRect(0, 0, width, height);
  if (brief.sitter) {
    const { subject } = layersAt(brief, wish, behind);
    pen.drawImage(filledWith(place.canvas, subject, faceOn(subject)), 0, 0);
  }
  finish(pen, width, height, mood);
  return pen.canvas;
}
