import type { EntryTarget } from "@/core/entryCheck";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { Database } from "../../database";
import { refuse } from "../../refusal";
import { entryRefusal } from "../../teams/entries";
import { type Member, readRights, type Teams } from "../../teams/teams";

export type Projects = ReturnType<typeof createProjects>;

/** A project that can be worked in. What was received from other teams is no project of this table. */
export interface Project {
  id: string;
  teamId: number;
  creatorId: string;
  capabilityId: ProjectCapability;
  name: string;
  /** Moves with every change of the name. */
  revision: number;
  /** Moves with every change of who may reach it. */
  policyVersion: number;
  isTeamVisible: boolean;
  /** Who reaches it also where the team doesn't. */
  memberIds: string[];
}

type ProjectRow = Omit<Project, "isTeamVisible" | "memberIds"> & {
  isTeamVisible: number;
  memberIds: string;
};

/** The part of the app in which members work with a project. */
export const entriesOf: Record<ProjectCapability, EntryTarget[]> = {
  ai_compose: ["AIClip"],
  digital_avatar: ["AvatarComposition"],
  avatar_reference: ["DigitalAvatar"],
  intelligent_analysis: ["Analysis"],
  matrix_publishing: ["Matrix"],
};

/** What the tracks of a project take, beside its assets. */
const trackBytes = 2 * 1024 ** 2;

/** The projects of every team, and who may do what with them. */
export function createProjects(database: Database, teams: Teams, now: () => number) {
  database.define(`
    create table if not exists desktop_projects (
      id text primary key, team_id integer not null references teams,
      creator_id text not null references accounts, capability_id text not null,
      name text not null, revision integer not null default 1,
      policy_version integer not null default 1, is_team_visible integer not null default 1,
      member_ids text not null default '[]', created_at integer not null
    );
    create index if not exists projects_of_team on desktop_projects (team_id, capability_id)`);

  const readProject = (row: ProjectRow): Project => ({
    ...row,
    isTeamVisible: row.isTeamVisible === 1,
    memberIds: JSON.parse(row.memberIds),
  });

  /** The newest first. */
  const select = (condition: string, ...values: (string | number)[]) =>
    database
      .rows<ProjectRow>(
        `select * from desktop_projects
         where ${condition} order by created_at desc, rowid desc`,
        ...values,
      )
      .map(readProject);

  const find = (id: string): Project | undefined => select("id = ?", id)[0];

  /** The team says whether its members see a new project before it is shared with them. */
  function add(project: Pick<Project, "id" | "teamId" | "creatorId" | "capabilityId" | "name">) {
    const isPrivate = teams.read(project.teamId).settings.default_private === true;
    database.insert("desktop_projects", {
      ...project,
      isTeamVisible: Number(!isPrivate),
      createdAt: now(),
    });
  }

  /** The projects that a member was given, where that isn't all of them. */
  function isInScope(accountId: string, { teamId, id }: Project): boolean {
    const row = database.find<{ rights: string }>("members", { accountId, teamId });
    if (!row) return false;
    const { scope, projectIds } = readRights(JSON.parse(row.rights));
    return scope === "all" || (scope === "specified" && projectIds.map(String).includes(id));
  }

  /** Whether the app lets a member into the part of it where such projects are. */
  const mayMeet = (member: Member, capabilityId: ProjectCapability) =>
    entryRefusal(member, entriesOf[capabilityId]) === undefined;

  const mayManage = (accountId: string, { teamId, creatorId }: Project) => {
    const member = teams.placeOf(accountId, teamId);
    return member !== undefined && (member.canManage || accountId === creatorId);
  };

  const mayReach = (accountId: string, project: Project) =>
    mayManage(accountId, project) ||
    (teams.placeOf(accountId, project.teamId) !== undefined &&
      (project.memberIds.includes(accountId) ||
        (project.isTeamVisible && isInScope(accountId, project))));

  /** Whether a member could have other teams receive a project. */
  function mayShare(accountId: string, project: Project): boolean {
    const member = teams.placeOf(accountId, project.teamId);
    if (!member?.canCreate || !mayMeet(member, project.capabilityId)) return false;
    const { settings } = teams.read(project.teamId);
    return (
      (member.canManage || settings.allow_member_share !== false) && mayReach(accountId, project)
    );
  }

  /** What a project takes in its team's cloud space. */
  const bytesOf = (id: string) =>
    trackBytes +
    (database.row<{ bytes: number }>(
      "select coalesce(sum(bytes), 0) as bytes from desktop_assets where project_id = ?",
      id,
    )?.bytes ?? 0);

  return {
    find,
    /** Also of one that is gone. */
    nameOf: (id: string) => database.find<{ name: string }>("desktop_projects", { id })?.name ?? "",
    add,
    mayManage,
    mayReach,
    mayShare,
    ofTeam: (teamId: number) => select("team_id = ?", teamId),
    /** Those that a member can choose from. */
    list(accountId: string, teamId: number, capabilityId: ProjectCapability): Project[] {
      if (!mayMeet(teams.memberOf(accountId, teamId), capabilityId)) return [];
      return select("team_id = ? and capability_id = ?", teamId, capabilityId).filter((project) =>
        mayReach(accountId, project),
      );
    },
    /** A project as its member may use it. Any other is refused. */
    open(accountId: string, teamId: number, id: string): Project {
      const project = find(id);
      if (project?.teamId !== teamId || !mayReach(accountId, project))
        return refuse(404, "项目不存在或当前成员无权访问，请刷新后重试");
      teams.demandEntry(accountId, teamId, entriesOf[project.capabilityId]);
      return project;
    },
    rename: (id: string, name: string) =>
      database.run(
        "update desktop_projects set name = ?, revision = revision + 1 where id = ?",
        name,
        id,
      ),
    setPolicy: (
      id: string,
      { isTeamVisible, memberIds }: Pick<Project, "isTeamVisible" | "memberIds">,
    ) =>
      database.run(
        `update desktop_projects set is_team_visible = ?, member_ids = ?,
           policy_version = policy_version + 1 where id = ?`,
        Number(isTeamVisible),
        JSON.stringify(memberIds),
        id,
      ),
    /** What the projects of a team take in its cloud space. Samples lie on the computer alone. */
    usedBytes: (teamId: number) =>
      select("team_id = ? and id not like 'project-sample-%'", teamId).reduce(
        (sum, { id }) => sum + bytesOf(id),
        0,
      ),
    bytesOf,
  };
}
