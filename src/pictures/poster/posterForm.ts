/*
 * Decides what counts as a valid poster order, for stored drafts as well as for the service's
 * quotes. There are two kinds: the tool's own posters, with a free choice of ratio and perhaps an
 * example, and posters of a catalog template, whose style and ratio are fixed. readPosterForm
 * enforces this split, and the later checks build on it. Failed checks are thrown through demand
 * or a reader with a message for the user.
 */
import * as v from "valibot";
import { demand, label, reader, sameJson, text } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import type { ImageModel } from "@/paid/imageModels";
import { readPhoto } from "@/paid/readPhoto";
import { priceFields } from "@/paid/receiptReader";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { readPriced, takesOrder } from "../pictureOrder";
import {
  posterExample,
  posterProportionId,
  posterRatio,
  posterStyles,
  posterTool,
} from "./posterTool";

/** The catalog template that a poster was made from. */
export interface PosterTemplateOrigin {
  id: number;
  title: string;
  kind: "poster-generation";
}

const unknownTemplate = "原海报模板身份无法核验";
/**
 * The object is strict, so a stored origin with an extra field is refused, not trimmed.
 */
const readOriginFields = reader(
  v.strictObject({ id: v.number(), title: v.string(), kind: v.literal("poster-generation") }),
  unknownTemplate,
);

/** A template by its id alone. */
export const posterOrigin = (id: number): PosterTemplateOrigin =>
  readPosterOrigin({
    id,
    title: orlimTemplates.find((known) => known.id === id)?.title,
    kind: "poster-generation",
  });

/**
 * Trusts the catalog and not the record: id, title, style, model and ratio must all agree with one
 * row of this tool. A template that was renamed in the catalog is therefore refused under its old
 * title.
 */
export function readPosterOrigin(value: unknown): PosterTemplateOrigin {
  const { id, title, kind } = readOriginFields(value);
  const row = orlimTemplates.find(
    (known) => known.insId === posterTool.profileId && known.id === id,
  );
  // With no matching row everything here is undefined, the title comparison fails, and the refusal
  // below follows.
  const { styleId, modelId, paramList = [] } = row ?? {};
  // The first parameter is skipped; the second must be the name of the template style and the
  // third the name of the tool's usual ratio.
  const [, model, ratio] = paramList;
  const { template } = posterStyles;
  const isKnown =
    row?.title === title &&
    styleId === template.id &&
    modelId === template.id &&
    model === template.name &&
    ratio === posterRatio(posterProportionId).name;
  demand(isKnown, unknownTemplate);
  return { id, title, kind };
}

const unreadableForm = "原海报配置记录无效";
/**
 * Fields typed as unknown are only let through here. Their real checks need the catalog or the
 * team and follow in readPosterForm.
 */
const readFormFields = reader(
  v.strictObject({
    profileId: v.literal(posterTool.profileId),
    modelId: v.union([v.literal(""), label()]),
    prompt: text(10_000),
    styleId: v.unknown(),
    proportionId: v.unknown(),
    reference: v.optional(v.unknown()),
    exampleId: v.optional(v.unknown()),
    legacyTemplate: v.optional(v.unknown()),
  }),
  unreadableForm,
);

/**
 * A valid form never has both exampleId and legacyTemplate, and styleId follows from whether there
 * is a template.
 */
export interface PosterForm {
  profileId: number;
  /** Empty until one is chosen. */
  modelId: string;
  prompt: string;
  styleId: number;
  proportionId: number;
  reference?: CloudFile;
  /** The example of the catalog that the prompt is from. */
  exampleId?: number;
  legacyTemplate?: PosterTemplateOrigin;
}

/** Forms are compared as JSON text, so their fields always come in this order. */
export function readPosterForm(value: unknown, teamId: number): PosterForm {
  const { reference, exampleId, legacyTemplate, ...fields } = readFormFields(value);
  const isOfTemplate = legacyTemplate !== undefined;
  // The style isn't a free choice: a template decides it, and a stored value that differs makes
  // the form invalid.
  const styleId = (isOfTemplate ? posterStyles.template : posterStyles.own).id;
  // A template also fixes the ratio, while a poster of the tool's own may have another one that
  // posterRatio knows.
  const isOfStyle =
    fields.styleId === styleId && (!isOfTemplate || fields.proportionId === posterProportionId);
  demand(isOfStyle, unreadableForm);
  const proportionId = posterRatio(fields.proportionId).id;
  const example = exampleId === undefined ? undefined : posterExample(exampleId);
  demand(!example || !isOfTemplate, "海报示例与旧模板身份不能混用");
  // Setting styleId and proportionId after the spread replaces their values but keeps their
  // places. Optional fields are left out when absent, not set to undefined, so equal forms give
  // equal text.
  return {
    ...fields,
    styleId,
    proportionId,
    ...(reference !== undefined && { reference: readReference(reference, teamId) }),
    ...(example && { exampleId: example.id }),
    ...(isOfTemplate && { legacyTemplate: readPosterOrigin(legacyTemplate) }),
  };
}

