import { readErasureReceipt } from "@/account/erasure/erasureReceipts";
import { session } from "@/core/session/session";
import { signOut } from "@/core/session/signIn";
import { signedOut } from "./changes";
import { openErasure } from "./erasure";
import { readSession, reconnect, sync } from "./refresh";
import type { LoginIntent, Shell } from "./shell";

/**
 * Asks for a sign-in, after which the user gets what was asked for. Whoever is signed in already has
 * only not been read yet, and waits for that.
 */
export function askLogin(shell: Shell, loginIntent?: LoginIntent) {
  const { store } = shell;
  if (store.getState().hasSession) {
    store.setState({ loginIntent });
    reconnect(shell);
  } else {
    store.setState({ loginIntent, loginState: "form", loginReason: "" });
  }
}

/** Lets another account sign in, which the page of an erasure may ask for. */
export const changeAccount = ({ store }: Shell) =>
  store.setState({ loginState: "form", loginReason: "" });

/** Follows a sign-in: reads the account, after which the page goes on. Also its retry. */
export async function finishLogin(shell: Shell) {
  const { store } = shell;
  const { erasureAccountId } = store.getState();
  store.setState({ hasSession: true, loginReason: "" });
  if (erasureAccountId) {
    const receipt = await readErasureReceipt().catch(() => null);
    const accountId = receipt?.accountId ?? erasureAccountId;
    // Any other account has come to use the app.
    if (session.accountId === accountId) return openErasure(shell, accountId);
  }
  shell.generation.begin();
  shell.accountGeneration.begin();
  store.setState({ loginState: "verifying", refreshing: true, erasureAccountId: undefined });
  await sync(shell);
}

/** Leaves the sign-in pages. Whoever got as far as signing in stays signed in, and is read on. */
export function leaveLogin({ store, generation }: Shell) {
  generation.begin();
  store.setState({ loginIntent: undefined, loginState: "closed", loginReason: "" });
}

export async function logout(shell: Shell) {
  const { store } = shell;
  shell.generation.begin();
  const isCurrent = shell.accountGeneration.begin();
  store.setState((state) => ({ ...signedOut(state), loginIntent: undefined, notice: undefined }));
  try {
    await signOut();
  } catch {
    if (!isCurrent()) return;
    // The phone itself may have kept the session, and then its user is still signed in.
    await readSession(shell);
    const { hasSession } = store.getState();
    if (!hasSession) store.setState({ bannerError: "本机已退出，服务端退出请求未确认" });
  }
}
