import { demand } from "@/core/records";
import type { VideoModel } from "@/films/videoModels";
import { imageVideoRatio } from "../proportions";
import { validateVideoForm } from "../validateVideoForm";
import { frameIsFile } from "../videoForm";
import { type ReferenceForm, readNativeReferenceForm, referenceProfile } from "./referenceForm";

/** The models that can serve a tool at all. */
export function nativeReferenceModels(models: VideoModel[], profileId: number): VideoModel[] {
  const profile = referenceProfile(profileId);
  const { durations, ratios, modes } = profile;
  return models.filter(
    (model) =>
      Math.max(1, model.minImages) <=
        Math.min(profile.photos, model.maxImages, model.maxMediaFiles) &&
      model.referenceModes?.includes("all") &&
      model.maxImageBytes > 0 &&
      model.imageMimes.includes("image/jpeg") &&
      model.imageMimes.includes("image/png") &&
      (!modes ||
        (model.id.startsWith("sd2_") &&
          modes.some(({ resolution }) => model.resolutions.includes(resolution)))) &&
      durations.some((duration) => model.durations.includes(duration)) &&
      ratios.some(({ name }) => model.ratios.includes(name)),
  );
}

/** Whether the model takes the words and the pictures of a form. */
function supportsReferenceInputs(model: VideoModel, { frames = [], prompt }: ReferenceForm) {
  const filled = frames.filter((slot) => slot !== null);
  const { length: count } = filled;
  const { minImages, maxImages, maxMediaFiles, maxPromptLength, maxImageBytes } = model;
  const isCounted = count >= minImages && count <= Math.min(maxImages, maxMediaFiles);
  return (
    (count === 0 || isCounted) &&
    prompt.trim().length <= maxPromptLength &&
    filled.filter(frameIsFile).every(({ size }) => size <= maxImageBytes)
  );
}

/** The models that can make exactly this film. */
export function matchingNativeReferenceModels(
  models: VideoModel[],
  profileId: number,
  form: ReferenceForm,
): VideoModel[] {
  const { modes } = referenceProfile(profileId);
  return nativeReferenceModels(models, profileId).filter(
    (model) =>
      supportsReferenceInputs(model, form) &&
      model.durations.includes(form.duration) &&
      model.ratios.includes(form.ratio) &&
      (!modes || model.resolutions.includes(form.resolution)),
  );
}

/** The ratio that is nearest to the shape of the picture, of those that some model makes. */
export function legacyImageVideoRatio(
  { width, height }: { width: number; height: number },
  models: VideoModel[],
  profileId: number,
  form: ReferenceForm,
): string {
  const usable = nativeReferenceModels(models, profileId).filter(
    (model) =>
      supportsReferenceInputs(model, form) &&
      model.resolutions.includes(form.resolution) &&
      model.durations.includes(form.duration),
  );
  demand(usable.length > 0, "当前没有支持所选Seedance模式和时长的Tarvo模型");
  const { ratios } = referenceProfile(profileId);
  const made = usable.flatMap((model) => model.ratios);
  const offered = made.filter((ratio) => ratios.some(({ name }) => name === ratio));
  return imageVideoRatio(width, height, offered);
}

const asksForFilm = [
  /@\s*(?:参考\s*)?(?:视频|video)/i,
  /(?<![a-z0-9_])video\s*\d/i,
  /视频\s*\d/,
  /参考视频/,
];

/** Whether a prompt speaks of a film that it is to be made from. These tools take pictures only. */
export const nativeReferenceNeedsVideo = (prompt: string) =>
  asksForFilm.some((pattern) => pattern.test(prompt));

/** Refuses a form that can't be priced with the model, with the reason. */
export function validateNativeReferenceForm(
  value: ReferenceForm,
  model: VideoModel,
  teamId: number,
  profileId: number,
): ReferenceForm {
  const form = readNativeReferenceForm(value, teamId, profileId);
  demand(!form.pendingFrameUploads, "请先继续或取消待确认的参考图上传");
  const needsVideo = nativeReferenceNeedsVideo(form.prompt);
  demand(!needsVideo, "当前描述需要参考视频，此入口尚未接入对应视频。本次未提交或扣算力。");
  const isUsable = nativeReferenceModels([model], profileId).length > 0;
  demand(isUsable, "当前模型不支持原参考视频的完整输入");
  validateVideoForm(form, model, teamId);
  return form;
}
