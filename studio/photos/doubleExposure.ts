import type { Canvas } from "@napi-rs/canvas";
import type { Brief, Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { css, mix, white } from "../renderer/colour";
import { blank, fall } from "../renderer/paint";
import type { Ground } from "../retouching/ground";
import { layersAt } from "./atPlace";

/** The place is seen so much larger than on a picture of its own, and so far up that it stands beside their head. */
const LARGE = 1.42,
  UP = 0.42;

/** Two pictures on one piece of film: the place that words name, pale as the paper, and before it someone. */
export function exposeTwice(brief: Brief, wish: Wish, behind: Ground): Canvas {
  const { width, height } = wish;
  const mood = moodOf(brief);
  const paper = mix(mix(mood.sky[2], mood.glow, 0.3), white, 0.8);
  const [wide, high] = [LARGE * width, LARGE * height];
  const view: Brief = { ...brief, subject: { kind: "view" }, sitter: undefined };
  const { back, front } = paintScene(view, wide, high);
  const pen = blank(width, height);
  const place = [(width - wide) / 2, -UP * height, wide, high] as const;
  pen.drawImage(back, ...place);
  if (front) pen.drawImage(front, ...place);
  pen.fillStyle = fall(pen, 0, height, css(paper, 0.25), css(paper, 0.75));
  pen.fillRect(0, 0, width, height);
  if (brief.sitter) pen.drawImage(layersAt(brief, wish, behind).subject, 0, 0);
  finish(pen, width, height, mood);
  return pen.canvas;
}
