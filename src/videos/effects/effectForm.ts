import * as v from "valibot";
import { demand, reader, sameJson, wholeNumber } from "@/core/records";
import { readPhoto } from "@/paid/readPhoto";
import { findTemplate, type OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { type EffectProfile, effectTool, nativeEffect } from "./effectTools";

const readFields = reader(
  v.strictObject({ effectId: wholeNumber(), photo: v.nullable(v.unknown()) }),
  "原特效草稿格式无效",
);

/** The template that the user chose, and the photo that is to go through it. */
export function readEffectForm(value: unknown, teamId: number, profileId: EffectProfile) {
  const { effectId, photo } = readFields(value);
  const isChosen = effectId !== 0 || !effectTool(profileId).startsEmpty;
  if (isChosen) nativeEffect(effectId, profileId);
  const refusal = "原特效需要10M以内本团队JPG/PNG照片";
  return { effectId, photo: photo === null ? null : readPhoto(photo, teamId, refusal) };
}

export type EffectForm = ReturnType<typeof readEffectForm>;

/** What the page begins with: the first template, that of the work to start from, or none. */
export function nativeEffectForm(profileId: EffectProfile, template?: OrlimTemplate): EffectForm {
  if (template) {
    const { insId, templateId } = template;
    const isOurs = insId === profileId && sameJson(findTemplate(template.id), template);
    demand(isOurs && templateId, "原同款不属于创意特效");
    return { effectId: nativeEffect(templateId, profileId).id, photo: null };
  }
  const { groups, startsEmpty } = effectTool(profileId);
  return { effectId: startsEmpty ? 0 : (groups[0]?.items[0]?.id ?? 0), photo: null };
}
