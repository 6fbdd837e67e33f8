import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import { drawingExamples } from "@/pictures/drawing/drawingExamples";
import { drawingRatios, drawingStyles, drawingTool } from "@/pictures/drawing/drawingTool";
import type { JobOf } from "../../../studio/studio";
import type { Tool } from "../../orders/family";
import { refuse } from "../../refusal";
import { isTemplate, templateScene } from "../templates";
import { demandDrawable, longestWish } from "../wishes";
import { sizeOf } from "./imageModels";
import { pictureOrder } from "./pictureOrder";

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

/** How the studio calls the styles. */
export const looks: Record<string, JobOf<"drawing">["look"]> = {
  "通用智能3.0": "clear",
  "通用智能2.0": "soft",
  真人写实: "photo",
  国风3D卡通: "palace",
  吉卜力漫画: "meadow",
  文字海报: "poster",
  儿童绘本: "crayon",
  国风水彩: "wash",
  古风水墨: "silk",
  二次元漫画: "anime",
  国风武侠: "wuxia",
  中国水墨: "ink",
  厚涂漫画: "impasto",
  扁平插画: "flat",
  美漫: "comic",
  机甲风: "mecha",
  蒸汽朋克: "brass",
};

/** What examples show whose own words tell of more than the studio can draw. */
const scenes: Record<number, string> = { 26976: "仓鼠 草帽 江 白天" };
const exampleOf = (prompt: string) => drawingExamples.find((one) => one.prompt === prompt);
export const exampleScene = (prompt: string) => scenes[exampleOf(prompt)?.id ?? 0];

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
    if (!scene && !reference && !exampleOf(prompt)) await demandDrawable(prompt, workshop);
    const used = reference && { fileId: reference.record.id, sha256: reference.sha256 };
    const ratio = proportion.name;
    return pictureOrder(workshop, {
      model,
      prompt,
      ratio,
      references: reference ? [reference] : [],
      quote: {
        styleId,
        proportionId,
        drawingInput: { prompt, ratio, ...(used && { ...used, mode: referenceMode }) },
        ...(template && { template }),
      },
      record: {
        input: {
          model,
          prompt,
          count: 1,
          style,
          proportion,
          aspect_ratio: ratio,
          ...(used && {
            references: [{ ...used, kind: "image", mime: reference.record.mime }],
            referenceMode,
          }),
        },
        ...(template && { template }),
      },
      paint: (seed, [photo]) => ({
        kind: "drawing",
        text: prompt,
        seed,
        look: looks[style.name] ?? "clear",
        scene,
        ...sizeOf(ratio),
        ...(photo && { reference: { photo, mode: referenceMode } }),
      }),
    });
  },
};
