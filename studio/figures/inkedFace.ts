import { type Colour, css, hex, mix } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { apart, curved, type Dot, disc, flow, oval, type Pen, spot } from "../renderer/paint";
import { along, type Vec } from "../renderer/space";
import type { Expression } from "./face";
import type { Head } from "./head";

const ink = "#17110f";

/** One stroke of a brush: it is set down, pressed on, and lifted. */
function brushStroke(pen: Pen, path: readonly Dot[], broad: number, paint = ink) {
  const flat = path.map(([x, y]): Vec => [x, y, 0]);
  const spine = range(path.length * 6).map((step) => along(flat, step / (path.length * 6 - 1)));
  const edge = (side: number) =>
    spine.map(([x, y], step): Dot => {
      const [fromX, fromY] = spine[Math.max(0, step - 1)]!;
      const [toX, toY] = spine[Math.min(spine.length - 1, step + 1)]!;
      const long = Math.hypot(toX - fromX, toY - fromY) || 1;
      const part = step / (spine.length - 1);
      const half = (side * broad * Math.min(1, 0.35 + part * 4) * (1 - part ** 3)) / 2;
      return [x - ((toY - fromY) / long) * half, y + ((toX - fromX) / long) * half];
    });
  pen.fillStyle = paint;
  pen.fill(flow([...edge(1), ...edge(-1).reverse()], true));
}

/** Brows, eyes, nose and mouth as a brush writes them: a few strokes, and a breath of red. */
export function inkFace(
  pen: Pen,
  { marks, features }: Head,
  { hair, lips }: { hair: Colour; lips: Colour },
  { smile, gaze, blink }: Expression,
) {
  const { eyeX, eyeY, browY, noseY, mouthY } = marks;
  const { strong, young, old } = features;
  const size = marks.eyeSize * (1 - 0.1 * young);
  const rouge = hex("#d8505a");
  for (const side of [-1, 1]) {
    spot(pen, side * 0.4, eyeY + 0.27, 0.24, 0.17, rouge, 0.22);
    pen.save();
    pen.scale(side, 1);
    const brow = dots`${eyeX - 0.17} ${browY + 0.02}, ${eyeX} ${browY - 0.035}, ${eyeX + 0.22} ${browY + 0.03}`;
    brushStroke(pen, brow, 0.028 + 0.03 * strong, css(mix(hex(ink), hair, 0.5)));
    apart(pen, [eyeX, eyeY, size], () => inkEye(pen, [gaze[0] * side, gaze[1]], blink, young));
    if (old > 0.3) {
      // From the nose past the mouth, beside the eye, and over the brow.
      const line = css(hex(ink), 0.25 + 0.5 * old);
      brushStroke(
        pen,
        dots`0.13 ${noseY + 0.05}, 0.24 ${mouthY - 0.08}, 0.26 ${mouthY + 0.06}`,
        0.018,
        line,
      );
      brushStroke(
        pen,
        dots`${eyeX + 0.22} ${eyeY + 0.02}, ${eyeX + 0.33} ${eyeY + 0.08}`,
        0.014,
        line,
      );
      brushStroke(
        pen,
        dots`0 ${browY - 0.17}, ${eyeX} ${browY - 0.15}, ${eyeX + 0.12} ${browY - 0.11}`,
        0.014,
        line,
      );
    }
    pen.restore();
  }
  // The nose is one stroke, on the side that the light doesn't reach.
  brushStroke(
    pen,
    dots`0.055 ${noseY - 0.16}, 0.075 ${noseY - 0.02}, 0.03 ${noseY + 0.035}, -0.04 ${noseY + 0.03}`,
    0.02,
    css(hex(ink), 0.7),
  );
  apart(pen, [0, mouthY], () => inkMouth(pen, lips, smile, strong));
}

function inkEye(pen: Pen, [gazeX, gazeY]: Dot, blink: number, young: number) {
  const high = 0.06 + 0.025 * young;
  if (blink > 0.8) {
    brushStroke(pen, dots`-0.13 0.01, 0.02 0.045, 0.16 -0.01`, 0.022);
    return;
  }
  const lid = dots`-0.14 0.025, -0.05 ${-high}, 0.06 ${-high}, 0.18 -0.015`;
  const below = dots`0.13 0.012, 0.03 0.052, -0.1 0.036`;
  const opening = flow([...lid, ...below], true);
  pen.fillStyle = "#fbf6ef";
  pen.fill(opening);
  pen.save();
  pen.clip(opening);
  pen.fillStyle = ink;
  const [x, y] = [0.01 + 0.05 * gazeX, -0.008 + 0.03 * gazeY];
  oval(pen, x, y, 0.058, 0.07);
  disc(pen, x - 0.018, y - 0.018, 0.016, "#fbf6ef");
  pen.restore();
  brushStroke(pen, lid, 0.026);
  brushStroke(pen, below, 0.008, css(hex(ink), 0.45));
}

function inkMouth(pen: Pen, lips: Colour, smile: number, strong: number) {
  const wide = 0.125 + 0.05 * smile,
    corner = -0.07 * smile;
  const red = curved(pen, css(mix(lips, hex("#b8323c"), 0.5), 0.8 - 0.45 * strong));
  red`${-wide * 0.8} ${corner * 0.7}, -0.045 -0.036, 0 -0.022, 0.045 -0.036, ${wide * 0.8} ${corner * 0.7}, 0.05 0.05, -0.05 0.05`;
  brushStroke(pen, dots`${-wide} ${corner}, -0.04 0.004, 0.04 0.004, ${wide} ${corner}`, 0.022);
}
