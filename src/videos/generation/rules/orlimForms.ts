/*
 * Builds the forms that a tool starts from: a layout before a model is known, a default for one
 * model, one from a template, and the patch that an example lays over a form. Each begins with the
 * tool's profile and its empty places, then lets the values of the template or example overwrite
 * them, so the order of the spreads decides which value wins. Templates and examples are compared
 * with the catalog before their content is used.
 */
import { demand, sameJson } from "@/core/records";
import type { VideoEntry } from "@/films/videoEntry";
import type { OrlimPreset } from "@/films/videoInput";
import type { VideoModel } from "@/films/videoModels";
import {
  orlimTemplateSeed,
  readOrlimTemplateOrigin,
  type TemplateSeed,
} from "@/templates/orlimTemplateCatalog";
import { examplesOf, type OrlimExampleCase } from "../../profiles/exampleCase";
import { readOrlimPreset } from "../../profiles/orlimPreset";
import {
  defaultVideoForm,
  type FrameSlot,
  UNBOUND_ORLIM_MODEL,
  type VideoForm,
} from "../../videoForm";
import { bindOrlimDraftModel } from "./orlimModels";
import {
  emptySlots,
  modeOf,
  originalParameters,
  orlimPromptLimit,
  profileOf,
  templateOf,
} from "./orlimVideoRules";

/** The pictures of a template or an example, each in its place; places without one stay empty. */
function filledSlots(
  profileId: VideoEntry,
  kind: OrlimPreset["kind"],
  { id, pictures }: { id: number; pictures: string[] },
): Pick<VideoForm, "frames" | "frameMode"> {
  // The tool decides how many places there are, not the pictures. Four places and two pictures
  // give presets 0 and 1, then null twice; pictures beyond the last place are dropped. A tool
  // without frames gets an empty object, so spreading it changes nothing.
  const { frames, ...mode } = emptySlots(profileId);
  const fill = (_: FrameSlot, index: number) =>
    pictures[index] ? readOrlimPreset({ kind, id, index }) : null;
  return frames ? { frames: frames.map(fill), ...mode } : {};
}

const templateImages = (profileId: VideoEntry, { id, referenceImages }: TemplateSeed) => ({
  ...filledSlots(profileId, "template", { id, pictures: referenceImages }),
  ...(profileOf(profileId).isCommerce &&
    referenceImages.length > 0 && { preset: readOrlimPreset({ kind: "template", id, index: 0 }) }),
});

const originOf = ({ id, title, kind }: TemplateSeed) =>
  readOrlimTemplateOrigin({ id, title, kind });

function demandTemplate(profileId: VideoEntry, { id }: TemplateSeed) {
  const template = templateOf(profileId, id);
  demand(template, "原模板尚未匹配当前表单");
  return template;
}

/** What the page shows before any model is known. */
export function orlimVideoLayoutForm(profileId: VideoEntry, seed?: TemplateSeed): VideoForm {
  const profile = profileOf(profileId);
  // The 5 counts only for a profile that lists no durations.
  const [duration = 5] = profile.durations;
  const base: VideoForm = {
    modelId: UNBOUND_ORLIM_MODEL,
    prompt: seed?.prompt ?? "",
    duration,
    resolution: profile.modes[0]?.resolution ?? "",
    ratio: profile.ratios[0]?.name ?? "16:9",
    mode: modeOf(profile),
    references: [],
    ...emptySlots(profileId),
  };
  if (!seed) return base;
  const template = demandTemplate(profileId, seed);
  return {
    ...base,
    ...originalParameters(profileId, template),
    template: originOf(seed),
    ...templateImages(profileId, seed),
  };
}

/** The form of a tool for one model, where there is no draft. */
export function defaultOrlimVideoForm(profileId: VideoEntry, model: VideoModel): VideoForm {
  const form = defaultVideoForm(model);
  const profile = profileOf(profileId);
  const { durations, ratios, modes } = profile;
  // Takes the first mode of the tool whose resolution the model has, or else the last mode. The
  // others fall back differently: duration to the tool's first, ratio to the one that
  // defaultVideoForm chose.
  const mode = modes.find(({ resolution }) => model.resolutions.includes(resolution));
  return {
    ...form,
    mode: modeOf(profile),
    resolution: (mode ?? modes.at(-1))?.resolution ?? "",
    duration: durations.find((length) => model.durations.includes(length)) ?? durations[0] ?? 5,
    ratio: ratios.find(({ name }) => model.ratios.includes(name))?.name ?? form.ratio,
    ...emptySlots(profileId),
  };
}

/** The form that a template brings, or the draft that was begun with it. */
export async function orlimTemplateForm(
  profileId: VideoEntry,
  seed: TemplateSeed,
  model: VideoModel,
  draft?: VideoForm,
): Promise<VideoForm> {
  const template = demandTemplate(profileId, seed);
  const original = await orlimTemplateSeed(template);
  // The seed comes from the caller, so it is built again from the catalog and must be equal in
  // full, not just in its id.
  demand(sameJson(original, seed), "原模板初始内容已变化，不能替换为其他脚本");
  const origin = originOf(seed);
  // A draft of this same template is returned untouched, without binding it to the model; the
  // user's changes would be lost if the form were built anew.
  if (draft) {
    demand(sameJson(draft.template, origin), "原草稿不属于当前模板，已保留原记录");
    return draft;
  }
  const { photos, sourceAspect } = profileOf(profileId);
  // A film between two pictures needs both.
  if (photos === 2) readOrlimPreset({ kind: "template", id: seed.id, index: 1 });
  const form: VideoForm = {
    ...defaultOrlimVideoForm(profileId, model),
    ...originalParameters(profileId, template),
    prompt: seed.prompt,
    template: origin,
    ...templateImages(profileId, seed),
  };
  // The list holds just the given model, so binding can fit the ratio to the picture but cannot
  // switch to another model.
  return sourceAspect ? bindOrlimDraftModel(profileId, form, [model]) : form;
}

/** What changes in a form when the user tries an example. */
export function orlimExamplePatch(
  profileId: VideoEntry,
  example: OrlimExampleCase,
): Partial<VideoForm> {
  const profile = profileOf(profileId);
  const { photos, sourceAspect } = profile;
  const known = examplesOf(profile).find(({ id }) => id === example.id);
  // An id that the tool's examples lack leaves known undefined, which fails the comparison as
  // well.
  const isWhole =
    sameJson(known, example) &&
    example.prompt.length <= orlimPromptLimit(profileId, example.prompt);
  demand(isWhole, "原版案例内容无法核验");
  const { id, prompt, imageList: pictures = [] } = example;
  // The key template is set to undefined on purpose: spread over a form, it clears the earlier
  // template, which a missing key would leave in place.
  const patch = { template: undefined, prompt, ...originalParameters(profileId, example) };
  if (photos === 0) return patch;
  if (photos > 1) {
    // The result is dropped; the call matters only for what it refuses. Without it, filledSlots
    // would leave a missing second picture as null.
    if (photos === 2) readOrlimPreset({ kind: "case", id, index: 1 });
    return { ...patch, references: [], ...filledSlots(profileId, "case", { id, pictures }) };
  }
  // With two pictures, a sourceAspect tool takes none: preset is cleared and references is left
  // out of the patch, so the user's own picture stays. Another tool takes picture 0 and empties
  // references. With no picture at all, the latter still empties them.
  const isTaken = sourceAspect ? pictures.length === 1 : pictures.length > 0;
  const preset = isTaken ? readOrlimPreset({ kind: "case", id, index: 0 }) : undefined;
  return { ...patch, preset, ...((preset || !sourceAspect) && { references: [] }) };
}
