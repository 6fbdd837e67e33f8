/*
 * Builds, checks and changes the form of a tool that takes up to four pictures.
 * nativeReferenceForm makes the first form from the profile or a template, and
 * readNativeReferenceForm decides whether a stored or edited form is acceptable. bindFrameUpload
 * and applyNativeReferenceCase return partial changes for the caller to merge. The lists frames
 * and pendingFrameUploads share their index, the place of a picture. What breaks a rule is refused
 * through demand, with a message for the user.
 */
import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { demand, reader, sameJson } from "@/core/records";
import type { OrlimPreset } from "@/films/videoInput";
import { isPhoto } from "@/paid/photoFiles";
import {
  findTemplate,
  type OrlimTemplate,
  readOrlimTemplateOrigin,
} from "@/templates/orlimTemplateCatalog";
import { templateText } from "@/templates/templateTexts";
import { examplesOf, type OrlimExampleCase } from "../profiles/exampleCase";
import {
  type NativeReferenceProfile,
  nativeReferenceProfile,
} from "../profiles/nativeReferenceProfiles";
import { readOrlimPreset } from "../profiles/orlimPreset";
import {
  type FrameSlot,
  frameIsFile,
  readVideoForm,
  UNBOUND_ORLIM_MODEL,
  type VideoForm,
} from "../videoForm";

/** The form of a tool that puts the user's pictures into a film. Its places are always four. */
export interface ReferenceForm extends VideoForm {
  /** By place, the uploads that have not come to their end. */
  pendingFrameUploads?: (string | null)[];
}

/**
 * All four places exist even where a profile takes fewer photos; the reader refuses whatever
 * stands at or beyond profile.photos.
 */
const slots = [0, 1, 2, 3];

export function referenceProfile(profileId: number): NativeReferenceProfile {
  const profile = nativeReferenceProfile(profileId);
  demand(profile, "原参考视频功能编号无效");
  return profile;
}

/**
 * The list may be absent, but if present it has exactly four entries. The ids themselves are
 * checked in readPendingUploads, which has a message of its own.
 */
const readUploads = reader(
  v.object({
    pendingFrameUploads: v.optional(v.pipe(v.array(v.nullable(v.unknown())), v.length(4))),
  }),
  "原参考图上传位置无效",
);

function readPendingUploads(value: unknown, profile: NativeReferenceProfile) {
  const { pendingFrameUploads: uploads = [] } = readUploads(value);
  const ids = uploads.filter((id) => id !== null);
  // With one photo allowed, [null, id, null, null] fails, since place 1 isn't below 1.
  const isPlaced = uploads.every((id, slot) => id === null || slot < profile.photos);
  // Nulls were taken out before, so empty places don't count as repeats. For [id, null, id, null]
  // the set has 1 entry against 2 ids, and the form is refused.
  const isDistinct = new Set(ids).size === ids.length;
  demand(isPlaced && isDistinct && ids.every(cacheUuid), "原参考图上传编号或位置无效");
  // A list without ids becomes undefined, so the mere presence of the field means that an upload
  // is pending. Callers test it that way.
  return ids.length > 0 ? uploads.map((id) => (cacheUuid(id) ? id : null)) : undefined;
}

/** Whether the picture stands in a catalog of the tool, and belongs to the form's template if it has one. */
export function isOwnPreset(
  { cases, templates }: NativeReferenceProfile,
  { kind, id, index }: OrlimPreset,
  templateId?: number,
): boolean {
  // The kinds case and template get an empty shelf, so a picture of either kind is never accepted
  // by these tools.
  const shelf = { "native-case": cases, "native-template": templates, case: [], template: [] }[
    kind
  ];
  const isThere = shelf.some((row) => row.id === id && row.imageList?.[index] !== undefined);
  // With a template in the form, the picture must come from that very template; a picture from an
  // example is refused even if the tool has it. Without one, either catalog will do.
  return isThere && (!templateId || (kind === "native-template" && id === templateId));
}

const isUsable = (slot: FrameSlot, profile: NativeReferenceProfile, templateId?: number) =>
  slot === null || frameIsFile(slot) || isOwnPreset(profile, slot, templateId);

/**
 * The limits on type and size concern the user's files; presets and empty places pass.
 */
const isFitting = (slot: FrameSlot) => !frameIsFile(slot) || isPhoto(slot);

