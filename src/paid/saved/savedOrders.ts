import * as v from "valibot";
import { quoteToken, reader, uuid, wholeNumber } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { receiptFields, receiptReader } from "../receiptReader";

interface OrderedTool<Form, Binding> {
  profileId: number;
  readForm(value: unknown, teamId: number): Form;
  /** What is bought, and for how much. With a form it has to be exactly that form. */
  binding(value: unknown, form?: Form): Binding;
  refusals: { quote: string; receipt: string };
}

/** What a saved task is ordered with: its price, and the receipt of what was agreed to. */
export function savedOrders<Form, Binding extends object>(tool: OrderedTool<Form, Binding>) {
  const { profileId, readForm, binding, refusals } = tool;

  /** The price of exactly this form. */
  function readQuote(reply: unknown, teamId: number, requestId: string, form: Form) {
    const quote = v.object({
      profileId: v.literal(profileId),
      teamId: v.literal(teamId),
      requestId: v.pipe(uuid, v.literal(requestId)),
      expiresAt: wholeNumber(1),
      quoteToken,
    });
    const priced = readForm(form, teamId);
    const { expiresAt, quoteToken: token, ...owner } = reader(quote, refusals.quote)(reply);
    return { ...owner, ...binding(reply, priced), expiresAt, quoteToken: token };
  }

  function readReceipt(stored: string, teamId: number) {
    const fields = { ...receiptFields(teamId), form: v.unknown(), binding: v.unknown() };
    const receipt = receiptReader(fields, refusals.receipt)(stored);
    const form = readForm(receipt.form, teamId);
    return { ...receipt, form, binding: binding(receipt.binding, form) };
  }

  /** What the phone keeps of a price that was agreed to. */
  function receiptOf(quote: ReturnType<typeof readQuote>, form: Form) {
    const { teamId, requestId, quoteToken } = quote;
    return { teamId, requestId, quoteToken, form, binding: binding(quote, form) };
  }

  return { profileId, readForm, readQuote, readReceipt, receiptOf };
}

interface Fingerprint {
  fileId: number;
  bytes: number;
  mime: string;
}

/** Whether a price was made for this file. */
export const isPriced = ({ fileId, bytes, mime }: Fingerprint, file?: CloudFile) =>
  file?.id === fileId && file.size === bytes && file.mime === mime;
