/*
 * Provides actors for films in two ways. Performers that appear in templates are collected from
 * the templates' fields, each address once; made-up ones are described in words from a selection
 * of dictionary options. The options are built when the module loads, and the description checks a
 * selection against those same options, so what is offered and what is accepted stay in step.
 */
import * as v from "valibot";
import { demand, reader, text } from "@/core/records";
import type { LumoTemplate } from "./catalog/catalogRows";
import { isLumoPerformerField, lumoMedia, lumoTemplateFields } from "./catalog/lumoCatalog";
import { lumoDictionary } from "./catalog/lumoDictionary";

/** Somebody who plays in a template, and can play in other films too. */
export interface StockActor {
  taskId: string;
  url: string;
  label: string;
  templateId: number;
  /** Where in the template's fields they stand. */
  fieldIndex: number;
}

/**
 * The index counts all fields of the template, including those that aren't offered, so it can be
 * used on the same field list again.
 */
const actorsOf = (template: LumoTemplate): StockActor[] =>
  lumoTemplateFields(template).flatMap((field, fieldIndex) => {
    const isOffered =
      isLumoPerformerField(field) && field.ai_key !== "" && /^https?:\/\//.test(field.example);
    if (!isOffered) return [];
    return {
      taskId: `template:${template.id}:${field.ai_key}`,
      url: lumoMedia(field.example),
      label: `${template.name} · ${field.name}`,
      templateId: template.id,
      fieldIndex,
    };
  });

/** Everybody once, those of the template on screen first. */
export function lumoTemplateActors(
  templates: readonly LumoTemplate[],
  templateId?: number,
): StockActor[] {
  // Without a template id nothing matches, and the given order stays.
  const isCurrent = ({ id }: LumoTemplate) => id === templateId;
  const ordered = [
    ...templates.filter(isCurrent),
    ...templates.filter((template) => !isCurrent(template)),
  ];
  // Compares the finished addresses, and the first one wins. This is why the current template is
  // put in front: its label and field are kept when another template shows the same actor. Adding
  // returns the set, which is truthy, so a new address passes the filter.
  const seen = new Set<string>();
  return ordered
    .filter(({ enable }) => enable !== 0)
    .flatMap(actorsOf)
    .filter(({ url }) => !seen.has(url) && seen.add(url));
}

/**
 * A further code has to be added to the strict schema below too, or every selection that carries
 * it is refused.
 */
export const actorFields = ["gender", "age_group", "race", "body_shape"] as const;

/** What can be chosen for an actor that is made up. */
export const actorOptions = actorFields.map((code) => {
  // A missing or disabled row throws while the module loads, not when somebody chooses.
  const found = lumoDictionary.data.find((row) => row.code === code && row.enable === 1);
  demand(found, "Lumo 模特字典缺失");
  return { code, label: found.name, values: found.value };
});

export const longestActorDescription = 2000;

/**
 * The description is let through unchecked here so that its own reader can refuse it with its own
 * message.
 */
const readSelection = reader(
  v.strictObject({
    gender: v.number(),
    age_group: v.number(),
    race: v.number(),
    body_shape: v.number(),
    description: v.unknown(),
  }),
  "请完善模特信息",
);
const readDescription = reader(text(longestActorDescription), "自定义模特描述无效或过长");

export type ActorSelection = Record<(typeof actorFields)[number], number> & {
  description: string;
};

/** The words from which the portrait of such an actor is drawn. */
export function describeLumoActor(selection: unknown): string {
  const chosen = readSelection(selection);
  const description = readDescription(chosen.description);
  const traits = actorOptions.map(({ code, label, values }) => {
    const value = values.find(({ val }) => val === chosen[code]);
    demand(value, "请完善模特信息");
    return `${label}：${value.name}`;
  });
  return `为带货短剧创建一位虚构模特的单人参考照，自然站姿，穿日常服装，素色背景，清楚展示面部与体型，无商品、字幕或拼贴。${traits.join("，")}。补充外观描述：${description}`;
}
