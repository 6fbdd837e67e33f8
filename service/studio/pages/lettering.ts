import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { css, tone } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { fall, sweep } from "../renderer/paint";

/** A title for the top of a card: white, with a shade beneath it that lets any picture carry it. */
export function letter(title: string, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const foot = height * 0.36;
  pen.fillStyle = fall(pen, 0, foot, "rgba(8,10,24,0.5)", "rgba(8,10,24,0.24)", "rgba(8,10,24,0)");
  pen.fillRect(0, 0, width, foot);
  const edge = width * 0.085;
  const size = fitted(pen, title, width * 0.145, width - edge * 2);
  pen.textBaseline = "top";
  pen.shadowColor = "rgba(0,0,0,0.55)";
  pen.shadowBlur = size * 0.3;
  pen.shadowOffsetY = size * 0.05;
  pen.fillStyle = "#fff";
  pen.fillText(title, edge, height * 0.055);
  return canvas;
}

/** Sets the font no larger than the line allows. */
function fitted(pen: SKRSContext2D, text: string, largest: number, room: number): number {
  const font = (size: number) => `800 ${size}px ${family("sans", text)}`;
  pen.font = font(largest);
  const size = largest * Math.min(1, room / pen.measureText(text).width);
  pen.font = font(size);
  return size;
}

/** A small flag that marks a popular tool. */
export function drawBadge(title: string, hue: number, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const round = height * 0.46;
  pen.fillStyle = sweep(pen, 0, width, css(tone(0.68, 0.2, hue)), css(tone(0.62, 0.23, hue - 22)));
  pen.beginPath();
  pen.roundRect(0, 0, width, height, [round, round, round, height * 0.08]);
  pen.fill();
  pen.fillStyle = "#fff";
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  fitted(pen, title, height * 0.74, width * 0.82);
  pen.fillText(title, width / 2, height * 0.51);
  return canvas;
}
