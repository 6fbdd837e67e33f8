import { createSerial } from "@/core/flow/serial";
import { demand } from "@/core/records";
import { accountTexts } from "@/core/storage/accountStorage";

/** A plan of the desktop client, as the phone names it: by the request that it answers. */
export interface DraftPlace {
  accountId: string;
  teamId: number;
  draftRequestId: string;
}

interface ReceiptHead {
  teamId: number;
  draftRequestId: string;
  /** Made on the phone, and stored before anything is sent. */
  requestId: string;
}

/** What is known of the confirmation of a budget. */
export interface DesktopReceipt extends ReceiptHead {
  /** Of the quote that was agreed to; only while the outcome is open. */
  quoteToken?: string;
  kind: "pending" | "accepted" | "stopped";
}

/** What is known of the start of a task. */
export interface DesktopTaskReceipt extends ReceiptHead {
  budgetId: string;
}

type Receipt = DesktopReceipt | DesktopTaskReceipt;

const keyOf = (name: string, { accountId, teamId, draftRequestId }: DraftPlace) =>
  `tarvo.mobile.${name}.v1:${accountId}:${teamId}:${draftRequestId}`;
export const budgetReceiptKey = (place: DraftPlace) => keyOf("desktop-budget", place);
export const taskReceiptKey = (place: DraftPlace) => keyOf("desktop-task", place);

const serial = createSerial();
const kindOf = (receipt: Receipt) => ("kind" in receipt ? receipt.kind : undefined);
const isOfSameDraft = (one: Receipt, other: Receipt) =>
  one.teamId === other.teamId && one.draftRequestId === other.draftRequestId;

/** Tasks are read again and again, and mostly tell nothing new. */
async function write(key: string, receipt: Receipt) {
  const text = JSON.stringify(receipt);
  if ((await accountTexts.read(key)) !== text) await accountTexts.write(key, text);
}

async function readStored(key: string): Promise<Receipt | undefined> {
  const text = await accountTexts.read(key);
  return text === null ? undefined : JSON.parse(text);
}

/** The stored text; those who know what it has to hold read it. */
export const readDesktopReceipt = (key: string) => serial(key, () => accountTexts.read(key));

/** Begins something new. It takes the place of an earlier one only when that is named, and has ended. */
export const startDesktopReceipt = (key: string, receipt: Receipt, expectedId?: string) =>
  serial(key, async () => {
    const stored = await readStored(key);
    const isFree =
      !stored ||
      (isOfSameDraft(stored, receipt) &&
        stored.requestId === expectedId &&
        kindOf(stored) !== "pending");
    demand(isFree, "已有原操作回执待核对，请重新进入查看");
    demand(stored || expectedId === undefined, "原操作记录已变化，请重新进入核对");
    await write(key, receipt);
  });

/** For one that makes no sense, once the service has told what it was about. */
export const replaceDesktopReceipt = (key: string, receipt: Receipt) =>
  serial(key, () => write(key, receipt));

/**
 * Notes what became of a confirmation; false when that no longer matters. An accepted one makes room for
 * the budget under which its task goes on.
 */
export const rememberBudgetReceipt = (key: string, receipt: DesktopReceipt, replacedId?: string) =>
  serial(key, async () => {
    const stored = await readStored(key);
    if (!stored || !isOfSameDraft(stored, receipt)) return false;
    const kind = kindOf(stored);
    if (kind === "stopped" && receipt.kind !== "stopped") return false;
    const isNext =
      stored.requestId === replacedId && kind === "accepted" && receipt.kind === "accepted";
    if (stored.requestId !== receipt.requestId && !isNext) return false;
    await write(key, receipt);
    return true;
  });

/** Notes what is known of a task; false when it isn't the stored one. */
export const rememberDesktopReceipt = (
  key: string,
  expectedId: string,
  receipt: Receipt,
  createsMissing = false,
) =>
  serial(key, async () => {
    const stored = await readStored(key);
    if (!stored && !createsMissing) return false;
    if (stored) {
      if (!isOfSameDraft(stored, receipt) || stored.requestId !== expectedId) return false;
      if (kindOf(stored) === "stopped" && kindOf(receipt) !== "stopped") return false;
    }
    demand(receipt.requestId === expectedId, "原操作编号不一致");
    await write(key, receipt);
    return true;
  });
