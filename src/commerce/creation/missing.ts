import type { CreationPlace } from "./creationPlace";

/** An order as it is sent, or as the service has read it. */
interface Ordered {
  images?: readonly number[];
  referenceId?: number;
  sellingPoint?: string;
  sampleId?: number;
  confirmedScript?: string;
  /** What a template's fields hold: files by their ids, and texts. */
  fields?: Readonly<Record<string, string | number>>;
  actorId?: number;
  actorPreset?: object;
  actorRoleKey?: string;
}

const isWritten = (text: unknown) => typeof text === "string" && text.trim() !== "";

/** Says what an order still needs before it can have a price: the phone beside its button, the service as a refusal. */
export function missingIn(place: CreationPlace, order: Ordered): string | undefined {
  if (place.isTemplateTool) return missingField(place, order);
  const isUnwritten = place.tool.asks.includes("script") && !isWritten(order.confirmedScript);
  return missingMaterial(place, order) ?? (isUnwritten ? "请填写并核对带货脚本" : undefined);
}

/** The same for all but the script, which is written from the rest. */
export function missingMaterial({ tool, samples }: CreationPlace, order: Ordered) {
  const { images = [], referenceId, sellingPoint, sampleId } = order;
  const { asks, mostPictures, shows } = tool;
  if (images.length === 0) return `请先选择${shows === "shop" ? "店铺" : "商品"}图片`;
  if (images.length > mostPictures) return `最多选择${mostPictures}张图片`;
  if (asks.includes("reference") && referenceId === undefined) return "请选择用于复刻的参考视频";
  if (asks.includes("sellingPoint") && !isWritten(sellingPoint)) return "请填写商品卖点";
  // What follows a sample can't be made, nor read again, without one.
  const isFollowing = samples.length === 0 || samples.some(({ id }) => id === sampleId);
  return isFollowing ? undefined : "请先选择一个带货风格";
}

function missingField({ fields, performerFields }: CreationPlace, order: Ordered) {
  const { fields: values = {}, actorId, actorPreset, actorRoleKey: role } = order;
  if (fields.length === 0) return "请先选择带货模版";
  if ((actorId ?? actorPreset) !== undefined && performerFields.length > 0 && !role)
    return "请选择模特出演的原模板角色，或取消模特";
  const empty = fields.find(({ type, ai_key: key }) =>
    type === "text" ? !isWritten(values[key]) : key !== role && typeof values[key] !== "number",
  );
  if (!empty) return undefined;
  return empty.type === "text" ? `请填写「${empty.name}」` : `请选择「${empty.name}」的图片`;
}
