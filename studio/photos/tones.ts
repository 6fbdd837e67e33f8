import type { Canvas } from "@napi-rs/canvas";
import { withOpenCv } from "./openCv";

/** Lightness and two colours of each dot, as eyes tell them apart, without the grain of so many dots. */
export const tonesOf = (picture: Canvas, grain: 3 | 5) =>
  withOpenCv((cv, keep) => {
    const { width, height } = picture;
    const seen = keep(
      cv.matFromImageData(picture.getContext("2d").getImageData(0, 0, width, height)),
    );
    cv.cvtColor(seen, seen, cv.COLOR_RGBA2RGB);
    cv.GaussianBlur(seen, seen, new cv.Size(grain, grain), 0);
    cv.cvtColor(seen, seen, cv.COLOR_RGB2Lab);
    return seen.data.slice();
  });
