import * as v from "valibot";
import { reader } from "@/core/records";
import { projectId, requestId } from "@/projects/projectFields";
import type { Database } from "../../database";
import { idNumber, type Operations } from "../../operations";
import { pageOf } from "../../pageOf";
import { refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import { addControls } from "./controls";
import type { Grant } from "./grants";

const identity = {
  grantId: requestId,
  grantEpoch: idNumber,
  sourceTeamId: idNumber,
  targetTeamId: idNumber,
  projectId,
};
const fields = v.object({ action: v.picklist(["revoke", "quit"]), ...identity });
const operation = v.object(identity);

const readPage = reader(
  v.object({
    teamId: idNumber,
    direction: v.picklist(["outgoing", "incoming"]),
    page: v.optional(idNumber, 1),
    projectId: v.optional(projectId),
  }),
  "共享授权查询条件无效",
);

interface Parts {
  database: Database;
  desktop: Desktop;
  teams: Teams;
  now(): number;
}

/** Which teams read whose projects, and how either side ends that. */
export function addGrants(operations: Operations, parts: Parts) {
  const { desktop, teams } = parts;
  const { grants, projects, forMembers } = desktop;

  const peerOf = (teamId: number) => {
    const { id, name, number } = teams.read(teamId);
    return { id, name, no: number };
  };

  /** The project and the other team, as this team sees them. */
  const shown = (grant: Grant, teamId: number) => ({
    grantId: grant.id,
    grantEpoch: grant.epoch,
    sourceTeamId: grant.sourceTeamId,
    targetTeamId: grant.targetTeamId,
    projectId: grant.projectId,
    projectName: projects.nameOf(grant.projectId),
    peer: peerOf(teamId === grant.sourceTeamId ? grant.targetTeamId : grant.sourceTeamId),
  });

  function mayEnd(accountId: string, teamId: number, grant: Grant): boolean {
    const project = projects.find(grant.projectId);
    const isOwn = teamId === grant.sourceTeamId && project?.creatorId === accountId;
    return isOwn || teams.memberOf(accountId, teamId).canManage;
  }

  operations.get(
    "mobile/desktop/project-grants",
    readPage,
    forMembers(({ id: accountId }, { teamId, direction, page, projectId }) => {
      const side = direction === "outgoing" ? "sourceTeamId" : "targetTeamId";
      const found = grants
        .select({ isLive: 1, [side]: teamId })
        .filter((grant) => projectId === undefined || grant.projectId === projectId);
      const told = pageOf(found, page, (grant) => ({
        ...shown(grant, teamId),
        canControl: mayEnd(accountId, teamId, grant),
        available: projects.find(grant.projectId) !== undefined,
      }));
      return { accountId, teamId, direction, ...told };
    }),
  );

  addControls(operations, parts, {
    path: "project-grants",
    fields,
    describe(accountId, teamId, input) {
      const grant = grants.find(input.grantId);
      const own = input.action === "revoke" ? grant?.sourceTeamId : grant?.targetTeamId;
      const isSame =
        grant?.sourceTeamId === input.sourceTeamId &&
        grant.targetTeamId === input.targetTeamId &&
        grant.projectId === input.projectId;
      if (!grant || !isSame || own !== teamId) refuse(404, "共享授权不存在，请重新读取后核对");
      if (!mayEnd(accountId, teamId, grant)) refuse(403, "退出或撤销共享需由团队管理员操作");
      const { action, grantEpoch } = input;
      return { action, ...shown(grant, teamId), grantEpoch };
    },
    apply({ grantId, grantEpoch }) {
      const grant = grants.find(grantId);
      if (grant?.epoch !== grantEpoch) return { outcome: "stale" };
      if (!grant.isLive) return { outcome: "already_revoked" };
      grants.end(grantId);
      return { outcome: "revoked" };
    },
    show({ wish, outcome }) {
      const told = JSON.parse(wish);
      const { grantId, grantEpoch } = v.parse(operation, told);
      const grant = grants.find(grantId);
      const isReplaced = grant && grant.epoch > grantEpoch;
      const now = isReplaced ? "replaced" : grant?.isLive ? "same_active" : "revoked";
      return { operation: told, current: outcome === "cancelled" ? "not_checked" : now };
    },
  });
}
