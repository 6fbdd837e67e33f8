import type { Canvas } from "@napi-rs/canvas";
import { lay } from "../../dancing/lay";
import { cutFigure } from "../../photos/figure";
import { smooth } from "../../renderer/curves";
import { blank, blurred, spot } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import type { Happening } from "./happenings";
import { behind } from "./photoLayers";

/** The ground behind a figure gets out of focus, and light plays over all of it. */
export function createSurroundings(
  picture: Canvas,
  happenings: readonly Happening[],
  seconds: number,
) {
  const [softens, shines] = [happenings.includes("soften"), happenings.includes("light")];
  const figure = softens ? cutFigure(picture)?.picture : undefined;
  if (!figure && !shines) return undefined;
  const { width, height } = picture;
  const pen = blank(width, height);
  // Where its edge was, nothing of it may stay.
  const soft = figure && blurred(behind(picture, figure), width / 110);
  const dapples = shines ? dappled(width, height) : undefined;
  return {
    /** What stays in front of it. */
    figure,
    lay(shown: Canvas, time: number) {
      if (soft) {
        pen.drawImage(picture, 0, 0);
        lay(pen, soft, [0, 0], { alpha: smooth(0.1, 0.5, time / seconds) });
      }
      pen.drawImage(shown, 0, 0);
      if (dapples) shine(pen, dapples, time);
      return pen.canvas;
    },
  };
}

/** Spots of light as leaves let them through. */
function dappled(width: number, height: number): Canvas {
  const random = createRandom(9);
  const pen = blank(Math.round(width * 1.3), Math.round(height * 1.3));
  for (let count = 0; count < 46; count++) {
    const size = random.between(0.03, 0.1) * width;
    const [x, y] = [random.next() * pen.canvas.width, random.next() * pen.canvas.height];
    spot(pen, x, y, size, size * random.between(0.6, 1), [1, 0.95, 0.8], random.between(0.6, 1));
  }
  return pen.canvas;
}

function shine(pen: ReturnType<typeof blank>, dapples: Canvas, time: number) {
  const { width, height } = pen.canvas;
  pen.save();
  pen.globalCompositeOperation = "overlay";
  for (const way of [1, -1]) {
    const [x, y] = [Math.sin(0.9 * time * way), Math.cos(0.7 * time + way)];
    pen.globalAlpha = 0.55 + 0.25 * Math.sin(2.3 * time * way);
    pen.drawImage(dapples, (-0.15 + 0.08 * x) * width, (-0.15 + 0.05 * y) * height);
  }
  pen.restore();
}
