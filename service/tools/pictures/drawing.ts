import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import { drawingExamples } from "@/pictures/drawing/drawingExamples";
import { drawingRatios, drawingStyles, drawingTool } from "@/pictures/drawing/drawingTool";
import { exampleOf, exampleScene, looks } from "../../assets/drawingPictures";
import type { Tool } from "../../orders/family";
import { pictureFingerprint } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { isTemplate, templateScene } from "../templates";
import { demandDrawable, longestWish } from "../wishes";
import { sizeOf } from "./imageModels";
import { pictureOrder, usedAs } from "./pictureOrder";

const readRequest = reader(
  v.object({
    model: label(),
    prompt: v.pipe(text(longestWish), v.regex(/\S/)),
    styleId: wholeNumber(),
    proportionId: wholeNumber(),
    referenceId: v.optional(wholeNumber(1)),
    referenceMode: v.optional(v.picklist([2, 1, 0]), 2),
    template: v.optional(
      v.object({ id: wholeNumber(), title: v.string(), kind: v.literal("image-generation") }),
    ),
  }),
  "绘图内容无法读取，请核对描述、风格和比例",
);

const styles = [...drawingStyles, ...drawingExamples.map(({ style }) => style)];
const ratios = [...drawingRatios, ...drawingExamples.map(({ proportion }) => proportion)];

export const drawing: Tool = {
  name: {},
  title: drawingTool.title,
  async readOrder(fields, workshop) {
    const { model, prompt, styleId, proportionId, ...extras } = readRequest(fields);
    const { referenceId, referenceMode, template } = extras;
    const style = styles.find(({ id }) => id === styleId);
    const proportion = ratios.find(({ id }) => id === proportionId);
    if (!style || !proportion) refuse(400, "所选风格或比例已下架，请重新选择");
    if (template && !isTemplate(306, template)) refuse(400, "同款模板已下架，请重新选择");
    const reference = referenceId === undefined ? undefined : workshop.file(referenceId);
    const scene = templateScene(template, prompt) ?? exampleScene(prompt);
    // A photo brings whom the picture is about, and examples are seen before they are ordered.
    const ratio = proportion.name;
    const look = looks[style.name] ?? "clear";
    if (!scene && !reference && !exampleOf(prompt)) {
      await demandDrawable(prompt, workshop);
      await workshop.draw({ kind: "drawable", text: prompt, seed: 1, look, ...sizeOf(ratio) });
    }
    return pictureOrder(workshop, {
      model,
      prompt,
      ratio,
      references: reference ? [reference] : [],
      quote: {
        styleId,
        proportionId,
        drawingInput: { prompt, ratio, ...usedAs(referenceMode, reference) },
        template,
      },
      input: {
        style,
        proportion,
        ...(reference && { references: [pictureFingerprint(reference)], referenceMode }),
      },
      record: { template },
      isVaried: true,
      paint: (seed, [photo]) => ({
        kind: "drawing",
        text: prompt,
        seed,
        look,
        scene,
        ...sizeOf(ratio),
        ...(photo && { reference: { photo, mode: referenceMode } }),
      }),
    });
  },
};
