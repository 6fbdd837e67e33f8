export interface Size {
  width: number;
  height: number;
}

/** Of "16:9". */
export function shapeOf(ratio: string): Size {
  const [width = 1, height = 1] = ratio.split(":").map(Number);
  return { width, height };
}

/** The shape of something, with so many dots on its shorter side. Films are cut in whole pairs of dots. */
export function sizedTo({ width, height }: Size, shorter: number): Size {
  const part = shorter / Math.min(width, height);
  const even = (side: number) => Math.round((side * part) / 2) * 2;
  return { width: even(width), height: even(height) };
}

/** The quality, as in "720p", names the shorter side. */
export const filmSize = (ratio: string, resolution: string) =>
  sizedTo(shapeOf(ratio), Number.parseInt(resolution, 10));

/** As a photo is, unless that is a narrow strip. */
export function shapedLike(photo: Size, film: Size): Size {
  const isStrip = Math.max(photo.width, photo.height) >= 2 * Math.min(photo.width, photo.height);
  return isStrip ? film : sizedTo(photo, Math.min(film.width, film.height));
}