/** A form as it was stored or changed, if the tool could have made it. */
export function readNativeReferenceForm(
  value: unknown,
  teamId: number,
  profileId: number,
): ReferenceForm {
  const form = readVideoForm(value, teamId);
  const profile = referenceProfile(profileId);
  // Read from the raw value, and added to the result at the end only if an upload is pending.
  const pendingFrameUploads = readPendingUploads(value, profile);
  const { template, frames = [], resolution } = form;
  const { modes, maxCharacters, durations, ratios, templates } = profile;
  // A profile without modes puts no limit on the resolution here.
  const isOfMode = !modes || modes.some((mode) => mode.resolution === resolution);
  const isRoomy = frames.every((slot, index) => slot === null || index < profile.photos);
  demand(isOfMode && isRoomy, "原图生视频只能使用1张图片及标准480p/高清720p");
  // The title has to match along with the id, so a stored template that was renamed in the catalog
  // is refused.
  const isKnown =
    !template || templates.some(({ id, title }) => id === template.id && title === template.title);
  demand(isKnown, "同款模板不属于当前参考视频功能");
  const isShaped =
    form.mode === "reference" &&
    form.frameMode === "all" &&
    form.prompt.length <= maxCharacters &&
    durations.includes(form.duration) &&
    ratios.some(({ name }) => name === form.ratio);
  demand(isShaped, "原参考视频草稿参数不一致");
  for (const slot of frames) {
    demand(isUsable(slot, profile, template?.id), "参考图不属于当前原功能");
    demand(isFitting(slot), "参考图须为10M以内JPG/PNG");
  }
  return { ...form, ...(pendingFrameUploads && { pendingFrameUploads }) };
}

/** What changes when an upload for a place begins, or is given up. */
export function bindFrameUpload(
  { pendingFrameUploads: uploads }: ReferenceForm,
  slot: number,
  id: string | null,
): Pick<ReferenceForm, "pendingFrameUploads"> {
  // Without this check a place outside 0 to 3 would match nothing below, and the id would be lost
  // silently.
  demand(slots.includes(slot), "参考图位置无效");
  // Builds a new list and leaves the other places alone: [null, null, a, null] with b for place 1
  // gives [null, b, a, null]. Clearing the last id gives undefined, not four nulls.
  const pending = slots.map((place) => (place === slot ? id : (uploads?.[place] ?? null)));
  return { pendingFrameUploads: pending.some(Boolean) ? pending : undefined };
}

/** The pictures of a catalog row, each in its place. */
const presets = (kind: OrlimPreset["kind"], id: number, images: string[] = []): FrameSlot[] =>
  slots.map((index) => (images[index] ? readOrlimPreset({ kind, id, index }) : null));

/**
 * A proportion that is missing or unknown to the profile falls back to its first ratio.
 */
const ratioOf = ({ ratios }: NativeReferenceProfile, proportion?: number) =>
  (ratios.find(({ id }) => id === proportion) ?? ratios[0])?.name ?? "";

/** What the page begins with: nothing yet, or what a template was made from. */
export function nativeReferenceForm(profileId: number, template?: OrlimTemplate): ReferenceForm {
  const profile = referenceProfile(profileId);
  const { durations, modes } = profile;
  const [duration = 5] = durations;
  const form: ReferenceForm = {
    modelId: UNBOUND_ORLIM_MODEL,
    prompt: "",
    duration,
    resolution: modes?.[0]?.resolution ?? UNBOUND_ORLIM_MODEL,
    ratio: ratioOf(profile),
    mode: "reference",
    references: [],
    frames: [null, null, null, null],
    frameMode: "all",
  };
  if (!template) return form;
  const { id, title, proportion, imageList, mode } = template;
  // The template must belong to this tool and equal its catalog row in full, so an outdated or
  // altered copy can't start a form.
  const isOurs = template.insId === profileId && sameJson(findTemplate(id), template);
  demand(isOurs, "原同款不属于当前参考视频功能");
  // Mode 1 asks for quality 1, and anything else, a missing mode included, for quality 0. A
  // profile without modes keeps the resolution of the empty form.
  const quality = modes?.find((one) => one.quality === (mode === 1 ? 1 : 0));
  return {
    ...form,
    template: readOrlimTemplateOrigin({ id, title, kind: "image-video" }),
    prompt: templateText(id),
    duration: template.duration || duration,
    resolution: quality?.resolution ?? form.resolution,
    ratio: ratioOf(profile, proportion),
    frames: presets("native-template", id, imageList),
  };
}

/** What an example changes in a form. Where it has no picture, the user's own stays. */
export function applyNativeReferenceCase(
  profileId: number,
  form: ReferenceForm,
  example: OrlimExampleCase,
): Partial<ReferenceForm> {
  const profile = referenceProfile(profileId);
  const { durations, sourceAspect } = profile;
  const { id, prompt, duration = 0, proportion, imageList = [] } = example;
  const known = examplesOf(profile).find((row) => row.id === id);
  // An example that is no longer in the catalog, or differs from its row, is refused before
  // anything of it reaches the form.
  demand(sameJson(known, example), "原案例内容已变化");
  // This needs both a tool with sourceAspect and an example without pictures. The photo's
  // dimensions then stay with it. Otherwise all four places are rebuilt, and those without an
  // example picture become empty.
  const keepsPicture = sourceAspect && imageList.length === 0;
  // The template is set to undefined explicitly, so that merging this change removes it. A
  // duration that the tool doesn't offer becomes its first one.
  return {
    template: undefined,
    prompt,
    duration: durations.includes(duration) ? duration : durations[0],
    ratio: ratioOf(profile, proportion),
    frames: keepsPicture ? form.frames : presets("native-case", id, imageList),
    sourceDimensions: keepsPicture ? form.sourceDimensions : undefined,
  };
}
