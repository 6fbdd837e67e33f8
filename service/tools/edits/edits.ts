import { errorText } from "@/core/errorText";
import { interiorTool } from "@/pictures/interior/interiorTool";
import { outpaintGeometry } from "@/pictures/outpaint/outpaintOptions";
import { outpaintTool } from "@/pictures/outpaint/outpaintTool";
import { translationLanguagesOf } from "@/pictures/translation/translationOptions";
import { translationTool } from "@/pictures/translation/translationTool";
import type { TeamFile, Tool } from "../../orders/family";
import { refuse } from "../../refusal";
import { byOptions } from "./byOptions";
import { instructions } from "./instructing";
import { interiorWish, missingScene } from "./interiorWish";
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

/** From which languages photos can be translated into the others today. */
const sources: Record<string, readonly string[] | undefined> = {
  en: ["auto", "zh"],
  zh: ["auto", "en"],
  cht: ["auto", "zh"],
};

/** A photo with its words in another language. */
const translating = byOptions(translationTool, (options) => {
  const { source, target } = translationLanguagesOf(options);
  if (!sources[target.code]?.includes(source.code)) {
    const from = source.code === "auto" ? "" : `从${source.title}`;
    refuse(400, `暂不支持${from}翻译成${target.title}，目前可以在中文和英语之间翻译`);
  }
  return { change: { kind: "translation", from: source.code, to: target.code } };
});

/** The tools that change a photo of the team. */
export const edits: Tool[] = [expanding, decorating, translating, ...instructions, ...repairs];
