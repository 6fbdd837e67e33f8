import type { Account } from "../../account/accounts";
import type { Database } from "../../database";
import { refuse } from "../../refusal";

/** A link that a phone has sent. */
export interface Link {
  teamId: number;
  requestId: string;
  profileId: number;
  purpose: "audio" | "text";
  url: string;
}

export type Owner = Pick<LinkRow, "teamId" | "accountId">;

export interface LinkRow extends Link {
  accountId: string;
  createdAt: number;
  /** What was found behind it, as phones are told; empty until then. */
  proof: string;
  /** Why nothing was found. */
  failure: string;
  /** The sound in the team's library, or why it isn't there. */
  fileId: number | null;
  saveProblem: string;
  /** The user has let go of it: 1 or 0. */
  isClosed: number;
}

type Progress = Omit<LinkRow, keyof Link | "accountId" | "createdAt">;

/** All links that were ever read, under the ids that phones gave them. */
export function createLinkRows(database: Database, now: () => number) {
  database.define(`
    create table if not exists links (
      team_id integer not null references teams, request_id text not null,
      account_id text not null references accounts, profile_id integer not null,
      purpose text not null, url text not null, created_at integer not null,
      proof text not null default '', failure text not null default '', file_id integer,
      save_problem text not null default '', is_closed integer not null default 0,
      primary key (team_id, request_id)
    )`);

  const find = (teamId: number, requestId: string) =>
    database.row<LinkRow>(
      `select team_id as teamId, request_id as requestId, account_id as accountId,
         profile_id as profileId, purpose, url, created_at as createdAt, proof, failure,
         file_id as fileId, save_problem as saveProblem, is_closed as isClosed
       from links where team_id = ? and request_id = ?`,
      teamId,
      requestId,
    );

  const read = ({ teamId, requestId }: Pick<Link, "teamId" | "requestId">) =>
    find(teamId, requestId) ?? refuse(404, unknown);

  /** Members see their own links only. */
  function own({ teamId, accountId }: Owner, requestId: string): LinkRow {
    const row = read({ teamId, requestId });
    return row.accountId === accountId ? row : refuse(404, unknown);
  }

  function change(link: Link, progress: Partial<Progress>) {
    const next = { ...read(link), ...progress };
    database.run(
      `update links set proof = ?, failure = ?, file_id = ?, save_problem = ?, is_closed = ?
       where team_id = ? and request_id = ?`,
      next.proof,
      next.failure,
      next.fileId,
      next.saveProblem,
      next.isClosed,
      next.teamId,
      next.requestId,
    );
  }

  /** However often a link comes under its id, it is one. */
  function add({ id }: Account, link: Link): LinkRow {
    const { teamId, requestId, profileId, purpose, url } = link;
    const known = find(teamId, requestId);
    if (known) {
      const isSame =
        known.accountId === id &&
        known.url === url &&
        known.purpose === purpose &&
        known.profileId === profileId;
      return isSame ? known : refuse(409, "该请求编号已用于另一条链接，请重新粘贴");
    }
    database.run(
      `insert into links (team_id, request_id, account_id, profile_id, purpose, url, created_at)
       values (?, ?, ?, ?, ?, ?, ?)`,
      teamId,
      requestId,
      id,
      profileId,
      purpose,
      url,
      now(),
    );
    return read(link);
  }

  return { read, own, add, change };
}

const unknown = "尚未查到原链接请求";
