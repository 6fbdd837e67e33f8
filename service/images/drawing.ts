/*
 * Turns a phone's drawing request into an order: what the quote says, what the records repeat, and
 * the job for the studio. `readOrder` checks the fields, finds style and ratio by id, and fetches
 * the reference picture if one is named. `paint` is a closure over these findings, called later
 * with the seed and the picture's contents.
 */
import * as v from "valibot";
import { orlimTemplates } from "@/catalog/templates/orlimTemplateCatalog";
import { label, reader, text, wholeNumber } from "@/core/records";
import { drawingExamples } from "@/tools/image/drawing/drawingExamples";
import { drawingRatios, drawingStyles } from "@/tools/image/drawing/drawingOptions";
import { refuse } from "../refusal";
import { sizeOf } from "./imageModels";
import type { ImageTool } from "./imageTool";

/**
 * The prompt needs at least one sign that is not white space. Style and proportion are only
 * checked as numbers here; `readOrder` looks them up.
 */
const readRequest = reader(
  v.object({
    model: label(),
    prompt: v.pipe(text(10_000), v.regex(/\S/)),
    styleId: wholeNumber(),
    proportionId: wholeNumber(),
    referenceId: v.optional(wholeNumber(1)),
    referenceMode: v.optional(v.picklist([2, 1, 0])),
    template: v.optional(
      v.object({ id: wholeNumber(), title: v.string(), kind: v.literal("image-generation") }),
    ),
  }),
  "绘图内容无法读取，请核对描述、风格和比例",
);

/**
 * `find` takes the first match, so where an id occurs in both, the style from the options goes
 * before that of an example.
 */
const styles = [...drawingStyles, ...drawingExamples.map(({ style }) => style)];
const ratios = [...drawingRatios, ...drawingExamples.map(({ proportion }) => proportion)];

/**
 * Id and title must belong to the same template, so a known id with another title is refused.
 */
const isTemplate = (given: { id: number; title: string }) =>
  orlimTemplates.some(
    ({ insId, id, title }) => insId === 306 && id === given.id && title === given.title,
  );

export const drawing: ImageTool = {
  name: {},
  title: "AI绘图",
  readOrder(fields, file) {
    const { model, prompt, styleId, proportionId, ...extras } = readRequest(fields);
    // A missing mode counts as 2. 0 is a valid mode and is kept, since a destructuring default
    // replaces only undefined.
    const { referenceId, referenceMode: mode = 2, template } = extras;
    const style = styles.find(({ id }) => id === styleId);
    const ratio = ratios.find(({ id }) => id === proportionId);
    if (!style || !ratio) refuse(400, "所选风格或比例已下架，请重新选择");
    if (template && !isTemplate(template)) refuse(400, "同款模板已下架，请重新选择");
    const reference = referenceId === undefined ? undefined : file(referenceId);
    const origin = template && { template };
    // Stays undefined without a reference, and spreading undefined adds nothing. A mode sent
    // without a picture therefore appears in neither quote nor record.
    const used = reference && { fileId: reference.record.id, sha256: reference.sha256 };
    const { mime } = reference?.record ?? {};
    return {
      model,
      prompt,
      ratio: ratio.name,
      references: reference ? [reference] : [],
      quote: {
        styleId,
        proportionId,
        ...origin,
        drawingInput: { prompt, ratio: ratio.name, ...used, ...(used && { mode }) },
      },
      record: {
        input: {
          model,
          prompt,
          count: 1,
          style,
          proportion: ratio,
          aspect_ratio: ratio.name,
          ...(used && {
            references: [{ ...used, kind: "image", mime }],
            referenceMode: mode,
          }),
        },
        ...origin,
      },
      // At most one reference was ordered, so the first content is the photo. Without one, `photo`
      // is undefined and the job has no `reference`.
      paint: (seed, [photo]) => ({
        kind: "drawing",
        text: prompt,
        seed,
        look: style.name,
        ...sizeOf(ratio.name),
        ...(photo && { reference: { photo, mode } }),
      }),
    };
  },
};
