import type { EntryTarget } from "@/core/entryCheck";
import { errorText } from "@/core/errorText";
import { request } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { FeatureDestination } from "./destination";
import { enterVerified, templatesKey } from "./entry";
import { askLogin } from "./login";
import { readWorkspace, sync } from "./refresh";
import { currentScope, noFeature, type SessionUser, type Shell } from "./shell";

export const open = (
  shell: Shell,
  target: EntryTarget,
  fields: Omit<FeatureDestination, "target"> = {},
) => openAuthorized(shell, { target, ...fields });

/**
 * Opens a feature once the service has confirmed the user's team and rights. Of several taps the last
 * one counts. Without a session it asks for sign-in first.
 */
async function openAuthorized(shell: Shell, destination: FeatureDestination) {
  const { store } = shell;
  if (!store.getState().hasSession) return askLoginFor(shell, destination);
  const isCurrent = shell.generation.move();
  store.setState({ checking: destination.target });
  try {
    const user = await knownUser(shell);
    if (!isCurrent()) return;
    if (user) await enter(shell, destination, user, isCurrent);
    else askLoginFor(shell, destination);
  } catch (error) {
    if (isCurrent()) store.setState({ ...noFeature, notice: errorText(error) });
  }
  if (isCurrent()) store.setState({ checking: undefined });
}

/** Just after the start a session is there before its user; nobody means that it has ended. */
async function knownUser(shell: Shell): Promise<SessionUser | undefined> {
  const { store } = shell;
  if (!store.getState().user) await (shell.refresh ?? sync(shell));
  const { user, hasSession, bannerError } = store.getState();
  demand(user || !hasSession, bannerError);
  return user;
}

async function enter(
  shell: Shell,
  destination: FeatureDestination,
  user: SessionUser,
  isCurrent: () => boolean,
) {
  const { store } = shell;
  const workspace = readWorkspace((await request("commerce/workspace")).value);
  if (!isCurrent() || store.getState().user?.id !== user.id) return;
  const scope = currentScope({ user, workspace });
  if (scope.teamId !== undefined) store.setState({ workspace, scope });
  enterVerified(shell, destination, workspace, user);
}

function askLoginFor(shell: Shell, destination: FeatureDestination) {
  const { selectedTab, templateNavigation } = shell.store.getState();
  const { lumoHistoryTask, historyTask, drawingRestore } = destination;
  // Work that is opened again belongs to whoever was signed in, perhaps not to who signs in now.
  if (lumoHistoryTask || historyTask || drawingRestore) return askLogin(shell);
  const navigation = selectedTab === "同款" ? templateNavigation[templatesKey({})] : undefined;
  askLogin(shell, { destination, navigation });
}
