import type { SKRSContext2D } from "@napi-rs/canvas";
import { family } from "../renderer/fonts";

/** Shows each line for as long as it takes to read; draws the one that belongs to a second. */
export function createCaptions(lines: readonly string[], seconds: number) {
  const weights = lines.map((line) => line.length + 2);
  const all = weights.reduce((sum, weight) => sum + weight, 0);
  let end = 0;
  const spans = lines.map((line, index) => {
    end += (weights[index]! / all) * seconds;
    return { line, end };
  });
  return (pen: SKRSContext2D, time: number) => {
    const span = spans.find((span) => time < span.end);
    if (span) write(pen, span.line);
  };
}

function write(pen: SKRSContext2D, line: string) {
  const { width, height } = pen.canvas;
  const size = Math.min(width * 0.062, height * 0.06, (width * 0.9) / line.length);
  pen.font = `700 ${size}px ${family("sans", line)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  pen.lineJoin = "round";
  pen.lineWidth = size * 0.22;
  pen.strokeStyle = "rgba(10,10,18,0.72)";
  pen.strokeText(line, width / 2, height * 0.86);
  pen.fillStyle = "#fff";
  pen.fillText(line, width / 2, height * 0.86);
}
