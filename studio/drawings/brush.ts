import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { roughness } from "../renderer/noise";
import { blank, blurred, copyOf, redraw } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { lightOf } from "./ink";

/** How much of its own colour something keeps in ink, usually and where words give it one. */
const [BREATH, TOLD] = [0.4, 1.3];
/** Ink and how dark it is at most where it was thinned with water. */
const INK = 34,
  THIN = 0.78;

/** Thinned ink that ran a little: dark things in strong washes, light ones nearly bare, without hard edges. */
export function washed(figure: Canvas, random: Random, isDyed = false): Canvas {
  const breath = isDyed ? TOLD : BREATH;
  const { width, height } = figure;
  const pool = roughness(random, { grit: 0.5, levels: 4 });
  const fine = 9 / height;
  return redraw(blurred(figure, height / 130), (data) => {
    for (let dot = 0; dot < width * height; dot++) {
      const at = dot * 4;
      if (data[at + 3] === 0) continue;
      const parts = [data[at]!, data[at + 1]!, data[at + 2]!];
      const light = lightOf(data, dot);
      const wet = 0.55 + 0.9 * pool((dot % width) * fine, Math.floor(dot / width) * fine);
      const colour = (Math.max(...parts) - Math.min(...parts)) / 255;
      const strength = Math.min(1, 1.1 * Math.max(0, 0.93 - light) * wet + 0.4 * breath * colour);
      for (const [part, own] of parts.entries())
        data[at + part] = INK + 60 * light + breath * (own - 255 * light + 40 * colour);
      data[at + 3]! *= THIN * strength;
    }
  });
}

/** What is as red on a picture as cinnabar, which painters in ink leave red: lanterns, the rising sun. */
export const cinnabarOn = (picture: Canvas): Canvas =>
  redraw(copyOf(picture), (data) => {
    for (let at = 0; at < data.length; at += 4)
      data[at + 3]! *= 0.8 * smooth(90, 150, data[at]! - Math.max(data[at + 1]!, data[at + 2]!));
  });

/** How close lines are to each other at a dot; there nobody presses the brush. */
function crowdOf(lines: Canvas): (dot: number) => number {
  const { width, height } = lines;
  const small = blank(80, 80);
  small.filter = "blur(1px)";
  small.drawImage(lines, 0, 0, 80, 80);
  const pen = blank(width, height);
  pen.drawImage(small.canvas, 0, 0, width, height);
  const { data } = pen.getImageData(0, 0, width, height);
  return (dot) => smooth(0.3, 0.55, data[dot * 4 + 3]! / 255);
}

/** The same lines by a brush: pressed on here and lifted there, they swell and grow thin, and run dry. */
export function brushed(lines: Canvas, random: Random): Canvas {
  const { width, height } = lines;
  const crowd = crowdOf(lines);
  const press = roughness(random, { levels: 2 });
  const hair = roughness(random, { grit: 0.9 });
  const [slow, fine] = [7 / height, 240 / height];
  return redraw(blurred(lines, height / 640), (data) => {
    for (let dot = 0; dot < width * height; dot++) {
      const own = data[dot * 4 + 3]! / 255;
      if (own === 0) continue;
      const [x, y] = [dot % width, Math.floor(dot / width)];
      const close = crowd(dot);
      const thin = Math.max(smooth(0.3, 0.75, press(x * slow, y * slow)), close);
      const lifted = 0.14 + 0.42 * thin;
      const dry = 1 - 0.75 * smooth(0.56, 0.7, hair(x * fine, y * fine)) * smooth(0.2, 0.5, lifted);
      data[dot * 4 + 3] = 255 * smooth(lifted, lifted + 0.12, own) * dry * (1 - 0.6 * close);
    }
  });
}
