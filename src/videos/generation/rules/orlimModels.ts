import type { VideoEntry } from "@/films/videoEntry";
import type { OrlimPreset } from "@/films/videoInput";
import type { VideoModel } from "@/films/videoModels";
import { photoTypes } from "@/paid/photoFiles";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { examplesOf, type OrlimExampleCase } from "../../profiles/exampleCase";
import { frameAspect, imageVideoRatio } from "../../proportions";
import {
  CHOOSE_ORLIM_MODEL,
  frameIsFile,
  UNBOUND_ORLIM_MODEL,
  type VideoForm,
} from "../../videoForm";
import { frameModeOf } from "../../videoWish";
import { orlimDurationAllowed, profileOf, templateOf } from "./orlimVideoRules";

/** Whether the model can make a film of this length, ratio and resolution. */
export const supportsDraftParameters = (model: VideoModel, form: VideoForm) =>
  model.durations.includes(form.duration) &&
  model.ratios.includes(form.ratio) &&
  model.resolutions.includes(form.resolution);

const fits = (model: VideoModel, form: VideoForm) =>
  supportsDraftParameters(model, form) && model.maxPromptLength >= form.prompt.length;

interface Picture {
  mime?: string;
  size?: number;
}

/** What is known of the pictures in a form; those of the catalogs always fit. */
function picturesOf({ frames, references: [first], scriptImage }: VideoForm): Picture[] {
  if (frames) return frames.filter(frameIsFile);
  if (first) return [first];
  return scriptImage ? [{ mime: scriptImage.mime, size: scriptImage.bytes }] : [];
}

function takesPictures({ imageMimes, maxImageBytes }: VideoModel, form: VideoForm): boolean {
  const mimes: string[] = imageMimes;
  if (maxImageBytes <= 0 || !photoTypes.some((mime) => mimes.includes(mime))) return false;
  return picturesOf(form).every(
    ({ mime, size = 0 }) => (mime === undefined || mimes.includes(mime)) && size <= maxImageBytes,
  );
}

/** Where the user may leave places empty, only the pictures that are there count. */
function takesCount(photos: number, model: VideoModel, { frames = [], frameMode }: VideoForm) {
  const { minImages, maxImages, maxMediaFiles } = model;
  const filled = frames.filter((slot) => slot !== null).length;
  const count = frameMode === "all" ? filled || Math.max(1, minImages) : photos;
  return count <= photos && minImages <= count && Math.min(maxImages, maxMediaFiles) >= count;
}

/** The models that can serve a tool and its form. */
export function orlimVideoModels(
  profileId: VideoEntry,
  models: VideoModel[],
  form: VideoForm,
): VideoModel[] {
  const { photos, ratios, modes, durations } = profileOf(profileId);
  const isSpecial = orlimDurationAllowed(profileId, form);
  const lengths = isSpecial ? [...durations, form.duration] : durations;
  const order = frameModeOf(form);
  return models.filter(
    (model) =>
      model.maxPromptLength >= Math.max(1, form.prompt.length) &&
      takesCount(photos, model, form) &&
      modes.some(({ resolution }) => model.resolutions.includes(resolution)) &&
      lengths.some((length) => model.durations.includes(length)) &&
      (ratios.length === 0 || ratios.some(({ name }) => model.ratios.includes(name))) &&
      (!order || model.referenceModes?.includes(order)) &&
      (photos === 0 || takesPictures(model, form)),
  );
}

/** Gives a form that has none yet the first model that fits; one that was gone last time comes last. */
function bindOrlimLayoutModel(form: VideoForm, models: VideoModel[]): VideoForm {
  const { lastUnavailableModel, ...rest } = form;
  if (form.modelId !== UNBOUND_ORLIM_MODEL) return form;
  if (form.template) readOrlimTemplateOrigin(form.template);
  const isGone = ({ id }: VideoModel) => id === lastUnavailableModel;
  const order = [...models.filter((model) => !isGone(model)), ...models.filter(isGone)];
  const model = order.find((candidate) => fits(candidate, form));
  return model ? { ...rest, modelId: model.id } : form;
}

/** Binds a form to one of the models that can serve it. Gives the same form where nothing changes. */
export function bindOrlimDraftModel(
  profileId: VideoEntry,
  form: VideoForm,
  models: VideoModel[],
): VideoForm {
  const { unfitModel, sourceAspect } = profileOf(profileId);
  const { modelId } = form;
  const own = models.find(({ id }) => id === modelId);
  const isUnbound = modelId === UNBOUND_ORLIM_MODEL;
  if (unfitModel === "asked" && !isUnbound && modelId !== CHOOSE_ORLIM_MODEL) {
    const isGood = own && supportsDraftParameters(own, form);
    return isGood ? form : { ...form, modelId: CHOOSE_ORLIM_MODEL };
  }
  const shaped = sourceAspect && bindToShape(profileId, form, models);
  if (shaped) return shaped;
  const isUnfit = !isUnbound && !(own && fits(own, form));
  return unfitModel === "replaced" && isUnfit
    ? bindOrlimLayoutModel({ ...form, modelId: UNBOUND_ORLIM_MODEL }, models)
    : bindOrlimLayoutModel(form, models);
}

/** Where the shape of the picture is known, the film takes the nearest ratio that its model has. */
function bindToShape(profileId: VideoEntry, form: VideoForm, models: VideoModel[]) {
  const aspect = sourceAspectOf(profileId, form, models);
  const isUnbound = form.modelId === UNBOUND_ORLIM_MODEL;
  const model = models.find((candidate) =>
    isUnbound
      ? candidate.durations.includes(form.duration) &&
        candidate.resolutions.includes(form.resolution) &&
        candidate.maxPromptLength >= form.prompt.length
      : candidate.id === form.modelId,
  );
  if (!model || !aspect) return undefined;
  const ratio = imageVideoRatio(aspect, 1, model.ratios);
  const isSame = form.modelId === model.id && form.ratio === ratio;
  return isSame ? form : { ...form, modelId: model.id, ratio };
}

function sourceAspectOf(profileId: VideoEntry, form: VideoForm, models: VideoModel[]) {
  const { sourceDimensions, preset, frames } = form;
  const measured = sourceDimensions && sourceDimensions.width / sourceDimensions.height;
  if (!frames) return preset ? imageCaseForPreset(profileId, preset)?.ratio : measured;
  const aspect = firstFrameAspect(profileId, form);
  if (!aspect) return measured;
  const model = models.find(({ id }) => id === form.modelId);
  const isFree = form.ratio === frameAspect(aspect) || !model?.ratios.includes(form.ratio);
  return isFree ? aspect : measured;
}

/** Width by height of the first picture, where it is the cover of a template or an example. */
function firstFrameAspect(profileId: VideoEntry, { frames: [first] = [] }: VideoForm) {
  if (!first || frameIsFile(first) || !("index" in first) || first.index !== 0) return undefined;
  const source =
    first.kind === "template"
      ? templateOf(profileId, first.id)
      : examplesOf(profileOf(profileId)).find(({ id }) => first.kind === "case" && id === first.id);
  return source && source.imageList?.[0] === source.imageUrl ? source.ratio : undefined;
}

/** The example that a form's picture is taken from, where it was made from that picture alone. */
export const imageCaseForPreset = (
  profileId: VideoEntry,
  { kind, id, index }: OrlimPreset,
): OrlimExampleCase | undefined =>
  kind === "case" && index === 0
    ? examplesOf(profileOf(profileId)).find((row) => row.id === id && row.imageList?.length === 1)
    : undefined;
