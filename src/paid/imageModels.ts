import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createNewest } from "@/core/flow/newest";
import { demand, label, reader, wholeNumber } from "@/core/records";
import type { ImageService } from "./imageService";

const ratio = v.pipe(v.string(), v.regex(/^(auto|\d{1,2}:\d{1,2})$/));
export const imageQuality = v.picklist(["high", "medium", "low", "auto"]);
const imageModel = v.pipe(
  v.object({
    id: label(),
    name: label(),
    ratios: v.pipe(v.array(ratio), v.minLength(1)),
    resolutions: v.array(label(40)),
    qualities: v.pipe(v.array(imageQuality), v.minLength(1)),
    defaultQuality: imageQuality,
    defaultResolution: v.string(),
    maxPromptLength: wholeNumber(1, 10_000),
    minImages: wholeNumber(),
    maxImages: wholeNumber(),
    maxImageBytes: wholeNumber(),
  }),
  v.check(
    (model) =>
      model.qualities.includes(model.defaultQuality) &&
      ["", ...model.resolutions].includes(model.defaultResolution) &&
      model.maxImages >= model.minImages,
  ),
);
export type ImageModel = v.InferOutput<typeof imageModel>;

const readSpecifications = reader(v.array(imageModel), "图像模型规格无效");

export function readImageModels(reply: unknown, teamId: number): ImageModel[] {
  const list = v.object({
    teamId: v.literal(teamId),
    items: v.pipe(v.array(v.unknown()), v.maxLength(100)),
  });
  const models = readSpecifications(reader(list, "图像模型目录不属于当前团队")(reply).items);
  demand(new Set(models.map(({ id }) => id)).size === models.length, "图像模型规格无效");
  return models;
}

/** The models that can draw at least one of the ratios. */
export const imageModelsForRatios = (models: ImageModel[], ratios: string[]) =>
  models.filter((model) => model.ratios.some((ratio) => ratios.includes(ratio)));

/** The list of the team's image models, read when it is first needed. */
export function createImageModels(service: Pick<ImageService, "models">, teamId: number) {
  const models = createStore<{ list: ImageModel[] }>(() => ({ list: [] }));
  const newest = createNewest();

  /** Once a later load has begun, neither the list nor the failure of this one counts. */
  async function load() {
    const isNewest = newest.begin();
    try {
      const reply = await service.models();
      const list = readImageModels(reply.value, teamId);
      if (isNewest()) models.setState({ list });
    } catch (error) {
      if (isNewest()) throw error;
    }
  }

  return { models, load };
}
