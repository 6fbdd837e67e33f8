/*
 * Checks what passes between a speech form, its quote and the stored receipt. A quote is accepted
 * only if it repeats the form it was asked for, and a receipt is built from that quote and checked
 * the same way when read back. Both go through the same binding reader, so the two can't drift
 * apart in what they accept.
 */
import * as v from "valibot";
import { amount, bucket, demand, type RecordOf, reader, uuid, wholeNumber } from "@/core/records";
import { receiptFields, receiptReader } from "@/paid/receiptReader";
import { isSpokenFrom, speechBinding } from "./speechBinding";
import { readSynthesisForm, type SynthesisForm, type SynthesisTool } from "./synthesisForm";

const price = { points: amount, bucket };

/** The voice is made after a sample, and isn't quite the same. */
const readDeclared = reader(
  v.object({
    reconstruction: v.literal(true),
    originalVoiceExact: v.literal(false),
    originalOutputSpecVerified: v.literal(false),
  }),
  "原文案配音报价身份或费用无效",
);

/** What a speech is ordered with. */
export function synthesisOrders(tool: SynthesisTool) {
  const { profileId } = tool;
  const readForm = readSynthesisForm(tool);
  const readBinding = speechBinding(tool);

  /** The price of exactly this form. */
  function readQuote(reply: unknown, teamId: number, requestId: string, form: SynthesisForm) {
    // The literal request id refuses an answer that belongs to another request.
    const quote = v.object({
      profileId: v.literal(profileId),
      ...receiptFields(teamId),
      requestId: v.pipe(uuid, v.literal(requestId)),
      ...price,
      expiresAt: wholeNumber(1),
    });
    const read = reader(quote, "原文案配音报价身份或费用无效")(reply);
    // The same reply is read three times, each reader looking only at its own fields.
    readDeclared(reply);
    const binding = readBinding(reply);
    demand(isSpokenFrom(form, binding), "配音报价改变了原文、配音员或背景音乐");
    return { ...read, ...binding };
  }

  function readReceipt(stored: string, teamId: number) {
    // Form and binding are let through unread here, since each has its own reader below.
    const fields = { ...receiptFields(teamId), form: v.unknown(), binding: v.unknown(), ...price };
    const receipt = receiptReader(fields, "原文案配音回执待核对，已暂停新提交")(stored);
    const form = readForm(receipt.form);
    const binding = readBinding(receipt.binding);
    demand(isSpokenFrom(form, binding), "原配音回执与文本、配音员或音乐不一致");
    return { ...receipt, form, binding };
  }

  /** What the phone keeps of a price that was agreed to. */
  function receiptOf(quote: ReturnType<typeof readQuote>, form: SynthesisForm) {
    const { teamId, requestId, quoteToken, points, bucket, ...priced } = quote;
    const { source, model, output, componentHash, segmentsTotal } = priced;
    // expiresAt is left behind, and the profile id survives inside `source`. Only these five
    // fields form the binding that readReceipt reads again.
    const binding = { source, model, output, componentHash, segmentsTotal };
    return { teamId, requestId, quoteToken, form, binding, points, bucket };
  }

  return { profileId, readForm, readQuote, readReceipt, receiptOf };
}

export type SynthesisReceipt = ReturnType<RecordOf<typeof synthesisOrders>["readReceipt"]>;
