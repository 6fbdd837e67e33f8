import * as v from "valibot";
import { reader, sameJson, text } from "@/core/records";
import { configuration } from "@/projects/policyRecords";
import { projectId } from "@/projects/projectFields";
import { viewerRole } from "@/teams/teamRights";
import type { Database } from "../../database";
import { idNumber, type Operations } from "../../operations";
import { pageOf } from "../../pageOf";
import { refuse } from "../../refusal";
import { managerRole, ownerRole } from "../../teams/roles";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import { addControls } from "./controls";
import type { Project } from "./projects";

const search = { page: v.optional(idNumber, 1), q: v.optional(text(100), "") };
const readCatalog = reader(v.object({ teamId: idNumber, ...search }), "项目查询条件无效");
const readProject = reader(v.object({ teamId: idNumber, projectId }), "请选择项目后重试");
const readRoster = reader(
  v.object({ teamId: idNumber, projectId, ...search }),
  "项目成员查询条件无效",
);
const fields = v.pipe(
  v.object({
    projectId,
    expectedVersion: v.number(),
    action: v.string(),
    teamVisible: v.optional(v.boolean()),
    memberIds: v.optional(v.array(v.string())),
  }),
  v.transform((given) => configuration(given)),
);
const aboutProject = v.object({ configuration: v.object({ projectId }) });
const onPage = 20;

/** What phones call the roles. */
const roleNames: Record<number, string> = {
  [ownerRole]: "owner",
  [managerRole]: "team_admin",
  [viewerRole]: "viewer",
};

interface Parts {
  database: Database;
  desktop: Desktop;
  teams: Teams;
  now(): number;
}

/** Who in a team reaches which project. */
export function addPolicies(operations: Operations, parts: Parts) {
  const { database, desktop, teams } = parts;
  const { projects, forMembers } = desktop;

  function open(accountId: string, teamId: number, id: string): Project {
    const project = projects.find(id);
    if (project?.teamId === teamId && projects.mayManage(accountId, project)) return project;
    projects.open(accountId, teamId, id);
    return refuse(403, "只有项目创建者和团队管理员可以设置项目权限");
  }

  const peopleOf = (teamId: number, search: string, page: number) =>
    database.rows<{ id: string; name: string; roleId: number }>(
      `select account_id as id, name, rights ->> '$.roleId' as roleId
       from members join accounts on id = account_id
       where team_id = ?1 and (instr(lower(name), lower(?2)) or instr(lower(remark), lower(?2)))
       order by joined_at, members.rowid limit ?3 offset ?4`,
      teamId,
      search,
      onPage + 1,
      (page - 1) * onPage,
    );

  const path = "mobile/desktop/project-settings";
  const has = (name: string, q: string) => name.toLowerCase().includes(q.trim().toLowerCase());

  operations.get(
    path,
    readCatalog,
    forMembers(({ id: accountId }, { teamId, page, q }) => {
      const found = projects
        .ofTeam(teamId)
        .filter((project) => has(project.name, q) && projects.mayManage(accountId, project));
      const told = pageOf(found, page, (project) => ({
        id: project.id,
        name: project.name,
        policyVersion: project.policyVersion,
        teamVisible: project.isTeamVisible,
        collaboratorCount: project.memberIds.length,
      }));
      return { accountId, teamId, ...told };
    }),
  );

  operations.get(
    `${path}/snapshot`,
    readProject,
    forMembers(({ id: accountId }, { teamId, projectId }) => {
      const { id, name, policyVersion, isTeamVisible, memberIds } = open(
        accountId,
        teamId,
        projectId,
      );
      const unavailableMemberIds = memberIds.filter((member) => !teams.placeOf(member, teamId));
      const settings = { teamVisible: isTeamVisible, memberIds, unavailableMemberIds };
      return { accountId, teamId, project: { id, name, policyVersion, ...settings } };
    }),
  );

  operations.get(
    `${path}/members`,
    readRoster,
    forMembers(({ id: accountId }, { teamId, projectId, page, q }) => {
      const project = open(accountId, teamId, projectId);
      const found = peopleOf(teamId, q.trim(), page);
      const items = found.slice(0, onPage).map(({ id, name, roleId }) => {
        const { canCreate, canDownload } = teams.memberOf(id, teamId);
        return {
          id,
          name,
          role: roleNames[roleId] ?? "member",
          creatorEnabled: canCreate,
          downloadEnabled: canDownload,
          implicitAccess: projects.mayManage(id, project),
        };
      });
      const head = { accountId, teamId, projectId, policyVersion: project.policyVersion };
      return { ...head, items, hasMore: found.length > onPage };
    }),
  );

  addControls(operations, parts, {
    path: "project-settings",
    fields,
    describe(accountId, teamId, input) {
      const project = open(accountId, teamId, input.projectId);
      if (input.action === "members") {
        const isKnown = (id: string) =>
          project.memberIds.includes(id) || teams.placeOf(id, teamId) !== undefined;
        if (!input.memberIds.every(isKnown)) refuse(409, "所选成员已不在团队中，请重新选择");
      }
      return { configuration: input, projectName: project.name };
    },
    apply(input) {
      const project = projects.find(input.projectId) ?? refuse(404, "项目不存在，请刷新后重试");
      const { policyVersion: version, isTeamVisible, memberIds } = project;
      if (version !== input.expectedVersion) return { outcome: "conflict", version };
      const wanted =
        input.action === "members"
          ? { isTeamVisible, memberIds: input.memberIds }
          : { isTeamVisible: input.teamVisible, memberIds };
      if (sameJson(wanted, { isTeamVisible, memberIds })) return { outcome: "unchanged", version };
      projects.setPolicy(project.id, wanted);
      return { outcome: "saved", version: version + 1 };
    },
    show({ wish, outcome, version }) {
      const told = JSON.parse(wish);
      if (outcome === "cancelled") return { ...told, current: "not_checked" };
      const project = projects.find(v.parse(aboutProject, told).configuration.projectId);
      const current = project?.policyVersion === version ? "same" : "changed";
      return { ...told, resultVersion: version, current: project ? current : "unavailable" };
    },
  });
}
