import type { Canvas } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { isOneTone } from "../photos/levels";
import { maskOf } from "../photos/mask";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { middleOf } from "../renderer/curves";

/** What water, glue and time leave on paper, in red and blue. */
const brown = [96, 20] as const;

/** So little browner is what may be a stain, and so much browner a print gets where one begins. */
const slight = 0.05,
  edge = 0.06;

/**
 * Takes brown stains off a print in one tone: what is browner than the rest of it lies under a veil. Covers
 * where they ended: they are darkest there, and leave a line.
 */
export function cleanStains(photo: Canvas): Canvas | undefined {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  if (!isOneTone(data)) return undefined;
  const tones: number[] = [];
  for (let at = 0; at < data.length; at += 4 * 97)
    if (data[at]! > 60) tones.push(data[at + 2]! / data[at]!);
  const tone = middleOf(tones);
  const depth = tone * brown[0] - brown[1];
  if (depth < 20) return undefined;
  const veil = new Float32Array(width * height).map(
    (_, dot) => (tone * data[dot * 4]! - data[dot * 4 + 2]!) / depth,
  );
  const { near, around, fading, rims } = stainsOn(veil, width, height);
  for (let dot = 0; dot < veil.length; dot++) {
    // Grain is browner here and there; a stain is so all over.
    const sure = Math.min(1, Math.max(0, (around[dot]! - slight) / 0.06));
    const share = Math.min(0.75, Math.max(0, near[dot]!)) * sure * (1 - fading[dot]! / 255);
    if (share === 0) continue;
    const red = (data[dot * 4]! - share * brown[0]) / (1 - share);
    const scale = Math.max(0, red) / (data[dot * 4]! + 1);
    data[dot * 4 + 1] = data[dot * 4 + 1]! * scale;
    data[dot * 4] = red;
    data[dot * 4 + 2] = red * tone;
  }
  pen.putImageData(image, 0, 0);
  return maskOf(rims, width);
}

/** How brown a print is close to each dot and around it, where that is no stain, and where stains end. */
function stainsOn(veil: Float32Array, width: number, height: number) {
  const unit = Math.max(width, height) / 600;
  return withOpenCv((cv, keep) => {
    const whole = keep(new cv.Mat(height, width, cv.CV_32F));
    whole.data32F.set(veil);
    const soft = (reach: number) => {
      const mean = keep(new cv.Mat());
      cv.GaussianBlur(whole, mean, new cv.Size(0, 0), reach * unit);
      return mean;
    };
    const around = soft(3);
    const round = (size: number) =>
      keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size)));
    const side = 2 * Math.round(4 * unit) + 1;
    const browner = (than: number) => {
      const spots = keep(new cv.Mat(height, width, cv.CV_8U));
      spots.data.set(around.data32F.map((share) => (share > than ? 255 : 0)));
      // Grain makes small spots that are no stains.
      cv.morphologyEx(spots, spots, cv.MORPH_OPEN, round(side));
      return spots;
    };
    const [fading, stains] = [browner(slight), browner(0.11)];
    keepFading(cv, keep, fading, around, round(side));
    cv.subtract(stains, fading, stains);
    cv.morphologyEx(stains, stains, cv.MORPH_GRADIENT, round(side));
    cv.dilate(fading, fading, round(side));
    cv.blur(fading, fading, new cv.Size(side, side));
    return {
      near: soft(1.2).data32F.slice(),
      around: around.data32F.slice(),
      fading: fading.data.slice(),
      rims: stains.data.slice(),
    };
  });
}

/** A stain ends at a line. Where a print only gets browner little by little, it is no stain. */
function keepFading(cv: OpenCv, keep: Keep, spots: Mat, veil: Mat, round: Mat) {
  const [names, most, least] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const steps = Array.from({ length: cv.connectedComponents(spots, names) }, (): number[] => []);
  cv.dilate(veil, most, round);
  cv.erode(veil, least, round);
  const [name, high, low] = [names.data32S, most.data32F, least.data32F];
  const sides = [1, -1, spots.cols, -spots.cols];
  for (const [dot, spot] of name.entries())
    if (spot && sides.some((side) => name[dot + side] === 0))
      steps[spot]!.push(high[dot]! - low[dot]!);
  const isFading = steps.map((all) => all.length > 0 && middleOf(all) < edge);
  const own = spots.data;
  for (let dot = 0; dot < own.length; dot++) if (!isFading[name[dot]!]) own[dot] = 0;
}
