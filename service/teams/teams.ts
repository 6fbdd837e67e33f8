import * as v from "valibot";
import type { RequestState } from "@/core/net/accountClient";
import type { Database } from "../database";
import { refuse } from "../refusal";

export type Teams = ReturnType<typeof createTeams>;

export interface Team {
  id: number;
  /** The number that people tell each other. */
  number: string;
  name: string;
  /** Until when the team's plan is paid. */
  planEndsAt: number;
  memberLimit: number;
  storageQuotaBytes: number;
}

export interface Member {
  accountId: string;
  teamId: number;
  isOwner: boolean;
  canCreate: boolean;
  canDownload: boolean;
  canPublish: boolean;
  /** The ids of the pages that the member may open. */
  pages: number[];
}

export type Rights = Omit<Member, "accountId" | "teamId">;

/** Teams, who belongs to them with which rights, and the team that each account works in. */
export function createTeams(database: Database, now: () => number) {
  database.define(`
    create table if not exists teams (
      id integer primary key autoincrement, number text not null unique, name text not null,
      plan_ends_at integer not null, member_limit integer not null,
      storage_quota integer not null, created_at integer not null
    );
    create table if not exists members (
      team_id integer not null references teams, account_id text not null references accounts,
      is_owner integer not null, can_create integer not null, can_download integer not null,
      can_publish integer not null, pages text not null, joined_at integer not null,
      primary key (team_id, account_id)
    );
    create index if not exists members_of_account on members (account_id);
    create table if not exists current_teams (
      account_id text primary key references accounts, team_id integer not null references teams
    )`);

  function create(plan: Omit<Team, "id" | "number">): Team {
    const { name, planEndsAt, memberLimit, storageQuotaBytes } = plan;
    const last = database.row<{ id: number }>("select max(id) as id from teams")?.id ?? 0;
    const number = String(600_000 + (last + 1) * 37);
    const id = database.row<{ id: number }>(
      `insert into teams (number, name, plan_ends_at, member_limit, storage_quota, created_at)
       values (?, ?, ?, ?, ?, ?) returning id`,
      number,
      name,
      planEndsAt,
      memberLimit,
      storageQuotaBytes,
      now(),
    );
    return { id: id?.id ?? 0, number, ...plan };
  }

  function join(teamId: number, accountId: string, rights: Rights) {
    database.run(
      "insert into members values (?, ?, ?, ?, ?, ?, ?, ?)",
      teamId,
      accountId,
      Number(rights.isOwner),
      Number(rights.canCreate),
      Number(rights.canDownload),
      Number(rights.canPublish),
      JSON.stringify(rights.pages),
      now(),
    );
  }

  const find = (teamId: number) =>
    database.row<Team>(`select ${teamColumns} from teams where id = ?`, teamId);

  const ofAccount = (accountId: string) =>
    database.rows<Team>(
      `select ${teamColumns} from teams join members on team_id = id
       where account_id = ? order by joined_at, id`,
      accountId,
    );

  /** The account's place in a team. Whoever has none gets nothing of the team. */
  function memberOf(accountId: string, teamId: number): Member {
    const row = database.row<MemberRow>(
      "select * from members where account_id = ? and team_id = ?",
      accountId,
      teamId,
    );
    return row ? readMember(row) : refuse(403, "你不是该团队的成员，请切换团队后重试");
  }

  /** Refuses whoever may only look around in a team. */
  function demandCreator(accountId: string, teamId: number, requestState?: RequestState) {
    const { isOwner, canCreate } = memberOf(accountId, teamId);
    if (!isOwner && !canCreate)
      refuse(403, "当前团队未授予创作权限，请联系团队管理员", requestState);
  }

  const memberCount = (teamId: number) =>
    database.row<{ count: number }>(
      "select count(*) as count from members where team_id = ?",
      teamId,
    )?.count ?? 0;

  /** The team that the account works in: the chosen one, or else the first that it joined. */
  function current(accountId: string): Team {
    const chosen = database.row<{ id: number }>(
      `select team_id as id from current_teams join members using (account_id, team_id)
       where account_id = ?`,
      accountId,
    );
    const team = chosen ? find(chosen.id) : ofAccount(accountId)[0];
    return team ?? refuse(409, "当前账号还没有团队，请先创建或加入团队");
  }

  function choose(accountId: string, teamId: number) {
    memberOf(accountId, teamId);
    database.run("insert or replace into current_teams values (?, ?)", accountId, teamId);
  }

  const all = () => database.rows<Team>(`select ${teamColumns} from teams order by id`);

  return {
    create,
    join,
    find,
    all,
    ofAccount,
    memberOf,
    demandCreator,
    memberCount,
    current,
    choose,
  };
}

const teamColumns = `id, number, name, plan_ends_at as planEndsAt, member_limit as memberLimit,
  storage_quota as storageQuotaBytes`;

interface MemberRow {
  account_id: string;
  team_id: number;
  is_owner: number;
  can_create: number;
  can_download: number;
  can_publish: number;
  pages: string;
}

const readMember = (row: MemberRow): Member => ({
  accountId: row.account_id,
  teamId: row.team_id,
  isOwner: row.is_owner === 1,
  canCreate: row.can_create === 1,
  canDownload: row.can_download === 1,
  canPublish: row.can_publish === 1,
  pages: v.parse(v.array(v.number()), JSON.parse(row.pages)),
});
