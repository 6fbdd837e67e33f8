import { clearErasedAccountLocalData } from "@/account/erasure/erasedAccounts";
import { restoreSession } from "@/core/session/session";
import { clearSessionForErasure } from "@/core/session/signIn";
import { sync } from "./refresh";
import {
  currentScope,
  nothingOpen,
  type Overlay,
  restoreFailed,
  type Shell,
  signedOut,
} from "./shell";

/** Gives the page to the erasure of an account, until it is left or done. */
export function openErasure(shell: Shell, accountId: string) {
  shell.generation.move();
  shell.accountGeneration.move();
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
  shell.generation.move();
  shell.accountGeneration.move();
  await clearErasedAccountLocalData(accountId);
  await clearSessionForErasure(accountId);
  const { user } = store.getState();
  store.setState(user && user.id !== accountId ? nothingOpen : signedOut);
}

const settingsList: Overlay = { kind: "settings", initialSection: "设置" };

export async function leaveErasure(shell: Shell, reopenSettings = false) {
  const { store } = shell;
  shell.generation.move();
  const isCurrent = shell.accountGeneration.move();
  store.setState((state) => ({
    ...nothingOpen,
    scope: currentScope(state),
    selectedTab: "我的",
    overlay: reopenSettings ? settingsList : undefined,
    bannerError: "",
    loginState: "closed",
    erasureAccountId: undefined,
  }));
  try {
    const hasSession = await restoreSession();
    if (!isCurrent()) return;
    store.setState({ hasSession });
    if (hasSession) await sync(shell);
    else store.setState({ ...signedOut, loginState: "form" });
  } catch {
    if (isCurrent()) store.setState(restoreFailed);
  }
}
