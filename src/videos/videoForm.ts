import * as v from "valibot";
import { demand, label, reader, text, wholeNumber } from "@/core/records";
import type { OrlimPreset } from "@/films/videoInput";
import type { VideoModel } from "@/films/videoModels";
import type { CloudFile } from "@/library/cloudRecords";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { readOrlimPreset } from "./profiles/orlimPreset";
import { readScriptImage, type ScriptImage, scriptSourceMatches } from "./scripts/scriptTask";

/** Stands in a form that gets a model by itself, once the models are known. */
export const UNBOUND_ORLIM_MODEL = "__unbound_ui__";
/** Stands in a form whose user has to choose a model first. */
export const CHOOSE_ORLIM_MODEL = "__choose_video_model__";

type TemplateOrigin = ReturnType<typeof readOrlimTemplateOrigin>;

/** A picture of the team or of the catalogs in its place, or the empty place. */
export type FrameSlot = CloudFile | OrlimPreset | null;

/** One film as its user puts it together. Forms are compared as text, so their fields keep this order. */
export interface VideoForm {
  modelId: string;
  /** The upload of a picture that has not come to its end. */
  pendingProductUpload?: string;
  /** Of the first picture. */
  sourceDimensions?: { fileId: number; width: number; height: number };
  /** The service said that this one is not to be had at present. */
  lastUnavailableModel?: string;
  prompt: string;
  duration: number;
  resolution: string;
  ratio: string;
  mode: "text" | "reference";
  references: CloudFile[];
  template?: TemplateOrigin;
  /** In place of a picture of the team. */
  preset?: OrlimPreset;
  /** The picture that the prompt was written for. */
  scriptImage?: ScriptImage;
  /** The first and the last picture, or with the mode "all" up to four. */
  frames?: FrameSlot[];
  frameMode?: "all";
}

const invalidFile = "原参考素材记录无效";

const formFile = (teamId: number) =>
  v.object({
    id: wholeNumber(1),
    workspaceId: v.literal(teamId),
    parentId: wholeNumber(),
    name: label(),
    kind: v.literal("file"),
    mime: label(80),
    size: wholeNumber(1),
    status: v.literal("ready"),
  });

const readFields = reader(
  v.object({
    modelId: label(180),
    lastUnavailableModel: v.optional(label(180)),
    prompt: text(10_000),
    duration: wholeNumber(1),
    resolution: label(40),
    ratio: label(20),
    mode: v.picklist(["text", "reference"]),
    references: v.pipe(v.array(v.unknown()), v.maxLength(100)),
    frameMode: v.optional(v.unknown()),
    frames: v.optional(v.unknown()),
    preset: v.optional(v.unknown()),
    scriptImage: v.optional(v.unknown()),
    sourceDimensions: v.optional(v.unknown()),
    pendingProductUpload: v.optional(v.unknown()),
    template: v.optional(v.unknown()),
  }),
  "原视频配置记录无效",
);

const readDimensions = reader(
  v.object({ fileId: wholeNumber(1), width: wholeNumber(1), height: wholeNumber(1) }),
  "原参考图尺寸与文件不一致",
);
const readUploadId = reader(
  v.pipe(v.string(), v.uuid(), v.regex(/^.{14}4.{4}[89ab]/i)),
  "商品图上传回执编号无效",
);

export const frameIsFile = (slot: FrameSlot | undefined): slot is CloudFile =>
  slot?.kind === "file";

/** Whether no picture stands in two places. */
function areDistinct(slots: FrameSlot[]): boolean {
  const names = slots
    .filter((slot) => slot !== null)
    .map((slot) => ("index" in slot ? `${slot.kind} ${slot.id} ${slot.index}` : slot.id));
  return new Set(names).size === names.length;
}

function readFrames(value: unknown, isAll: boolean, teamId: number): FrameSlot[] {
  const readFile = reader(formFile(teamId), invalidFile);
  const frames = reader(
    v.pipe(v.array(v.unknown()), v.length(isAll ? 4 : 2)),
    "原首尾帧配置记录无效",
  )(value);
  const slots = frames.map((slot) => {
    if (slot === null) return null;
    return v.is(v.object({ kind: v.literal("file") }), slot)
      ? readFile(slot)
      : readOrlimPreset(slot);
  });
  demand(areDistinct(slots), "首尾帧不能引用同一个素材记录");
  return slots;
}

