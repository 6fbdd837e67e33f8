import type { VideoModel } from "@/films/videoModels";
import type { CloudFile } from "@/library/cloudRecords";

/** What the team's model has to be able to do. */
export interface CommerceForm {
  /** Of templates only: the code of the catalog model that they name, "" for none. */
  code?: string;
  duration: number;
  ratio: string;
  resolution?: string;
  /** A film goes with the order. */
  video?: boolean;
  /** How large that film is, where the user chose it. */
  referenceBytes?: number;
  /** Pictures that go with the order, the actor's included. */
  imageCount: number;
  /** Those of them that are files of the team. */
  images: readonly Pick<CloudFile, "size" | "mime">[];
}

const mebibyte = 1_048_576;
const usualImageBytes = 20 * mebibyte;
const mostVideoBytes = 128 * mebibyte;

/** The models that run templates. */
const lumoTemplateFamily = (code: string) =>
  ["ai_mid_template_sd", "ai_mid_template_h3"].includes(code);

const withoutVideos = ["hailuo_h3_2k_line2"];

const referenceVideoLimit = ({ id, maxVideos }: VideoModel) =>
  withoutVideos.includes(id) ? 0 : maxVideos;

/** The longest films, in seconds, that models make after another one. */
const longestAfterVideo: Record<string, number> = {
  wan_3_0: 30,
  wan30_720p_real: 30,
  "wan3.0-video": 30,
  "wan3.0-video-prime": 30,
  "wan2.7-r2v": 10,
  "wan2.7-r2v-2026-06-12": 10,
  "wan2.6-r2v-flash": 10,
};

const referenceVideoOutputLimit = (id: string) => longestAfterVideo[id] ?? Infinity;

/** A model that names no size for films takes none that has any. */
const lumoModelFitsReference = (model: VideoModel, duration: number, bytes: number) =>
  referenceVideoLimit(model) >= 1 &&
  duration <= referenceVideoOutputLimit(model.id) &&
  bytes <= Math.min(mostVideoBytes, model.maxVideoBytes);

const usualFormats = ["image/png", "image/jpeg", "image/webp"];

function fitsImage(
  { imageMimes, maxImageBytes }: VideoModel,
  { size, mime }: CommerceForm["images"][number],
) {
  const formats: readonly string[] = imageMimes.length > 0 ? imageMimes : usualFormats;
  return formats.includes(mime.toLowerCase()) && size <= (maxImageBytes || usualImageBytes);
}

function lumoModelFitsForm(model: VideoModel, form: CommerceForm): boolean {
  const { code, duration, ratio, resolution = "", video = false, imageCount, images } = form;
  const finest = resolution.toLowerCase();
  return (
    model.durations.includes(duration) &&
    model.ratios.includes(ratio) &&
    (finest === "" || model.resolutions.some((one) => one.toLowerCase() === finest)) &&
    (code === undefined || lumoTemplateFamily(code)) &&
    (!video || lumoModelFitsReference(model, duration, form.referenceBytes ?? 0)) &&
    model.minImages <= imageCount &&
    model.maxImages >= imageCount &&
    model.maxMediaFiles >= imageCount + Number(video) &&
    images.every((image) => fitsImage(model, image))
  );
}

/** The team's models that can make what the form asks for, in their order. */
export const lumoFormModels = (models: readonly VideoModel[], form: CommerceForm) =>
  models.filter((model) => lumoModelFitsForm(model, form));

/** A template is always a film that goes with the order. */
export const lumoTemplateModels = (models: readonly VideoModel[], form: CommerceForm) =>
  lumoFormModels(models, { ...form, code: form.code ?? "", video: true });
