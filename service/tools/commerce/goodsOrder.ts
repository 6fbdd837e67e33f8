import * as v from "valibot";
import { lumoCatalog } from "@/commerce/catalog/lumoCatalog";
import { creationPlace } from "@/commerce/creation/creationPlace";
import { missingIn } from "@/commerce/creation/missing";
import { readLumoVideoEntry } from "@/commerce/lumoVideoEntry";
import { label, reader, text, wholeNumber } from "@/core/records";
import { refuse } from "../../refusal";

const file = wholeNumber(1);
const longestText = 4000;
export const actorPreset = v.strictObject({
  kind: v.literal("lumo-actor"),
  id: wholeNumber(1),
  index: wholeNumber(),
});
export type ActorPreset = v.InferOutput<typeof actorPreset>;

const readFields = reader(
  v.object({
    toolId: wholeNumber(1),
    templateId: v.optional(wholeNumber(1)),
    model: v.optional(label(180)),
    actorPreset: v.optional(actorPreset),
    actorId: v.optional(file),
    actorRoleKey: v.optional(v.string()),
    /** Of templates only. */
    resolution: v.optional(v.string()),
    fields: v.optional(v.record(v.string(), v.union([file, text(longestText)])), {}),
    images: v.optional(v.pipe(v.array(file), v.maxLength(9)), []),
    duration: v.optional(wholeNumber(1)),
    ratio: v.optional(v.string()),
    targetMarket: v.optional(v.string()),
    targetLang: v.optional(v.string()),
    referenceId: v.optional(file),
    sellingPoint: v.optional(v.string(), ""),
    sampleId: v.optional(wholeNumber()),
    confirmedScript: v.optional(v.string(), ""),
  }),
  "电商创作内容无法读取，请核对图片、文案和参数",
);

export type GoodsRequest = ReturnType<typeof readFields>;

/** Refuses what nobody could read once it was paid for, with words that help on. */
export function readGoodsOrder(value: unknown) {
  const request = readFields(value);
  const { toolId, templateId } = request;
  const entry = readLumoVideoEntry({ toolId, ...(templateId !== undefined && { templateId }) });
  const place = creationPlace(entry);
  demandOnce(request);
  demandActor(request.actorPreset);
  const { sellingPoint, confirmedScript } = request;
  if (Math.max(sellingPoint.length, confirmedScript.length) > longestText)
    refuse(400, `商品卖点和脚本最多各写${longestText}字，请精简后再试`);
  const missing = missingIn(place, request);
  if (missing) refuse(400, missing);
  return { request, entry, place };
}

export type GoodsOrder = ReturnType<typeof readGoodsOrder>;

/** A picture that stands in two places could never be told apart later. */
function demandOnce({ images, fields, actorId, referenceId }: GoodsRequest) {
  const files = [...images, ...Object.values(fields), actorId, referenceId].filter(
    (one) => typeof one === "number",
  );
  if (new Set(files).size < files.length)
    refuse(400, "同一张图片用在了两个地方，请为其中一处换一张图片");
}

function demandActor(actor?: ActorPreset) {
  if (actor && !actorPicture(actor)) refuse(409, "所选模特已下架，请重新选择");
}

/** Where the catalog shows an actor. */
export function actorPicture({ id, index }: ActorPreset): string | undefined {
  const template = lumoCatalog.templates.find((row) => row.id === id);
  const field = template?.config_items?.[index];
  return field?.type === "image" ? field.example : undefined;
}
