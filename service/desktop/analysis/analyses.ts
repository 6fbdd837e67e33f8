import type { MobileAnalysisResult } from "@/desktop/analysis/analysisRecords";
import type { Database } from "../../database";
import { sha256Of } from "../../sha256";
import type { Task } from "../tasks/taskRows";

export type Analyses = ReturnType<typeof createAnalyses>;

/** What the desktop client has found out about a film. */
export interface Analysis {
  result: MobileAnalysisResult;
  /** The content of the film, as projects name theirs: `ReadMedium` opens it. */
  film: string;
  durationMs: number;
}

/** A task as its account knows it: other accounts may use the same id. */
type TaskName = Pick<Task, "accountId" | "requestId">;

interface Row {
  result: string;
  film: string;
  durationMs: number;
}

/** Another one for each content. */
export const versionOf = (content: object) => sha256Of(JSON.stringify(content));

/** The results of analyses, by their tasks. */
export function createAnalyses(database: Database) {
  database.define(`
    create table if not exists desktop_analyses (
      account_id text not null references accounts, request_id text not null,
      result text not null, film text not null, duration_ms integer not null,
      primary key (account_id, request_id)
    )`);

  return {
    /** Once for each task. */
    add({ accountId, requestId }: TaskName, { result, film, durationMs }: Analysis) {
      database.insertOnce("desktop_analyses", {
        accountId,
        requestId,
        result: JSON.stringify(result),
        film,
        durationMs,
      });
    },
    /** With its script as it reads now. */
    find({ accountId, requestId }: TaskName): Analysis | undefined {
      const row = database.find<Row>("desktop_analyses", { accountId, requestId });
      return row && { ...row, result: JSON.parse(row.result) };
    },
    /** Puts an edited script in the place of the last one. */
    rewrite({ accountId, requestId }: TaskName, result: MobileAnalysisResult) {
      database.update(
        "desktop_analyses",
        { accountId, requestId },
        { result: JSON.stringify(result) },
      );
    },
  };
}
