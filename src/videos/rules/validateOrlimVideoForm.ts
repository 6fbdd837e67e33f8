import { demand } from "@/core/records";
import { isPhoto } from "@/paid/photoFiles";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { frameIsFile, type VideoForm } from "../protocol/videoForm";
import type { VideoEntry } from "../protocol/videoModels";
import { imageCaseForPreset } from "./orlimModels";
import {
  orlimDurationAllowed,
  orlimPromptLimit,
  profileOf,
  shapeOf,
  templateOf,
} from "./orlimVideoRules";

const goods = "请核对商品图、原字符上限与当前创作参数";
const messages: Record<VideoEntry, string> = {
  301: "请核对原版文生视频的文字、时长和比例配置",
  405: "请核对原版AI短剧的文字、时长和比例配置",
  408: "请核对图生视频的单张参考图、描述及参数",
  302: "请添加首帧及尾帧图片，并核对创作描述和当前视频时长",
  303: "请核对1至4张参考图、300字符描述及多图融合参数",
  348: goods,
  417: goods,
  418: goods,
};

/** Refuses what a tool does not make, with the reason. Model and prompt are checked elsewhere. */
export function validateOrlimVideoForm(profileId: VideoEntry, form: VideoForm) {
  const { kind, ratios, resolutions } = shapeOf(profileId);
  if (form.template) {
    const origin = readOrlimTemplateOrigin(form.template);
    const isOfTool = templateOf(profileId, origin.id) && origin.kind === kind;
    demand(isOfTool, "原模板与当前创作表单不一致");
  }
  const mode = kind === "text-video" ? "text" : "reference";
  const isFitting =
    form.mode === mode &&
    hasItsPictures(profileId, form) &&
    resolutions.includes(form.resolution) &&
    hasItsLength(profileId, form) &&
    (!ratios || ratios.includes(form.ratio)) &&
    form.prompt.length <= orlimPromptLimit(profileId, form.prompt);
  demand(isFitting, messages[profileId]);
}

function hasItsLength(profileId: VideoEntry, form: VideoForm): boolean {
  if (profileId === 302) return form.duration === 5 || form.duration === 10;
  if (profileId === 348) return orlimDurationAllowed(348, form);
  return profileOf(profileId).durations.includes(form.duration);
}

function hasItsPictures(profileId: VideoEntry, form: VideoForm): boolean {
  const { references, preset, frames = [], frameMode } = form;
  const { kind, slots } = shapeOf(profileId);
  if (kind === "text-video") return references.length === 0;
  if (slots) {
    const filled = frames.filter((slot) => slot !== null);
    const isShaped = frames.length === slots && frameMode === (slots === 4 ? "all" : undefined);
    const isFilled = filled.length >= (slots === 4 ? 1 : 2);
    const files = filled.filter(frameIsFile);
    return references.length === 0 && isShaped && isFilled && files.every(isPhoto);
  }
  const isOne = references.length + (preset ? 1 : 0) === 1;
  const isKnown = profileId !== 408 || !preset || imageCaseForPreset(preset) !== undefined;
  return isOne && isKnown && references.every(isPhoto);
}
