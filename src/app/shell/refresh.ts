import * as v from "valibot";
import { checkProfile } from "@/account/accountProfile";
import { avatarImageUri } from "@/account/profilePicture/avatarRecords";
import type { TeamWorkspace } from "@/core/entryCheck";
import { errorText } from "@/core/errorText";
import { request } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import { clearSession, restoreSession } from "@/core/session/session";
import { noFeature, showOwner } from "./changes";
import { followIntent, scopeOf, teamFor } from "./entry";
import { loseSession } from "./loseSession";
import type { SessionUser, Shell } from "./shell";

/** A change of team that the refresh has to confirm. */
interface TeamSwitch {
  teamId: number;
  switchError: string;
}

/** Reads who is signed in and in which team, and makes the page agree. Its failure is shown. */
export const sync = (shell: Shell, teamSwitch?: TeamSwitch): Promise<void> =>
  asNewestRefresh(shell, () => readAccount(shell, teamSwitch));

/** Of all runs that read the account, the newest one turns the spinner off, however it ends. */
export function asNewestRefresh(shell: Shell, run: () => Promise<void>): Promise<void> {
  const refresh = run().finally(() => {
    if (shell.refresh !== refresh) return;
    shell.refresh = undefined;
    shell.store.setState({ refreshing: false });
  });
  shell.refresh = refresh;
  return refresh;
}

/** Reads the account again because the user asks for it. What is open stays. */
export function reconnect(shell: Shell) {
  shell.store.setState({ refreshing: true });
  sync(shell);
}

/** Reads whether someone is signed in on this phone, and then who. */
export async function readSession(shell: Shell) {
  const { store } = shell;
  const isCurrent = shell.accountGeneration.begin();
  const hasSession = await restoreSession();
  if (!isCurrent()) return;
  const { hasSession: hadSession } = store.getState();
  store.setState({ restored: true, hasSession });
  if (hasSession) await sync(shell);
  else if (hadSession) loseSession(shell);
}

async function readAccount(shell: Shell, teamSwitch?: TeamSwitch) {
  const { store } = shell;
  if (store.getState().erasureAccountId) return;
  const isCurrent = shell.accountGeneration.watch();
  store.setState({ bannerError: "" });
  try {
    const user = readUser((await request("session")).value);
    if (!isCurrent()) return;
    if (!user) {
      await clearSession();
      if (isCurrent()) loseSession(shell);
      return;
    }
    // If the team can't be read after a sign-in, the user is signed in all the same.
    const { loginState, user: known } = store.getState();
    if (loginState === "verifying" && !known) showOwner(shell, { accountId: user.id }, { user });
    // Both are read at once: whoever has tapped a tool waits for them.
    const profile = withProfile(user);
    const workspace = readWorkspace((await request("commerce/workspace")).value);
    if (!isCurrent()) return;
    demand(workspace.accountId === user.id, "账号状态不一致，请重新登录");
    const named = await profile;
    if (!isCurrent()) return;
    showAccount(shell, named, workspace);
    if (teamSwitch && workspace.teamId !== teamSwitch.teamId) {
      const bannerError = teamSwitch.switchError || "团队切换未生效，已恢复当前团队。";
      store.setState({ bannerError });
    }
  } catch (error) {
    if (isCurrent()) store.setState({ workspace: undefined, bannerError: errorText(error) });
  }
}

const sessionUser = v.object({
  id: v.pipe(v.string(), v.minLength(1)),
  name: v.fallback(v.optional(v.string()), undefined),
  avatar: v.fallback(v.optional(v.string()), undefined),
});

const readUser = (value: unknown): SessionUser | undefined => {
  const reply = v.safeParse(v.object({ user: sessionUser }), value);
  return reply.success ? reply.output.user : undefined;
};

export const readWorkspace: (value: unknown) => TeamWorkspace = reader(
  v.looseObject({ member: v.nullish(v.looseObject({})) }),
  "账号或团队信息不完整，请重新登录",
);

/** The profile's name and picture; without a profile the session's will do. */
async function withProfile(user: SessionUser): Promise<SessionUser> {
  try {
    const { name, avatar } = checkProfile((await request("mobile/profile")).value, user.id);
    if (!avatar) return user;
    return { ...user, name, avatar: avatar.custom ? avatarImageUri(avatar) : user.avatar };
  } catch {
    return user;
  }
}

function showAccount(shell: Shell, user: SessionUser, workspace: TeamWorkspace) {
  const { store } = shell;
  showOwner(shell, scopeOf(user, workspace), { user, workspace });
  const { openFeature, loginIntent } = store.getState();
  const refusal = openFeature && refusalOf(() => teamFor(openFeature, workspace, user));
  if (refusal) store.setState({ ...noFeature, notice: refusal });
  store.setState({ loginState: "closed", loginIntent: undefined });
  if (loginIntent) followIntent(shell, loginIntent, workspace, user);
}

function refusalOf(check: () => void): string | undefined {
  try {
    check();
  } catch (error) {
    return errorText(error);
  }
}
