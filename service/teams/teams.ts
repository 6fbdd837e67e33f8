import * as v from "valibot";
import type { EntryTarget } from "@/core/entryCheck";
import type { RequestState } from "@/core/net/accountClient";
import { reader } from "@/core/records";
import { permissionFields, scopeFields } from "@/teams/teamRights";
import type { Database } from "../database";
import { refuse } from "../refusal";
import { entryRefusal } from "./entries";
import { createPlans, type Plan } from "./plans";
import { managerRole, ownerRights, ownerRole } from "./roles";

export type Teams = ReturnType<typeof createTeams>;

export interface Team extends Plan {
  id: number;
  /** The number that people tell each other. */
  number: string;
  name: string;
  /** What the team lets its members do, by the names of `teamSettings` and of other clients. */
  settings: Record<string, boolean>;
}

/** What someone was given in a team, as phones send it. */
export type Rights = ReturnType<typeof readRights>;

/** What someone can really do in a team. */
export interface Member {
  accountId: string;
  teamId: number;
  /** Made the team, and alone can buy for it. */
  isOwner: boolean;
  /** Looks after members, settings, stores and orders. */
  canManage: boolean;
  canCreate: boolean;
  canDownload: boolean;
  canPublish: boolean;
  /** The ids of the pages that the member may open. */
  pages: number[];
}

/**
 * Teams, who belongs to them with which rights, and the team that each account works in. Whatever the
 * service does for a team asks here first: `memberOf`, or one of those that demand more. What was bought
 * reaches a team by `plans`, and its points by the wallet.
 */
