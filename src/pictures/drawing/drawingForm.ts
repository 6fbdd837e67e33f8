/*
 * Defines the form of a drawing and checks all that is read into it: stored forms, references,
 * template origins and prices. A form starts from defaults or a template seed, is validated
 * against a model before it is priced, and the price must then repeat its settings. Both the model
 * check and the price check use the same order, made by `orderOf`. The readers throw on the first
 * mismatch, so what they return can be used without another check.
 */
import * as v from "valibot";
import { demand, label, reader, sameJson, text, uuid, wholeNumber } from "@/core/records";
import { type ImageFile, imageFile } from "@/paid/imageFiles";
import type { ImageModel } from "@/paid/imageModels";
import { priceFields } from "@/paid/receiptReader";
import {
  type OrlimTemplate,
  orlimTemplates,
  orlimTemplateText,
} from "@/templates/orlimTemplateCatalog";
import { readPriced, takesOrder } from "../pictureOrder";
import { drawingProfile } from "./drawingProfile";
import { drawingRatio, drawingStyle } from "./drawingTool";

/** The catalog template that a drawing was made from. */
interface ImageTemplateOrigin {
  id: number;
  title: string;
  kind: "image-generation";
}

const templates = orlimTemplates.filter(({ insId }) => insId === drawingProfile.insId);

/**
 * Strict: a stored origin with an extra field is refused and not trimmed.
 */
const readOriginFields = reader(
  v.strictObject({ id: v.number(), title: v.string(), kind: v.literal("image-generation") }),
  "原图片模板身份无法核验",
);

export function readImageOrigin(value: unknown): ImageTemplateOrigin {
  const { id, title, kind } = readOriginFields(value);
  // Both id and title must match, so an origin whose template was renamed in the catalog is no
  // longer accepted.
  const isKnown = templates.some((template) => template.id === id && template.title === title);
  demand(isKnown, "原图片模板身份无法核验");
  return { id, title, kind };
}

/** Until a model is chosen or fits by itself, the form holds this in its place. */
export const unboundModel = "__unbound_ui__";

/**
 * Fields left as `unknown` are merely let through here; `readImageForm` gives each to its own
 * reader.
 */
const readFormFields = reader(
  v.object({
    modelId: label(),
    pendingReferenceUpload: v.optional(uuid),
    prompt: text(10_000),
    styleId: v.unknown(),
    proportionId: v.unknown(),
    referenceMode: v.picklist([2, 1, 0]),
    reference: v.optional(v.unknown()),
    template: v.optional(v.unknown()),
  }),
  "原图片配置记录无效",
);

export interface ImageForm {
  modelId: string;
  /** The upload that will bring the reference picture. An older reference stays until then. */
  pendingReferenceUpload?: string;
  prompt: string;
  styleId: number;
  proportionId: number;
  referenceMode: 0 | 1 | 2;
  reference?: ImageFile;
  template?: ImageTemplateOrigin;
}

/** Forms are compared as JSON text, so their fields always come in this order. */
export function readImageForm(value: unknown, teamId: number): ImageForm {
  // Optional fields are left out when absent, not set to undefined, and each reader returns the id
  // or file that belongs in the form.
  const { styleId, proportionId, reference, template, ...fields } = readFormFields(value);
  const { modelId, pendingReferenceUpload, prompt, referenceMode } = fields;
  return {
    modelId,
    ...(pendingReferenceUpload && { pendingReferenceUpload }),
    prompt,
    styleId: drawingStyle(styleId).id,
    proportionId: drawingRatio(proportionId).id,
    referenceMode,
    ...(reference !== undefined && { reference: readReference(reference, teamId) }),
    ...(template !== undefined && { template: readImageOrigin(template) }),
  };
}

export function readReference(value: unknown, teamId: number): ImageFile {
  const file = imageFile(value, teamId);
  demand(file.mime !== "image/webp", "原参考图片仅支持jpg/png");
  return file;
}

/** What a drawing template starts a form with. */
export interface DrawingSeed extends ImageTemplateOrigin {
  prompt: string;
  styleId: number;
  proportionId: number;
}

/**
 * An empty prompt from the seed is kept by `??`, while a style or proportion of 0 gives way to the
 * profile's default through `||`.
 */
export const defaultImageForm = (model: { id: string }, seed?: DrawingSeed): ImageForm => ({
  modelId: model.id,
  prompt: seed?.prompt ?? "",
  styleId: seed?.styleId || drawingProfile.defaultStyle,
  proportionId: seed?.proportionId || drawingProfile.defaultProportion,
  referenceMode: 2,
  ...(seed && { template: readImageOrigin({ id: seed.id, title: seed.title, kind: seed.kind }) }),
});

