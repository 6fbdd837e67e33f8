import type { ImageModel } from "@/paid/imageModels";
import { refuse } from "../../refusal";
import { longestWish } from "../wishes";
import type { Picture } from "./pictureOrder";

interface Offer extends ImageModel {
  /** The price of one picture, and of each reference picture that goes with it. */
  points: number;
  referencePoints: number;
}

/** The first one serves every tool. */
const offers: Offer[] = [
  {
    id: "tarvo-image-3",
    name: "Tarvo 图像 3.0",
    ratios: ["auto", "3:4", "4:3", "9:16", "16:9", "1:1", "3:2", "2:3"],
    resolutions: ["1K"],
    qualities: ["high", "medium", "low", "auto"],
    defaultQuality: "high",
    defaultResolution: "1K",
    maxPromptLength: longestWish,
    minImages: 0,
    maxImages: 4,
    maxImageBytes: 10 * 1024 ** 2,
    points: 12,
    referencePoints: 2,
  },
  {
    id: "tarvo-image-lite",
    name: "Tarvo 轻绘",
    ratios: ["3:4", "4:3", "1:1"],
    resolutions: [],
    qualities: ["medium"],
    defaultQuality: "medium",
    defaultResolution: "",
    maxPromptLength: 500,
    minImages: 0,
    maxImages: 0,
    maxImageBytes: 0,
    points: 5,
    referencePoints: 0,
  },
];

export const imageModels = offers.map(
  ({ points: _, referencePoints: _references, ...model }): ImageModel => model,
);

/** How a model paints, as records tell it. */
export function mannerOf(id: string) {
  const { defaultQuality, defaultResolution } = offers.find((offer) => offer.id === id) ?? {};
  return { quality: defaultQuality, resolution: defaultResolution };
}

/** The model of an order with the price of it, or the reason why it can't be made. */
export function priceOf({ model: id, prompt, ratio, references }: Picture) {
  const model = offers.find((offer) => offer.id === id);
  if (!model) refuse(409, "所选图像模型已下架，请重新选择");
  if (!model.ratios.includes(ratio)) refuse(409, "所选模型不支持此画幅");
  if (prompt.length > model.maxPromptLength) refuse(409, "描述超出所选模型的字数限制");
  const count = references.length;
  if (count < model.minImages) refuse(409, "所选模型需要参考图片");
  if (count > model.maxImages) refuse(409, "参考素材数量超出所选模型限制");
  const isReadable = references.every(
    ({ record: { mime, size } }) =>
      /^image\/(?:jpeg|png)$/.test(mime) && size <= model.maxImageBytes,
  );
  if (!isReadable) refuse(409, "参考素材格式或大小不符合所选模型");
  return { model, points: model.points + count * model.referencePoints };
}

/** Every ratio gets the same area, so that none looks coarser than the others. */
export function sizeOf(ratio: string): { width: number; height: number } {
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  const part = Math.sqrt(1_200_000 / (across * down));
  return { width: Math.round(across * part), height: Math.round(down * part) };
}
