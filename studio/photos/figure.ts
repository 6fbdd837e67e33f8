import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Frame, Picture } from "../renderer/paint";
import { alphaOf, frameOf } from "./mask";
import { subjectOn } from "./subject";

/** Someone or something cut out, and where on the photo it ends. */
export interface Figure extends Frame {
  /** As large as the photo, with nothing around the figure. */
  picture: Canvas;
}

/** Cuts out whoever or whatever a photo shows. Nothing if it shows only a place. */
export function cutFigure(photo: Picture): Figure | undefined {
  const picture = subjectOn(photo);
  if (!picture) return undefined;
  const size = 256;
  const pen = createCanvas(size, size).getContext("2d");
  pen.drawImage(picture, 0, 0, size, size);
  const { left, right, top, foot } = frameOf(alphaOf(pen), size, 99);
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
