import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createScene } from "../dancing/scene";
import { figurine } from "../dancing/tricks/figurine";
import { isCutOff, outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";

/** Whoever is on the photo as a small figure that stands before its box. */
export function asFigurine(photo: Canvas): () => Canvas {
  const outline = outlineOn(photo);
  if (!outline) throw new Impossible("照片里没有找到清晰的主体，做不成手办");
  if (isCutOff(outline))
    throw new Impossible("头或手臂被照片的边切掉了，手办会缺一块，请换一张头顶和两边都留空的照片");
  const { width, height } = photo;
  return () => {
    const pen = createCanvas(width, height).getContext("2d");
    // When it is printed, and before its lacquer sparkles.
    figurine(createScene(photo, { width, height, seconds: 6 }, undefined, true))(pen, 7.2);
    return pen.canvas;
  };
}
