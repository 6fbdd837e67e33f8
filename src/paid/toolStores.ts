import type { Reader } from "@/core/records";
import { type FormDrafts, formDrafts } from "@/core/storage/drafts";
import { type OperationReceipt, operationReceipts, type Receipts } from "./operationReceipts";

interface StoresOptions<Form, Receipt> {
  /** As in "music-form" and "music-receipt". */
  name: string;
  /** Whose they are: the account, its team, and what else has stores of its own. */
  place: (string | number)[];
  noun: string;
  readForm: Reader<Form>;
  readReceipt(text: string): Receipt;
}

export interface ToolStores<Form, Receipt> {
  drafts: FormDrafts<Form>;
  receipts: Receipts<Receipt>;
}

/** Where a tool keeps its draft and the receipt of its pending operation. */
export function toolStores<Form, Receipt extends OperationReceipt>({
  name,
  place,
  noun,
  readForm,
  readReceipt,
}: StoresOptions<Form, Receipt>): ToolStores<Form, Receipt> {
  const key = (kind: string) => `tarvo.mobile.${name}-${kind}.v1:${place.join(":")}`;
  return {
    drafts: formDrafts(key("form"), readForm),
    receipts: operationReceipts(key("receipt"), noun, readReceipt),
  };
}
