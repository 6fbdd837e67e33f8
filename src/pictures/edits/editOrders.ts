import * as v from "valibot";
import { absent, demand, readBy, reader, sameJson, text, wholeNumber } from "@/core/records";
import { type ImageModel, imageQuality } from "@/paid/imageModels";
import { pictureMeasures } from "@/paid/photoFiles";
import { priceFields, receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { type ImageEditForm, readEditForm, validateEditForm } from "./editForm";
import { type EditTool, picturesOf } from "./editTool";

/** The service's fingerprint of the photo. */
const readSourceBinding = reader(
  v.strictObject({ fileId: wholeNumber(1), ...pictureMeasures }),
  "改图原图指纹或尺寸无效",
);

const readBindingFields = reader(
  v.object({
    source: v.unknown(),
    quality: imageQuality,
    resolution: text(40),
    nativeOptions: v.optional(v.unknown()),
    geometry: v.optional(v.unknown()),
  }),
  "改图报价规格无效",
);

/** What exactly was priced: the photo, how finely it is painted, and the options. */
export function readEditBinding(value: unknown, { options, readCanvas }: EditTool) {
  const { quality, resolution, ...given } = readBindingFields(value);
  const source = readSourceBinding(given.source);
  const isPlain = given.nativeOptions === undefined;
  demand(options || isPlain, "原图片流程不支持这些选项");
  const nativeOptions = isPlain ? undefined : options?.read(given.nativeOptions);
  const geometry = readCanvas?.(given.geometry, source, nativeOptions);
  return {
    source,
    quality,
    resolution,
    ...(nativeOptions && { nativeOptions }),
    ...(geometry && { geometry }),
  };
}

/** The price of exactly this form. */
export function readEditQuote(
  reply: unknown,
  form: ImageEditForm,
  model: ImageModel,
  tool: EditTool,
  teamId: number,
) {
  const { source, modelId, nativeOptions } = validateEditForm(form, model, tool, teamId);
  const { profileId, title } = tool;
  const quote = v.object({
    teamId: v.literal(teamId),
    profileId: v.literal(profileId),
    model: v.literal(modelId),
    ...priceFields,
    operation: v.object({ profileId: v.literal(profileId), title: v.literal(title) }),
    aspect_ratio: v.literal("auto"),
    referenceCount: v.literal(picturesOf(tool)),
    originalPixelsPreserved: tool.readCanvas ? v.literal(true) : v.optional(v.unknown()),
    quality: v.literal(model.defaultQuality),
    resolution: v.literal(model.defaultResolution),
    styleId: absent,
    proportionId: absent,
    template: absent,
    example: absent,
    effect: absent,
  });
  const priced = reader(quote, "改图报价与当前功能、原图或模型不一致")(reply);
  const binding = readEditBinding(reply, tool);
  demand(sameJson(binding.nativeOptions, nativeOptions), `原${title}报价与当前选择不一致`);
  demand(binding.source.fileId === source.id, "改图报价绑定了其他原图");
  const { points, bucket, expiresAt, quoteToken } = priced;
  return {
    teamId,
    profileId,
    model: modelId,
    points,
    bucket,
    expiresAt,
    quoteToken,
    ...binding,
  };
}

/** What the phone keeps of an order, from before it is sent until its picture is safe. */
export function readEditReceipt(stored: string, tool: EditTool, teamId: number) {
  const fields = {
    ...receiptFields(teamId),
    profileId: v.literal(tool.profileId),
    form: readBy((form) => readEditForm(form, tool, teamId)),
    binding: readBy((binding) => readEditBinding(binding, tool)),
    id: taskId,
  };
  const receipt = receiptReader(fields, "原改图回执无效，已暂停新提交")(stored);
  const { form, binding } = receipt;
  const isBound =
    form.modelId !== "" &&
    form.source?.id === binding.source.fileId &&
    sameJson(form.nativeOptions, binding.nativeOptions);
  demand(isBound, "原改图回执缺少原图绑定");
  return receipt;
}
export type ImageEditReceipt = ReturnType<typeof readEditReceipt>;
