/*
 * Decides which models can serve a tool and its form, and binds the form to one of them.
 * orlimVideoModels is the coarse filter, where one shared length, resolution or ratio is enough;
 * bindOrlimDraftModel then settles modelId, and for tools 408 and 302 the ratio as well. Forms are
 * copied, not changed, and the same object comes back when nothing changes. Two marker values
 * steer the binding: the unbound one asks for a model to be picked, and the choosing one replaces
 * a model that no longer suits.
 */
import { mostPhotoBytes, photoTypes } from "@/paid/photoFiles";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import type { OrlimPreset } from "../profiles/orlimPreset";
import { examplesOf, type OrlimExampleCase } from "../profiles/orlimVideoProfiles";
import {
  CHOOSE_ORLIM_MODEL,
  type FrameSlot,
  frameIsFile,
  type VideoForm,
} from "../protocol/videoForm";
import type { VideoEntry, VideoModel } from "../protocol/videoModels";
import {
  orlimDurationAllowed,
  profileOf,
  shapeOf,
  templateOf,
  UNBOUND_ORLIM_MODEL,
} from "./orlimVideoRules";
import { frameAspect, imageVideoRatio } from "./proportions";

/** Whether the model can make a film of this length, ratio and resolution. */
export const supportsDraftParameters = (model: VideoModel, form: VideoForm) =>
  model.durations.includes(form.duration) &&
  model.ratios.includes(form.ratio) &&
  model.resolutions.includes(form.resolution);

/**
 * The prompt must fit whole; one of exactly maxPromptLength characters still passes.
 */
const fits = (model: VideoModel, form: VideoForm) =>
  supportsDraftParameters(model, form) && model.maxPromptLength >= form.prompt.length;

/**
 * Both fields may be unknown. takesPictures lets an unknown type pass and counts an unknown size
 * as 0.
 */
interface Picture {
  mime?: string;
  size?: number;
}

/** What is known of the pictures in a form; those of the catalogs always fit. */
function picturesOf(profileId: VideoEntry, form: VideoForm): Picture[] {
  const { frames, references, scriptImage } = form;
  // Where a form has places, they alone count, even when all are empty; references and scriptImage
  // are not looked at.
  if (frames) return frames.filter((slot) => frameIsFile(slot));
  const [first] = references;
  // Tool 408 has all its references checked, the others just the first. The script image counts
  // only where there is no reference.
  if (profileId === 408) return references;
  if (first) return [first];
  return scriptImage ? [{ mime: scriptImage.mime, size: scriptImage.bytes }] : [];
}

function takesPictures(profileId: VideoEntry, model: VideoModel, form?: VideoForm): boolean {
  const mimes: string[] = model.imageMimes;
  // With no form yet, the user's photo is unknown. These two tools therefore ask for a model that
  // takes every photo type up to mostPhotoBytes, so a later choice within those limits still fits.
  const needsAll = !form && (profileId === 408 || profileId === 302);
  if (needsAll)
    return (
      model.maxImageBytes >= mostPhotoBytes && photoTypes.every((mime) => mimes.includes(mime))
    );
  // Here one shared photo type and a limit above zero are enough to begin with. The known pictures
  // are then checked one by one; with none, the model passes.
  if (model.maxImageBytes <= 0 || !photoTypes.some((mime) => mimes.includes(mime))) return false;
  const pictures = form ? picturesOf(profileId, form) : [];
  return pictures.every(
    ({ mime, size = 0 }) =>
      (mime === undefined || mimes.includes(mime)) && size <= model.maxImageBytes,
  );
}

