import { isLumoPerformerField, lumoCatalog } from "@/commerce/catalog/lumoCatalog";
import type { Workshop } from "../../orders/family";
import type { GoodsOrder, GoodsRequest } from "./goodsOrder";

type Files = Pick<Workshop, "file">;

const nameOfFile = (id: number, { file }: Files) => file(id).record.name.replace(/\.\w+$/, "");

/** Nobody of the catalog has a name: they are known by the part that they play there. */
function nameOfActor({ actorId, actorPreset }: GoodsRequest, files: Files): string | undefined {
  if (actorId !== undefined) return nameOfFile(actorId, files);
  const template = lumoCatalog.templates.find(({ id }) => id === actorPreset?.id);
  const part = template?.config_items?.[actorPreset?.index ?? -1];
  return template && part && `《${template.name}》的${part.name}`;
}

/** What a film is ordered with, as its user reads it beside the price and later in the records. */
export function goodsWish({ request, place }: GoodsOrder, product: string, files: Files): string {
  const { confirmedScript, sellingPoint, actorRoleKey } = request;
  const { template, fields } = place;
  const actor = nameOfActor(request, files);
  const parts = fields.map((field) => {
    const value = request.fields[field.ai_key];
    if (field.ai_key === actorRoleKey) return `${field.name}：${actor}`;
    if (typeof value !== "number") return `${field.name}：${value}`;
    return `${field.name}：${isLumoPerformerField(field) ? nameOfFile(value, files) : product}`;
  });
  const isCast = fields.some(({ ai_key }) => ai_key === actorRoleKey);
  const others = actor && !isCast ? [`模特：${actor}`] : [];
  const told =
    confirmedScript || sellingPoint || template?.name || `按参考视频的节奏展示${product}`;
  return [told, [...parts, ...others].join("\n")].filter((text) => text !== "").join("\n\n");
}
