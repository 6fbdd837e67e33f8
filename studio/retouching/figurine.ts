import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createScene } from "../dancing/scene";
import { figurine } from "../dancing/tricks/figurine";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { family } from "../renderer/fonts";
import { fall, type Pen } from "../renderer/paint";
import type { Order } from "./orders";

/** Whoever is on the photo as a small figure that stands before its box. */
export function asFigurine(photo: Canvas, { quote }: Pick<Order, "quote">): () => Canvas {
  if (!outlineOn(photo)) throw new Impossible("照片里没有找到清晰的主体，做不成手办");
  const { width, height } = photo;
  return () => {
    const pen = createCanvas(width, height).getContext("2d");
    // When it is printed, and before its lacquer sparkles.
    figurine(createScene(photo, { width, height, seconds: 6 }, undefined, true))(pen, 7.2);
    if (quote) nameIt(pen, quote);
    return pen.canvas;
  };
}

/** A brass plate before the stand of a figure. */
function nameIt(pen: Pen, name: string) {
  const { width, height } = pen.canvas;
  const high = 0.06 * Math.min(width, height);
  pen.font = `700 ${0.62 * high}px ${family("sans", name)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  const wide = Math.min(0.9 * width, pen.measureText(name).width + 1.2 * high);
  const [x, y] = [width / 2, 0.945 * height];
  pen.shadowColor = "#0008";
  pen.shadowBlur = 0.3 * high;
  pen.shadowOffsetY = 0.1 * high;
  pen.fillStyle = fall(pen, y - high / 2, y + high / 2, "#f6e3a8", "#c99a3f", "#e9cf83");
  pen.beginPath();
  pen.roundRect(x - wide / 2, y - high / 2, wide, high, 0.15 * high);
  pen.fill();
  pen.shadowColor = "#0000";
  pen.fillStyle = "#3d2a0c";
  pen.fillText(name, x, y, wide - 0.6 * high);
}
