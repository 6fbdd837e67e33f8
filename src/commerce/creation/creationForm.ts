import type { VideoModel } from "@/films/videoModels";
import type { CloudFile } from "@/library/cloudRecords";
import { isLumoPerformerField } from "../catalog/lumoCatalog";
import type { StockActor } from "../lumoActors";
import { lumoFormModels, lumoTemplateModels } from "../lumoFormModels";
import type { CreationPlace } from "./creationPlace";

/** All that the user fills in. It lives as long as the page. */
export interface CreationForm {
  /** Of the catalog, not of the team. */
  nativeModelId?: number;
  duration: number;
  ratio: string;
  resolution: string;
  sampleId?: number;
  targetMarket: string;
  targetLang: string;
  sellingPoint: string;
  confirmedScript: string;
  /** Of a template's text fields, by their keys. */
  fieldTexts: Record<string, string>;
  /** Pictures of the product or the shop. */
  files: readonly CloudFile[];
  /** Single files: of a template's picture fields by their keys, of the actor, and the film to follow. */
  slots: Record<string, CloudFile | undefined>;
  /** The team's model, or "" for any that fits. */
  model: string;
  stockActor?: StockActor;
  /** The part that the user chose for the actor. */
  actorRole: string;
}

export function firstCreationForm(place: CreationPlace): CreationForm {
  const { tool, template, catalogModels, samples } = place;
  const nativeModelId = template?.ai_model_id ?? catalogModels[0]?.id;
  const model = catalogModels.find(({ id }) => id === nativeModelId);
  return {
    nativeModelId,
    duration: template?.duration ?? model?.duration[0]?.val ?? 0,
    ratio: template?.scale ?? model?.scale[0]?.val ?? "",
    resolution: template?.resolution ?? "",
    sampleId: template ? template.shopping_video_id : (tool.usualStyle ?? samples[0]?.id),
    targetMarket: template?.target_market ?? "1",
    targetLang: template?.target_lang ?? "1",
    sellingPoint: template?.selling_point ?? "",
    confirmedScript: "",
    fieldTexts: {},
    files: [],
    slots: {},
    model: "",
    actorRole: "",
  };
}

export const hasActor = ({ stockActor, slots }: CreationForm) =>
  stockActor !== undefined || slots.actor !== undefined;

/** The part that the actor plays: their own, the only one there is, or the one that the user chose. */
export function actorRoleKey(place: CreationPlace, form: CreationForm): string {
  if (!hasActor(form)) return "";
  const { fields, performerFields, templateId } = place;
  const { stockActor } = form;
  const own = stockActor?.templateId === templateId && fields[stockActor?.fieldIndex ?? -1];
  if (own && isLumoPerformerField(own) && own.ai_key !== "") return own.ai_key;
  const [only, ...others] = performerFields;
  return only && others.length === 0 ? only.ai_key : form.actorRole;
}

const isWritten = (text = "") => text.trim() !== "";

/** Whether the user has put something into the form, which only the page holds. */
export function isBegun(place: CreationPlace, form: CreationForm): boolean {
  const { files, slots, fieldTexts, sellingPoint, confirmedScript } = form;
  const texts = [...Object.values(fieldTexts), confirmedScript];
  return (
    files.length > 0 ||
    Object.values(slots).some((file) => file) ||
    texts.some(isWritten) ||
    sellingPoint !== firstCreationForm(place).sellingPoint
  );
}

/** The team's models that can make a film from the form. */
export function availableModels(
  place: CreationPlace,
  form: CreationForm,
  models: readonly VideoModel[],
): VideoModel[] {
  const { tool, imageFields, isTemplateTool, templateModel } = place;
  const { duration, ratio, resolution, files, slots } = form;
  const actor = slots.actor ?? [];
  if (isTemplateTool) {
    const role = actorRoleKey(place, form);
    const isExtra = hasActor(form) && role === "";
    return lumoTemplateModels(models, {
      code: templateModel?.code ?? "",
      duration,
      ratio,
      resolution,
      imageCount: imageFields.length + Number(isExtra),
      images: imageFields
        .flatMap(({ ai_key }) => (ai_key === role ? [] : (slots[ai_key] ?? [])))
        .concat(actor),
    });
  }
  return lumoFormModels(models, {
    duration,
    ratio,
    imageCount: files.length + Number(hasActor(form)),
    images: files.concat(actor),
    video: tool.follows !== undefined,
    referenceBytes: slots.reference?.size,
  });
}
