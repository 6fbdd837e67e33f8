import type { Canvas } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { isOneTone, refresh } from "../photos/levels";
import { alphaOf } from "../photos/mask";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { copyOf, type Picture } from "../renderer/paint";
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
    const damage = scratchesOn(cv, keep, canvas);
    const ends = rims && alphaOf(rims.getContext("2d"));
    if (ends) damage.data.set(damage.data.map((value, dot) => (ends[dot]! > 99 ? 255 : value)));
    unfold(cv, keep, colours, damage);
    const whole = keep(new cv.Mat());
    cv.inpaint(colours, damage, whole, 3, cv.INPAINT_TELEA);
    addGrain(cv, keep, colours, whole, damage);
    cv.cvtColor(whole, whole, cv.COLOR_RGB2RGBA);
    image.data.set(whole.data);
  });
  freshen(image.data);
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