export function createTeams(database: Database, now: () => number) {
  database.define(`
    create table if not exists teams (
      id integer primary key autoincrement, number text not null unique, name text not null,
      settings text not null, created_at integer not null
    );
    create table if not exists members (
      team_id integer not null references teams, account_id text not null references accounts,
      rights text not null, remark text not null default '', joined_at integer not null,
      primary key (team_id, account_id)
    );
    create index if not exists members_of_account on members (account_id);
    create table if not exists current_teams (
      account_id text primary key references accounts, team_id integer not null references teams
    )`);

  const plans = createPlans(database, now);

  const readTeam = ({ settings, ...row }: TeamRow): Team => ({
    ...row,
    ...plans.of(row.id),
    settings: readSettings(JSON.parse(settings)),
  });

  function create(name: string): Team {
    const last = database.row<{ id: number }>("select max(id) as id from teams")?.id ?? 0;
    const row = database.insert<TeamRow>("teams", {
      number: String(600_000 + (last + 1) * 37),
      name,
      settings: JSON.stringify(firstSettings),
      createdAt: now(),
    });
    return readTeam(row);
  }

  function find(teamId: number): Team | undefined {
    const row = database.find<TeamRow>("teams", { id: teamId });
    return row && readTeam(row);
  }

  const read = (teamId: number) => find(teamId) ?? refuse(404, "团队不存在，请切换团队后重试");

  /** Renames a team, or sets what its members may do. */
  function change(teamId: number, changes: Partial<Pick<Team, "name" | "settings">>) {
    const { name, settings } = { ...read(teamId), ...changes };
    database.update("teams", { id: teamId }, { name, settings: JSON.stringify(settings) });
  }

  const all = () => database.rows<TeamRow>("select * from teams order by id").map(readTeam);

  const ofAccount = (accountId: string) =>
    database
      .rows<TeamRow>(
        `select teams.* from teams join members on team_id = id
         where account_id = ? order by joined_at, id`,
        accountId,
      )
      .map(readTeam);

  const memberCount = (teamId: number) =>
    database.row<{ count: number }>(
      "select count(*) as count from members where team_id = ?",
      teamId,
    )?.count ?? 0;

  function join(teamId: number, accountId: string, rights: Rights, remark = "") {
    database.insert("members", {
      teamId,
      accountId,
      rights: JSON.stringify(rights),
      remark,
      joinedAt: now(),
    });
  }

  /** Who comes back later works in the team that they have chosen meanwhile. */
  function remove(teamId: number, accountId: string) {
    for (const table of ["members", "current_teams"]) database.remove(table, { teamId, accountId });
  }

  function placeOf(accountId: string, teamId: number): Member | undefined {
    const row = database.row<{ rights: string; settings: string }>(
      `select rights, settings from members join teams on team_id = id
       where account_id = ? and team_id = ?`,
      accountId,
      teamId,
    );
    if (!row) return undefined;
    const rights = readRights(JSON.parse(row.rights));
    return { accountId, teamId, ...abilities(rights, readSettings(JSON.parse(row.settings))) };
  }

  /** The account's place in a team. Whoever has none gets nothing of the team. */
  const memberOf = (accountId: string, teamId: number, requestState?: RequestState): Member =>
    placeOf(accountId, teamId) ?? refuse(403, "你不是该团队的成员，请切换团队后重试", requestState);

  /** Refuses whoever may only look around in a team. */
  function demandCreator(accountId: string, teamId: number, requestState?: RequestState) {
    if (!memberOf(accountId, teamId, requestState).canCreate)
      refuse(403, "当前团队未授予创作权限，请联系团队管理员", requestState);
  }

  /** Refuses whom the app lets into none of these parts of it. */
  function demandEntry(
    accountId: string,
    teamId: number,
    targets: EntryTarget[],
    requestState?: RequestState,
  ) {
    const refusal = entryRefusal(memberOf(accountId, teamId, requestState), targets);
    if (refusal) refuse(403, refusal, requestState);
  }

  /** Refuses whoever doesn't look after the team. */
  function demandManager(accountId: string, teamId: number): Member {
    const member = memberOf(accountId, teamId);
    return member.canManage ? member : refuse(403, "当前成员没有团队管理权限，请联系团队管理员");
  }

  /** Nobody is without a team: who was taken out of the last one gets one of their own. */
  function openOwn(accountId: string): Team {
    const account = database.find<{ name: string }>("accounts", { id: accountId });
    const team = create(`${account?.name ?? "我"}的团队`);
    join(team.id, accountId, ownerRights);
    return team;
  }

  /** The team that the account works in: the chosen one, or else the first that it joined. */
  function current(accountId: string): Team {
    const chosen = database.row<{ id: number }>(
      `select team_id as id from current_teams join members using (account_id, team_id)
       where account_id = ?`,
      accountId,
    );
    return (chosen && find(chosen.id)) ?? ofAccount(accountId)[0] ?? openOwn(accountId);
  }

  function choose(accountId: string, teamId: number) {
    memberOf(accountId, teamId);
    database.replace("current_teams", { accountId, teamId });
  }

  return {
    plans,
    create,
    find,
    read,
    change,
    all,
    ofAccount,
    memberCount,
    join,
    remove,
    placeOf,
    memberOf,
    demandCreator,
    demandEntry,
    demandManager,
    current,
    choose,
  };
}

type TeamRow = Pick<Team, "id" | "number" | "name"> & { settings: string };

const readSettings = reader(v.record(v.string(), v.boolean()), "团队设置无法读取");

const firstSettings = {
  default_private: false,
  allow_member_share: true,
  download_material: true,
  publish_video: true,
};

export const readRights = reader(
  v.object({ ...permissionFields, ...scopeFields }),
  "成员权限格式无效，请重新选择",
);

/** A member can do what was granted, as far as the team lets anyone do it. */
function abilities(rights: Rights, settings: Team["settings"]) {
  const isOwner = rights.roleId === ownerRole;
  return {
    isOwner,
    canManage: isOwner || rights.roleId === managerRole,
    canCreate: isOwner || rights.creator_auth === 1,
    canDownload:
      isOwner || (rights.download_material === 1 && settings.download_material !== false),
    canPublish: isOwner || (rights.publish_video === 1 && settings.publish_video !== false),
    pages: rights.page_access_permission,
  };
}
