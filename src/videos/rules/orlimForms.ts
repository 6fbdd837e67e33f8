/*
 * Builds the forms of the video tools: one to show before a model is known, a default for a given
 * model, and what a template or an example brings. Each starts from the tool's shape and profile,
 * and the values of the template or example are spread over that base, so the order of the spreads
 * decides which value wins. Templates and examples are looked up in the catalogs first, and a
 * mismatch stops through demand.
 */
import { demand, sameJson } from "@/core/records";
import {
  orlimTemplateSeed,
  readOrlimTemplateOrigin,
  type TemplateSeed,
} from "@/templates/orlimTemplateCatalog";
import { type OrlimPreset, readOrlimPreset } from "../profiles/orlimPreset";
import {
  examplesOf,
  isOrlimCommerceProfile,
  type OrlimExampleCase,
} from "../profiles/orlimVideoProfiles";
import { defaultVideoForm, type FrameSlot, type VideoForm } from "../protocol/videoForm";
import type { VideoEntry, VideoModel } from "../protocol/videoModels";
import { bindOrlimDraftModel } from "./orlimModels";
import {
  emptySlots,
  originalParameters,
  orlimPromptLimit,
  profileOf,
  shapeOf,
  templateOf,
  UNBOUND_ORLIM_MODEL,
} from "./orlimVideoRules";

const modeOf = (profileId: VideoEntry) =>
  shapeOf(profileId).kind === "text-video" ? "text" : "reference";

/** The pictures of a template or an example, each in its place; places without one stay empty. */
function filledSlots(
  profileId: VideoEntry,
  kind: OrlimPreset["kind"],
  { id, pictures }: { id: number; pictures: string[] },
): Pick<VideoForm, "frames" | "frameMode"> {
  // The tool sets the number of places, not the pictures. With two places and one picture the
  // second stays null; with three pictures the third is not used. A tool without places gets an
  // empty object, so spreading it leaves the form's frames alone.
  const { frames, ...mode } = emptySlots(profileId);
  const fill = (_: FrameSlot, index: number) =>
    pictures[index] ? readOrlimPreset({ kind, id, index }) : null;
  return frames ? { frames: frames.map(fill), ...mode } : {};
}

/**
 * For a commerce profile whose template has images, picture 0 also becomes the form's preset.
 * Otherwise the condition is false, and spreading false adds nothing.
 */
const templateImages = (profileId: VideoEntry, { id, referenceImages }: TemplateSeed) => ({
  ...filledSlots(profileId, "template", { id, pictures: referenceImages }),
  ...(isOrlimCommerceProfile(profileId) &&
    referenceImages.length > 0 && { preset: readOrlimPreset({ kind: "template", id, index: 0 }) }),
});

/**
 * Both the layout form and the template form take their origin from here, cut down to three
 * fields. A draft's template can therefore be compared with it without the rest of the seed
 * getting in the way.
 */
const originOf = ({ id, title, kind }: TemplateSeed) =>
  readOrlimTemplateOrigin({ id, title, kind });

function demandTemplate(profileId: VideoEntry, { id }: TemplateSeed) {
  const template = templateOf(profileId, id);
  demand(template, "原模板尚未匹配当前表单");
  return template;
}

/** What the page shows before any model is known. */
export function orlimVideoLayoutForm(profileId: VideoEntry, seed?: TemplateSeed): VideoForm {
  const [duration = 5] = profileOf(profileId).durations;
  const base: VideoForm = {
    modelId: UNBOUND_ORLIM_MODEL,
    prompt: seed?.prompt ?? "",
    duration,
    ...shapeOf(profileId).first,
    mode: modeOf(profileId),
    references: [],
    ...emptySlots(profileId),
  };
  if (!seed) return base;
  const template = demandTemplate(profileId, seed);
  // The template's own length and ratio come after the base to replace its defaults.
  // originalParameters leaves out a key that it can't tell, and then the base value stays.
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
  const { ratios, resolutions, first } = shapeOf(profileId);
  // The first length that the model has wins: from 5 and 10, a model with only 10 gives 10. If
  // none matches, the first of the list is kept. Tool 302 begins with 5 whatever its profile
  // lists.
  const lengths = profileId === 302 ? [5] : profileOf(profileId).durations;
  // Tool 408 may step down from 720p to 480p; the others have one resolution to try. Where the
  // model has none of them, the last in the order is kept, which is 480p for 408.
  const order = profileId === 408 ? resolutions : [first.resolution];
  return {
    ...form,
    mode: modeOf(profileId),
    resolution: order.find((name) => model.resolutions.includes(name)) ?? order.at(-1) ?? "",
    duration: lengths.find((length) => model.durations.includes(length)) ?? lengths[0] ?? 5,
    ratio: ratios?.find((name) => model.ratios.includes(name)) ?? form.ratio,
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
  // This comes before the draft is looked at, so a seed that differs from the catalog's text stops
  // a saved draft as well as a new form.
  demand(sameJson(original, seed), "原模板初始内容已变化，不能替换为其他脚本");
  const origin = originOf(seed);
  if (draft) {
    // A draft with this origin is returned untouched, without being bound to the given model.
    demand(sameJson(draft.template, origin), "原草稿不属于当前模板，已保留原记录");
    return draft;
  }
  // The result is not used; the call gives readOrlimPreset the chance to refuse the second
  // picture. filledSlots would leave that place null if the picture were missing.
  if (profileId === 302) readOrlimPreset({ kind: "template", id: seed.id, index: 1 });
  const form: VideoForm = {
    ...defaultOrlimVideoForm(profileId, model),
    ...originalParameters(profileId, template),
    prompt: seed.prompt,
    template: origin,
    ...templateImages(profileId, seed),
  };
  return profileId === 302 ? bindOrlimDraftModel(302, form, [model]) : form;
}

/** What changes in a form when the user tries an example. */
export function orlimExamplePatch(
  profileId: VideoEntry,
  example: OrlimExampleCase,
): Partial<VideoForm> {
  // The example must equal the profile's own entry with that id, so altered text or pictures are
  // refused even when the id is right.
  const known = examplesOf(profileOf(profileId)).find(({ id }) => id === example.id);
  const isWhole =
    sameJson(known, example) &&
    example.prompt.length <= orlimPromptLimit(profileId, example.prompt);
  demand(isWhole, "原版案例内容无法核验");
  const { id, prompt, imageList: pictures = [] } = example;
  // The undefined template is a key of the patch, so spreading the patch over a form clears the
  // template there. Leaving the key out would keep it.
  const patch = { template: undefined, prompt, ...originalParameters(profileId, example) };
  if (shapeOf(profileId).slots) {
    if (profileId === 302) readOrlimPreset({ kind: "case", id, index: 1 });
    return { ...patch, references: [], ...filledSlots(profileId, "case", { id, pictures }) };
  }
  if (shapeOf(profileId).kind === "text-video") return patch;
  // Tool 408 takes the preset from an example with exactly one picture. With two, preset becomes
  // undefined and the patch has no references key, so the form's own references stay. For the
  // other tools that get here, references are emptied in either case.
  const isTaken = profileId === 408 ? pictures.length === 1 : pictures.length > 0;
  const preset = isTaken ? readOrlimPreset({ kind: "case", id, index: 0 }) : undefined;
  return { ...patch, preset, ...((preset || profileId !== 408) && { references: [] }) };
}
