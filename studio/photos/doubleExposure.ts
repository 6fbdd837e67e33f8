import type { Canvas } from "@napi-rs/canvas";
import { readBrief, type Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { css, mix, white } from "../renderer/colour";
import { blank, fall, type Pen, type Picture } from "../renderer/paint";
import { type Bust, bustOn } from "./bust";
import type { Face } from "./sight";
import { soften } from "./sitter";

/** Where the eyes are, and how far they are from the mouth, in parts of the height. */
const EYES = 0.34,
  UNIT = 0.105;
/** So far down a place is moved: what stands on its horizon lies on their chest. */
const LOW = 0.29;

/**
 * Two pictures on one piece of film: someone as they are, and the place that words name. Their head is seen before
 * clear air, and from their shoulders down they become the place.
 */
export function exposeTwice(photo: Picture, face: Face, wish: Wish): Canvas {
  const { text, seed, width, height } = wish;
  const brief = readBrief(text, seed);
  const mood = moodOf(brief);
  const paper = mix(mix(mood.sky[2], mood.glow, 0.3), white, 0.8);
  const pen = blank(width, height);
  pen.fillStyle = css(paper);
  pen.fillRect(0, 0, width, height);
  const place = blank(width, height);
  place.drawImage(paintScene(brief, width, height).back, 0, LOW * height, width, height);
  fade(place, LOW * height, 0.5 * height);
  pen.drawImage(place.canvas, 0, 0);
  const someone = placed(bustOn(photo, face), width, height);
  fade(someone, 0.84 * height, 0.6 * height);
  pen.drawImage(someone.canvas, 0, 0);
  finish(pen, width, height, mood);
  return pen.canvas;
}

/** Leaves of a picture what lies beyond a height, more and more from another one on. */
function fade(pen: Pen, from: number, to: number) {
  pen.globalCompositeOperation = "destination-in";
  pen.fillStyle = fall(pen, from, to, "#0000", "#000");
  pen.fillRect(0, 0, pen.canvas.width, pen.canvas.height);
  pen.globalCompositeOperation = "source-over";
}

function placed({ picture, eyes, unit }: Bust, width: number, height: number): Pen {
  const pen = blank(width, height);
  const size = (UNIT * height) / unit;
  const left = width / 2 - eyes[0] * size;
  const [wide, high] = [picture.width * size, picture.height * size];
  pen.drawImage(picture, left, EYES * height - eyes[1] * size, wide, high);
  soften(pen, left, left + wide);
  return pen;
}
