import * as v from "valibot";
import { demand, label, reader, text } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import type { ImageModel } from "@/paid/imageModels";
import { readPhoto } from "@/paid/readPhoto";
import { type EditTool, picturesOf } from "./editTool";

/** The choices of the user, which the phone also keeps as a draft. */
export interface ImageEditForm {
  profileId: number;
  /** Empty until one is chosen. */
  modelId: string;
  /** What is to be done, in words. */
  prompt: string;
  source?: CloudFile;
  /** For tools with options, which the words then only repeat. */
  nativeOptions?: object;
}

export const firstEditForm = ({ profileId, options }: EditTool, prompt = ""): ImageEditForm => {
  const form = { profileId, modelId: "", prompt };
  return options ? withOptions(form, options.first(), options) : form;
};

/** Other options are another instruction. */
export const withOptions = (
  form: ImageEditForm,
  nativeOptions: object,
  { describe }: NonNullable<EditTool["options"]>,
): ImageEditForm => ({ ...form, prompt: describe(nativeOptions, false), nativeOptions });

const editFile = (file: unknown, teamId: number): CloudFile =>
  readPhoto(file, teamId, "请选择本团队10M以内PNG/JPEG原图");

export function readEditForm(value: unknown, tool: EditTool, teamId: number): ImageEditForm {
  const { profileId, title, options, mostCharacters = 10_000 } = tool;
  const fields = v.strictObject({
    profileId: v.literal(profileId),
    modelId: v.union([v.literal(""), label()]),
    prompt: text(mostCharacters),
    source: v.optional(v.unknown()),
    nativeOptions: v.optional(options ? v.unknown() : v.undefined()),
  });
  const { source, nativeOptions, ...form } = reader(fields, "原改图草稿与当前功能不一致")(value);
  const chosen = options?.read(nativeOptions);
  const isDescribed = !options || form.prompt === options.describe(chosen, false);
  demand(isDescribed, `原${title}选项与描述不一致`);
  return {
    ...form,
    ...(source !== undefined && { source: editFile(source, teamId) }),
    ...(chosen && { nativeOptions: chosen }),
  };
}

/** The models that take as many pictures as the tool needs, and keep the photo's own shape. */
const compatibleEditModels = (models: ImageModel[], tool: EditTool) =>
  models.filter(
    ({ ratios, minImages, maxImages }) =>
      ratios.includes("auto") && minImages <= picturesOf(tool) && maxImages >= picturesOf(tool),
  );

/** Those of them that can do what the form asks for. */
export const fittingEditModels = (
  models: ImageModel[],
  { prompt, source }: ImageEditForm,
  tool: EditTool,
) =>
  compatibleEditModels(models, tool).filter(
    ({ maxImageBytes, maxPromptLength }) =>
      maxImageBytes >= (source?.size ?? 1) && maxPromptLength >= prompt.length,
  );

/** Refuses a form that can't be priced. */
export function validateEditForm(
  value: unknown,
  model: ImageModel,
  tool: EditTool,
  teamId: number,
) {
  const form = readEditForm(value, tool, teamId);
  const { modelId, prompt, source, nativeOptions } = form;
  tool.options?.describe(nativeOptions, true);
  const isPossible =
    source &&
    prompt.trim() !== "" &&
    modelId === model.id &&
    fittingEditModels([model], form, tool).length === 1;
  demand(isPossible, "当前模型无法接收原图、完整指令或原图画幅");
  return { ...form, source };
}
