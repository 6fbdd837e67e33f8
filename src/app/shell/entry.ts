import { assertEntry, type TeamWorkspace } from "@/core/entryCheck";
import { errorText } from "@/core/errorText";
import { demand, sameJson } from "@/core/records";
import type { FeatureDestination } from "./destination";
import {
  currentScope,
  type LoginIntent,
  noFeature,
  type Scope,
  type SessionUser,
  type Shell,
} from "./shell";

/** Opens a feature for the team that the workspace names, or refuses with the reason. */
export function enterVerified(
  { store }: Shell,
  destination: FeatureDestination,
  workspace: TeamWorkspace,
  user: SessionUser,
) {
  const teamId = assertEntry(workspace, user.id, destination.target);
  demandOrigin(destination, user.id, teamId);
  store.setState({ openFeature: { ...destination, teamId }, historyOpen: false });
}

/** Work that is opened again belongs to an account and a team, which may have changed since. */
function demandOrigin(destination: FeatureDestination, accountId: string, teamId: number) {
  const { lumo, lumoHistoryTask, historyTask, drawingRestore } = destination;
  const isSameEntry =
    !lumoHistoryTask ||
    (lumo && lumoHistoryTask.teamId === teamId && sameJson(lumo, lumoHistoryTask.lumoEntry));
  demand(isSameEntry, "当前团队或原电商入口已变化，请重新打开任务");
  const isSameTeam = !historyTask || historyTask.teamId === teamId;
  demand(isSameTeam, "当前团队已变化，请重新打开任务消息");
  const isSameOwner =
    !drawingRestore || (drawingRestore.teamId === teamId && drawingRestore.accountId === accountId);
  demand(isSameOwner, "当前账号或团队已变化，请重新打开原图片");
}

/** Carries out what the user asked for before signing in. */
export function carryOut(
  shell: Shell,
  intent: LoginIntent,
  workspace: TeamWorkspace,
  user: SessionUser,
) {
  const { store } = shell;
  if (intent.navigation) {
    const favorite = "favoriteId" in intent && { favoriteOnOpen: intent.favoriteId };
    const scope = currentScope({ user, workspace });
    rememberTemplates(shell, templatesKey(scope), { ...intent.navigation, ...favorite });
  }
  if (!("destination" in intent)) return;
  try {
    enterVerified(shell, intent.destination, workspace, user);
  } catch (error) {
    store.setState({ ...noFeature, notice: errorText(error) });
  }
}

/** Under this key a templates screen finds again where the user was. */
export const templatesKey = ({ accountId = "guest", teamId }: Scope, collectionOnly = false) =>
  `${accountId}:${teamId ?? "none"}:${collectionOnly}`;

export const rememberTemplates = (
  { store }: Shell,
  key: string,
  navigation: LoginIntent["navigation"],
) =>
  store.setState(({ templateNavigation }) => ({
    templateNavigation: { ...templateNavigation, [key]: navigation },
  }));
