import type { Database } from "../../database";
import type { Task, TaskStore } from "../../orders/taskStore";

/** What a phone calls its call. */
export interface CallRequest {
  teamId: number;
  requestId: string;
}

interface Line {
  /** When its socket was opened. */
  openedAt: number | null;
  /** For how many milliseconds the user or the answers were heard. */
  talked: number;
  changedAt: number;
}

export type Call = Task & Line;

/** What is kept of a call beside its task. */
export function createCallStore(database: Database, store: TaskStore, now: () => number) {
  database.define(`
    create table if not exists calls (
      team_id integer not null, request_id text not null, opened_at integer,
      talked integer not null default 0, changed_at integer not null,
      primary key (team_id, request_id),
      foreign key (team_id, request_id) references tasks
    )`);

  function find({ teamId, requestId }: CallRequest): Call | undefined {
    const task = store.find(teamId, requestId);
    const line = database.find<Line>("calls", { teamId, requestId });
    return task && line && { ...task, ...line };
  }

  const add = ({ teamId, requestId }: CallRequest) =>
    database.insert("calls", { teamId, requestId, changedAt: now() });

  const change = ({ teamId, requestId }: CallRequest, openedAt: number | null) =>
    database.update("calls", { teamId, requestId }, { openedAt, changedAt: now() });

  /** Noted at once: a service that breaks down charges for what was heard until then. */
  const addTalk = ({ teamId, requestId }: CallRequest, seconds: number) =>
    database.run(
      "update calls set talked = talked + ? where team_id = ? and request_id = ?",
      Math.round(seconds * 1000),
      teamId,
      requestId,
    );

  return { find, add, change, addTalk };
}
