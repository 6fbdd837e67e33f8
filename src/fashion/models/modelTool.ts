import { demand } from "@/core/records";
import { fashionTool } from "../catalog/fashionTool";
import { modelPresets } from "../catalog/modelPresets";

export const modelTool = { profileId: fashionTool.profileId, noun: "模特", title: "AI生成模特" };
/** Tells the making of models from the try-on, which the service knows by the same id. */
export const modelPurpose = "fashion-model";
export const modelRatio = "3:4";

/** What is to be painted. Both sides compare it as text, so the order of its fields counts. */
export function modelOperation({ prompt, presetId }: { prompt: string; presetId?: number }) {
  const preset = modelPresets.find(({ id }) => id === presetId);
  demand(presetId === undefined || preset, "原模特形象描述草稿无效");
  demand(prompt.trim() !== "", "请输入模特形象描述");
  return {
    profileId: modelTool.profileId,
    purpose: modelPurpose,
    title: modelTool.title,
    prompt,
    ...(preset && { preset: { id: preset.id, name: preset.name } }),
  };
}
