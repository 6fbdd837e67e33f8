import { readVideoModels, type VideoModel } from "@/films/videoModels";
import { refuse } from "../../refusal";

const megabyte = 1024 ** 2;

/** Of the films, in seconds. */
export const durations = [8, 10, 15];

const common = {
  durations,
  ratios: ["9:16", "3:4", "1:1", "4:3", "16:9"],
  minImages: 1,
  maxImages: 10,
  maxVideos: 1,
  maxMediaFiles: 11,
  maxImageBytes: 10 * megabyte,
  maxVideoBytes: 128 * megabyte,
  imageMimes: ["image/jpeg", "image/png", "image/webp"],
};

/** What makes films of products, and the price of a second in each quality. */
const offers = [
  {
    ...common,
    id: "tarvo_goods_film",
    name: "Tarvo 带货影像",
    resolutions: ["480p", "720p"],
    points: { "480p": 3, "720p": 5 },
  },
  {
    ...common,
    id: "tarvo_goods_quick",
    name: "Tarvo 带货快剪",
    resolutions: ["480p"],
    points: { "480p": 2 },
  },
];

/** As phones are told of them. */
export const goodsFilmModels = offers.map(({ points: _, ...model }) => model);

const known = readVideoModels({ teamId: 1, items: goodsFilmModels }, 1);

export interface FilmSize {
  duration: number;
  ratio: string;
  resolution: string;
}

/** The model that the user chose, or the first one that makes such films. Most forms don't ask how sharp they are. */
export function goodsFilmModel(id: string | undefined, film: FilmSize): VideoModel {
  const { duration, ratio, resolution } = film;
  const fits = ({ durations, ratios, resolutions }: VideoModel) =>
    durations.includes(duration) &&
    ratios.includes(ratio) &&
    (resolution === "" || resolutions.includes(resolution));
  const offered = known.filter((model) => id === undefined || model.id === id);
  return (
    offered.find(fits) ?? refuse(409, "所选模型不支持当前时长、画幅或清晰度，请重新选择生成模型")
  );
}

export const sharpestOf = ({ resolutions }: VideoModel) => resolutions.at(-1) ?? "";

export function pointsFor({ id }: VideoModel, { duration, resolution }: FilmSize): number {
  const prices = new Map(Object.entries(offers.find((offer) => offer.id === id)?.points ?? {}));
  return (prices.get(resolution) ?? 0) * duration;
}
