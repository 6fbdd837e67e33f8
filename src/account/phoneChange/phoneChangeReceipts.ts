import { phoneReceiptKey } from "@/core/storage/accountKeys";
import { isLocalAccountErased, withLocalAccountWrite } from "@/core/storage/accountStorage";
import { deviceSecrets } from "@/core/storage/deviceRecords";
import { storedRecord } from "@/core/storage/storedRecord";
import type { KeyValueStore } from "@/platform/storage";
import { phoneChangeReceipt } from "./phoneChangeRecords";

/** The one change of an account's number whose end is not known yet. */
export const storedPhoneReceipt = (accountId: string) =>
  storedRecord(
    phoneReceiptKey(accountId),
    (value) => phoneChangeReceipt(value, accountId),
    { name: "换绑回执", unsaved: "换绑回执尚未保存，请重试" },
    secretsOf(accountId),
  );

/** Holds nothing any more once the account is erased. */
function secretsOf(accountId: string): KeyValueStore {
  const isErased = () => isLocalAccountErased(accountId);
  const { read, write, remove } = deviceSecrets;
  return {
    async read(key) {
      const text = await read(key);
      return (await isErased()) ? null : text;
    },
    write: (key, text) =>
      withLocalAccountWrite(accountId, () => write(key, text), {
        async discard() {
          if (await isErased()) await remove(key);
        },
      }),
    remove,
  };
}