const readReference = (value: unknown, teamId: number) =>
  readPhoto(value, teamId, "海报参考图须为本团队已核验的10M以内jpg/png图片");

/**
 * Describes the order in the terms shared with other picture tools. Both the choice of models and
 * the check of the quote use it, so they can't disagree on what is being ordered.
 */
const orderOf = ({ prompt, proportionId, reference }: PosterForm) => ({
  prompt,
  ratio: posterRatio(proportionId).name,
  reference,
  referenceMode: 2,
});

/** Whether a model can make the poster, as far as its form is filled in. */
export const canMake = (model: ImageModel, form: PosterForm) => takesOrder(model, orderOf(form));

export const unfitPoster = "请核对海报原文、参考图和所选模型的图片规格";

/**
 * Stricter than canMake: the form must name exactly this model, and its prompt must be more than
 * spaces.
 */
export function validatePosterForm(
  form: PosterForm,
  model: ImageModel,
  teamId: number,
): PosterForm {
  // Reading the form again repeats the checks on team, template and example. The caller still gets
  // its own object back, not the copy made here.
  const { modelId, prompt } = readPosterForm(form, teamId);
  const fits = modelId === model.id && prompt.trim() !== "" && canMake(model, form);
  demand(fits, unfitPoster);
  return form;
}

/**
 * Gives the fingerprint of the reference picture that the service priced. Only posters made from a
 * template are held to the rest of what it says.
 */
function pricedReference(value: unknown, form: PosterForm): string | undefined {
  const { legacyTemplate } = form;
  // A poster of the tool's own may come back without these details and then simply has no
  // fingerprint. For a template the missing part goes on to the reader below.
  if (value === undefined && !legacyTemplate) return undefined;
  const refusal = "海报报价中的原文、画幅或参考图已变化";
  const { isSame, referenceSha256 } = readPriced(value, orderOf(form), refusal);
  // With isSame false, a poster of the tool's own still passes and keeps its fingerprint, while
  // one of a template is refused.
  demand(!legacyTemplate || isSame, refusal);
  return referenceSha256;
}

const otherQuote = "海报报价与当前原文配置不一致";
const readQuoteParts = reader(
  v.object({
    posterInput: v.optional(v.unknown()),
    template: v.optional(v.unknown()),
    example: v.optional(v.unknown()),
  }),
  otherQuote,
);

/** The price of exactly this form. */
export function readPosterQuote(
  reply: unknown,
  teamId: number,
  form: PosterForm,
  model: ImageModel,
) {
  // Each of these must return in the reply unchanged. With a reference the count has to be 1,
  // without one 0, and quality and resolution must be the model's defaults.
  const { modelId, styleId, proportionId, reference, exampleId, legacyTemplate } = form;
  const parts = readQuoteParts(reply);
  const example = exampleId === undefined ? undefined : posterExample(exampleId);
  const referenceSha256 = pricedReference(parts.posterInput, form);
  const template = parts.template === undefined ? undefined : readPosterOrigin(parts.template);
  const quote = reader(
    v.object({
      profileId: v.literal(posterTool.profileId),
      teamId: v.literal(teamId),
      model: v.literal(modelId),
      ...priceFields,
      referenceCount: v.literal(reference ? 1 : 0),
      styleId: v.literal(styleId),
      proportionId: v.literal(proportionId),
      quality: v.literal(model.defaultQuality),
      resolution: v.literal(model.defaultResolution),
    }),
    otherQuote,
  )(reply);
  // Works in both directions: a reply that leaves out the form's template is refused, and so is
  // one that names a template or example the form doesn't have.
  const isSame = sameJson(template, legacyTemplate) && sameJson(parts.example, example);
  demand(isSame, otherQuote);
  // The values come from the checked parts and not from the raw reply, so unknown fields of the
  // reply don't get into the quote.
  return {
    ...(referenceSha256 && { referenceSha256 }),
    ...quote,
    ...(template && { template }),
    ...(example && { example }),
  };
}
