import * as v from "valibot";
import { isLegible, label, type RecordOf, reader, text } from "@/core/records";
import type { ImageModel } from "@/paid/imageModels";
import { readPhoto } from "@/paid/readPhoto";
import { characterExamples, characterOperation, characterRatio } from "./characterTool";

const readFields = reader(
  v.strictObject({
    /** Empty until one is chosen. */
    modelId: v.union([v.literal(""), label()]),
    prompt: v.pipe(text(10_000), v.check(isLegible)),
    exampleId: v.optional(v.picklist(characterExamples.map(({ id }) => id))),
    referenceFile: v.optional(v.unknown()),
  }),
  "原角色描述草稿无效",
);

/** What the user wants, which the phone also keeps as a draft. An empty text follows no example. */
export function readCharacterForm(value: unknown, teamId: number) {
  const { modelId, prompt, exampleId, referenceFile } = readFields(value);
  return {
    modelId,
    prompt,
    ...(exampleId !== undefined && prompt !== "" && { exampleId }),
    ...(referenceFile !== undefined && { referenceFile: readReference(referenceFile, teamId) }),
  };
}

export type CharacterForm = RecordOf<typeof readCharacterForm>;

const readReference = (value: unknown, teamId: number) =>
  readPhoto(value, teamId, "请选择本团队10MB以内的PNG/JPEG参考图");

export const operationOf = ({ prompt, exampleId, referenceFile }: CharacterForm) =>
  characterOperation(prompt, exampleId, referenceFile?.id);

/** The models that take the whole text, and the picture if there is one. */
export function compatibleCharacterModels(
  models: ImageModel[],
  { prompt, referenceFile }: CharacterForm,
): ImageModel[] {
  const images = referenceFile ? 1 : 0;
  return models.filter(
    ({ ratios, minImages, maxImages, maxPromptLength }) =>
      ratios.includes(characterRatio) &&
      minImages <= images &&
      images <= maxImages &&
      prompt.length <= maxPromptLength,
  );
}
