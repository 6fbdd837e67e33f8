import * as v from "valibot";
import { assertEntry, type TeamWorkspace } from "@/core/entryCheck";
import { errorText } from "@/core/errorText";
import { demand, wholeNumber } from "@/core/records";
import { featureRow } from "../features/features";
import { noFeature } from "./changes";
import type { FeatureDestination, FeatureKind } from "./destination";
import type { LoginIntent, Scope, SessionUser, Shell } from "./shell";
import { rememberTemplates } from "./templateNavigation";

/** A team counts only if it is the user's. */
export function scopeOf({ id }: SessionUser, { accountId, teamId }: TeamWorkspace): Scope {
  const isOwn = accountId === id && v.is(wholeNumber(1), teamId);
  return { accountId: id, teamId: isOwn ? teamId : undefined };
}

/** Gives the team for which a feature may open, or refuses with the reason. */
export function teamFor(
  destination: FeatureDestination,
  workspace: TeamWorkspace,
  user: SessionUser,
): number {
  const { target } = featureRow(destination);
  const teamId = target ? assertEntry(workspace, user.id, target) : scopeOf(user, workspace).teamId;
  demand(teamId, "团队信息尚未读取，请重新连接");
  const { kind, work } = destination;
  const isSameOwner = work?.accountId === undefined || work.accountId === user.id;
  const isWhereOrdered = !work || (isSameOwner && work.teamId === teamId);
  demand(isWhereOrdered, elsewhere[kind] ?? "当前团队已变化，请重新打开任务消息");
  return teamId;
}

/** Said of work that was ordered by another account or team. */
const elsewhere: { [Kind in FeatureKind]?: string } = {
  Drawing: "当前账号或团队已变化，请重新打开原图片",
  CommerceVideo: "当前团队或原电商入口已变化，请重新打开任务",
};

/** Opens a feature for the team that the workspace names, or tells why not. */
export function enterVerified(
  { store }: Shell,
  destination: FeatureDestination,
  workspace: TeamWorkspace,
  user: SessionUser,
) {
  try {
    const teamId = teamFor(destination, workspace, user);
    store.setState({ ...noFeature, openFeature: { ...destination, teamId } });
  } catch (error) {
    store.setState({ ...noFeature, notice: errorText(error) });
  }
}

/** Does what the user asked for before it was known who they are. */
export function followIntent(
  shell: Shell,
  intent: LoginIntent,
  workspace: TeamWorkspace,
  user: SessionUser,
) {
  if ("destination" in intent) return enterVerified(shell, intent.destination, workspace, user);
  const { favoriteId: favoriteOnOpen, navigation } = intent;
  rememberTemplates(shell, { ...navigation, favoriteOnOpen });
}
