import { clearErasedAccountLocalData } from "@/account/erasure/erasedAccounts";
import { clearSessionForErasure } from "@/core/session/signIn";
import { nothingOpen, signedOut, unreadable } from "./changes";
import { readSession } from "./refresh";
import type { Shell } from "./shell";

/** Gives the page to the erasure of an account, until it is left or done. */
export function openErasure(shell: Shell, accountId: string) {
  shell.generation.begin();
  shell.accountGeneration.begin();
  shell.store.setState({
    ...nothingOpen,
    bannerError: "",
    notice: undefined,
    loginIntent: undefined,
    loginState: "closed",
    erasureAccountId: accountId,
  });
}

/** The service has accepted the erasure: nothing of the account stays on this phone. */
export async function submittedErasure(shell: Shell, accountId: string) {
  const { store } = shell;
  shell.generation.begin();
  shell.accountGeneration.begin();
  await clearErasedAccountLocalData(accountId);
  await clearSessionForErasure(accountId);
  const { user } = store.getState();
  store.setState(user && user.id !== accountId ? nothingOpen : signedOut);
}

export async function leaveErasure(shell: Shell, reopenSettings = false) {
  const { store } = shell;
  shell.generation.begin();
  store.setState({
    ...nothingOpen,
    selectedTab: "我的",
    settingsSection: reopenSettings ? "设置" : undefined,
    bannerError: "",
    loginState: "closed",
    erasureAccountId: undefined,
  });
  try {
    await readSession(shell);
    const { hasSession } = store.getState();
    if (!hasSession) store.setState({ settingsSection: undefined, loginState: "form" });
  } catch {
    store.setState(unreadable);
  }
}
