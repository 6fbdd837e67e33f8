import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { roughness } from "../renderer/noise";
import { blank, type Pen } from "../renderer/paint";
import type { Random } from "../renderer/random";

/** How much of its own colour something keeps in ink. */
const BREATH = 0.4;
/** Ink and how dark it is at most where it was thinned with water. */
const INK = 34,
  THIN = 0.78;

/** Thinned ink that ran a little: dark things in strong washes, light ones nearly bare, without hard edges. */
export function washed(figure: Canvas, random: Random): Canvas {
  const { width, height } = figure;
  const pen = blank(width, height);
  pen.filter = `blur(${height / 130}px)`;
  pen.drawImage(figure, 0, 0);
  pen.filter = "none";
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const pool = roughness(random, { grit: 0.5, levels: 4 });
  const fine = 9 / height;
  for (let dot = 0; dot < width * height; dot++) {
    const at = dot * 4;
    if (data[at + 3] === 0) continue;
    const [red, green, blue] = [data[at]!, data[at + 1]!, data[at + 2]!];
    const light = (red * 0.3 + green * 0.59 + blue * 0.11) / 255;
    const wet = 0.55 + 0.9 * pool((dot % width) * fine, Math.floor(dot / width) * fine);
    const colour = (Math.max(red, green, blue) - Math.min(red, green, blue)) / 255;
    const strength = Math.min(1, 1.1 * Math.max(0, 0.93 - light) * wet + 0.16 * colour);
    const grey = INK + 60 * light;
    data[at] = grey + BREATH * (red - 255 * light + 40 * colour);
    data[at + 1] = grey + BREATH * (green - 255 * light + 40 * colour);
    data[at + 2] = grey + BREATH * (blue - 255 * light + 40 * colour);
    data[at + 3]! *= THIN * strength;
  }
  pen.putImageData(image, 0, 0);
  return pen.canvas;
}

/** How close lines are to each other at a place; there nobody presses the brush. */
function crowdOf(lines: Canvas): (x: number, y: number) => number {
  const { width, height } = lines;
  const side = 80;
  const pen = blank(side, side);
  pen.filter = "blur(1px)";
  pen.drawImage(lines, 0, 0, side, side);
  const { data } = pen.getImageData(0, 0, side, side);
  return (x, y) => {
    const dot = Math.floor((y * side) / height) * side + Math.floor((x * side) / width);
    return smooth(0.3, 0.55, data[dot * 4 + 3]! / 255);
  };
}

/** The same lines by a brush: pressed on here and lifted there, they swell and grow thin, and run dry. */
export function brushed(lines: Canvas, random: Random): Canvas {
  const { width, height } = lines;
  const pen: Pen = blank(width, height);
  pen.filter = `blur(${height / 640}px)`;
  pen.drawImage(lines, 0, 0);
  pen.filter = "none";
  const image = pen.getImageData(0, 0, width, height);
  const crowd = crowdOf(lines);
  const press = roughness(random, { levels: 2 });
  const hair = roughness(random, { grit: 0.9 });
  const [slow, fine] = [7 / height, 240 / height];
  for (let dot = 0; dot < width * height; dot++) {
    const own = image.data[dot * 4 + 3]! / 255;
    if (own === 0) continue;
    const [x, y] = [dot % width, Math.floor(dot / width)];
    const close = crowd(x, y);
    const thin = Math.max(smooth(0.3, 0.75, press(x * slow, y * slow)), close);
    const lifted = 0.14 + 0.42 * thin;
    const dry = 1 - 0.75 * smooth(0.56, 0.7, hair(x * fine, y * fine)) * smooth(0.2, 0.5, lifted);
    image.data[dot * 4 + 3] = 255 * smooth(lifted, lifted + 0.12, own) * dry * (1 - 0.6 * close);
  }
  pen.putImageData(image, 0, 0);
  return pen.canvas;
}
