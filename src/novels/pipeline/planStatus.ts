/*
 * Checks an answer about a plan against the quote it was ordered under, and reduces it to status,
 * retryable and message. A completed answer must also carry a plan that readPipelinePlan accepts
 * for the quoted topic.
 */
import * as v from "valibot";
import { parseJson, reader, text, uuid } from "@/core/records";
import { sha256 } from "@/platform/random";
import { type PlanQuote, readPipelinePlan } from "./pipelinePlan";

/**
 * The literals come from this request and quote, so the reader is built per answer; a reply that
 * differs in team, model, topic or points is refused.
 */
const readStatus = (requestId: string, quote: PlanQuote) =>
  reader(
    v.object({
      teamId: v.literal(quote.teamId),
      profileId: v.literal(quote.profileId),
      requestId: v.pipe(uuid, v.literal(requestId)),
      model: v.literal(quote.model),
      topic: v.literal(quote.topic),
      points: v.literal(quote.points),
      bucket: v.literal(quote.bucket),
      status: v.picklist(["completed", "failed", "unconfirmed"]),
      mediaReady: v.literal(false),
      /** It may be sent again under its id. */
      retryable: v.boolean(),
      message: text(500),
      content: text(24_000),
      plan: v.optional(v.unknown()),
    }),
    "原角色分镜结果与确认报价不一致",
  );

const readSource = reader(v.object({ content: v.string() }), "原角色分镜结果与确认报价不一致");

/** What became of a plan. A finished one has to be of the very text that was priced. */
export async function readPlanStatus(value: unknown, requestId: string, quote: PlanQuote) {
  const { plan, status, retryable, message } = readStatus(requestId, quote)(value);
  // The story is the content field of the topic's JSON, but the hash is taken of the whole topic
  // string. With another status the plan stays unread.
  if (status === "completed")
    readPipelinePlan(plan, readSource(parseJson(quote.topic)), await sha256(quote.topic));
  return { status, retryable, message };
}

export type PlanStatus = Awaited<ReturnType<typeof readPlanStatus>>;
