import { readVideoModels, type VideoModel } from "@/films/videoModels";
import { refuse } from "../../refusal";
import { longestWish } from "../wishes";
import type { FilmRequest } from "./filmRequest";

interface Offer extends Partial<Omit<VideoModel, "id" | "name">> {
  id: string;
  name: string;
  /** The price of a second in each quality. */
  points: Record<string, number>;
  /** Its films are announced, but can't be made yet. */
  isClosed?: true;
}

const pictures: Partial<Offer> = {
  maxImageBytes: 10 * 1024 ** 2,
  imageMimes: ["image/jpeg", "image/png"],
};
const withReferences: Partial<Offer> = {
  ...pictures,
  maxPromptLength: longestWish,
  maxImages: 4,
  maxMediaFiles: 4,
  referenceModes: ["all", "startEnd"],
};

const from = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index);

const offers: Offer[] = [
  {
    id: "sd2_tarvo_film",
    name: "Tarvo 影像 2.0",
    resolutions: ["480p", "720p"],
    durations: from(5, 30),
    ratios: ["16:9", "9:16", "21:9", "1:1", "4:3", "3:4", "2:3", "3:2"],
    defaultResolution: "720p",
    ...withReferences,
    points: { "480p": 6, "720p": 10 },
  },
  {
    id: "tarvo_film_lite",
    name: "Tarvo 轻影",
    resolutions: ["480p"],
    durations: [5, 10],
    ratios: ["9:16", "16:9", "1:1"],
    maxPromptLength: 1000,
    maxImages: 1,
    maxMediaFiles: 1,
    ...pictures,
    points: { "480p": 3 },
  },
  {
    id: "tarvo_film_next",
    name: "Tarvo 影像 3.0（预告）",
    resolutions: ["480p", "720p"],
    durations: [5, 10, 15],
    ratios: ["9:16", "16:9", "1:1"],
    ...withReferences,
    points: { "480p": 8, "720p": 12 },
    isClosed: true,
  },
];

/** As phones are told of them. */
export const videoModels = offers.map(({ points: _, isClosed: _isClosed, ...model }) => model);

const known = readVideoModels({ teamId: 1, items: videoModels }, 1);

export function videoModel(id: string): VideoModel {
  const model = known.find((one) => one.id === id);
  return model ?? refuse(409, "所选视频模型已下架，请重新选择");
}

export function pointsFor({ id }: VideoModel, resolution: string, seconds: number): number {
  const offer = offers.find((one) => one.id === id);
  return (offer?.points[resolution] ?? 0) * seconds;
}

/** Refuses what the model does not make. Phones check it too, with the catalogue that they read last. */
export function demandFits(model: VideoModel, request: FilmRequest) {
  const { prompt, duration, resolution, ratio, sources, referenceMode } = request;
  const isMade =
    model.durations.includes(duration) &&
    model.resolutions.includes(resolution) &&
    model.ratios.includes(ratio) &&
    (!referenceMode || model.referenceModes?.includes(referenceMode));
  if (!isMade) refuse(409, "所选模型不支持当前时长、清晰度或画幅，请重新选择");
  if (prompt.length > model.maxPromptLength) refuse(409, "描述超出所选模型的字数限制");
  if (sources.length > model.maxImages) refuse(409, "参考图片数量超出所选模型限制");
}

/** Refuses what nobody can make yet. Who paid gets the price back. */
export function demandOpen({ id }: VideoModel) {
  if (offers.some((offer) => offer.id === id && offer.isClosed))
    refuse(409, "模型不存在或暂未开放");
}
