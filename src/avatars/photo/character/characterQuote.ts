/*
 * Reads prices and stored receipts for a character, and refuses them unless they belong to the
 * given form. Both paths share two steps: the binding is read by rebuilding its operation from its
 * own values, then compared with the form. A price also has to repeat the form's wishes and the
 * model's defaults, while a receipt is checked against the form stored beside it.
 */
import * as v from "valibot";
import {
  absent,
  demand,
  exactly,
  type RecordOf,
  reader,
  sameJson,
  sha256,
  text,
  wholeNumber,
} from "@/core/records";
import { type ImageModel, imageQuality } from "@/paid/imageModels";
import { photoFields } from "@/paid/photoFiles";
import { priceFields, receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { type CharacterForm, operationOf, readCharacterForm } from "./characterForm";
import {
  characterOperation,
  characterPurpose,
  characterRatio,
  characterTool,
} from "./characterTool";

const otherWish = "原角色案例、参考图或规格已变化";
const readWish = reader(
  v.object({
    operation: v.object({
      prompt: v.string(),
      example: v.optional(v.object({ id: v.number() })),
      referenceFileId: v.optional(v.number()),
    }),
  }),
  otherWish,
);

const measures = {
  ...photoFields,
  source: absent,
  sha256,
  width: wholeNumber(1),
  height: wholeNumber(1),
};

/** What is painted, at which quality, and after which picture as the service measured it. */
export function readCharacterBinding(value: unknown) {
  // A first loose reading takes only the values needed to rebuild the operation. The strict one
  // below demands exactly the rebuilt operation, so the same keys in another order are refused.
  const { prompt, example, referenceFileId } = readWish(value).operation;
  // The 0 can't let a picture in, because without a reference the list must have length 0. With
  // file 5, the single entry has to carry fileId 5.
  const reference = v.looseObject({ fileId: v.literal(referenceFileId ?? 0), ...measures });
  const binding = v.object({
    operation: exactly(characterOperation(prompt, example?.id, referenceFileId)),
    quality: imageQuality,
    resolution: text(40),
    references: v.pipe(
      v.optional(v.array(reference), []),
      v.length(referenceFileId === undefined ? 0 : 1),
    ),
  });
  return reader(binding, otherWish)(value);
}

type CharacterBinding = RecordOf<typeof readCharacterBinding>;

function isOfForm({ operation, references }: CharacterBinding, form: CharacterForm): boolean {
  const { referenceFile } = form;
  // Without a picture both sides are undefined and agree; 2001 bytes against a size of 2000 don't.
  const [used] = references;
  return (
    sameJson(operation, operationOf(form)) &&
    used?.bytes === referenceFile?.size &&
    used?.mime === referenceFile?.mime
  );
}

/** The price of exactly this form. */
export function readCharacterQuote(
  reply: unknown,
  teamId: number,
  form: CharacterForm,
  model: ImageModel,
) {
  const { modelId, prompt, referenceFile } = readCharacterForm(form, teamId);
  const binding = readCharacterBinding(reply);
  // The count, ratio and instruction are checked here and left out of the result; quality and
  // resolution come back with the binding.
  const wish = v.object({
    referenceCount: v.literal(referenceFile ? 1 : 0),
    aspect_ratio: v.literal(characterRatio),
    instruction: v.literal(prompt),
    quality: v.literal(model.defaultQuality),
    resolution: v.literal(model.defaultResolution),
  });
  const otherQuote = "角色报价与当前文案、案例、参考图或模型不同";
  demand(v.is(wish, reply) && isOfForm(binding, form), otherQuote);
  const quote = v.object({
    teamId: v.literal(teamId),
    profileId: v.literal(characterTool.profileId),
    purpose: v.literal(characterPurpose),
    model: v.literal(modelId),
    ...priceFields,
    expiresAt: wholeNumber(1),
  });
  return { ...reader(quote, otherQuote)(reply), ...binding };
}

/** The local record of a character that was agreed to. */
export function readCharacterReceipt(stored: string, teamId: number) {
  const fields = { ...receiptFields(teamId), form: v.unknown(), binding: v.unknown(), id: taskId };
  const receipt = receiptReader(fields, "原角色生成回执待核对")(stored);
  const form = readCharacterForm(receipt.form, teamId);
  const binding = readCharacterBinding(receipt.binding);
  // The form reader accepts a draft without a model, but a receipt needs one.
  demand(form.modelId !== "" && isOfForm(binding, form), "原角色回执与草稿不同");
  return { ...receipt, form, binding };
}

export type CharacterReceipt = RecordOf<typeof readCharacterReceipt>;
