import { signedOut } from "./changes";
import type { Shell } from "./shell";

/** The service has ended the session, which the phone has already forgotten. */
export function loseSession(shell: Shell) {
  const { store } = shell;
  shell.generation.begin();
  shell.accountGeneration.begin();
  store.setState((state) => ({
    ...signedOut(state),
    loginIntent: undefined,
    accountBusy: false,
    refreshing: false,
    ...(!state.erasureAccountId && {
      notice: undefined,
      loginState: "form",
      loginReason: "登录已失效，请重新登录",
    }),
  }));
}
