import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { Workflow } from "./workflows";

/** Something that was made for a story. */
export interface Result {
  kind: "character" | "scene" | "speech";
  itemId: number;
  /** Tells what it was made from, so that it suits a story again when a change is taken back. */
  origin: string;
  /** A picture in the team's library. */
  fileId: number | null;
  /** A recording in the media store, and when its words are heard. */
  content: string;
  cues: string;
}

export type Results = ReturnType<typeof createResults>;

/** The pictures and recordings of all stories. */
export function createResults(database: Database, { items }: Library) {
  database.define(`
    create table if not exists novel_results (
      team_id integer not null references teams, workflow_id text not null, kind text not null,
      item_id integer not null, origin text not null, request_id text not null, file_id integer,
      content text not null default '', cues text not null default '',
      primary key (team_id, workflow_id, kind, item_id, origin)
    )`);

  const add = ({ teamId, workflowId }: Workflow, requestId: string, result: Result) =>
    database.replace("novel_results", { ...result, teamId, workflowId, requestId });

  /** What is still there, the latest first: pictures may have been deleted from the library. */
  const all = ({ teamId, workflowId }: Workflow) =>
    database
      .newest<Result>("novel_results", { teamId, workflowId })
      .filter(({ fileId }) => fileId === null || items.isOpen(items.read(teamId, fileId)));

  /** What a request has brought until now: how many pictures and recordings, for how many items. */
  const countOf = (teamId: number, requestId: string) =>
    database.row<{ pictures: number; recordings: number; items: number }>(
      `select count(case when kind <> 'speech' then 1 end) as pictures,
         count(case when kind = 'speech' then 1 end) as recordings,
         count(distinct item_id) as items
       from novel_results where team_id = ? and request_id = ?`,
      teamId,
      requestId,
    ) ?? { pictures: 0, recordings: 0, items: 0 };

  return { add, all, countOf };
}
