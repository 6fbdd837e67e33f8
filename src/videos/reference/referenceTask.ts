/*
 * Checks that quotes, receipts and task records belong to the tool, team and form in hand before
 * the flow uses them. The shared video readers do the general parsing, and the functions here add
 * the rules of the reference tools: the profile number, the template and the pictures. A failed
 * check stops through demand, so callers get a checked value or an error.
 */
import * as v from "valibot";
import { demand, reader, sameJson } from "@/core/records";
import type { OrlimPreset } from "@/films/videoInput";
import type { VideoModel } from "@/films/videoModels";
import { readVideoReceipt } from "@/films/videoReceipt";
import { readVideoTask, type VideoTask } from "@/films/videoTask";
import { readOrlimPreset } from "../profiles/orlimPreset";
import { frameIsFile } from "../videoForm";
import { readVideoQuote, type VideoQuote } from "../videoQuote";
import { acceptFormVideo, type VideoReceipt } from "../videoReceipts";
import { assertVideoInputMatchesForm } from "../videoWish";
import {
  isOwnPreset,
  type ReferenceForm,
  readNativeReferenceForm,
  referenceProfile,
} from "./referenceForm";
import { validateNativeReferenceForm } from "./referenceModels";

/** The price of exactly this form. */
export function readNativeReferenceQuote(
  reply: unknown,
  teamId: number,
  profileId: number,
  form: ReferenceForm,
  model: VideoModel,
): VideoQuote {
  // The form is validated before the reply is read, so a form that doesn't suit this model fails
  // for that reason and is not tied to a price.
  validateNativeReferenceForm(form, model, teamId, profileId);
  const quote = readVideoQuote(reply, teamId, form);
  demand(quote.binding.profileId === profileId, "原参考视频报价所属功能不一致");
  return quote;
}

export function readNativeReferenceReceipt(
  text: string,
  teamId: number,
  profileId: number,
): VideoReceipt {
  const receipt = readVideoReceipt(text, teamId, (form) =>
    readNativeReferenceForm(form, teamId, profileId),
  );
  const { form, binding } = receipt;
  // The profile must match twice, on the receipt and on its binding. A receipt without a binding
  // fails here too, so the comparison of binding and form below has both sides.
  const isOurs = receipt.profileId === profileId && binding?.profileId === profileId;
  demand(form && isOurs, "原参考视频回执不属于当前功能");
  assertVideoInputMatchesForm(binding, form);
  return receipt;
}

/**
 * Reads just the fields that name the tool, so a foreign record is refused for that reason before
 * readVideoTask parses the rest. The values stay unknown because a strict comparison follows: the
 * text "300" does not equal the number 300.
 */
const readOwner = reader(
  v.object({
    profileId: v.unknown(),
    input: v.optional(v.object({ profileId: v.optional(v.unknown()) })),
  }),
  "原参考视频记录所属功能不一致",
);

export function readNativeReferenceTask(
  record: unknown,
  teamId: number,
  profileId: number,
  requestId?: string,
): VideoTask {
  const { input, ...owner } = readOwner(record);
  // A record may lack its input, but an input that is present must name the same profile; one
  // without a profileId is refused.
  const isOurs = owner.profileId === profileId && (!input || input.profileId === profileId);
  demand(isOurs, "原参考视频记录所属功能不一致");
  const task = readVideoTask(record, teamId, requestId);
  const { template } = task;
  const isKnown =
    !template || referenceProfile(profileId).templates.some(({ id }) => id === template.id);
  demand(isKnown, "原参考视频记录与同款功能不一致");
  // Called for its checks, and the list is dropped. A task without input has to skip it, since
  // nativeTaskImages refuses such a task.
  if (task.input) nativeTaskImages(task, profileId);
  return task;
}

type TaskImage = { fileId: number } | { preset: OrlimPreset };

/** The pictures that a film was made from, in their order. */
export function nativeTaskImages(task: VideoTask, profileId: number): TaskImage[] {
  const { input, template, frameSlots = [] } = task;
  const profile = referenceProfile(profileId);
  const { references = [], referenceMode } = input ?? {};
  // For a profile with 4 photos, one to four references pass and each frame slot must be below 4.
  // Missing frameSlots count as an empty list and pass.
  const isWhole =
    input?.profileId === profileId &&
    referenceMode === "all" &&
    references.length >= 1 &&
    references.length <= profile.photos &&
    frameSlots.every((slot) => slot < profile.photos);
  demand(isWhole, "原参考视频的图片记录不完整");
  return references.map(({ kind, fileId, source }) => {
    demand(kind === "image", "原参考视频素材类型不一致");
    if (!source) return { fileId };
    const preset = readOrlimPreset(source);
    demand(isOwnPreset(profile, preset, template?.id), "原参考图与创作入口不一致");
    return { preset };
  });
}

/** The task to keep. Refuses one that is not of exactly the film that was agreed to. */
export function acceptNativeReferenceTask(
  known: VideoTask | undefined,
  fresh: VideoTask,
  receipt: VideoReceipt,
  keepPreview = false,
): VideoTask {
  // A task marked notSubmitted is let through without comparing templates; any other must carry
  // the template of the receipt's form.
  const isOfTemplate = fresh.notSubmitted || sameJson(fresh.template, receipt.form?.template);
  demand(isOfTemplate, "原参考视频任务与确认的模板不同");
  return acceptFormVideo(known, fresh, receipt, keepPreview);
}

/** The template that an old receipt belongs to, which its pictures may tell. */
export function legacyNativeTemplateId({ form }: VideoReceipt): number | undefined {
  if (form?.template) return form.template.id;
  const ids = form?.frames?.flatMap((slot) =>
    slot && !frameIsFile(slot) && slot.kind === "native-template" ? slot.id : [],
  );
  // The set folds repeats: pictures from templates 7 and 7 give 7, while 7 and 9 give undefined,
  // as do no template pictures. referenceStores matches undefined with the page that has no
  // template.
  const [id, ...others] = new Set(ids);
  return others.length === 0 ? id : undefined;
}
