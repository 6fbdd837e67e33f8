import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import {
  posterExample,
  posterRatio,
  posterStyle,
  posterStyles,
  posterTool,
} from "@/pictures/poster/posterTool";
import type { Tool } from "../../orders/family";
import { pictureFingerprint } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { read } from "../reading";
import { isTemplate, templateScene } from "../templates";
import { demandPossible, longestWish } from "../wishes";
import { pictureOrder, usedAs } from "./pictureOrder";

const { profileId, title } = posterTool;

const readRequest = reader(
  v.object({
    model: label(),
    prompt: v.pipe(text(longestWish), v.regex(/\S/)),
    styleId: wholeNumber(),
    proportionId: wholeNumber(),
    referenceId: v.optional(wholeNumber(1)),
    referenceMode: v.optional(v.literal(2)),
    exampleId: v.optional(wholeNumber()),
    template: v.optional(
      v.object({ id: wholeNumber(), title: v.string(), kind: v.literal("poster-generation") }),
    ),
  }),
  "海报内容无法读取，请核对描述和参考图",
);

export const poster: Tool = {
  name: { profileId },
  title,
  async readOrder(fields, workshop) {
    const { model, prompt, referenceId, exampleId, template, ...wish } = readRequest(fields);
    const style = posterStyle(wish.styleId);
    const proportion = posterRatio(wish.proportionId);
    const isOfStyle = style === (template ? posterStyles.template : posterStyles.own);
    if (!isOfStyle) refuse(400, "海报风格与模板不一致，请重新选择");
    if (template && !isTemplate(profileId, template)) refuse(400, "同款模板已下架，请重新选择");
    const reference = referenceId === undefined ? undefined : workshop.file(referenceId);
    const scene = templateScene(template, prompt);
    if (!scene && !reference) demandPossible(await read(workshop, "undrawnOn", prompt));
    const { name: ratio, width, height } = proportion;
    const example = exampleId === undefined ? undefined : posterExample(exampleId);
    return pictureOrder(workshop, {
      model,
      prompt,
      ratio,
      references: reference ? [reference] : [],
      quote: {
        styleId: style.id,
        proportionId: proportion.id,
        posterInput: { prompt, ratio, ...usedAs(2, reference) },
        template,
        example,
      },
      input: {
        profileId,
        style,
        proportion,
        ...(reference && { references: [pictureFingerprint(reference)], referenceMode: 2 }),
        example,
      },
      record: { template },
      isVaried: true,
      paint: (seed, [photo]) => ({
        kind: "poster",
        text: prompt,
        scene,
        seed,
        width,
        height,
        ...(photo && { photo }),
      }),
    });
  },
};
