/*
 * Reads the two records that tie a payment to a form: the price from the service and the receipt
 * stored locally. Both take the binding out of the record and compare its operation, as JSON, with
 * one built anew from the form. A difference throws, so no price or receipt is returned for
 * another choice.
 */
import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson, wholeNumber } from "@/core/records";
import type { ImageModel } from "@/paid/imageModels";
import { priceFields, receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { fashionTool } from "../catalog/fashionTool";
import { readFashionBinding } from "./fashionBinding";
import {
  type FashionForm,
  fashionOperationForForm,
  readFashionForm,
  validateFashionForm,
} from "./fashionForm";

const profileId = v.literal(fashionTool.profileId);

/** The price of exactly this form. */
export function readFashionQuote(
  reply: unknown,
  teamId: number,
  form: FashionForm,
  model: ImageModel,
) {
  // Comes before the reply is read, since the values expected below are taken from this form and
  // model.
  validateFashionForm(form, model, teamId);
  // A count of 2 asks for a `referenceCount` of 3, as the model's picture is one of them.
  const fields = v.object({
    teamId: v.literal(teamId),
    profileId,
    model: v.literal(form.modelId),
    referenceCount: v.literal(form.count + 1),
    aspect_ratio: v.literal("auto"),
    ...priceFields,
    expiresAt: wholeNumber(1),
    quality: v.literal(model.defaultQuality),
    resolution: v.literal(model.defaultResolution),
  });
  // These two have done their part as checks and are left out of the result.
  const { referenceCount, aspect_ratio, ...price } = reader(
    fields,
    "换装报价不属于本次模型与原参数",
  )(reply);
  const binding = readFashionBinding(reply);
  const isWanted = sameJson(binding.operation, fashionOperationForForm(form));
  demand(isWanted, "换装报价改变了所选模特或服装");
  return { ...price, ...binding };
}

/** The local record of a try-on that was agreed to. */
export function readFashionReceipt(stored: string, teamId: number) {
  const fields = {
    profileId,
    ...receiptFields(teamId),
    form: v.unknown(),
    binding: v.unknown(),
    id: taskId,
  };
  const receipt = receiptReader(fields, "原换装回执无效，已保留并暂停新提交")(stored);
  const form = readFashionForm(receipt.form, teamId);
  const binding = readFashionBinding(receipt.binding);
  const isOfForm = sameJson(binding.operation, fashionOperationForForm(form));
  // A draft may lack a model id, a receipt may not.
  demand(form.modelId !== "" && isOfForm, "原换装回执与模特、服装不一致");
  return { ...receipt, form, binding };
}

export type FashionReceipt = RecordOf<typeof readFashionReceipt>;
