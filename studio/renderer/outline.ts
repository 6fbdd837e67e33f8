import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "./curves";
import { roughness } from "./noise";
import { blank, blurred, boxes, copyOf, redraw } from "./paint";
import type { Random } from "./random";

/** How light a dot is, up to 1. */
export const lightOf = (data: Uint8ClampedArray, dot: number) =>
  (data[dot * 4]! * 0.3 + data[dot * 4 + 1]! * 0.59 + data[dot * 4 + 2]! * 0.11) / 255;

export const bytesOf = (picture: Canvas) =>
  picture.getContext("2d").getImageData(0, 0, picture.width, picture.height).data;

/** The same on white paper. */
export function onPaper(figure: Canvas): Canvas {
  const pen = blank(figure.width, figure.height);
  boxes(pen, "#fff")`0 0 ${figure.width} ${figure.height}`;
  pen.drawImage(figure, 0, 0);
  return pen.canvas;
}

/** How far a brush is lifted from its paper at a place, and how much ink it leaves there. */
function brushOf(random: Random, height: number) {
  const press = roughness(random, { levels: 3 });
  const hair = roughness(random, { levels: 2 });
  const [slow, fine] = [6 / height, 260 / height];
  return (x: number, y: number) => {
    const lifted = smooth(0.35, 0.7, press(x * slow, y * slow));
    return [lifted, 1 - 0.5 * lifted * smooth(0.5, 0.7, hair(x * fine, y * fine))] as const;
  };
}

/**
 * Lines around a figure, and within it where something is darker than what is beside it. They are as even as a
 * pen draws them; by a brush, whose strokes are `random`, they swell, grow thin and break.
 */
export function outlined(figure: Canvas, ink: string, random?: Random): Canvas {
  const { width, height } = figure;
  const brush = random && brushOf(random, height);
  const light = onPaper(figure);
  const around = bytesOf(blurred(light, height / 260));
  const near = bytesOf(blurred(light, height / 1600));
  const inside = bytesOf(blurred(figure, height / 360));
  const lines = redraw(copyOf(figure), (data) => {
    for (let dot = 0; dot < width * height; dot++) {
      const at = dot * 4 + 3;
      if (data[at] === 0) continue;
      const [x, y] = [dot % width, Math.floor(dot / width)];
      const [lifted, wet] = brush?.(x, y) ?? [0.1, 1];
      const least = 0.02 + 0.07 * lifted;
      const dark = smooth(least, least + 0.07, lightOf(around, dot) - lightOf(near, dot));
      // Nothing ends where its sheet does.
      const isWithin = Math.min(x, y, width - 1 - x, height - 1 - y) > height / 120;
      const edge = 0.1 + 0.25 * lifted;
      const rim = isWithin ? smooth(edge, edge + 0.12, 1 - inside[at]! / 255) : 0;
      data[at] = 255 * Math.max(dark, rim) * wet * smooth(150, 250, data[at]!);
    }
  });
  const pen = lines.getContext("2d");
  pen.globalCompositeOperation = "source-in";
  boxes(pen, ink)`0 0 ${width} ${height}`;
  pen.globalCompositeOperation = "source-over";
  return lines;
}

/** Draws its lines on a figure, never lighter than what they go around. */
export function outline(figure: Canvas, ink: string) {
  const pen = figure.getContext("2d");
  const lines = outlined(figure, ink);
  pen.save();
  pen.resetTransform();
  pen.globalCompositeOperation = "multiply";
  pen.drawImage(lines, 0, 0);
  pen.restore();
}