function takesCount(profileId: VideoEntry, model: VideoModel, form?: VideoForm): boolean {
  const { minImages, maxImages, maxMediaFiles } = model;
  // Both limits apply, so the smaller one is the room: 4 images but 2 media files leave room for
  // 2.
  const room = Math.min(maxImages, maxMediaFiles);
  const { kind, slots } = shapeOf(profileId);
  if (kind === "text-video") return minImages === 0;
  // Outside the four-place tools the count is fixed: two for two places, otherwise one. A model
  // that needs 3 images or has room for 1 fails a two-place tool.
  if (slots !== 4) return minImages <= (slots ?? 1) && room >= (slots ?? 1);
  // Without a form all 4 places are assumed to be filled. A form with none filled gives 0, which
  // the next line turns into the model's own minimum, at least 1, so an empty form doesn't rule
  // out every model.
  const filled = form?.frames?.filter((slot) => slot !== null).length ?? 4;
  const count = filled || Math.max(1, minImages);
  return count <= 4 && minImages <= count && room >= count;
}

function takesLength(profileId: VideoEntry, model: VideoModel, form?: VideoForm): boolean {
  // A copy, because the push below must not add a length to the profile's shared list.
  const lengths = [...profileOf(profileId).durations];
  const isSpecial =
    (profileId === 302 && form?.duration === 10) ||
    (profileId === 348 && form && orlimDurationAllowed(348, form));
  if (form && isSpecial) lengths.push(form.duration);
  // One shared length is enough, not necessarily the form's. If the tool offers 5 and 10 and the
  // form asks for 10, a model with only 5 passes here; supportsDraftParameters makes the exact
  // check.
  return lengths.some((length) => model.durations.includes(length));
}

const modes = { 2: "startEnd", 4: "all" } as const;

/** The models that can serve a tool and, where one is given, a form. */
export function orlimVideoModels(
  profileId: VideoEntry,
  models: VideoModel[],
  form?: VideoForm,
): VideoModel[] {
  const { kind, slots, ratios, resolutions } = shapeOf(profileId);
  // An empty prompt counts as one character. Without a form the model must take the longest prompt
  // that the profile allows.
  const length = form ? Math.max(1, form.prompt.length) : profileOf(profileId).maxCharacters;
  return models.filter(
    (model) =>
      model.maxPromptLength >= length &&
      takesCount(profileId, model, form) &&
      resolutions.some((name) => model.resolutions.includes(name)) &&
      takesLength(profileId, model, form) &&
      (!ratios || ratios.some((name) => model.ratios.includes(name))) &&
      (!slots || model.referenceModes?.includes(modes[slots])) &&
      (kind === "text-video" || takesPictures(profileId, model, form)),
  );
}

/** Gives a form that has none yet the first model that fits; one that was gone last time comes last. */
function bindOrlimLayoutModel(form: VideoForm, models: VideoModel[]): VideoForm {
  const { lastUnavailableModel, ...rest } = form;
  if (form.modelId !== UNBOUND_ORLIM_MODEL) return form;
  if (form.template) readOrlimTemplateOrigin(form.template);
  const isGone = ({ id }: VideoModel) => id === lastUnavailableModel;
  // With models A, B and C and A gone last time, the order is B, C, A, so A is still taken if it
  // alone fits.
  const order = [...models.filter((model) => !isGone(model)), ...models.filter(isGone)];
  const model = order.find((candidate) => fits(candidate, form));
  // lastUnavailableModel is dropped once a model is bound. If none fits, the form goes back whole
  // and the note is there for the next try.
  return model ? { ...rest, modelId: model.id } : form;
}

const choosing: VideoEntry[] = [405, 348, 417, 418];

