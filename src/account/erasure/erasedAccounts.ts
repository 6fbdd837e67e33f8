import { eraseNativeCache } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import { phoneReceiptKey } from "@/core/storage/accountKeys";
import { erasedLocalAccounts, eraseLocalAccount } from "@/core/storage/accountStorage";
import { secureStore } from "@/platform/secureStore";

/** Removes all that the phone keeps of an erased account, and lets nothing of it come back. */
export const clearErasedAccountLocalData = (accountId: string): Promise<void> =>
  eraseLocalAccount(accountId, async () => {
    await eraseNativeCache(accountId);
    // Secrets can't be listed, so this one goes by its name.
    const key = phoneReceiptKey(accountId);
    await secureStore.remove(key);
    demand((await secureStore.read(key)) === null, "本机手机号验证回执清理尚未确认");
  });

/** Ends what an interrupted clean-up left. */
export async function recoverErasedAccountLocalData(): Promise<void> {
  for (const accountId of await erasedLocalAccounts()) await clearErasedAccountLocalData(accountId);
}