/** A form as it was stored, if it belongs to the team. */
export function readVideoForm(value: unknown, teamId: number): VideoForm {
  const fields = readFields(value);
  const { modelId, lastUnavailableModel, mode } = fields;
  const isAll = fields.frameMode === "all";
  const mayLack = isAll || modelId === CHOOSE_ORLIM_MODEL;
  demand(!lastUnavailableModel || mayLack, "原视频配置记录无效");
  const files = v.pipe(
    v.array(formFile(teamId)),
    v.check((list) => new Set(list.map(({ id }) => id)).size === list.length),
  );
  const references = reader(files, invalidFile)(fields.references);
  const isFramed = fields.frames !== undefined;
  const isModeKnown = fields.frameMode === undefined || (isAll && isFramed);
  demand(isModeKnown, "原参考图模式无效");
  const isLoose = references.length > 0 || fields.preset || fields.scriptImage;
  demand(!isFramed || (!isLoose && mode === "reference"), "原首尾帧配置记录无效");
  const frames = isFramed ? readFrames(fields.frames, isAll, teamId) : undefined;
  const preset = fields.preset === undefined ? undefined : readOrlimPreset(fields.preset);
  const scriptImage =
    fields.scriptImage === undefined ? undefined : readScriptImage(fields.scriptImage);
  const isOfPicture = !scriptImage || scriptSourceMatches(scriptImage, preset ?? references[0]);
  demand(isOfPicture, "原剧本与商品图不一致");
  const form = { template: fields.template, preset, mode, references };
  demandPresetFits(form, "原版参考图与原表单不一致");
  const sourceDimensions = readSourceDimensions(fields.sourceDimensions, frames ?? references);
  const pendingProductUpload =
    fields.pendingProductUpload === undefined
      ? undefined
      : readUploadId(fields.pendingProductUpload);
  const template =
    fields.template === undefined ? undefined : readOrlimTemplateOrigin(fields.template);
  return {
    modelId,
    ...(pendingProductUpload && { pendingProductUpload }),
    ...(sourceDimensions && { sourceDimensions }),
    ...(lastUnavailableModel && { lastUnavailableModel }),
    prompt: fields.prompt,
    duration: fields.duration,
    resolution: fields.resolution,
    ratio: fields.ratio,
    mode,
    references,
    ...(template && { template }),
    ...(preset && { preset }),
    ...(scriptImage && { scriptImage }),
    ...(frames && { frames }),
    ...(isAll && { frameMode: "all" }),
  };
}

function readSourceDimensions(value: unknown, [first]: FrameSlot[]) {
  if (value === undefined) return undefined;
  const dimensions = readDimensions(value);
  const isOfFirst =
    frameIsFile(first) && first.mime.startsWith("image/") && first.id === dimensions.fileId;
  demand(isOfFirst, "原参考图尺寸与文件不一致");
  return dimensions;
}

const readOrigin = v.object({ id: v.unknown(), kind: v.unknown() });

/** A picture of the catalogs stands alone, and a template's only in a form of that template. */
export function demandPresetFits(
  form: Pick<VideoForm, "preset" | "mode" | "references"> & { template?: unknown },
  message: string,
) {
  const { preset, mode, references } = form;
  if (!preset) return;
  const template = v.is(readOrigin, form.template) ? form.template : undefined;
  demand(template?.kind !== "text-video", "文生模板不能使用商品参考图");
  const isAlone = mode === "reference" && references.length === 0;
  const isOfTemplate = preset.kind !== "template" || template?.id === preset.id;
  demand(isAlone && isOfTemplate, message);
}

/** How many pictures and files a form names. */
export const referenceCount = ({ frames, references, preset }: VideoForm): number =>
  frames ? frames.filter((slot) => slot !== null).length : references.length + (preset ? 1 : 0);

export function defaultVideoForm(model: VideoModel): VideoForm {
  const { id, durations, resolutions, ratios, minImages } = model;
  const [duration = 5] = durations;
  const [resolution = ""] = resolutions;
  const [ratio = ""] = ratios;
  return {
    modelId: id,
    prompt: "",
    duration: model.defaultDuration ?? duration,
    resolution: model.defaultResolution ?? resolution,
    ratio: ratios.includes("9:16") ? "9:16" : (model.defaultRatio ?? ratio),
    mode: minImages > 0 ? "reference" : "text",
    references: [],
  };
}
