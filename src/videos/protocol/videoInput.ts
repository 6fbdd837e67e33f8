/*
 * Turns an untyped video configuration into a checked VideoInput and compares such an input with
 * the form that the user confirmed. Reading goes from the plain fields to the single references
 * and then to the rules that hold between them; each failed step throws with its own message. The
 * comparison derives the reference list that the form should have produced and demands the same
 * order, so it has to run after the reading. No state is kept between calls.
 */
import * as v from "valibot";
import {
  demand,
  label,
  type RecordOf,
  reader,
  sameJson,
  sha256,
  text,
  wholeNumber,
} from "@/core/records";
import { readOrlimPreset } from "../profiles/orlimPreset";
import { frameIsFile, type VideoForm } from "./videoForm";
import { ratio, referenceMode } from "./videoModels";

/**
 * The fields left as unknown are read again by readMode, readProfile and readReference, so that a
 * bad one is reported with its own message and not with the general one below.
 */
const readFields = reader(
  v.object({
    profileId: v.optional(v.unknown()),
    model: label(180),
    prompt: v.pipe(
      text(10_000),
      v.check((prompt) => prompt.trim() !== ""),
    ),
    duration: wholeNumber(1, 600),
    resolution: label(40),
    aspect_ratio: ratio,
    referenceMode: v.optional(v.unknown()),
    references: v.optional(v.pipe(v.array(v.unknown()), v.maxLength(100))),
  }),
  "视频任务配置回执无效",
);
const readMode = reader(v.optional(referenceMode), "视频参考模式回执无效");
const readProfile = reader(v.optional(v.picklist([300, 427, 428])), "原参考视频功能编号无效");

const readReferenceFields = reader(
  v.object({
    fileId: wholeNumber(1),
    kind: v.picklist(["image", "video", "audio"]),
    source: v.optional(v.unknown()),
    sha256: v.optional(v.unknown()),
  }),
  "视频参考素材回执无效",
);
const readDigest = reader(v.optional(sha256), "参考素材校验值无效");

/**
 * A strict object refuses extra keys, where v.object would silently drop them.
 */
const readActor = reader(
  v.strictObject({ kind: v.literal("lumo-actor"), id: wholeNumber(1), index: wholeNumber() }),
  "电商模特参考图回执无效",
);
const readSample = reader(
  v.strictObject({
    kind: v.literal("lumo-video"),
    id: wholeNumber(1),
    index: v.picklist([1, 3, 7, 8, 9, 10, 11, 12]),
  }),
  "电商样片回执无效",
);
const readKind = reader(v.object({ kind: v.unknown() }), "原版参考图编号无效");

/** A medium of the catalogs in place of a file of the team. */
function readSource(value: unknown) {
  const { kind } = readKind(value);
  if (kind === "lumo-actor") return readActor(value);
  return kind === "lumo-video" ? readSample(value) : readOrlimPreset(value);
}

function readReference(value: unknown) {
  const { fileId, kind, ...fields } = readReferenceFields(value);
  const source = fields.source === undefined ? undefined : readSource(fields.source);
  const sourceKind = source?.kind === "lumo-video" ? "video" : "image";
  // A reference with a source must repeat the id of that source. With source id 5 of kind
  // lumo-video only fileId 5 with kind video passes; the other kinds of source demand image.
  const isOfSource = !source || (fileId === source.id && kind === sourceKind);
  demand(isOfSource, "原版参考图回执无效");
  const digest = readDigest(fields.sha256);
  return { fileId, kind, ...(source && { source }), ...(digest && { sha256: digest }) };
}

type Reference = RecordOf<typeof readReference>;

/**
 * The prefix keeps file 5 apart from a preset with id 5. The index belongs to the identity, so two
 * pictures of one preset are not duplicates.
 */
const identityOf = ({ fileId, source }: Reference) =>
  source ? `preset:${source.kind}:${source.id}:${source.index}` : `file:${fileId}`;

function readInput(value: unknown) {
  const { profileId, referenceMode: mode, references, ...fields } = readFields(value);
  const order = readMode(mode);
  const used = references?.map(readReference);
  // Two references to file 5 give a set of size 1 against a length of 2 and are refused. Without
  // references both sides are 0.
  demand(new Set(used?.map(identityOf)).size === (used?.length ?? 0), "视频参考素材重复");
  const pictures = used?.filter(({ kind }) => kind === "image").length ?? 0;
  // Without a list this compares 0 with undefined and is false, so both modes below refuse an
  // input that names a mode but brings no references.
  const isAll = pictures === used?.length;
  demand(order !== "startEnd" || (isAll && pictures === 2), "首尾帧任务缺少两张有序图片");
  const isFew = pictures >= 1 && pictures <= 4;
  // An empty list passes isAll, since 0 equals 0, and is stopped by isFew.
  demand(order !== "all" || (isAll && isFew), "多图任务参考图回执无效");
  const profile = readProfile(profileId);
  return {
    ...(profile && { profileId: profile }),
    ...fields,
    ...(order && { referenceMode: order }),
    ...(used && { references: used }),
  };
}

/** What the service says that it priced or made. */
export type VideoInput = RecordOf<typeof readInput>;

export const readVideoInput = (value: unknown): VideoInput | undefined =>
  value === undefined ? undefined : readInput(value);

/** The media of a form, as the service names them. */
function referencesOf({ frames, preset, references }: VideoForm): object[] {
  // Frames win over a preset, and a preset wins over the free references. An empty frames array
  // still counts as frames, because only null and undefined fall through.
  const slots = frames ?? (preset ? [preset] : undefined);
  if (!slots) return references.map(({ id, mime }) => ({ fileId: id, kind: mime.split("/")[0] }));
  return slots
    .filter((slot) => slot !== null)
    .map((slot) => {
      const picture = { fileId: slot.id, kind: "image" };
      return frameIsFile(slot) ? picture : { ...picture, source: readOrlimPreset(slot) };
    });
}

/**
 * The mode exists only together with frames: a frameMode on a form without them is ignored, and
 * frames without a mode mean startEnd.
 */
export const frameModeOf = ({ frames, frameMode }: VideoForm) =>
  frames ? (frameMode ?? "startEnd") : undefined;

/** Refuses what is not exactly the film that the user put together. */
export function assertVideoInputMatchesForm(input: VideoInput, form: VideoForm) {
  // Only the prompt of the form is trimmed, so an input with outer spaces does not match. Digests
  // are taken out before the lists are compared, because referencesOf yields none; the digest of
  // the first reference counts only when the form has a script image.
  const { references = [] } = input;
  const [first] = references;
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