/** Binds a form to one of the models that can serve it. Gives the same form where nothing changes. */
export function bindOrlimDraftModel(
  profileId: VideoEntry,
  form: VideoForm,
  models: VideoModel[],
): VideoForm {
  const { modelId } = form;
  const own = models.find(({ id }) => id === modelId);
  const isNamed = modelId !== UNBOUND_ORLIM_MODEL && modelId !== CHOOSE_ORLIM_MODEL;
  // In these tools a named model is kept or gives way to the choosing marker, not to another
  // model. The prompt's length is not part of this test.
  if (choosing.includes(profileId) && isNamed) {
    const isGood = own && supportsDraftParameters(own, form);
    return isGood ? form : { ...form, modelId: CHOOSE_ORLIM_MODEL };
  }
  if (profileId === 408 || profileId === 302) {
    const bound = bindToShape(profileId, form, models);
    if (bound) return bound;
  }
  // Tool 303 alone looks for a substitute when its named model no longer fits. For the others,
  // bindOrlimLayoutModel hands back a form that already names a model.
  if (profileId !== 303 || modelId === UNBOUND_ORLIM_MODEL)
    return bindOrlimLayoutModel(form, models);
  if (own && fits(own, form)) return form;
  // The reset is needed because bindOrlimLayoutModel picks a model only for a form with the
  // unbound marker.
  return bindOrlimLayoutModel({ ...form, modelId: UNBOUND_ORLIM_MODEL }, models);
}

/** Where the shape of the picture is known, the film takes the nearest ratio that its model has. */
function bindToShape(profileId: 408 | 302, form: VideoForm, models: VideoModel[]) {
  const aspect = sourceAspect(profileId, form, models);
  const isUnbound = form.modelId === UNBOUND_ORLIM_MODEL;
  // An unbound form takes the first model with its length, its resolution and room for its prompt;
  // the ratio is not asked, since it is chosen below. A bound form finds its model by id alone.
  const model = models.find((candidate) =>
    isUnbound
      ? candidate.durations.includes(form.duration) &&
        candidate.resolutions.includes(form.resolution) &&
        candidate.maxPromptLength >= form.prompt.length
      : candidate.id === form.modelId,
  );
  if (!model || !aspect) return undefined;
  // aspect is already width divided by height, so it is passed with a height of 1: a picture of
  // 1920 by 1080 goes in as about 1.78 by 1.
  const ratio = imageVideoRatio(aspect, 1, model.ratios);
  const isSame = form.modelId === model.id && form.ratio === ratio;
  return isSame ? form : { ...form, modelId: model.id, ratio };
}

function sourceAspect(profileId: 408 | 302, form: VideoForm, models: VideoModel[]) {
  const { sourceDimensions, preset, frames = [] } = form;
  const measured = sourceDimensions && sourceDimensions.width / sourceDimensions.height;
  // For 408 a preset decides alone. If it is not picture 0 of a one-picture example, the aspect is
  // undefined, even where sourceDimensions are set.
  if (profileId === 408) return preset ? imageCaseForPreset(preset)?.ratio : measured;
  const aspect = firstFrameAspect(frames);
  if (!aspect) return measured;
  const model = models.find(({ id }) => id === form.modelId);
  // The cover's shape applies while the form still has the ratio that follows from it, or one that
  // the model lacks. Any other ratio that the model offers is left to the measured size; without
  // one, bindToShape changes nothing.
  const isFree = form.ratio === frameAspect(aspect) || !model?.ratios.includes(form.ratio);
  return isFree ? aspect : measured;
}

/** Width by height of the first picture, where it is the cover of a template or an example. */
function firstFrameAspect([first]: FrameSlot[]): number | undefined {
  // Empty places, files and pictures after the first of their source have no known shape here.
  if (!first || frameIsFile(first) || !("index" in first) || first.index !== 0) return undefined;
  const source =
    first.kind === "template"
      ? templateOf(302, first.id)
      : examplesOf(profileOf(302)).find(({ id }) => first.kind === "case" && id === first.id);
  // The stored ratio is used only where the first picture is the cover itself; otherwise it could
  // describe a different image.
  return source && source.imageList?.[0] === source.imageUrl ? source.ratio : undefined;
}

/** The example that a form's picture is taken from, where it was made from that picture alone. */
export const imageCaseForPreset = ({
  kind,
  id,
  index,
}: OrlimPreset): OrlimExampleCase | undefined =>
  kind === "case" && index === 0
    ? examplesOf(profileOf(408)).find((row) => row.id === id && row.imageList?.length === 1)
    : undefined;
