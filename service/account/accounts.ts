import { createHash, randomBytes, randomInt } from "node:crypto";
import type { Database } from "../database";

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

  const byPhone = (phone: string) =>
    database.row<Account>("select id, phone, name from accounts where phone = ?", phone);

  const nameOf = (id: string) =>
    database.row<{ name: string }>("select name from accounts where id = ?", id)?.name ?? "";

  const isTaken = (id: string) =>
    database.row("select 1 from accounts where id = ?", id) !== undefined;

  function freeId(): string {
    const id = `ta${randomInt(10_000_000, 100_000_000)}`;
    return isTaken(id) ? freeId() : id;
  }

  function create(phone: string, name: string): Account {
    const id = freeId();
    database.run("insert into accounts values (?, ?, ?, ?)", id, phone, name, now());
    return { id, phone, name };
  }

  const rename = (id: string, name: string) =>
    database.run("update accounts set name = ? where id = ?", name, id);

  /** Gives the token, which is known to the phone alone: the service keeps its hash. */
  function openSession({ id }: Account): string {
    const token = randomBytes(32).toString("base64url");
    database.run("insert into sessions values (?, ?, ?)", hash(token), id, now());
    return token;
  }

  const bySession = (token: string) =>
    database.row<Account>(
      `select id, phone, name from accounts join sessions on account_id = id
       where token_hash = ? and sessions.created_at > ?`,
      hash(token),
      now() - sessionLife,
    );

  const closeSession = (token: string) =>
    database.run("delete from sessions where token_hash = ?", hash(token));

  /** Signs the account out everywhere, or everywhere but where this token is held. */
  const closeSessions = (id: string, exceptToken = "") =>
    database.run(
      "delete from sessions where account_id = ? and token_hash <> ?",
      id,
      hash(exceptToken),
    );

  /** Without a number nobody can sign in to the account any more. */
  const setPhone = (id: string, phone: string | null) =>
    database.run("update accounts set phone = ? where id = ?", phone, id);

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

const hash = (token: string) => createHash("sha256").update(token).digest("hex");
