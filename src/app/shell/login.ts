import { signOut } from "@/core/session/signIn";
import { sync } from "./refresh";
import { type LoginIntent, type Shell, signedOut } from "./shell";

/** Shows the sign-in form; what the user asked for is done afterwards. */
export const askLogin = ({ store }: Shell, loginIntent?: LoginIntent) =>
  store.setState({ loginIntent, loginState: "form" });

/** Follows a sign-in: reads the account, after which the page goes on. Also its retry. */
export async function finishLogin(shell: Shell) {
  const { store } = shell;
  if (store.getState().erasureAccountId) {
    return store.setState({ loginIntent: undefined, loginState: "closed" });
  }
  shell.generation.move();
  shell.accountGeneration.move();
  store.setState({
    hasSession: true,
    loginState: "verifying",
    refreshing: true,
    accountBusy: false,
  });
  await sync(shell);
}

/** Leaves the sign-in pages. Whoever got as far as signing in stays signed in. */
export function leaveLogin(shell: Shell) {
  shell.generation.move();
  shell.accountGeneration.move();
  shell.store.setState({
    loginIntent: undefined,
    loginState: "closed",
    refreshing: false,
    bannerError: "",
  });
}

export async function logout(shell: Shell) {
  const { store } = shell;
  shell.generation.move();
  const isCurrent = shell.accountGeneration.move();
  store.setState({ ...signedOut, loginIntent: undefined, notice: undefined, accountBusy: true });
  try {
    await signOut();
  } catch {
    if (isCurrent()) store.setState({ bannerError: "本机已退出，服务端退出请求未确认" });
  }
  store.setState({ accountBusy: false });
}

/** The service has rejected the session, which the phone has already forgotten. */
export function loseSession(shell: Shell) {
  const { store } = shell;
  shell.generation.move();
  shell.accountGeneration.move();
  store.setState({
    ...signedOut,
    loginIntent: undefined,
    accountBusy: false,
    refreshing: false,
    ...(!store.getState().erasureAccountId && { notice: undefined, loginState: "form" }),
  });
}
