import type { Canvas, ImageData } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { copyOf, redraw } from "../renderer/paint";
import { withOpenCv } from "./openCv";

/** So many steps of light are left, and the ink of the lines between them. */
const STEPS = 7,
  INK = [58, 34, 34] as const;

/**
 * Draws what a photo shows: forms of few even colours, within lines where they end. `unit` is how far eyes are from
 * a mouth, as lines and forms are as fine as faces need them.
 */
export const asDrawing = (photo: Canvas, unit: number, ink = 0.9) =>
  redraw(photo, (data, image) => {
    const { colours, lines } = formsOn(image, unit);
    for (const [dot, depth] of lines.entries()) {
      const line = ink * smooth(-1.2, -5, depth);
      for (const part of [0, 1, 2] as const)
        data[4 * dot + part] = colours[3 * dot + part]! * (1 - line) + INK[part] * line;
    }
  });

/** The even colours of a picture, and how deep the lines between them are. */
const formsOn = (image: ImageData, unit: number) =>
  withOpenCv((cv, keep) => {
    const mat = () => keep(new cv.Mat());
    const seen = mat();
    cv.cvtColor(keep(cv.matFromImageData(image)), seen, cv.COLOR_RGBA2RGB);
    cv.medianBlur(seen, seen, 2 * Math.round(0.025 * unit) + 1);
    let even = seen;
    for (let turn = 0; turn < 4; turn++) {
      const next = mat();
      cv.bilateralFilter(even, next, 11, 26, 0.06 * unit, cv.BORDER_REPLICATE);
      even = next;
    }
    const [grey, near, far, tones] = [mat(), mat(), mat(), mat()];
    cv.cvtColor(even, grey, cv.COLOR_RGB2GRAY);
    grey.convertTo(grey, cv.CV_32F);
    const fine = Math.max(0.8, 0.02 * unit);
    cv.GaussianBlur(grey, near, new cv.Size(0, 0), fine);
    cv.GaussianBlur(grey, far, new cv.Size(0, 0), 1.6 * fine);
    cv.subtract(near, far, grey);
    cv.cvtColor(even, tones, cv.COLOR_RGB2Lab);
    // Their room may move while others are made.
    flatten(tones.data);
    cv.cvtColor(tones, tones, cv.COLOR_Lab2RGB);
    return { colours: tones.data.slice(), lines: grey.data32F.slice() };
  });

/** The same in pencil: dark where something ends, with a little of its shade. */
export function inPencil(photo: Canvas, unit: number) {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const before = copyOf(photo);
  const lay = (operation: GlobalCompositeOperation, filter: string, alpha = 1) => {
    pen.globalCompositeOperation = operation;
    pen.globalAlpha = alpha;
    pen.filter = filter;
    pen.drawImage(before, 0, 0);
  };
  pen.save();
  lay("source-over", "grayscale(1)");
  lay("color-dodge", `grayscale(1) invert(1) blur(${0.09 * unit}px)`);
  lay("multiply", "grayscale(1) brightness(1.3)", 0.4);
  pen.restore();
  pen.save();
  pen.globalCompositeOperation = "multiply";
  pen.fillStyle = "#f7f3ea";
  pen.fillRect(0, 0, width, height);
  pen.restore();
}

/** Leaves a few steps of light with soft edges, and makes shade lighter and colours stronger. */
function flatten(tones: Uint8Array) {
  for (let at = 0; at < tones.length; at += 3) {
    const step = (tones[at]! / 255) * STEPS;
    const light = (Math.floor(step) + smooth(0.25, 0.75, step % 1)) / STEPS;
    tones[at] = Math.min(255, 22 + 240 * light);
    tones[at + 1] = 128 + 1.2 * (tones[at + 1]! - 128);
    tones[at + 2] = 128 + 1.15 * (tones[at + 2]! - 128);
  }
}
