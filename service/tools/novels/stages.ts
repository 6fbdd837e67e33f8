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

  type New = Pick<Stage, "requestId" | "kind" | "revision">;
  const add = (teamId: number, workflowId: string, { requestId, kind, revision }: New) =>
    database.insertOnce("novel_stages", { teamId, requestId, workflowId, kind, revision });

  const find = (teamId: number, requestId: string) =>
    database.find<Stage>("novel_stages", { teamId, requestId });

  /** The latest first. */
  const list = (teamId: number, workflowId: string) =>
    database.newest<Stage>("novel_stages", { teamId, workflowId }).slice(0, mostListed);

  const setRest = (teamId: number, requestId: string, rest: Rest | null) =>
    database.update("novel_stages", { teamId, requestId }, { rest, restingSince: now() });

  const isGivenUp = ({ restingSince }: Stage) => restingSince + patience <= now();

  return { add, find, list, setRest, isGivenUp };
}
