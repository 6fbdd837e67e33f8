/*
 * Checks the configuration reported for a film and rebuilds it in one fixed shape. readInput takes
 * the plain fields first, then the mode and each reference, and last applies the rules that span
 * several references. A reference is a file of the team or, when it has a source, a medium of the
 * catalogs; the kind of that source picks its reader.
 */
import * as v from "valibot";
import { demand, label, type RecordOf, reader, sha256, text, wholeNumber } from "@/core/records";
import { toolId } from "./videoEntry";
import { ratio, referenceMode } from "./videoModels";

/**
 * Fields left unknown here are read in a second step, so that a wrong mode, tool or reference is
 * refused with a message of its own.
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
const readProfile = reader(v.optional(toolId), "原参考视频功能编号无效");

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
/** Tells only what a picture's name looks like: the catalogs of the tools know which there are. */
export const readPresetName = reader(
  v.strictObject({
    kind: v.picklist(["template", "case", "native-case", "native-template"]),
    id: wholeNumber(Number.MIN_SAFE_INTEGER),
    index: wholeNumber(),
  }),
  "原版参考图编号无效",
);

/** A picture of the catalogs that stands in a form in place of a file of the team. */
export type OrlimPreset = RecordOf<typeof readPresetName>;

const readKind = reader(v.object({ kind: v.unknown() }), "原版参考图编号无效");

/** A medium of the catalogs in place of a file of the team. */
function readSource(value: unknown) {
  // Any kind but the two named here goes to readPresetName, whose own list then refuses an unknown
  // one.
  const { kind } = readKind(value);
  if (kind === "lumo-actor") return readActor(value);
  return kind === "lumo-video" ? readSample(value) : readPresetName(value);
}

function readReference(value: unknown) {
  const { fileId, kind, ...fields } = readReferenceFields(value);
  const source = fields.source === undefined ? undefined : readSource(fields.source);
  const sourceKind = source?.kind === "lumo-video" ? "video" : "image";
  // With a source, fileId has to repeat its id and kind has to suit it. A lumo-video source with
  // id 12 needs fileId 12 and kind "video"; any other source needs "image".
  const isOfSource = !source || (fileId === source.id && kind === sourceKind);
  demand(isOfSource, "原版参考图回执无效");
  const digest = readDigest(fields.sha256);
  // An absent source or digest leaves no key behind, not even one that holds undefined.
  return { fileId, kind, ...(source && { source }), ...(digest && { sha256: digest }) };
}

type Reference = RecordOf<typeof readReference>;

/**
 * The prefixes keep file 12, "file:12", apart from a catalog picture with the same number, such as
 * "preset:case:12:0". The index tells pictures of one case apart.
 */
const identityOf = ({ fileId, source }: Reference) =>
  source ? `preset:${source.kind}:${source.id}:${source.index}` : `file:${fileId}`;

function readInput(value: unknown) {
  const { profileId, referenceMode: mode, references, ...fields } = readFields(value);
  const order = readMode(mode);
  const used = references?.map(readReference);
  // The digest and the kind play no part in this: two entries with the same fileId and no source
  // are duplicates even if one says image and the other video. Without a list both sides are 0.
  demand(new Set(used?.map(identityOf)).size === (used?.length ?? 0), "视频参考素材重复");
  const pictures = used?.filter(({ kind }) => kind === "image").length ?? 0;
  // Without a list this compares 0 with undefined and is false, so either mode is refused when
  // references are missing.
  const isAll = pictures === used?.length;
  demand(order !== "startEnd" || (isAll && pictures === 2), "首尾帧任务缺少两张有序图片");
  const isFew = pictures >= 1 && pictures <= 4;
  // This mode takes one to four pictures and nothing else. Without a mode, video and audio may
  // stand among the references.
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

/**
 * Only undefined counts as no input; null is read like any other value and refused.
 */
export const readVideoInput = (value: unknown): VideoInput | undefined =>
  value === undefined ? undefined : readInput(value);
