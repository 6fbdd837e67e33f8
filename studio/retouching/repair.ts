import type { Canvas, ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { isOneTone, refresh } from "../photos/levels";
import { alphaOf } from "../photos/mask";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { copyOf, type Picture } from "../renderer/paint";
import { middleOf } from "../renderer/sculpt";
import { unfold } from "./folds";
import { scratchesOn } from "./scratches";
import { cleanStains } from "./stains";

/** An old photo without scratches, folds and dust, and with its full light and shade again. */
export function repair(photo: Picture): Canvas {
  const canvas = copyOf(photo);
  const { width, height } = canvas;
  const rims = cleanStains(canvas);
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const colours = keep(cv.matFromImageData(image));
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const { clear, all: damage, isInEye } = scratchesOn(cv, keep, canvas);
    const ends = rims && alphaOf(rims.getContext("2d"));
    if (ends) damage.data.set(damage.data.map((value, dot) => (ends[dot]! > 99 ? 255 : value)));
    unfold(cv, keep, colours, { clear, damage, isInEye });
    const whole = keep(new cv.Mat());
    cv.inpaint(colours, damage, whole, 3, cv.INPAINT_TELEA);
    addGrain(cv, keep, colours, whole, damage);
    cv.cvtColor(whole, whole, cv.COLOR_RGB2RGBA);
    image.data.set(whole.data);
  });
  const faded = image.data.slice();
  freshen(image.data);
  withOpenCv((cv, keep) => calm(cv, keep, image, faded));
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** Gives a faded photo its full light and shade. Colours that have black among them are as they were. */
function freshen(data: Uint8ClampedArray) {
  const greens = data.filter((_, at) => at % 404 === 1).sort();
  const black = greens[Math.floor(greens.length / 200)] ?? 0;
  const share = isOneTone(data) ? 1 : Math.min(1, Math.max(0, (black - 25) / 30));
  const fresh = data.slice();
  if (share > 0) refresh(fresh);
  for (const [at, value] of fresh.entries()) data[at]! += (value - data[at]!) * share;
}

/** Grain gets no stronger where a faded photo gets its light and shade again. */
function calm(cv: OpenCv, keep: Keep, image: ImageData, faded: Uint8ClampedArray) {
  const gain = spread(image.data) / spread(faded);
  if (gain < 1.1) return;
  const light = keep(cv.matFromImageData(image));
  const [mean, square, slope, start] = [
    keep(new cv.Mat()),
    keep(new cv.Mat()),
    keep(new cv.Mat(image.height, image.width, cv.CV_32F)),
    keep(new cv.Mat()),
  ];
  cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
  light.convertTo(light, cv.CV_32F);
  const near = new cv.Size(5, 5);
  cv.blur(light, mean, near);
  cv.multiply(light, light, square);
  cv.blur(square, square, near);
  const middles = mean.data32F;
  const busy = square.data32F.map((value, dot) => value - middles[dot]! ** 2);
  // Half of a photo shows little but its grain. What is busier are edges, and they stay.
  const usual = 1.5 * middleOf([...busy.filter((_, dot) => dot % 97 === 0)]);
  slope.data32F.set(busy.map((value) => Math.max(0, value - usual) / (Math.abs(value) + 1)));
  cv.multiply(slope, mean, start);
  cv.subtract(mean, start, start);
  cv.blur(slope, slope, near);
  cv.blur(start, start, near);
  const [own, steep, even] = [light.data32F, slope.data32F, start.data32F];
  for (const [dot, value] of own.entries()) {
    const grain = value - steep[dot]! * value - even[dot]!;
    for (let at = dot * 4; at < dot * 4 + 3; at++) image.data[at]! -= grain * (1 - 1 / gain);
  }
}

/** How far the light and shade of a photo lie apart. */
function spread(data: Uint8ClampedArray): number {
  const greens = data.filter((_, at) => at % 404 === 1).sort();
  const at = (share: number) => greens[Math.floor(greens.length * share)] ?? 0;
  return Math.max(1, at(0.95) - at(0.05));
}

/** What was mended gets the grain of the paper beside it, or it would shine like wax. */
function addGrain(cv: OpenCv, keep: Keep, photo: Mat, whole: Mat, damage: Mat) {
  const soft = keep(new cv.Mat());
  cv.GaussianBlur(photo, soft, new cv.Size(3, 3), 0);
  const [own, even, mended, cover] = [photo.data, soft.data, whole.data, damage.data];
  const steps = [7, 13, 23, 41].flatMap((step) => [
    step,
    -step,
    step * photo.cols,
    -step * photo.cols,
  ]);
  for (let dot = 0; dot < cover.length; dot++) {
    if (!cover[dot]) continue;
    const from = steps.find((step) => cover[dot + step] === 0);
    if (from === undefined) continue;
    for (let at = dot * 3; at < dot * 3 + 3; at++) {
      const grain = own[at + from * 3]! - even[at + from * 3]!;
      mended[at] = Math.min(255, Math.max(0, mended[at]! + Math.min(9, Math.max(-9, grain))));
    }
  }
}
