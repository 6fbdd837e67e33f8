import * as v from "valibot";
import { parseJson, quoteToken, reader, uuid, wholeNumber } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";

interface FilmTool<Form, Binding> {
  profileId: number;
  readForm(value: unknown, teamId: number): Form;
  /** What is bought, and for how much. With a form it has to be exactly that form. */
  binding(value: unknown, form?: Form): Binding;
  refusals: { quote: string; receipt: string };
}

/** What the films of avatars are ordered with. */
export function filmOrders<Form, Binding extends object>(tool: FilmTool<Form, Binding>) {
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

  /** The local record of a film that was agreed to. */
  function readReceipt(stored: string, teamId: number) {
    const receipt = v.object({
      teamId: v.literal(teamId),
      requestId: uuid,
      quoteToken,
      form: v.unknown(),
      binding: v.unknown(),
    });
    const read = reader(receipt, refusals.receipt)(parseJson(stored));
    const form = readForm(read.form, teamId);
    return { ...read, form, binding: binding(read.binding, form) };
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
