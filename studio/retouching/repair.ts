import type { Canvas, ImageData } from "@napi-rs/canvas";
import { isOneTone, refresh } from "../photos/levels";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { findAllFaces } from "../photos/sight";
import { Impossible } from "../refusal";
import { middleOf } from "../renderer/curves";
import { copyOf, filled, type Picture } from "../renderer/paint";
import { addFolded } from "./folds";
import { mend } from "./mend";
import { scratchesOn } from "./scratches";
import { withCorners } from "./torn";

/** The longer side at which damage looks as the networks know it. */
const small = 650,
  large = 1100;

/** Where fewer of its dots change than this, a photo has nothing to repair. */
const least = 0.0005;

/** Colours that lie farther apart than in a grey print have only faded, and come back. */
const grey = 0.008;

/**
 * An old photo without scratches, folds and dust, and with its full light and shade again; says no to one that
 * would look the same.
 */
export function repair(photo: Picture): Canvas {
  const canvas = withCorners(copyOf(photo));
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  const seen = seenBy(canvas);
  const faces = findAllFaces(seen);
  withOpenCv((cv, keep) => {
    const { damage, suspect } = scratchesOn(cv, keep, canvas, seen, faces);
    if (cv.countNonZero(damage) === 0) return;
    const flat = seen.getContext("2d").getImageData(0, 0, seen.width, seen.height);
    addFolded(cv, keep, flat, damage, suspect);
    mend(cv, keep, image, flat, damage);
  });
  const faded = image.data.slice();
  const isFaded = freshen(image.data);
  withOpenCv((cv, keep) => calm(cv, keep, image, faded));
  const own = copyOf(photo).getContext("2d").getImageData(0, 0, canvas.width, canvas.height).data;
  // On a photo that never faded dark lines are its own: joints between stones, and wires. Cracks in paper are white.
  const dark = isFaded ? 1 : -1;
  const changed = own.reduce((sum, value, at) => {
    const lost = value - image.data[at]!;
    return sum + (lost > 20 ? 1 : lost < -20 ? dark : 0);
  }, 0);
  if (changed < least * own.length)
    throw new Impossible(
      "照片上没有看清划痕、折痕或褪色，修复后几乎没有变化；黑白的地方上不了色，想更清楚可以用“画质变清晰”",
    );
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** A photo at the size at which the networks know damage. */
function seenBy(photo: Canvas): Canvas {
  const longest = Math.max(photo.width, photo.height);
  const scale = Math.min(large, Math.max(small, longest)) / longest;
  return filled(photo, Math.ceil(photo.width * scale), Math.ceil(photo.height * scale));
}

/** Gives a photo its full light and shade, if it is faded. Colours that have black among them are as they were. */
function freshen(data: Uint8ClampedArray): boolean {
  const greens = data.filter((_, at) => at % 404 === 1).sort();
  const black = greens[Math.floor(greens.length / 200)] ?? 0;
  const isGrey = isOneTone(data, grey);
  const share = isGrey ? 1 : Math.min(1, Math.max(0, (black - 25) / 30));
  const fresh = data.slice();
  if (share > 0) refresh(fresh, isGrey);
  for (const [at, value] of fresh.entries()) data[at]! += (value - data[at]!) * share;
  return share > 0;
}

/** Grain gets no stronger where a faded photo gets its light and shade again. */
function calm(cv: OpenCv, keep: Keep, image: ImageData, faded: Uint8ClampedArray) {
  const gain = spread(image.data) / spread(faded);
  if (gain < 1.03) return;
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

/** How far the light and shade of a photo lie apart, without what may have become all black or white. */
function spread(data: Uint8ClampedArray): number {
  const greens = data.filter((_, at) => at % 404 === 1).sort();
  const at = (share: number) => greens[Math.floor(greens.length * share)] ?? 0;
  return Math.max(1, at(0.8) - at(0.2));
}
