import { errorText } from "@/core/errorText";
import { interiorWish, missingScene } from "@/pictures/interior/interiorOptions";
import { interiorTool } from "@/pictures/interior/interiorTool";
import { outpaintGeometry } from "@/pictures/outpaint/outpaintOptions";
import { outpaintTool } from "@/pictures/outpaint/outpaintTool";
import {
  missingTranslation,
  translationLanguagesOf,
} from "@/pictures/translation/translationOptions";
import { translationTool } from "@/pictures/translation/translationTool";
import type { TeamFile, Tool } from "../../orders/family";
import { refuse } from "../../refusal";
import { byOptions } from "./byOptions";
import { instructions } from "./instructing";
import { repairs } from "./repairing";

/** The larger canvas. What is too large for the studio is told with the ways to less. */
function canvasOf(photo: TeamFile, options: object) {
  try {
    return outpaintGeometry(photo, options);
  } catch (error) {
    return refuse(400, `${errorText(error)}，请换个幅度或比例，或换一张小一些的图片`);
  }
}

/** More around a photo. */
const expanding = byOptions(outpaintTool, (options, photo) => {
  const geometry = canvasOf(photo, options);
  const { width, height, left, top } = geometry;
  const isLarger = width > photo.width || height > photo.height;
  if (!isLarger) refuse(400, "画布与原图一样大，请调大幅度或选择其他比例");
  return { change: { kind: "expand", width, height, left, top }, geometry };
});

/** A place in another style. */
const decorating = byOptions(interiorTool, (options) => {
  const missing = missingScene(options);
  if (missing) refuse(400, missing);
  return { change: { kind: "interior", ...interiorWish(options) } };
});

/** A photo with its words in another language. */
const translating = byOptions(translationTool, (options) => {
  const missing = missingTranslation(options);
  if (missing) refuse(400, missing);
  const { source, target } = translationLanguagesOf(options);
  return { change: { kind: "translation", from: source.code, to: target.code } };
});

/** The tools that change a photo of the team. */
export const edits: Tool[] = [expanding, decorating, translating, ...instructions, ...repairs];
