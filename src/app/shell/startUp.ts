import { recoverErasedAccountLocalData } from "@/account/erasure/erasedAccounts";
import { readErasureReceipt } from "@/account/erasure/erasureReceipts";
import { recoverNativeCache } from "@/core/media/nativeCache";
import { productCommerceEdition, usesEditionPreference } from "@/core/products";
import { onSessionExpired, restoreSession } from "@/core/session/session";
import { editionKey } from "@/core/storage/accountKeys";
import { accountStorage } from "@/core/storage/accountStorage";
import { onForegroundChange } from "@/platform/foreground";
import { openErasure } from "./erasure";
import { loseSession } from "./login";
import { asNewestRefresh, sync } from "./refresh";
import { askAgain, restoreFailed, type Shell, signedOut } from "./shell";

/** Brings the app to life; gives a function that stops its listening. */
export function start(shell: Shell): () => void {
  restoreEdition(shell);
  const stopExpiry = onSessionExpired(() => loseSession(shell));
  bootstrap(shell);
  const stopForeground = onForegroundChange((isForeground) => {
    if (isForeground && !shell.store.getState().erasureAccountId) bootstrap(shell);
  });
  return () => {
    stopExpiry();
    stopForeground();
  };
}

/** Reads what the phone keeps, then who is signed in. Runs at the start and at each return. */
export const bootstrap = (shell: Shell): Promise<void> =>
  asNewestRefresh(shell, () => restore(shell));

async function restore(shell: Shell) {
  const { store } = shell;
  shell.generation.move();
  const isCurrent = shell.accountGeneration.move();
  const isFirst = !store.getState().restored;
  store.setState({ checking: undefined, restoreError: "", refreshing: true });
  try {
    const erasure = await readErasureReceipt();
    if (!erasure) await clearUp(isFirst);
    const hasSession = await restoreSession();
    if (!isCurrent()) return;
    store.setState({ restored: true, hasSession });
    // An erasure that was begun on this phone comes before everything else.
    if (erasure) return openErasure(shell, erasure.accountId);
    if (hasSession) return await sync(shell);
    const { user, loginState } = store.getState();
    if (user) store.setState(signedOut);
    if (loginState === "verifying") store.setState(askAgain);
  } catch {
    if (isCurrent()) store.setState(restoreFailed);
  }
}

/** Ends what earlier runs left of erased accounts and of files in the cache. */
async function clearUp(isFirst: boolean) {
  await recoverErasedAccountLocalData();
  const cache = recoverNativeCache();
  // Later on a recording may hold the cache for as long as it lasts.
  if (isFirst) await cache;
  else cache.catch(() => {});
}

async function restoreEdition({ product, store }: Shell) {
  if (!usesEditionPreference(product)) return;
  const stored = await accountStorage.getItem(editionKey).catch(() => null);
  if (store.getState().editionChosen) return;
  store.setState({ commerceEdition: productCommerceEdition(product, stored) });
}
