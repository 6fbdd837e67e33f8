import type { Database } from "../../database";

/** Why the drawing of a story rests: the user has stopped it, or the painter could not go on. */
export type Rest = "stopped" | "waiting";

interface Stage {
  requestId: string;
  kind: "characters" | "scenes" | "compose";
  revision: number;
  rest: Rest | null;
  restingSince: number;
}

export type Stages = ReturnType<typeof createStages>;

/** So long the points of a drawing that rests stay reserved. */
const patience = 30 * 60_000;
/** As many as phones take. */
const mostListed = 50;

/** Every price that was asked for a part of a story, and how far the drawing of it may go. */
export function createStages(database: Database, now: () => number) {
  database.define(`
    create table if not exists novel_stages (
      team_id integer not null references teams, request_id text not null,
      workflow_id text not null, kind text not null, revision integer not null,
      rest text, resting_since integer not null default 0, primary key (team_id, request_id)
    );
    create index if not exists stages_of_workflow on novel_stages (team_id, workflow_id)`);

  const columns = "request_id as requestId, kind, revision, rest, resting_since as restingSince";

  type New = Pick<Stage, "requestId" | "kind" | "revision">;
  const add = (teamId: number, workflowId: string, { requestId, kind, revision }: New) =>
    database.run(
      `insert into novel_stages (team_id, request_id, workflow_id, kind, revision)
       values (?, ?, ?, ?, ?) on conflict do nothing`,
      teamId,
      requestId,
      workflowId,
      kind,
      revision,
    );

  const find = (teamId: number, requestId: string) =>
    database.row<Stage>(
      `select ${columns} from novel_stages where team_id = ? and request_id = ?`,
      teamId,
      requestId,
    );

  /** The latest first. */
  const list = (teamId: number, workflowId: string) =>
    database.rows<Stage>(
      `select ${columns} from novel_stages where team_id = ? and workflow_id = ?
       order by rowid desc limit ${mostListed}`,
      teamId,
      workflowId,
    );

  const setRest = (teamId: number, requestId: string, rest: Rest | null) =>
    database.run(
      "update novel_stages set rest = ?, resting_since = ? where team_id = ? and request_id = ?",
      rest,
      now(),
      teamId,
      requestId,
    );

  const isGivenUp = ({ restingSince }: Stage) => restingSince + patience <= now();

  return { add, find, list, setRest, isGivenUp };
}
