/*
 * Checks a form against one model and one team, and returns the same form or stops at the first
 * rule it breaks. The fields that each form has are checked first. A form with frames then takes
 * its own path and returns early, while other forms have their preset, script picture, mode and
 * template checked before their files. Both paths use countFiles to refuse unusable files and sort
 * the rest by kind, then demandRoom to hold the counts against the model's limits.
 */
import * as v from "valibot";
import { demand, wholeNumber } from "@/core/records";
import type { VideoModel } from "@/films/videoModels";
import type { CloudFile } from "@/library/cloudRecords";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { readOrlimPreset } from "./profiles/orlimPreset";
import { readScriptImage, scriptSourceMatches } from "./scripts/scriptTask";
import { demandPresetFits, frameIsFile, type VideoForm } from "./videoForm";

interface Options {
  /** The user is still choosing files, so some may be missing. */
  partialReferences?: boolean;
}

/** Refuses a form that can't be priced with the model, with the reason. */
export function validateVideoForm(
  form: VideoForm,
  model: VideoModel,
  teamId: number,
  { partialReferences = false }: Options = {},
): VideoForm {
  const { prompt, mode, references, preset, scriptImage } = form;
  const isFitting =
    form.modelId === model.id &&
    prompt.trim() !== "" &&
    prompt.length <= model.maxPromptLength &&
    model.resolutions.includes(form.resolution) &&
    model.durations.includes(form.duration) &&
    model.ratios.includes(form.ratio) &&
    references.length <= 100;
  demand(isFitting, "请核对提示词与当前模型规格");
  // An empty list of frames gets past this line, but validateFrames refuses it for its length.
  demand(!form.frameMode || form.frames, "参考图模式无效");
  if (form.frames) {
    validateFrames(form, model, teamId, partialReferences);
    return form;
  }
  // The preset goes before the first reference as the picture that the script must match, just as
  // when a stored form is read.
  if (preset) readOrlimPreset(preset);
  if (scriptImage) {
    readScriptImage(scriptImage);
    const isOfPicture = scriptSourceMatches(scriptImage, preset ?? references[0]);
    demand(isOfPicture, "剧本与当前商品图不一致");
  }
  demandPresetFits(form, "原版参考图与当前表单不一致");
  const isFilled = references.length > 0 || preset !== undefined;
  // In text mode only the references are looked at, because demandPresetFits has already refused a
  // preset outside the reference mode.
  const isComplete = mode === "text" ? references.length === 0 : isFilled;
  demand(partialReferences || isComplete, "请先核对本次生成的参考素材");
  if (form.template) validateTemplate(form, partialReferences);
  const counts = countFiles(references, model, teamId);
  // A preset is no file, so countFiles never sees it; it takes up one image of the limits. With
  // minImages 2 a preset alone is therefore too little.
  if (preset) counts.image += 1;
  // Only the lower limits wait while files are being chosen. The upper ones hold at once, since
  // further files can't mend an excess.
  if (!partialReferences) demandEnough(counts, model);
  demandRoom(counts, model);
  return form;
}

function validateTemplate(form: VideoForm, isPartial: boolean) {
  const { kind } = readOrlimTemplateOrigin(form.template);
  if (kind !== "image-video") return;
  const isPictured =
    form.preset !== undefined || form.references.some(({ mime }) => mime.startsWith("image/"));
  // The mode has to be right even in an unfinished form; only the picture may still be missing.
  const isComplete = form.mode === "reference" && (isPartial || isPictured);
  demand(isComplete, "此图生视频模板需要自己的参考图片");
}

function validateFrames(form: VideoForm, model: VideoModel, teamId: number, isPartial: boolean) {
  const { frames = [], frameMode, mode, references, preset, scriptImage } = form;
  const isAll = frameMode === "all";
  const filled = frames.filter((slot) => slot !== null);
  // The mode "all" has four places and the plain one two, empty places included. A model without
  // referenceModes takes neither.
  const isShaped =
    mode === "reference" &&
    references.length === 0 &&
    !preset &&
    !scriptImage &&
    frames.length === (isAll ? 4 : 2) &&
    model.referenceModes?.includes(isAll ? "all" : "startEnd");
  // Between two pictures both are needed, but one is enough for "all".
  const isFilled = isPartial || filled.length >= (isAll ? 1 : 2);
  demand(isShaped && isFilled, "请核对首尾帧图片与模型模式");
  const files = filled.filter(frameIsFile);
  const presets = filled.filter((slot) => !frameIsFile(slot));
  for (const slot of presets) readOrlimPreset(slot);
  // Presets use up room without being counted as files, so the limits shrink by their number. With
  // maxImages 1, a preset and a file leave a limit of 0, and the one file is refused.
  const taken = presets.length;
  const { maxImages, maxMediaFiles } = model;
  demandRoom(countFiles(files, model, teamId), {
    ...model,
    maxImages: maxImages - taken,
    maxMediaFiles: maxMediaFiles - taken,
  });
  demand(isPartial || filled.length >= model.minImages, "模型需要更多参考图片");
}

type Kind = "image" | "video" | "audio";
type Counts = Record<Kind, number>;

const file = v.object({ id: wholeNumber(1), size: wholeNumber(1), mime: v.string() });

/** Refuses a file that the model or the team can't take. */
function countFiles(files: CloudFile[], model: VideoModel, teamId: number): Counts {
  const counts: Counts = { image: 0, video: 0, audio: 0 };
  const most: Counts = {
    image: model.maxImageBytes,
    video: model.maxVideoBytes,
    audio: model.maxAudioBytes,
  };
  const mimes: string[] = model.imageMimes;
  // Holds the ids met so far, so that a file named twice is refused and not counted twice.
  const seen = new Set<number>();
  for (const reference of files) {
    demand(v.is(file, reference), "参考素材记录无效");
    const { id, workspaceId, status, kind, size, mime } = reference;
    const [type = ""] = mime.split("/");
    // isKind has to come first: it narrows the type, without which there would be no size limit to
    // look up. Of images the exact mime must also be listed by the model, while for video and
    // audio the part before the slash is enough.
    const isUsable =
      isKind(type) &&
      workspaceId === teamId &&
      status === "ready" &&
      kind === "file" &&
      !seen.has(id) &&
      size <= most[type] &&
      (type !== "image" || mimes.includes(mime));
    demand(isUsable, "参考素材不属于当前团队或不符合模型限制");
    seen.add(id);
    counts[type] += 1;
  }
  return counts;
}

const isKind = (type: string): type is Kind => ["image", "video", "audio"].includes(type);

function demandEnough({ image, video, audio }: Counts, model: VideoModel) {
  demand(image >= model.minImages, "所选模型需要更多参考图片");
  // One audio file alone passes only with audioOnlySupported; a single image or video beside it is
  // enough otherwise.
  const isAccompanied = audio === 0 || image + video > 0 || model.audioOnlySupported;
  demand(isAccompanied, "所选模型需要搭配图片或视频，不能仅使用音频参考");
}

function demandRoom({ image, video, audio }: Counts, model: VideoModel) {
  const { maxImages, maxVideos, maxAudios, maxMediaFiles } = model;
  const fits =
    image <= maxImages &&
    video <= maxVideos &&
    audio <= maxAudios &&
    image + video + audio <= maxMediaFiles;
  demand(fits, "参考素材数量超出当前模型限制");
}
