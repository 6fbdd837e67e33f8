/*
 * Keeps at most one receipt of an avatar save for each account, from its creation through closing
 * to its removal. The operations all go through withStored, which runs them in a serial under the
 * account's storage key and reads the receipt afresh inside it, so that a check and the write that
 * follows it belong to one step.
 */
import { createSerial } from "@/core/flow/serial";
import { demand } from "@/core/records";
import { avatarReceiptKey } from "@/core/storage/accountKeys";
import { accountStorage } from "@/core/storage/accountStorage";
import { type AvatarReceipt, avatarReceipt, isSameSave } from "./avatarRecords";

const serial = createSerial();

/** One step for an account's receipt, given what is stored at that moment. */
const withStored = <T>(
  accountId: string,
  step: (stored: AvatarReceipt | undefined, key: string) => Promise<T>,
): Promise<T> => {
  const key = avatarReceiptKey(accountId);
  return serial(key, async () => {
    const text = await accountStorage.getItem(key);
    // An empty slot gives undefined to the step. Text that isn't JSON goes through avatarReceipt
    // instead, so a damaged record isn't mistaken for an empty slot.
    return step(text === null ? undefined : avatarReceipt(parse(text), accountId), key);
  });
};

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export const readAvatarReceipt = (accountId: string) =>
  withStored(accountId, async (stored) => stored);

/** Gives the receipt that is stored afterwards; another save's receipt is never replaced. */
export const createAvatarReceipt = (accountId: string, value: AvatarReceipt) =>
  withStored(accountId, async (stored, key) => {
    const receipt = avatarReceipt(value, accountId);
    if (stored) {
      // Creating the same save under the same request again is harmless: it gives back the stored
      // receipt as it stands, with its closing mark if it has one.
      const isOwn = stored.requestId === receipt.requestId && isSameSave(stored, receipt);
      demand(isOwn, "已有原头像保存操作待核对");
      return stored;
    }
    await accountStorage.setItem(key, JSON.stringify(receipt));
    return receipt;
  });

export const closeAvatarReceipt = (accountId: string, requestId: string) =>
  withStored(accountId, async (stored, key) => {
    // A missing receipt fails here too, since there is nothing to mark.
    demand(stored?.requestId === requestId, "原头像保存回执已变化");
    const closing: AvatarReceipt = { ...stored, closing: true };
    await accountStorage.setItem(key, JSON.stringify(closing));
    return closing;
  });

export const clearAvatarReceipt = (accountId: string, requestId: string) =>
  withStored(accountId, async (stored, key) => {
    // Unlike closing, clearing an empty slot succeeds, so it can be repeated.
    demand(!stored || stored.requestId === requestId, "原头像保存回执已变化");
    if (stored) await accountStorage.removeItem(key);
  });
