import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { CommandMode, CommandState } from "@/projects/projectFields";
import type { Database } from "../../database";
import type { Mishap } from "../computer/computer";
import type { Desktop } from "../desktop";

export type DesktopOperations = ReturnType<typeof createDesktopOperations>;

/** Something that an account has asked the desktop client to do with projects. */
export interface Operation {
  accountId: string;
  /** The phone's name for it. */
  requestId: string;
  kind: string;
  teamId: number;
  capabilityId: ProjectCapability;
  /** What it is about: a project, a code or an earlier operation. */
  subject: string;
  /** What was asked for, as JSON. */
  wish: string;
  /**
   * "archived" is made, but not yet on the computer. "retry", "unconfirmed" and "conflict" wait until the
   * user goes on. "over" has ended with nothing to show for it.
   */
  state:
    | "working"
    | "archived"
    | "retry"
    | "unconfirmed"
    | "conflict"
    | "done"
    | "over"
    | "stopped";
  /** What will go wrong with the work that is under way. */
  mishap: Mishap | null;
  /** What went wrong. */
  issue: Mishap | null;
  /** What was found out when it was done, as JSON. */
  result: string;
  /** When the work that is under way has begun. */
  begunAt: number;
  createdAt: number;
}

export type Wish = Pick<
  Operation,
  "accountId" | "requestId" | "kind" | "teamId" | "capabilityId" | "subject" | "wish"
>;
type Change = Partial<Pick<Operation, "state" | "mishap" | "issue" | "result" | "begunAt">>;

/** What becomes of an operation when the desktop client has worked on it for long enough. */
export type CarryOut = (operation: Operation) => Change;

const columns = `account_id as accountId, request_id as requestId, kind, team_id as teamId,
  capability_id as capabilityId, subject, wish, state, mishap, issue, result, begun_at as begunAt,
  created_at as createdAt`;

/** How long each step of the work takes. */
const stepTime = 2000;

/** What a mishap makes of an operation. Any other has it wait to be tried again. */
const mishapStates: Partial<Record<Mishap, Operation["state"]>> = {
  unconfirmed: "unconfirmed",
  local_conflict: "conflict",
  completed: "over",
};

interface Parts {
  database: Database;
  desktop: Desktop;
  now(): number;
}

/**
 * The journal of the desktop client. An operation is carried out once, however often it is sent, and
 * never after it was stopped.
 */
export function createDesktopOperations({ database, desktop, now }: Parts) {
  database.define(`
    create table if not exists desktop_operations (
      account_id text not null references accounts, request_id text not null, kind text not null,
      team_id integer not null references teams, capability_id text not null,
      subject text not null, wish text not null, state text not null, mishap text, issue text,
      result text not null default '{}', begun_at integer not null, created_at integer not null,
      primary key (account_id, kind, request_id)
    );
    create index if not exists operations_of_subject on desktop_operations (kind, subject);
    create table if not exists desktop_commands (
      account_id text not null references accounts, command_id text not null,
      state text not null, primary key (account_id, command_id)
    )`);
  const { computer } = desktop;
  const works = new Map<string, CarryOut>();

  /** The newest first. */
  const select = (condition: string, ...values: (string | number)[]) =>
    database.rows<Operation>(
      `select ${columns} from desktop_operations where ${condition} order by rowid desc`,
      ...values,
    );

  const find = ({
    accountId,
    kind,
    requestId,
  }: Pick<Wish, "accountId" | "kind" | "requestId">): Operation | undefined =>
    select("account_id = ? and kind = ? and request_id = ?", accountId, kind, requestId)[0];

  function change(operation: Operation, changes: Change) {
    const { state, mishap, issue, result, begunAt } = { ...operation, ...changes };
    database.run(
      `update desktop_operations set state = ?, mishap = ?, issue = ?, result = ?, begun_at = ?
       where account_id = ? and kind = ? and request_id = ?`,
      state,
      mishap,
      issue,
      result,
      begunAt,
      operation.accountId,
      operation.kind,
      operation.requestId,
    );
  }

  /** What has become of the work by now, if anything. */
  function outcome(operation: Operation): Change | undefined {
    const { state, begunAt, mishap, kind } = operation;
    const end = begunAt + stepTime;
    const isArchived = state === "archived";
    const worked = Math.min(end, now()) - begunAt;
    if (computer.timeOn(begunAt, begunAt + worked) < worked)
      return isArchived ? { issue: "computer_offline" } : { state: "retry", issue: "interrupted" };
    if (now() < end) return undefined;
    if (mishap && isArchived === (mishap === "computer_offline"))
      return isArchived
        ? { issue: mishap }
        : { state: mishapStates[mishap] ?? "retry", issue: mishap };
    return { state: "done", issue: null, begunAt: end, ...works.get(kind)?.(operation) };
  }

  function proceed(operation: Operation) {
    const changes = outcome(operation);
    if (!changes) return;
    change(operation, changes);
    const { state, issue } = { ...operation, ...changes };
    if (state === "archived" && !issue) proceed({ ...operation, ...changes });
  }

  desktop.does(() => {
    const open = select("state = 'working' or (state = 'archived' and issue is null)");
    for (const operation of open.reverse()) proceed(operation);
  });

  function add(wish: Wish, state: Operation["state"]) {
    database.run(
      `insert into desktop_operations (account_id, request_id, kind, team_id, capability_id, subject,
         wish, state, mishap, begun_at, created_at)
       values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      wish.accountId,
      wish.requestId,
      wish.kind,
      wish.teamId,
      wish.capabilityId,
      wish.subject,
      wish.wish,
      state,
      state === "working" ? (computer.takeMishap() ?? null) : null,
      now(),
      now(),
    );
  }

  /** Gives whether the command has any effect, now that it comes. */
  function obey(mode: CommandMode, wish: Wish, isRevocable: boolean): boolean {
    const known = find(wish);
    const isWaiting = !known || ["retry", "unconfirmed", "conflict"].includes(known.state);
    if (mode === "cancel") {
      if (!known) add(wish, "stopped");
      else if (isWaiting || known.state === "working" || (isRevocable && known.state === "done"))
        change(known, { state: "stopped" });
      else return known.state === "stopped";
      return true;
    }
    if (!known) add(wish, "working");
    else if (isWaiting || known.state === "archived")
      change(known, {
        state: isWaiting ? "working" : "archived",
        mishap: computer.takeMishap() ?? null,
        issue: null,
        begunAt: now(),
      });
    else return known.state === "working";
    return true;
  }

  return {
    select,
    find,
    change,
    /** Says what a kind of work comes to. */
    teach: (kind: string, carryOut: CarryOut) => void works.set(kind, carryOut),
    /** Begins with it, unless it is known. */
    begin(wish: Wish) {
      if (!find(wish)) add(wish, "working");
    },
    /** A command that came too late may be sent again, when it can have an effect. */
    command(commandId: string, mode: CommandMode, wish: Wish, isRevocable = false): CommandState {
      const place = [wish.accountId, commandId] as const;
      const known = database.row<{ state: CommandState }>(
        "select state from desktop_commands where account_id = ? and command_id = ?",
        ...place,
      );
      if (known?.state === "completed") return known.state;
      const state = obey(mode, wish, isRevocable) ? "completed" : "expired";
      database.run("insert or replace into desktop_commands values (?, ?, ?)", ...place, state);
      return state;
    },
    commandState: (accountId: string, commandId: string): CommandState =>
      database.row<{ state: CommandState }>(
        "select state from desktop_commands where account_id = ? and command_id = ?",
        accountId,
        commandId,
      )?.state ?? "not_found",
  };
}
