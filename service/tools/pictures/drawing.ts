import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import { drawingExamples } from "@/pictures/drawing/drawingExamples";
import { drawingRatios, drawingStyles, drawingTool } from "@/pictures/drawing/drawingTool";
import type { JobOf } from "../../../studio/studio";
import { looks } from "../../assets/drawingPictures";
import type { TeamFile, Tool, Workshop } from "../../orders/family";
import { pictureFingerprint } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { read } from "../reading";
import { isTemplate, templateScene } from "../templates";
import { demandPossible, longestWish } from "../wishes";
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
    const scene = templateScene(template, prompt);
    const ratio = proportion.name;
    const look = looks[style.name] ?? "clear";
    if (!scene && !reference) {
      const canDraw = (text: string) =>
        workshop.draw({ kind: "drawable", text, seed: 1, look, ...sizeOf(ratio) });
      await demandDrawn(prompt, look, workshop, canDraw);
      await canDraw(prompt);
    }
    const shown = { layout: "picture", text: prompt, look } as const;
    const isAfterPhoto = !scene && reference && (await isPortrayable(workshop, reference, shown));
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
      paint: (seed, [photo]) =>
        photo && isAfterPhoto
          ? { kind: "portrait", ...shown, photo, seed, ...sizeOf(ratio) }
          : {
              kind: "drawing",
              text: prompt,
              seed,
              look,
              scene,
              ...sizeOf(ratio),
              ...(photo && { reference: { photo, mode: referenceMode } }),
            },
    });
  },
};

/** Refuses what nobody can draw, and offers the wish without it, if that can be drawn. */
async function demandDrawn(
  prompt: string,
  look: JobOf<"drawing">["look"],
  workshop: Workshop,
  canDraw: (text: string) => Promise<unknown>,
) {
  const refusal = await read(workshop, "undrawnOnSheet", prompt, look);
  const isOffered = refusal?.rest && (await canDraw(refusal.rest).catch(() => undefined));
  demandPossible(refusal && { ...refusal, rest: isOffered ? refusal.rest : undefined });
}

type Shown = Omit<JobOf<"portrayable">, "kind" | "photo">;

/** Whether whoever or whatever is on a photo becomes the drawing; others only lend it their colours. */
async function isPortrayable({ draw }: Workshop, { path }: TeamFile, shown: Shown) {
  const photo = await readFile(path);
  return String(await draw({ kind: "portrayable", ...shown, photo })) === "true";
}
