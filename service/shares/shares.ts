import { randomBytes, randomUUID } from "node:crypto";
import type { Database } from "../database";
import type { Library } from "../library/library";
import { refuse } from "../refusal";

export type Shares = ReturnType<typeof createShares>;

export interface Share {
  id: string;
  teamId: number;
  accountId: string;
  /** The phone's name for its wish to share. */
  requestId: string;
  /** "cancelled": the request was closed before it came. */
  state: "created" | "revoked" | "cancelled";
  /** Moves with every change. */
  version: number;
  name: string;
  allowDownload: number;
  /** 0 for a link without an end. */
  expiresAt: number;
  createdAt: number;
  /** Opens the link. */
  code: string;
  /** Empty for a link without one. */
  pinHash: string;
  /** Of the team's files, as JSON. */
  files: string;
  downloads: number;
  wrongPins: number;
  /** No PIN is looked at before. */
  pinsFrom: number;
  /** Who asked for the last change of settings, and for which, but for the PIN. */
  lastWish: string;
}

type Settings = Pick<Share, "name" | "allowDownload" | "expiresAt" | "pinHash">;

const pageSize = 20;

/** Links that show files of a team to anyone who has them, until they end or are withdrawn. */
export function createShares(database: Database, library: Library, now: () => number) {
  database.define(`
    create table if not exists shares (
      id text primary key, team_id integer not null references teams,
      account_id text not null references accounts, request_id text not null,
      state text not null, version integer not null default 1, name text not null default '',
      allow_download integer not null default 0, expires_at integer not null default 0,
      created_at integer not null, code text not null unique, pin_hash text not null default '',
      files text not null default '[]', downloads integer not null default 0,
      wrong_pins integer not null default 0, pins_from integer not null default 0,
      last_wish text not null default '', unique (team_id, request_id)
    )`);

  const byRequest = (teamId: number, requestId: string) =>
    database.find<Share>("shares", { teamId, requestId });

  const byCode = (code: string) => database.find<Share>("shares", { code, state: "created" });

  const find = (teamId: number, id: string) =>
    database.row<Share>(
      `select * from shares where team_id = ? and id = ? and state <> 'cancelled'`,
      teamId,
      id,
    ) ?? refuse(404, "分享记录不存在或不属于当前团队");

  function add(
    share: Pick<Share, "teamId" | "accountId" | "requestId" | "state"> &
      Partial<Settings & Pick<Share, "files">>,
  ): Share {
    const code = randomBytes(24).toString("hex");
    return database.insert<Share>("shares", {
      ...share,
      ...{ id: randomUUID(), createdAt: now(), code },
    });
  }

  /** A new setting also lets PINs be tried again. */
  function change(
    share: Share,
    changes: Partial<Settings & Pick<Share, "state" | "lastWish">>,
  ): Share {
    const changed = { ...share, ...changes };
    const { state, name, allowDownload, expiresAt, pinHash, lastWish } = changed;
    database.run(
      `update shares set state = ?, name = ?, allow_download = ?, expires_at = ?, pin_hash = ?,
         last_wish = ?, version = version + 1, wrong_pins = 0, pins_from = 0 where id = ?`,
      state,
      name,
      allowDownload,
      expiresAt,
      pinHash,
      lastWish,
      share.id,
    );
    return find(share.teamId, share.id);
  }

  const isExpired = ({ expiresAt }: Share) => expiresAt > 0 && expiresAt <= now();

  /** The files that are still there to be shown. */
  const filesOf = ({ teamId, files }: Share) =>
    (JSON.parse(files) as number[])
      .map((id) => library.items.read(teamId, id))
      .filter(library.items.isOpen);

  function list(teamId: number, page: number) {
    const live = "from shares where team_id = ? and state = 'created'";
    const shares = database.rows<Share>(
      `select * ${live} order by created_at desc, rowid desc limit ? offset ?`,
      teamId,
      pageSize,
      (page - 1) * pageSize,
    );
    const count = database.row<{ total: number }>(`select count(*) as total ${live}`, teamId);
    return { shares, total: count?.total ?? 0 };
  }

  const countDownload = ({ id }: Share) =>
    database.run("update shares set downloads = downloads + 1 where id = ?", id);

  /**
   * Counts a PIN as wrong before it is looked at, so that many at once are no way around. After a few of
   * them each further one costs twice the time.
   */
  function countPin({ id, wrongPins }: Share) {
    const wait = wrongPins < 4 ? 0 : Math.min(2 ** (wrongPins - 4) * 30_000, 3600_000);
    database.run(
      "update shares set wrong_pins = wrong_pins + 1, pins_from = ? where id = ?",
      now() + wait,
      id,
    );
  }

  /** It was the right one. What others have tried still counts. */
  const uncountPin = ({ id, pinsFrom }: Share) =>
    database.run(
      "update shares set wrong_pins = max(wrong_pins - 1, 0), pins_from = ? where id = ?",
      pinsFrom,
      id,
    );

  return {
    byRequest,
    byCode,
    find,
    add,
    change,
    isExpired,
    filesOf,
    list,
    countDownload,
    countPin,
    uncountPin,
  };
}
