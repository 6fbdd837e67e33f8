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
    database.find<LinkRow>("links", { teamId, requestId });

  const read = ({ teamId, requestId }: Pick<Link, "teamId" | "requestId">) =>
    find(teamId, requestId) ?? refuse(404, unknown);

  /** Members see their own links only. */
  function own({ teamId, accountId }: Owner, requestId: string): LinkRow {
    const row = read({ teamId, requestId });
    return row.accountId === accountId ? row : refuse(404, unknown);
  }

  const change = ({ teamId, requestId }: Link, progress: Partial<Progress>) =>
    void database.update("links", { teamId, requestId }, progress);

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
    database.insert("links", { ...link, accountId: id, createdAt: now() });
    return read(link);
  }

  return { read, own, add, change };
}

const unknown = "尚未查到原链接请求";
