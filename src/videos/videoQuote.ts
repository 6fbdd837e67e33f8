/*
 * Turns a reply into a quote, or refuses it when it was made for another entry, input, template or
 * picture than the form's. The reply is read twice: first loosely, so that each of these parts can
 * fail with its own message, then against literals taken from the form. What comes back joins the
 * binding and the terms, and PricedVideo adds the funds that are read later.
 */
import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson } from "@/core/records";
import { readVideoEntry, type VideoEntry } from "@/films/videoEntry";
import type { QuoteFunds } from "@/films/videoFunds";
import { readVideoInput } from "@/films/videoInput";
import { priceFields } from "@/paid/receiptReader";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { referenceCount, type VideoForm } from "./videoForm";
import { assertVideoInputMatchesForm, frameModeOf } from "./videoWish";

const otherForm = "报价与当前视频配置不一致";
const readFields = reader(
  v.object({
    lumoEntry: v.optional(v.unknown()),
    entryProfileId: v.optional(v.unknown()),
    binding: v.optional(v.unknown()),
    template: v.optional(v.unknown()),
    referenceHash: v.optional(v.unknown()),
  }),
  otherForm,
);

/**
 * Both the reply's and the form's template go through this, so sameJson compares two values read
 * in the same way.
 */
const originOf = (value: unknown) =>
  value === undefined ? undefined : readOrlimTemplateOrigin(value);

/** The price of exactly this form. */
export function readVideoQuote(
  reply: unknown,
  teamId: number,
  form: VideoForm,
  expectedEntry?: VideoEntry,
) {
  const { lumoEntry, referenceHash, ...fields } = readFields(reply);
  demand(lumoEntry === undefined, "电商报价不能用于标准版创作");
  const entryProfileId = readVideoEntry(fields.entryProfileId);
  // Without an expected entry, whatever entry the reply names is accepted.
  const isOfEntry = !expectedEntry || entryProfileId === expectedEntry;
  demand(isOfEntry, "视频报价与当前创作入口不一致");
  const binding = readVideoInput(fields.binding);
  // The entry may be named by the quote or by its binding, but not by both.
  demand(!entryProfileId || !binding?.profileId, "视频报价入口混用");
  demand(binding, "视频报价缺少本次输入绑定，请更新服务后重试");
  assertVideoInputMatchesForm(binding, form);
  const template = originOf(fields.template);
  demand(sameJson(template, originOf(form.template)), "报价与原模板不一致");
  const isOfPicture = !form.scriptImage || referenceHash === form.scriptImage.sha256;
  demand(isOfPicture, "报价与AI剧本商品图不一致");
  const terms = reader(
    v.object({
      teamId: v.literal(teamId),
      model: v.literal(form.modelId),
      ...priceFields,
      /** What will be seen, said and read in the film, one after the other. */
      told: v.optional(v.array(v.string()), []),
      referenceCount: v.literal(referenceCount(form)),
      referenceMode: v.optional(v.literal(frameModeOf(form) ?? "")),
    }),
    otherForm,
  )(reply);
  // The reader lets a reply leave referenceMode out, so it is compared once more: when the form
  // has a mode, the reply must name it.
  demand(terms.referenceMode === frameModeOf(form), otherForm);
  return {
    binding,
    ...(entryProfileId && { entryProfileId }),
    ...terms,
    ...(template && { template }),
  };
}

export type VideoQuote = RecordOf<typeof readVideoQuote>;

/**
 * A quote without funds can't be ordered: the payment asks for a shortfall of exactly 0, and
 * refreshing clears the funds before reading them anew.
 */
export interface PricedVideo extends VideoQuote {
  /** What the team has to pay it with; none while that could not be read. */
  funds?: QuoteFunds;
}
