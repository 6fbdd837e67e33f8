import { createSerial } from "@/core/flow/serial";
import { demand } from "@/core/records";
import { phoneReceiptKey } from "@/core/storage/accountKeys";
import { isLocalAccountErased, withLocalAccountWrite } from "@/core/storage/accountStorage";
import { secureStore } from "@/platform/secureStore";
import { type PhoneChangeReceipt, phoneChangeReceipt } from "./phoneChangeRecords";

const serial = createSerial();

async function stored(accountId: string): Promise<PhoneChangeReceipt | undefined> {
  if (await isLocalAccountErased(accountId)) return undefined;
  const text = await secureStore.read(phoneReceiptKey(accountId));
  if (text === null || (await isLocalAccountErased(accountId))) return undefined;
  return phoneChangeReceipt(text, accountId);
}

async function write(receipt: PhoneChangeReceipt): Promise<PhoneChangeReceipt> {
  const { accountId } = receipt;
  const key = phoneReceiptKey(accountId);
  const text = JSON.stringify(receipt);
  const valid = phoneChangeReceipt(text, accountId);
  await withLocalAccountWrite(accountId, () => secureStore.write(key, text), {
    async discard() {
      if (await isLocalAccountErased(accountId)) await secureStore.remove(key);
    },
  });
  return valid;
}

export const readPhoneReceipt = (accountId: string) => serial(accountId, () => stored(accountId));

/** Gives the receipt that is stored afterwards; that of another change is never replaced. */
export const createPhoneReceipt = (receipt: PhoneChangeReceipt) =>
  serial(receipt.accountId, async () => {
    const held = await stored(receipt.accountId);
    if (!held) return write(receipt);
    const isSame = held.requestId === receipt.requestId && held.phone === receipt.phone;
    demand(isSame, "已有换绑待核对，请先查看原操作");
    return held;
  });

/** Gives nothing when the change is not the stored one any more. */
export const updatePhoneReceipt = (
  { accountId, requestId }: PhoneChangeReceipt,
  change: (held: PhoneChangeReceipt) => PhoneChangeReceipt,
) =>
  serial(accountId, async () => {
    const held = await stored(accountId);
    if (held?.requestId !== requestId) return undefined;
    const next = change(held);
    const isSame = next.requestId === requestId && (!held.phone || next.phone === held.phone);
    demand(isSame, "原换绑配置不能改变");
    return write(next);
  });

/** The service knows of this code now. */
export const acknowledgePhoneSend = (receipt: PhoneChangeReceipt, sendRequestId: string) =>
  updatePhoneReceipt(receipt, (held) => {
    const { send, ...rest } = held;
    return send?.requestId === sendRequestId ? rest : held;
  });

export const clearPhoneReceipt = ({ accountId, requestId }: PhoneChangeReceipt) =>
  serial(accountId, async () => {
    const held = await stored(accountId);
    demand(!held || held.requestId === requestId, "换绑记录已更新，请重新进入核对");
    await secureStore.remove(phoneReceiptKey(accountId));
  });
