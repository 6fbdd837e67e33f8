import { randomBytes, randomInt } from "node:crypto";
import type { Database } from "../database";
import { sha256Of } from "../sha256";

export type Accounts = ReturnType<typeof createAccounts>;

export interface Account {
  id: string;
  phone: string;
  name: string;
}

const sessionLife = 90 * 24 * 3600_000;

/** Who uses the service, and the sessions of their phones. */
export function createAccounts(database: Database, now: () => number) {
  database.define(`
    create table if not exists accounts (
      id text primary key, phone text unique, name text not null, created_at integer not null
    );
    create table if not exists sessions (
      token_hash text primary key,
      account_id text not null references accounts,
      created_at integer not null
    )`);

  const byPhone = (phone: string) => database.find<Account>("accounts", { phone });

  const nameOf = (id: string) => database.find<{ name: string }>("accounts", { id })?.name ?? "";

  const isTaken = (id: string) => database.find("accounts", { id }) !== undefined;

  function freeId(): string {
    const id = `ta${randomInt(10_000_000, 100_000_000)}`;
    return isTaken(id) ? freeId() : id;
  }

  function create(phone: string, name: string): Account {
    const id = freeId();
    database.insert("accounts", { id, phone, name, createdAt: now() });
    return { id, phone, name };
  }

  const rename = (id: string, name: string) => database.update("accounts", { id }, { name });

  /** Gives the token, which is known to the phone alone: the service keeps its hash. */
  function openSession({ id }: Account): string {
    const token = randomBytes(32).toString("base64url");
    database.insert("sessions", { tokenHash: hash(token), accountId: id, createdAt: now() });
    return token;
  }

  const bySession = (token: string) =>
    database.row<Account>(
      `select id, phone, name from accounts join sessions on account_id = id
       where token_hash = ? and sessions.created_at > ?`,
      hash(token),
      now() - sessionLife,
    );

  const closeSession = (token: string) => database.remove("sessions", { tokenHash: hash(token) });

  /** Signs the account out everywhere, or everywhere but where this token is held. */
  const closeSessions = (id: string, exceptToken = "") =>
    database.run(
      "delete from sessions where account_id = ? and token_hash <> ?",
      id,
      hash(exceptToken),
    );

  /** Without a number nobody can sign in to the account any more. */
  const setPhone = (id: string, phone: string | null) =>
    database.update("accounts", { id }, { phone });

  return {
    byPhone,
    nameOf,
    create,
    rename,
    setPhone,
    openSession,
    bySession,
    closeSession,
    closeSessions,
    /** Names a session without giving its token away. */
    sessionName: hash,
  };
}

const hash = (token: string) => sha256Of(token);
