import { errorText } from "@/core/errorText";
import { request } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { featureRow } from "../features/features";
import { noFeature, showOwner } from "./changes";
import type { FeatureDestination } from "./destination";
import { enterVerified, scopeOf } from "./entry";
import { askLogin } from "./login";
import { readWorkspace, sync } from "./refresh";
import type { SessionUser, Shell } from "./shell";

/**
 * Opens a feature. One with a target opens once the service has confirmed the user's team and rights.
 * Of several taps the last one counts. Without a session it asks for sign-in first.
 */
export async function open(shell: Shell, destination: FeatureDestination): Promise<void> {
  const { store } = shell;
  const { hasSession, user: known, workspace } = store.getState();
  if (!hasSession) return askLoginFor(shell, destination);
  const isCurrent = shell.generation.begin();
  const { target } = featureRow(destination);
  if (!target && known && workspace) {
    return enterVerified(shell, destination, workspace, known);
  }
  store.setState({ checking: target ?? destination.kind });
  try {
    const user = await knownUser(shell);
    if (!isCurrent()) return;
    if (!user) return askLoginFor(shell, destination);
    const fresh = readWorkspace((await request("commerce/workspace")).value);
    if (isCurrent() && store.getState().user?.id === user.id) {
      const scope = scopeOf(user, fresh);
      if (scope.teamId !== undefined) showOwner(shell, scope, { workspace: fresh });
      enterVerified(shell, destination, fresh, user);
    }
  } catch (error) {
    if (isCurrent()) store.setState({ ...noFeature, notice: errorText(error) });
  } finally {
    if (isCurrent()) store.setState({ checking: undefined });
  }
}

/** Just after the start a session is there before its user; nobody means that it has ended. */
async function knownUser(shell: Shell): Promise<SessionUser | undefined> {
  const { store } = shell;
  if (!store.getState().user) await (shell.refresh ?? sync(shell));
  const { user, hasSession, bannerError } = store.getState();
  demand(user || !hasSession, bannerError);
  return user;
}

function askLoginFor(shell: Shell, destination: FeatureDestination) {
  // Work belongs to whoever was signed in, perhaps not to who signs in now.
  askLogin(shell, destination.work ? undefined : { destination });
}
