import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  parseJson,
  quoteToken,
  type RecordOf,
  reader,
  uuid,
  wholeNumber,
} from "@/core/records";
import { isSpokenFrom, speechBinding } from "./speechBinding";
import { readSynthesisForm, type SynthesisForm, type SynthesisTool } from "./synthesisForm";

const price = { points: amount, bucket, quoteToken };

/** The price of exactly this form. */
export function readSynthesisQuote(
  reply: unknown,
  tool: SynthesisTool,
  { teamId, requestId }: { teamId: number; requestId: string },
  form: SynthesisForm,
) {
  const quote = v.object({
    profileId: v.literal(tool.profileId),
    teamId: v.literal(teamId),
    requestId: v.pipe(uuid, v.literal(requestId)),
    ...price,
    expiresAt: wholeNumber(1),
  });
  /** The voice is made after a sample, and isn't quite the same. */
  const declared = v.object({
    reconstruction: v.literal(true),
    originalVoiceExact: v.literal(false),
    originalOutputSpecVerified: v.literal(false),
  });
  const words = "原文案配音报价身份或费用无效";
  const read = reader(quote, words)(reply);
  reader(declared, words)(reply);
  const binding = speechBinding(tool)(reply);
  demand(isSpokenFrom(form, binding), "配音报价改变了原文、配音员或背景音乐");
  return { ...read, ...binding };
}

export type SynthesisQuote = RecordOf<typeof readSynthesisQuote>;

/** The local record of a speech that was agreed to. */
export function readSynthesisReceipt(stored: string, tool: SynthesisTool, teamId: number) {
  const receipt = v.object({
    teamId: v.literal(teamId),
    requestId: uuid,
    quoteToken,
    form: v.unknown(),
    binding: v.unknown(),
    points: amount,
    bucket,
  });
  const read = reader(receipt, "原文案配音回执待核对，已暂停新提交")(parseJson(stored));
  const form = readSynthesisForm(tool)(read.form);
  const binding = speechBinding(tool)(read.binding);
  demand(isSpokenFrom(form, binding), "原配音回执与文本、配音员或音乐不一致");
  return { ...read, form, binding };
}

export type SynthesisReceipt = RecordOf<typeof readSynthesisReceipt>;
