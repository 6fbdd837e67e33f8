import { eraseNativeCache } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import { asideKey, phoneReceiptKey } from "@/core/storage/accountKeys";
import { erasedLocalAccounts, eraseLocalAccount } from "@/core/storage/accountStorage";
import { deviceSecrets } from "@/core/storage/deviceRecords";

/** Removes all that the phone keeps of an erased account, and lets nothing of it come back. */
export const clearErasedAccountLocalData = (accountId: string): Promise<void> =>
  eraseLocalAccount(accountId, async () => {
    const key = phoneReceiptKey(accountId);
    // Secrets can't be listed, so these go by their names.
    for (const name of [key, asideKey(key)]) {
      await deviceSecrets.remove(name);
      demand((await deviceSecrets.read(name)) === null, "本机手机号验证回执清理尚未确认");
    }
    await eraseNativeCache(accountId);
  });

/** Ends what an interrupted clean-up left. What can't be removed yet waits for the next start. */
export async function recoverErasedAccountLocalData(): Promise<void> {
  for (const accountId of await erasedLocalAccounts()) {
    await clearErasedAccountLocalData(accountId).catch(() => {});
  }
}
