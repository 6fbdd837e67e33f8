/*
 * Accepts a price only if it belongs to the given form, team and entry, and then works out whether
 * a wallet can pay it. The reply is read twice: first loosely, so that each mismatch gets its own
 * message, then strictly against values taken from the form. The checked quote goes on to
 * videoQuoteFunds, which picks the balance by the quote's bucket and compares in whole thousandths
 * of a point.
 */
import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  quoteToken,
  type RecordOf,
  reader,
  sameJson,
} from "@/core/records";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { referenceCount, type VideoForm } from "./videoForm";
import { assertVideoInputMatchesForm, frameModeOf, readVideoInput } from "./videoInput";
import { readVideoEntry, type VideoEntry } from "./videoModels";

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
  const isOfEntry = !expectedEntry || entryProfileId === expectedEntry;
  demand(isOfEntry, "视频报价与当前创作入口不一致");
  const binding = readVideoInput(fields.binding);
  // The entry may be named on the quote or inside its binding, but not in both places.
  demand(!entryProfileId || !binding?.profileId, "视频报价入口混用");
  demand(binding, "视频报价缺少本次输入绑定，请更新服务后重试");
  assertVideoInputMatchesForm(binding, form);
  const template = originOf(fields.template);
  demand(sameJson(template, originOf(form.template)), "报价与原模板不一致");
  const isOfPicture = !form.scriptImage || referenceHash === form.scriptImage.sha256;
  demand(isOfPicture, "报价与AI剧本商品图不一致");
  // This reader is built on each call because its literals come from the team and the form at
  // hand. It reads the whole reply again, since the loose reader kept none of these fields.
  const terms = reader(
    v.object({
      teamId: v.literal(teamId),
      model: v.literal(form.modelId),
      points: amount,
      bucket,
      expiresAt: v.pipe(v.number(), v.finite()),
      quoteToken,
      referenceCount: v.literal(referenceCount(form)),
      referenceMode: v.optional(v.literal(frameModeOf(form) ?? "")),
    }),
    otherForm,
  )(reply);
  // The schema alone is too lenient: it lets a missing mode pass for a form with frames, and an
  // empty string for a form without them. This comparison refuses both.
  demand(terms.referenceMode === frameModeOf(form), otherForm);
  return {
    binding,
    ...(entryProfileId && { entryProfileId }),
    ...terms,
    ...(template && { template }),
  };
}

export type VideoQuote = RecordOf<typeof readVideoQuote>;

const readOwner = reader(
  v.object({
    accountId: v.unknown(),
    teamId: v.unknown(),
    fundingType: v.optional(v.unknown()),
    fundingTeamId: v.optional(v.unknown()),
  }),
  "当前报价的账号或团队已变化，请返回原团队核对",
);
const balance = v.nullish(v.unknown());
const readBalances = reader(
  v.object({ aigcBalance: balance, basicBalance: balance, balance }),
  "暂时无法读取本次报价对应的算力余额",
);

const toMilli = (points: number) => Math.round(points * 1000);

/** What the team has in the bucket that pays, and how much of the price it lacks. */
export function videoQuoteFunds(
  wallet: unknown,
  accountId: string,
  quote: Pick<VideoQuote, "teamId" | "bucket" | "points">,
) {
  const owner = readOwner(wallet);
  // Only team funding that names a different team is refused. Other funding types, and team
  // funding without a team id, pass here.
  const isOfTeam =
    owner.fundingType !== "team" ||
    owner.fundingTeamId === undefined ||
    owner.fundingTeamId === quote.teamId;
  const isOurs = owner.accountId === accountId && owner.teamId === quote.teamId && isOfTeam;
  demand(isOurs, "当前报价的账号或团队已变化，请返回原团队核对");
  const { aigcBalance, basicBalance, balance: whole } = readBalances(wallet);
  // A basic balance of 0 is kept; only null or undefined falls back to the general balance.
  const available = quote.bucket === "aigc" ? aigcBalance : (basicBalance ?? whole);
  // The amount check comes first, so toMilli runs on numbers only. Safe integers keep the
  // subtraction below exact.
  const isKnown =
    v.is(amount, available) && [available, quote.points].map(toMilli).every(Number.isSafeInteger);
  demand(isKnown, "暂时无法读取本次报价对应的算力余额");
  // Both sides are rounded before they are compared. With 0.0004 available and a price of 0.001
  // this is 1 - 0 = 1 thousandth, so 0.001 is lacking; a surplus gives 0.
  const shortfall = Math.max(0, toMilli(quote.points) - toMilli(available)) / 1000;
  return { available, shortfall };
}

export type QuoteFunds = RecordOf<typeof videoQuoteFunds>;
