import type { Canvas } from "@napi-rs/canvas";
import { copyOf } from "../renderer/paint";
import { flood } from "./flood";
import { alphaOf, isAtEdge, maskOf, without } from "./mask";
import { withOpenCv } from "./openCv";
import { largeParts } from "./parts";
import { peopleOn } from "./people";
import { someoneOn } from "./someone";

/** The longer side at which people are told apart. */
const rough = 600;

/** Takes away who is beside someone on a cut: they come in from an edge, and hang on someone by little. */
export function withoutOthers(figure: Canvas, photo: Canvas): Canvas {
  const someone = peopleOn(photo).body ?? someoneOn(photo);
  if (!someone) return figure;
  const small = copyOf(figure, rough);
  const { width } = small;
  const [cut, own] = [small, copyOf(someone, rough)].map((cover) =>
    alphaOf(cover.getContext("2d")),
  ) as [Uint8Array, Uint8Array];
  const size = cut.filter((value) => value > 127).length;
  const reach = Math.round(0.04 * Math.sqrt(size));
  const sure = cut.map((value, dot) => (value > 127 && own[dot]! > 127 ? 255 : 0));
  const body = grown(largeParts(grown(sure, width, -reach), width, 0.3, 0), width, reach + 2);
  const edge = [...cut.keys()].filter((dot) => isAtEdge(dot, small) && dot < cut.length - width);
  const others = flood(small, edge, (dot) => cut[dot]! > 0 && !body[dot]);
  return without(figure, maskOf(grown(others, width, 1), width));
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
