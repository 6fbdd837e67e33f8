import * as v from "valibot";
import { label, type RecordOf, reader, text } from "@/core/records";
import type { ImageModel } from "@/paid/imageModels";
import { modelPresets } from "../catalog/modelPresets";
import { modelRatio } from "./modelTool";

/** Who the user wants to see, which the phone also keeps as a draft. */
export const readModelForm = reader(
  v.strictObject({
    /** Of the image model; empty until one is chosen. */
    modelId: v.union([v.literal(""), label()]),
    prompt: text(10_000),
    /** The example that the words come from, also after the user has changed them. */
    presetId: v.optional(v.picklist(modelPresets.map(({ id }) => id))),
  }),
  "原模特形象描述草稿无效",
);

export type FashionModelForm = RecordOf<typeof readModelForm>;

/** The models that paint someone upright from words alone, and take all the words. */
export const compatibleModelCreationModels = (models: ImageModel[], { prompt }: FashionModelForm) =>
  models.filter(
    ({ minImages, ratios, maxPromptLength }) =>
      minImages === 0 && ratios.includes(modelRatio) && prompt.length <= maxPromptLength,
  );