/**
 * Models and prices speak of a ratio by its name, so the proportion's id is exchanged for that
 * name.
 */
const orderOf = ({ proportionId, ...form }: ImageForm) => ({
  ...form,
  ratio: drawingRatio(proportionId).name,
});

/** Whether a model can draw what the form asks for, as far as the form is filled in. */
export const canUse = (model: ImageModel, form: ImageForm) => takesOrder(model, orderOf(form));

export function validateImageForm(form: ImageForm, model: ImageModel, teamId: number): ImageForm {
  // Read for its checks: it throws on a malformed form. The caller gets its own object back, not
  // this copy.
  const { modelId, pendingReferenceUpload, prompt } = readImageForm(form, teamId);
  demand(!pendingReferenceUpload, "请先核对绘图参考图片");
  // A form that still holds `unboundModel` fails here, so the model's id has to be filled in
  // before validation.
  const fits = modelId === model.id && prompt.trim() !== "" && canUse(model, form);
  demand(fits, "请核对文字描述、参考图与当前模型的图片规格");
  return form;
}

/** Gives the fingerprint of the reference picture that the service priced. */
function pricedReference(value: unknown, form: ImageForm): string | undefined {
  const refusal = "绘图报价中的描述、画幅或参考图与当前页面不同";
  // The order compared here includes the prompt and the reference, which the fields of the quote
  // itself do not fully cover.
  const { isSame, referenceSha256 } = readPriced(value, orderOf(form), refusal);
  demand(isSame, refusal);
  return referenceSha256;
}

const readQuoteFields = reader(
  v.object({
    teamId: wholeNumber(1),
    model: v.string(),
    ...priceFields,
    referenceCount: v.number(),
    styleId: v.number(),
    proportionId: v.number(),
    quality: label(40),
    resolution: text(40),
  }),
  "图片报价与当前配置不一致",
);

const readQuoteParts = reader(
  v.object({ template: v.optional(v.unknown()), drawingInput: v.optional(v.unknown()) }),
  "图片报价与当前配置不一致",
);

/** The price of exactly this form. */
export function readImageQuote(reply: unknown, teamId: number, form: ImageForm) {
  const parts = readQuoteParts(reply);
  // Rebuilt with its fields in a fixed order, which the comparison as JSON further down relies on.
  const template = parts.template === undefined ? undefined : readImageOrigin(parts.template);
  const referenceSha256 =
    parts.drawingInput === undefined ? undefined : pricedReference(parts.drawingInput, form);
  // The team is taken out under another name so that it can be checked; the result carries the
  // caller's `teamId`, equal by then.
  const { teamId: payer, ...quote } = readQuoteFields(reply);
  // The price must repeat each setting. With a reference in the form the count has to be 1, so a
  // price for 0 pictures is refused, and a template must be the same or absent on both sides.
  const isSame =
    payer === teamId &&
    quote.model === form.modelId &&
    quote.styleId === form.styleId &&
    quote.proportionId === form.proportionId &&
    quote.referenceCount === (form.reference ? 1 : 0) &&
    sameJson(template, form.template);
  demand(isSame, "图片报价与当前配置不一致");
  return {
    teamId,
    ...(referenceSha256 && { referenceSha256 }),
    ...quote,
    ...(template && { template }),
  };
}

export type ImageQuote = ReturnType<typeof readImageQuote>;

/** Turns a template of the catalog into the start of a form; nothing is sent or charged for it. */
export async function imageTemplateSeed(template: OrlimTemplate): Promise<DrawingSeed> {
  const { id, title } = template;
  const origin = readImageOrigin({ id, title, kind: "image-generation" });
  // The id and title are known by now; this compares the whole entry, so a copy with other
  // contents is refused.
  const row = templates.find((known) => known.id === id);
  demand(sameJson(row, template), "原图片模板内容已变化");
  const prompt = await orlimTemplateText(id);
  const { paramList = [] } = template;
  // An empty text or a missing parameter list is refused too. Both named parameters have to be
  // there before the profile's defaults are used for style and proportion.
  const isKnown = prompt && paramList.includes("通用智能3.0") && paramList.includes("3:4");
  demand(isKnown, "此图片模板参数仍需核对，未提交生成或扣费");
  const { defaultStyle: styleId, defaultProportion: proportionId } = drawingProfile;
  return { ...origin, prompt, styleId, proportionId };
}
