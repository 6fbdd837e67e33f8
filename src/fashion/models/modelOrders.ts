import * as v from "valibot";
import {
  demand,
  exactly,
  type RecordOf,
  reader,
  sameJson,
  text,
  wholeNumber,
} from "@/core/records";
import { type ImageModel, imageQuality } from "@/paid/imageModels";
import { priceFields, receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { type FashionModelForm, readModelForm } from "./modelForm";
import { modelOperation, modelPurpose, modelRatio, modelTool } from "./modelTool";

const otherWish = "原模特案例或生成规格已变化";
const readWish = reader(
  v.object({
    operation: v.object({
      prompt: v.string(),
      preset: v.optional(v.object({ id: v.number() })),
    }),
  }),
  otherWish,
);

/** What is painted, and how finely. */
export function readModelBinding(value: unknown) {
  const { prompt, preset } = readWish(value).operation;
  const binding = v.object({
    operation: exactly(modelOperation({ prompt, presetId: preset?.id })),
    quality: imageQuality,
    resolution: text(40),
  });
  return reader(binding, otherWish)(value);
}

/** The price of exactly this form. */
export function readModelQuote(
  reply: unknown,
  teamId: number,
  form: FashionModelForm,
  model: ImageModel,
) {
  const operation = modelOperation(form);
  const fields = v.object({
    teamId: v.literal(teamId),
    profileId: v.literal(modelTool.profileId),
    purpose: v.literal(modelPurpose),
    model: v.literal(form.modelId),
    referenceCount: v.literal(0),
    aspect_ratio: v.literal(modelRatio),
    instruction: v.literal(form.prompt),
    ...priceFields,
    expiresAt: wholeNumber(1),
    quality: v.literal(model.defaultQuality),
    resolution: v.literal(model.defaultResolution),
    operation: exactly(operation),
  });
  const { referenceCount, aspect_ratio, instruction, ...price } = reader(
    fields,
    "模特报价不属于当前描述、案例或模型",
  )(reply);
  return { ...price, ...readModelBinding(reply) };
}

/** The local record of a model that was agreed to. */
export function readModelReceipt(stored: string, teamId: number) {
  const fields = { ...receiptFields(teamId), form: v.unknown(), binding: v.unknown(), id: taskId };
  const receipt = receiptReader(fields, "原模特生成回执待核对，已暂停新提交")(stored);
  const form = readModelForm(receipt.form);
  const binding = readModelBinding(receipt.binding);
  const isOfForm = sameJson(binding.operation, modelOperation(form));
  demand(form.modelId !== "" && isOfForm, "原模特回执与形象描述不一致");
  return { ...receipt, form, binding };
}

export type FashionModelReceipt = RecordOf<typeof readModelReceipt>;
