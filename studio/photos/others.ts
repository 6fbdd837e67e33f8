import type { Canvas } from "@napi-rs/canvas";
import { copyOf } from "../renderer/paint";
import { alphaOf, maskOf } from "./mask";
import { withOpenCv } from "./openCv";
import { largeParts } from "./parts";
import { someoneOn } from "./someone";

/** The longer side at which people are told apart. */
const rough = 600;

/** Takes away who is beside someone on a cut: they come in from an edge, and hang on someone by little. */
export function withoutOthers(figure: Canvas, photo: Canvas): Canvas {
  const someone = someoneOn(photo);
  if (!someone) return figure;
  const [cut, own] = [figure, someone].map((cover) =>
    alphaOf(copyOf(cover, rough).getContext("2d")),
  ) as [Uint8Array, Uint8Array];
  const { width } = copyOf(figure, rough);
  const size = cut.filter((value) => value > 127).length;
  const reach = Math.round(0.04 * Math.sqrt(size));
  const sure = cut.map((value, dot) => (value > 127 && own[dot]! > 127 ? 255 : 0));
  const body = grown(largeParts(grown(sure, width, -reach), width, 0.3, 0), width, reach + 2);
  const others = new Uint8Array(cut.length);
  const isAtEdge = (dot: number) => dot < width || dot % width === 0 || dot % width === width - 1;
  const beside = [...cut.keys()].filter(isAtEdge);
  for (let dot = beside.pop(); dot !== undefined; dot = beside.pop()) {
    if (!cut[dot] || others[dot] || body[dot]) continue;
    others[dot] = 255;
    beside.push(dot - 1, dot + 1, dot - width, dot + width);
  }
  const alone = copyOf(figure);
  const pen = alone.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.drawImage(maskOf(grown(others, width, 1), width), 0, 0, alone.width, alone.height);
  pen.globalCompositeOperation = "source-over";
  return alone;
}

/** A cover that reaches so much farther, or less far. Beyond the edges there is nothing. */
const grown = (cover: Uint8Array, width: number, by: number) =>
  withOpenCv((cv, keep) => {
    const mask = keep(new cv.Mat(cover.length / width, width, cv.CV_8U));
    mask.data.set(cover);
    const size = 2 * Math.abs(by) + 1;
    const around = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size)));
    const change = by < 0 ? cv.erode : cv.dilate;
    change(mask, mask, around, new cv.Point(-1, -1), 1, cv.BORDER_CONSTANT, new cv.Scalar(0));
    return mask.data.slice();
  });
