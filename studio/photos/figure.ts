import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Picture } from "../renderer/paint";
import { subjectOn } from "./subject";

export interface Figure {
  /** As large as the photo, with nothing around the figure. */
  picture: Canvas;
  /** Where on the photo the figure ends. */
  left: number;
  right: number;
  top: number;
  foot: number;
}

/** Cuts out whoever or whatever a photo shows. Nothing if it shows only a place. */
export function cutFigure(photo: Picture): Figure | undefined {
  const picture = subjectOn(photo);
  if (!picture) return undefined;
  const size = 256;
  const pen = createCanvas(size, size).getContext("2d");
  pen.drawImage(picture, 0, 0, size, size);
  const { data } = pen.getImageData(0, 0, size, size);
  let [left, right, top, foot] = [size, 0, size, 0];
  for (let dot = 0; dot < size * size; dot++) {
    if (data[dot * 4 + 3]! < 100) continue;
    const column = dot % size,
      row = Math.floor(dot / size);
    left = Math.min(left, column);
    right = Math.max(right, column + 1);
    top = Math.min(top, row);
    foot = row + 1;
  }
  const across = photo.width / size,
    down = photo.height / size;
  return {
    picture,
    left: left * across,
    right: right * across,
    top: top * down,
    foot: foot * down,
  };
}
