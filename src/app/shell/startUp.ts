import { Platform } from "react-native";
import { recoverErasedAccountLocalData } from "@/account/erasure/erasedAccounts";
import { readErasureReceipt } from "@/account/erasure/erasureReceipts";
import type { ErasureReceipt } from "@/account/erasure/erasureRecords";
import { recoverNativeCache } from "@/core/media/nativeCache";
import { request } from "@/core/net/accountClient";
import { productCommerceEdition, usesEditionPreference } from "@/core/products";
import { onSessionExpired, restoreSession, session } from "@/core/session/session";
import { editionKey } from "@/core/storage/accountKeys";
import { accountStorage } from "@/core/storage/accountStorage";
import { takeUnsaid } from "@/core/storage/setAside";
import { onForegroundChange } from "@/platform/foreground";
import { unreadable } from "./changes";
import { openErasure } from "./erasure";
import { loseSession } from "./loseSession";
import { asNewestRefresh, readSession } from "./refresh";
import type { Shell } from "./shell";

/** Brings the app to life; gives a function that stops its listening. */
export function start(shell: Shell): () => void {
  restoreEdition(shell);
  const stopExpiry = onSessionExpired(() => loseSession(shell));
  bootstrap(shell).then(fetchLater);
  const stopForeground = onForegroundChange((isForeground) => {
    if (isForeground && !shell.store.getState().erasureAccountId) bootstrap(shell);
  });
  return () => {
    stopExpiry();
    stopForeground();
  };
}

/** A browser fetches what opens later while the user looks at the first page, so no tap waits for it. */
function fetchLater() {
  if (Platform.OS === "web") setTimeout(() => import("../later").catch(() => {}), 500);
}

/** Reads what the phone keeps, then who is signed in. Runs at the start and at each return. */
export const bootstrap = (shell: Shell): Promise<void> =>
  asNewestRefresh(shell, () => restore(shell));

async function restore(shell: Shell) {
  const { store } = shell;
  const isCurrent = shell.accountGeneration.begin();
  const isStart = !store.getState().restored;
  store.setState({ restoreError: "", refreshing: true });
  try {
    // An erasure that was begun on this phone comes before everything else.
    const erasure = isStart ? await readErasureReceipt() : null;
    if (erasure && !(await isSomeoneElse(erasure))) {
      store.setState({ restored: true, hasSession: session.token !== "" });
      return openErasure(shell, erasure.accountId);
    }
    // Later on a recording may hold the cache for as long as it lasts.
    if (isStart) await clearUp();
    else clearUp().catch(() => {});
    if (isCurrent()) await readSession(shell);
    const damage = takeUnsaid();
    if (damage) store.setState({ bannerError: damage });
  } catch {
    if (isCurrent()) store.setState(unreadable);
  }
}

/** Whether another account is signed in than the one that is to be erased. */
async function isSomeoneElse({ accountId, action }: ErasureReceipt): Promise<boolean> {
  if (!(await restoreSession())) return false;
  await request("session").catch(() => {});
  if (session.accountId !== "") return session.accountId !== accountId;
  // Without an answer nobody knows whose session it is, but an account that is gone has none.
  return session.token !== "" && action === "submitted";
}

/** Ends what earlier runs left of erased accounts and of files in the cache. */
async function clearUp() {
  await recoverErasedAccountLocalData();
  await recoverNativeCache();
}

async function restoreEdition({ product, store }: Shell) {
  if (!usesEditionPreference(product)) return;
  const stored = await accountStorage.getItem(editionKey).catch(() => null);
  if (store.getState().editionChosen) return;
  store.setState({ commerceEdition: productCommerceEdition(product, stored) });
}
