import type { Database } from "../database";
import { refuse } from "../refusal";

export type Wallet = ReturnType<typeof createWallet>;
type Bucket = "basic" | "aigc";

export interface Price {
  bucket: Bucket;
  points: number;
}

interface Hold extends Price {
  teamId: number;
  requestId: string;
  /** What the points are for, as the team reads it in its ledger. */
  label: string;
  accountId: string;
}

type Addition = Omit<Hold, "requestId" | "accountId"> &
  Partial<Hold> & {
    /** When it happened, if not now. */
    createdAt?: number;
  };

interface Entry {
  requestId: string;
  bucket: Bucket;
  points: number;
  kind: "reserve" | "charge" | "return";
}

/** A change of what the team can spend, as the team reads it. */
export interface Movement {
  id: number;
  points: number;
  label: string;
  createdAt: number;
  requestId: string | null;
}

interface MovementSearch {
  bucket: Bucket;
  page: number;
  size: number;
  /** Only what this account has moved. */
  accountId?: string;
}

/** Points are kept as whole thousandths, so that sums never drift. */
const parts = 1000;
const toParts = (points: number) => Math.round(points * parts);

/**
 * One wallet for each team, made of its ledger alone. A paid operation reserves its price when it is
 * submitted, from one bucket or from both; later the price is charged or given back. Each step happens
 * once for a request, however often it is asked for.
 */
export function createWallet(database: Database, now: () => number) {
  database.define(`
    create table if not exists wallet_entries (
      id integer primary key, team_id integer not null references teams, request_id text,
      account_id text references accounts, bucket text not null, kind text not null,
      amount integer not null, label text not null, created_at integer not null,
      unique (team_id, request_id, kind, bucket)
    )`);

  function write(kind: string, entry: Addition) {
    const { teamId, requestId, accountId, bucket, points, label, createdAt = now() } = entry;
    database.insert("wallet_entries", {
      teamId,
      requestId: requestId ?? null,
      accountId: accountId ?? null,
      bucket,
      kind,
      amount: toParts(points),
      label,
      createdAt,
    });
  }

  const read = (teamId: number, requestId: string, kind: string) =>
    database.rows<Hold>(
      `select team_id, request_id, account_id, bucket,
         amount / ${parts}.0 as points, label
       from wallet_entries where team_id = ? and request_id = ? and kind = ? order by id`,
      teamId,
      requestId,
      kind,
    );

  /** What the team can spend; reserved points are gone from it. */
  function balance(teamId: number): Record<Bucket, number> {
    const sums = database.rows<{ bucket: Bucket; amount: number }>(
      `select bucket, sum(case kind when 'reserve' then -amount when 'charge' then 0 else amount end)
         as amount
       from wallet_entries where team_id = ? group by bucket`,
      teamId,
    );
    const of = (bucket: Bucket) => (sums.find((sum) => sum.bucket === bucket)?.amount ?? 0) / parts;
    return { basic: of("basic"), aigc: of("aigc") };
  }

  /** Adds points that were bought or given. With a request id it happens once. */
  const add = (addition: Addition) =>
    database.whole(() => {
      const { teamId, requestId, bucket } = addition;
      const isKnown =
        requestId !== undefined &&
        read(teamId, requestId, "add").some((added) => added.bucket === bucket);
      if (!isKnown) write("add", addition);
    });

  /** Sets the price aside. What can't be paid is refused, and nothing has happened then. */
  const reserve = (hold: Hold) =>
    database.whole(() => {
      const { teamId, requestId, bucket, points } = hold;
      const known = read(teamId, requestId, "reserve").find((held) => held.bucket === bucket);
      if (known && isSame(known, hold)) return;
      if (known) refuse(409, "该请求编号已用于另一项操作，请重新获取报价");
      if (toParts(balance(teamId)[bucket]) < toParts(points)) {
        const name = bucket === "basic" ? "普通算力" : "AIGC算力";
        refuse(402, `当前团队${name}不足，请充值后重试`, "not_applied");
      }
      write("reserve", hold);
    });

  /** Ends a reservation: this much is charged, the rest goes back. */
  const settle = (teamId: number, requestId: string, charged = Number.POSITIVE_INFINITY) =>
    database.whole(() => {
      const isSettled = ["charge", "return"].some(
        (kind) => read(teamId, requestId, kind).length > 0,
      );
      if (isSettled) return;
      let due = charged;
      for (const hold of read(teamId, requestId, "reserve")) {
        const price = Math.min(due, hold.points);
        due -= price;
        if (price > 0) write("charge", { ...hold, points: price });
        if (price < hold.points) write("return", { ...hold, points: hold.points - price });
      }
    });

  /** Takes the reserved points, or only as many as the work came to. */
  const charge = (teamId: number, requestId: string, points?: number) =>
    settle(teamId, requestId, points);
  const giveBack = (teamId: number, requestId: string) => settle(teamId, requestId, 0);

  /** What a request has reserved, and what became of it until now. */
  function accountOf(teamId: number, requestId: string) {
    const sum = (kind: string) =>
      read(teamId, requestId, kind).reduce((total, { points }) => total + points, 0);
    return { reserved: sum("reserve"), charged: sum("charge"), returned: sum("return") };
  }

  const entries = (teamId: number) =>
    database.rows<Entry>(
      `select request_id, bucket, amount / ${parts}.0 as points, kind
       from wallet_entries
       where team_id = ? and request_id is not null and kind <> 'add' order by id`,
      teamId,
    );

  /** The newest first. Their sum is the balance: a price counts from when it was set aside. */
  function movements(teamId: number, search: MovementSearch) {
    const { bucket, page, size, accountId = null } = search;
    const found = `from wallet_entries where team_id = ?1 and bucket = ?2 and kind <> 'charge'
      and (?3 is null or account_id = ?3)`;
    const place = [teamId, bucket, accountId];
    const rows = database.rows<Movement>(
      `select id, iif(kind = 'reserve', -amount, amount) / ${parts}.0 as points,
         iif(kind = 'return', label || '（退回）', label) as label, created_at,
         request_id
       ${found} order by created_at desc, id desc limit ?4 offset ?5`,
      ...place,
      size,
      (page - 1) * size,
    );
    const total = database.row<{ count: number }>(`select count(*) as count ${found}`, ...place);
    return { rows, total: total?.count ?? 0 };
  }

  return { balance, add, reserve, charge, giveBack, accountOf, entries, movements };
}

const isSame = (one: Hold, other: Hold) =>
  one.bucket === other.bucket &&
  one.label === other.label &&
  toParts(one.points) === toParts(other.points);
