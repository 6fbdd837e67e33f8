import { isLumoPerformerField, lumoCatalog } from "@/commerce/catalog/lumoCatalog";
import { readWish } from "../../../studio/studio";
import type { Workshop } from "../../orders/family";
import { withoutEnding } from "./goodsNames";
import type { GoodsOrder, GoodsRequest } from "./goodsOrder";
import type { Plan } from "./goodsPlan";
import { originIn } from "./markets";

type Files = Pick<Workshop, "file">;

const nameOfFile = (id: number, { file }: Files) => withoutEnding(file(id).record.name);

/** Nobody of the catalog has a name: they are known by the part that they play there. */
function nameOfActor({ actorId, actorPreset }: GoodsRequest, files: Files): string | undefined {
  if (actorId !== undefined) return nameOfFile(actorId, files);
  const template = lumoCatalog.templates.find(({ id }) => id === actorPreset?.id);
  const part = template?.config_items?.[actorPreset?.index ?? -1];
  return template && part && `《${template.name}》的${part.name}`;
}

/** "女生 长发 毛衣 米色 街 夜" is someone with long hair in a beige pullover, wherever they are. */
function looksOf(person: string): string {
  const { words } = readWish(person);
  const textsOf = (kinds: RegExp) =>
    words.flatMap(({ kind = "", text }) => (kinds.test(kind) ? text : []));
  const [[who = ""], more] = [textsOf(/^person$/), textsOf(/^(?:hair|clothing|colour)$/)];
  return more.length > 0 ? `${who}（${more.join("、")}）` : who;
}

const toldIn = ({ scenes, isSpoken, script, unsaid }: Plan) => [
  ...scenes.flatMap(({ said, speaker, place, title }) => [
    ...(place && script ? [`画面：${place}`] : []),
    ...(said ? [`${isSpoken ? (speaker ?? "口播") : "字幕"}：${said}`] : []),
    ...(title ? [`字幕：${title}`] : []),
  ]),
  ...(unsaid ? [`不念：${unsaid}（当作对视频的要求。要念，请在那一行开头写上“卖点：”）`] : []),
];

/** What a film will be, as its user reads it beside the price and later in the records. */
export function goodsWish(
  { request, place }: GoodsOrder,
  plan: Plan,
  files: Files,
  isPutOn: boolean,
): string {
  const { called, people } = plan;
  const { fields, template } = place;
  const actor = nameOfActor(request, files);
  const parts = fields.map((field) => {
    const value = request.fields[field.ai_key];
    if (field.ai_key === request.actorRoleKey) return `${field.name}：${actor}`;
    if (typeof value !== "number") return `${field.name}：${value}`;
    const isPerformer = isLumoPerformerField(field);
    return `${field.name}：${isPerformer || !called ? nameOfFile(value, files) : called}`;
  });
  const isCast = fields.some(({ ai_key }) => ai_key === request.actorRoleKey);
  // Only whoever is on a photo puts the clothes on.
  const isOnMannequin = isPutOn && request.actorId === undefined;
  const seen = [
    ...(actor && !isCast && !isOnMannequin ? [actor] : []),
    ...people.map((person) => originIn(request.targetMarket) + looksOf(person)),
  ];
  const rows = [
    ...(fields.length > 0 ? [template?.name ?? "", ...parts] : []),
    ...(called && fields.length === 0 ? [`产品：${called}`] : []),
    ...(isOnMannequin ? ["展示：穿在人台上"] : []),
    ...(seen.length > 0 ? [`出镜：${seen.join("、")}`] : []),
    ...(fields.length > 0 ? [] : toldIn(plan)),
  ];
  return rows.filter((row) => row !== "").join("\n");
}
