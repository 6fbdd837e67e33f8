import { editionKey } from "@/core/accountKeys";
import { accountStorage } from "@/core/accountStorage";
import { recoverNativeCache } from "@/core/nativeCache";
import { productCommerceEdition, usesEditionPreference } from "@/core/products";
import { onSessionExpired, restoreSession } from "@/core/session";
import { onForegroundChange } from "@/platform/foreground";
import { loseSession } from "./login";
import { askAgain, asNewestRefresh, restoreFailed, sync } from "./refresh";
import { type Shell, signedOut } from "./shell";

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
    const cache = recoverNativeCache();
    // Later on a recording may hold the cache for as long as it lasts.
    if (isFirst) await cache;
    else cache.catch(() => {});
    if (!isCurrent()) return;
    const hasSession = await restoreSession();
    if (!isCurrent()) return;
    store.setState({ restored: true, hasSession });
    if (hasSession) return await sync(shell);
    const { user, loginState } = store.getState();
    if (user) store.setState(signedOut);
    if (loginState === "verifying") store.setState(askAgain);
  } catch {
    if (isCurrent()) store.setState(restoreFailed);
  }
}

async function restoreEdition({ product, store }: Shell) {
  if (!usesEditionPreference(product)) return;
  const stored = await accountStorage.getItem(editionKey).catch(() => null);
  if (store.getState().editionChosen) return;
  store.setState({ commerceEdition: productCommerceEdition(product, stored) });
}
