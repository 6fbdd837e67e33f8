/*
 * Checks what comes back from the service and from the phone before other code uses it; each
 * reader throws its own message when something doesn't fit. A quote is read against the order, a
 * receipt joins that quote to a request id, and a result is read against the receipt. History rows
 * come without a receipt, so one is made from the row itself and the same result reader applies.
 */
import * as v from "valibot";
import { amount, bucket, demand, type RecordOf, reader, text, uuid } from "@/core/records";
import { ownerFields, receiptReader } from "@/paid/receiptReader";
import { readTaskPage } from "@/paid/taskHistory";
import { textModels } from "@/paid/textModels";
import {
  readTextModels,
  readTextQuote,
  readTextResult,
  type TextQuote,
  type TextResult,
} from "@/paid/textRequests";
import {
  lyricsWritingProfile,
  type WritingProfile,
  writingProfileTable,
} from "./catalog/writingCatalog";

export type WritingQuote = TextQuote;
export type WritingResult = TextResult;

export function writingProfile(id: number): WritingProfile {
  const profile = id === lyricsWritingProfile.id ? lyricsWritingProfile : writingProfileTable[id];
  // An id missing from the table gives undefined, which fails here too, as does an entry filed
  // under a number other than its own id.
  demand(profile?.id === id, "原文字工具身份尚未核验");
  return profile;
}

/** Whether the tool writes texts. */
export const writingSupported = (id: number) => [0, 4001].includes(writingProfile(id).otherSupport);

export const readWritingModels = (reply: unknown, teamId: number, profileId: number) =>
  readTextModels(
    reply,
    { teamId, profileId },
    { otherTool: "文字模型目录不属于当前团队与工具", badModel: "文字模型规格无效" },
  );

export type WritingModel = RecordOf<typeof readWritingModels>[number];

const otherQuote = "文字报价与原功能、本次输入或团队不一致";

/** The price of a topic, which the service repeats without the white space around it. */
export function readWritingQuote(
  reply: unknown,
  teamId: number,
  profileId: number,
  model: string,
  topic: string,
): WritingQuote {
  const { otherSupport, maxToken } = writingProfile(profileId);
  const order = { teamId, profileId, model, topic: topic.trim() };
  // The length is taken after trimming, so white space around a topic doesn't count towards the
  // limit. Support 1 passes here although writingSupported leaves it out.
  demand([0, 1, 4001].includes(otherSupport) && order.topic.length <= maxToken, otherQuote);
  return readTextQuote(reply, order, otherQuote);
}

const readQuoted = reader(v.object({ model: v.string(), topic: v.string() }), otherQuote);

/** The local record of one paid text. It is there before the text is ordered. */
export function readWritingReceipt(stored: string, teamId: number, profileId: number) {
  const { requestId, quote } = receiptReader(
    {
      ...ownerFields({ teamId, profileId }),
      requestId: uuid,
      quote: v.unknown(),
    },
    "原文字回执不属于当前工具或团队",
  )(stored);
  // The quote is still unknown at this point. Its model and topic are picked out first because
  // readWritingQuote needs them as the order to compare with.
  const { model, topic } = readQuoted(quote);
  // A stored topic such as "夏夜\n" is refused, not trimmed, since a quote carries the topic without
  // white space.
  const isTrimmed = topic === topic.trim();
  demand(isTrimmed, otherQuote);
  return {
    teamId,
    profileId,
    requestId,
    quote: readWritingQuote(quote, teamId, profileId, model, topic),
  };
}

export type WritingReceipt = RecordOf<typeof readWritingReceipt>;

export const readWritingResult = (
  reply: unknown,
  receipt: Pick<WritingReceipt, "requestId" | "quote">,
): WritingResult =>
  readTextResult(reply, receipt, { longest: 6000, message: "原文字结果与此次输入或回执不一致" });

/** What an earlier text was ordered with, as far as the history tells. */
export const historyReceipt = ({ requestId, ...ordered }: Omit<WritingQuote, Terms> & Named) => ({
  requestId,
  quote: { ...ordered, pricingVersion: "history", expiresAt: 1, quoteToken: "history-only" },
});

/**
 * A history row is read without these three, so historyReceipt fills in fixed values. Such a
 * receipt serves to check a result; its token didn't come with a quote.
 */
type Terms = "pricingVersion" | "expiresAt" | "quoteToken";
interface Named {
  requestId: string;
}

/** One page of what was written with a tool. */
export function readWritingHistory(
  reply: unknown,
  teamId: number,
  profileId: number,
  page: number,
) {
  const { maxToken } = writingProfile(profileId);
  // Reads what the row says it was ordered with. Unlike a draft, a record must have a topic of at
  // least one character.
  const readOrdered = reader(
    v.object({
      requestId: uuid,
      model: v.picklist(textModels),
      topic: v.pipe(text(maxToken), v.minLength(1)),
      points: amount,
      bucket,
    }),
    "文字记录输入无效",
  );
  // Team and tool come from the arguments, not from the row, so a row of team 8 in the history of
  // team 7 fails the comparison.
  const readRow = (row: unknown) =>
    readWritingResult(row, historyReceipt({ teamId, profileId, ...readOrdered(row) }));
  return readTaskPage(reply, { teamId, profileId, page }, readRow, {
    otherPage: "文字记录分页或所属功能不一致",
    repeated: "文字记录重复",
  });
}

/** What the user has written until now. */
export function writingDraft(stored: unknown, profileId: number) {
  const { maxToken } = writingProfile(profileId);
  // The literal refuses a draft saved for another tool. The model may be left out, but an empty
  // string isn't in the list and fails.
  const draft = v.object({
    profileId: v.literal(profileId),
    topic: text(maxToken),
    model: v.optional(v.picklist(textModels)),
  });
  return reader(draft, "原文字草稿与当前工具不一致")(stored);
}
