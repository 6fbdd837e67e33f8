import {
  type ErasureResult,
  type ErasureState,
  erasurePending,
} from "@/account/erasure/erasureRecords";
import type { Database } from "../../database";
import { sha256Of } from "../../sha256";
import type { Account } from "../accounts";
import type { ErasurePlans } from "./erasurePlans";

export interface Erasure {
  requestId: string;
  accountId: string;
  /** The secret itself is known to the phone alone. */
  secretHash: string;
  /** The sign-in under which the request was made. */
  session: string;
  snapshot: string;
  stage: ErasureState["stage"];
  createdAt: number;
  expiresAt: number;
  verifiedUntil: number;
  /** When the account was erased; 0 before that. */
  startedAt: number;
}

const minute = 60_000;
const life = 30 * minute;

/** How long after the end of an account each part of its data is gone. */
const deletion = [
  { deletionState: "objects_pending", after: 0 },
  { deletionState: "local_pending", after: minute / 2 },
  { deletionState: "providers_pending", after: minute },
  { deletionState: "complete", after: 2 * minute },
] as const;

export const secretHash = (secret: string) => sha256Of(secret);

/** Every request that was ever made to erase an account. */
export function createErasures(database: Database, planFor: ErasurePlans, now: () => number) {
  database.define(`create table if not exists erasures (
    request_id text primary key, account_id text not null references accounts,
    secret_hash text not null, session text not null, snapshot text not null,
    stage text not null, created_at integer not null, expires_at integer not null,
    verified_until integer not null default 0, started_at integer not null default 0
  )`);

  type Changes = Partial<Pick<Erasure, "stage" | "verifiedUntil" | "startedAt">>;
  function change(erasure: Erasure, changes: Changes): Erasure {
    database.update("erasures", { requestId: erasure.requestId }, changes);
    return { ...erasure, ...changes };
  }

  /** An open request ends by itself: with its time, or once the account isn't what was reviewed. */
  function settle(erasure: Erasure, account: Account): Erasure {
    if (!erasurePending(erasure.stage)) return erasure;
    const isSame = planFor(account).snapshot === erasure.snapshot;
    if (!isSame) return change(erasure, { stage: "superseded" });
    return erasure.expiresAt <= now() ? change(erasure, { stage: "expired" }) : erasure;
  }

  function find(account: Account, requestId: string): Erasure | undefined {
    const erasure = database.find<Erasure>("erasures", { requestId, accountId: account.id });
    return erasure && settle(erasure, account);
  }

  /** The receipt's secret finds its request without any session. */
  function bySecret(requestId: string, secret: string): Erasure | undefined {
    const found = database.row<Erasure & Account>(
      `select erasures.*, id, phone, name from erasures join accounts on id = account_id
       where request_id = ? and secret_hash = ?`,
      requestId,
      secretHash(secret),
    );
    return found && settle(found, found);
  }

  const active = (account: Account) =>
    database
      .rows<Erasure>(
        `select * from erasures
         where account_id = ? and stage in ('verify_phone', 'confirm')`,
        account.id,
      )
      .map((erasure) => settle(erasure, account))
      .find(({ stage }) => erasurePending(stage));

  type New = Pick<
    Erasure,
    "requestId" | "accountId" | "secretHash" | "session" | "snapshot" | "stage"
  >;
  /** An id that another account has used stays with that account. */
  const add = (erasure: New) =>
    database.insertOnce("erasures", { ...erasure, createdAt: now(), expiresAt: now() + life });

  function resultOf({ requestId, stage, createdAt, startedAt }: Erasure): ErasureResult {
    if (stage !== "submitted") return { requestId, stage, createdAt };
    const passed = deletion.filter(({ after }) => startedAt + after <= now());
    const { deletionState, after } = passed.at(-1) ?? deletion[0];
    return { requestId, stage, createdAt, deletionState, startedAt, updatedAt: startedAt + after };
  }

  return { find, bySecret, active, add, change, resultOf };
}
