import type { Canvas } from "@napi-rs/canvas";
import { isOneTone } from "../photos/levels";
import { maskOf } from "../photos/mask";
import { withOpenCv } from "../photos/openCv";
import { middleOf } from "../renderer/sculpt";

/** What water, glue and time leave on paper, in red and blue. */
const brown = [96, 20] as const;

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
  const unit = Math.max(width, height) / 600;
  const { near, around, rims } = withOpenCv((cv, keep) => {
    const whole = keep(new cv.Mat(height, width, cv.CV_32F));
    whole.data32F.set(veil);
    const soft = (reach: number) => {
      const mean = keep(new cv.Mat());
      cv.GaussianBlur(whole, mean, new cv.Size(0, 0), reach * unit);
      return mean;
    };
    const around = soft(3);
    const stains = keep(new cv.Mat(height, width, cv.CV_8U));
    stains.data.set(around.data32F.map((share) => (share > 0.11 ? 255 : 0)));
    const round = (size: number) =>
      keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size)));
    const side = 2 * Math.round(4 * unit) + 1;
    // Grain makes small spots that are no stains.
    cv.morphologyEx(stains, stains, cv.MORPH_OPEN, round(side));
    cv.morphologyEx(stains, stains, cv.MORPH_GRADIENT, round(side));
    return {
      near: soft(1.2).data32F.slice(),
      around: around.data32F.slice(),
      rims: stains.data.slice(),
    };
  });
  for (let dot = 0; dot < veil.length; dot++) {
    // Grain is browner here and there; a stain is so all over.
    const sure = Math.min(1, Math.max(0, (around[dot]! - 0.05) / 0.06));
    const share = Math.min(0.75, Math.max(0, near[dot]!)) * sure;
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
