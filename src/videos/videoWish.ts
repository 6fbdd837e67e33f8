/*
 * Turns a confirmed video form into an order, and checks the input of a task against that same
 * form. The check rebuilds the expected frame mode and media list from the form instead of
 * comparing with the order, so a form field is protected only where the comparison names it.
 */
import { demand, sameJson } from "@/core/records";
import type { VideoInput } from "@/films/videoInput";
import { type FrameSlot, frameIsFile, type VideoForm } from "./videoForm";

/**
 * Frames without a mode count as "startEnd" here, although wishOf leaves a missing mode out of the
 * order.
 */
export const frameModeOf = ({ frames, frameMode }: VideoForm) =>
  frames ? (frameMode ?? "startEnd") : undefined;

/**
 * An empty slot stays null, which keeps the later ones in place: [null, file 7] becomes [null, {
 * fileId: 7 }].
 */
const slotOf = (slot: FrameSlot) =>
  slot && (frameIsFile(slot) ? { fileId: slot.id } : { preset: slot });

/** A form in the words of the service. */
export function wishOf({
  modelId,
  frames,
  frameMode,
  references,
  scriptImage,
  ...form
}: VideoForm) {
  const { prompt, duration, resolution, ratio, preset, template } = form;
  return {
    model: modelId,
    prompt,
    duration,
    resolution,
    ratio,
    count: 1,
    ...(frames
      ? { ...(frameMode && { frameMode }), frames: frames.map(slotOf) }
      : { references: references.map(({ id }) => id) }),
    ...(preset && { preset }),
    ...(scriptImage && { referenceHash: scriptImage.sha256 }),
    ...(template && { template }),
  };
}

/** The media of a form, as the service names them. */
function referencesOf({ frames, preset, references }: VideoForm): object[] {
  const slots = frames ?? (preset ? [preset] : undefined);
  if (!slots) return references.map(({ id, mime }) => ({ fileId: id, kind: mime.split("/")[0] }));
  // Empty slots drop out, so the list holds the order of the pictures but not their positions.
  return slots
    .filter((slot) => slot !== null)
    .map((slot) => {
      const picture = { fileId: slot.id, kind: "image" };
      return frameIsFile(slot) ? picture : { ...picture, source: slot };
    });
}

/** Refuses what is not exactly the film that the user put together. */
export function assertVideoInputMatchesForm(input: VideoInput, form: VideoForm) {
  const { references = [] } = input;
  const [first] = references;
  // The form's prompt is trimmed first, so " sea " matches an input of "sea". Hashes are set aside
  // in the media list; only a script image has its hash compared, with the first reference.
  const isOfForm =
    input.model === form.modelId &&
    input.prompt === form.prompt.trim() &&
    input.duration === form.duration &&
    input.resolution === form.resolution &&
    input.aspect_ratio === form.ratio &&
    input.referenceMode === frameModeOf(form) &&
    sameJson(
      references.map(({ sha256: _, ...reference }) => reference),
      referencesOf(form),
    ) &&
    (!form.scriptImage || first?.sha256 === form.scriptImage.sha256);
  demand(isOfForm, "原视频任务与确认的模型、完整内容、规格或有序素材不一致");
}
