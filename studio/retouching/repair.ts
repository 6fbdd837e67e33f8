import type { Canvas } from "@napi-rs/canvas";
import { isOneTone, refresh } from "../photos/levels";
import { alphaOf } from "../photos/mask";
import { withOpenCv } from "../photos/openCv";
import { findAllFaces } from "../photos/sight";
import { copyOf, type Picture } from "../renderer/paint";
import { unfold } from "./folds";
import { scratchesOn } from "./scratches";
import { cleanStains } from "./stains";

/** The longer side at which damage is looked for and mended. */
const fine = 1200;

/** An old photo without scratches, folds and dust, and with its full light and shade again. */
export function repair(photo: Picture): Canvas {
  const canvas = copyOf(photo);
  const { width, height } = canvas;
  const rims = cleanStains(canvas);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(
    mend(copyOf(canvas, fine), width > fine || height > fine, rims),
    0,
    0,
    width,
    height,
  );
  const image = pen.getImageData(0, 0, width, height);
  refresh(image.data);
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** The photo without damage, or only what lay under it: the rest of a large photo is finer than its copy. */
function mend(photo: Canvas, isPart: boolean, rims?: Canvas): Canvas {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const colours = keep(cv.matFromImageData(image));
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const broken = keep(cv.Mat.zeros(colours.rows, colours.cols, cv.CV_8U));
    unfold(cv, keep, colours, broken);
    // Crumbs of paper have soft rims.
    const rim = 2 * Math.round(Math.max(width, height) / 600) + 3;
    cv.dilate(broken, broken, keep(cv.Mat.ones(rim, rim, cv.CV_8U)));
    const isOld = isOneTone(image.data) || cv.countNonZero(broken) > 0;
    const damage = scratchesOn(cv, keep, colours, findAllFaces(photo), isOld);
    cv.bitwise_or(damage, broken, damage);
    const ends = rims && alphaOf(copyOf(rims, fine).getContext("2d"));
    if (ends) damage.data.set(damage.data.map((value, dot) => (ends[dot]! > 99 ? 255 : value)));
    const [whole, calm] = [keep(new cv.Mat()), keep(new cv.Mat())];
    cv.inpaint(colours, damage, whole, 3, cv.INPAINT_TELEA);
    cv.bilateralFilter(whole, calm, 5, 16, 3);
    cv.cvtColor(calm, calm, cv.COLOR_RGB2RGBA);
    image.data.set(calm.data);
    // Old paper has grain; a photo without damage keeps each dot as it was.
    if (!isPart && cv.countNonZero(damage) > 0) return;
    for (const [dot, cover] of damage.data.entries()) image.data[dot * 4 + 3] = cover;
  });
  pen.putImageData(image, 0, 0);
  return photo;
}
