import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { CommandMode, CommandState } from "@/projects/projectFields";
import type { Database, Fields } from "../../database";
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
type Name = Pick<Operation, "accountId" | "kind" | "requestId">;
type Change = Partial<Pick<Operation, "state" | "mishap" | "issue" | "result" | "begunAt">>;

/** What becomes of an operation when the desktop client has worked on it for long enough. */
export type CarryOut = (operation: Operation) => Change;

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
  const select = (fields: Fields) => database.newest<Operation>("desktop_operations", fields);

  const find = ({ accountId, kind, requestId }: Name): Operation | undefined =>
    select({ accountId, kind, requestId })[0];

  const change = ({ accountId, kind, requestId }: Operation, changes: Change) =>
    void database.update("desktop_operations", { accountId, kind, requestId }, changes);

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
    const open = database.rows<Operation>(`select * from desktop_operations
      where state = 'working' or (state = 'archived' and issue is null) order by rowid`);
    for (const operation of open) proceed(operation);
  });

  function add(wish: Wish, state: Operation["state"]) {
    database.insert("desktop_operations", {
      ...wish,
      state,
      mishap: state === "working" ? (computer.takeMishap() ?? null) : null,
      begunAt: now(),
      createdAt: now(),
    });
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
      const place = { accountId: wish.accountId, commandId };
      const known = database.find<{ state: CommandState }>("desktop_commands", place);
      if (known?.state === "completed") return known.state;
      const state = obey(mode, wish, isRevocable) ? "completed" : "expired";
      database.replace("desktop_commands", { ...place, state });
      return state;
    },
    commandState: (accountId: string, commandId: string): CommandState =>
      database.find<{ state: CommandState }>("desktop_commands", { accountId, commandId })?.state ??
      "not_found",
  };
}
