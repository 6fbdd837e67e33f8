/*
 * Checks a whole form against the profile of its tool and throws at the first of two demands that
 * fails. A template must belong to the tool and be of its kind; then mode, pictures, resolution,
 * length, ratio and prompt size must all fit, or the tool's one refusal text is given. The limits
 * come from the rules beside it, so forms are built and checked by the same ones.
 */
import { demand } from "@/core/records";
import type { VideoEntry } from "@/films/videoEntry";
import { isPhoto } from "@/paid/photoFiles";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { frameIsFile, type VideoForm } from "../../videoForm";
import { imageCaseForPreset } from "./orlimModels";
import {
  emptySlots,
  modeOf,
  orlimDurationAllowed,
  orlimPromptLimit,
  profileOf,
  templateOf,
} from "./orlimVideoRules";

/** Refuses what a tool does not make, with the reason. Model and prompt are checked elsewhere. */
export function validateOrlimVideoForm(profileId: VideoEntry, form: VideoForm) {
  const profile = profileOf(profileId);
  const { photos, ratios, modes, refusal } = profile;
  if (form.template) {
    const { id, kind } = readOrlimTemplateOrigin(form.template);
    const isOfTool =
      templateOf(profileId, id) && kind === (photos === 0 ? "text-video" : "image-video");
    demand(isOfTool, "原模板与当前创作表单不一致");
  }
  // The ratio is checked only where the tool lists ratios; an empty list lets any value pass.
  const isFitting =
    form.mode === modeOf(profile) &&
    hasItsPictures(profileId, form) &&
    modes.some(({ resolution }) => resolution === form.resolution) &&
    orlimDurationAllowed(profileId, form) &&
    (ratios.length === 0 || ratios.some(({ name }) => name === form.ratio)) &&
    form.prompt.length <= orlimPromptLimit(profileId, form.prompt);
  demand(isFitting, refusal);
}

/**
 * Pictures lie in one of two places: in frames for tools with several photos, else in references
 * or a preset. Anything in references refuses a tool with no photos or with several.
 */
function hasItsPictures(profileId: VideoEntry, form: VideoForm): boolean {
  const { references, preset, frames = [], frameMode } = form;
  const { photos, sourceAspect } = profileOf(profileId);
  if (photos === 0) return references.length === 0;
  if (photos > 1) {
    const filled = frames.filter((slot) => slot !== null);
    const isShaped = frames.length === photos && frameMode === emptySlots(profileId).frameMode;
    // With "all", one filled slot of, say, four is enough. Without it a tool for two photos needs
    // both.
    const isFilled = filled.length >= (frameMode === "all" ? 1 : photos);
    const files = filled.filter(frameIsFile);
    return references.length === 0 && isShaped && isFilled && files.every(isPhoto);
  }
  // Exactly one picture: a reference and a preset together make two and are refused, as is
  // neither.
  const isOne = references.length + (preset ? 1 : 0) === 1;
  // Where the ratio follows the picture, a preset has to be found among the image cases.
  const isKnown = !sourceAspect || !preset || imageCaseForPreset(profileId, preset) !== undefined;
  return isOne && isKnown && references.every(isPhoto);
}
