import { createHash } from "node:crypto";
import type { MobileAnalysisResult } from "@/desktop/analysis/analysisRecords";
import type { Database } from "../../database";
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
export const versionOf = (content: object) =>
  createHash("sha256").update(JSON.stringify(content)).digest("hex");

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
      database.run(
        "insert or ignore into desktop_analyses values (?, ?, ?, ?, ?)",
        accountId,
        requestId,
        JSON.stringify(result),
        film,
        durationMs,
      );
    },
    /** With its script as it reads now. */
    find({ accountId, requestId }: TaskName): Analysis | undefined {
      const row = database.row<Row>(
        `select result, film, duration_ms as durationMs from desktop_analyses
         where account_id = ? and request_id = ?`,
        accountId,
        requestId,
      );
      return row && { ...row, result: JSON.parse(row.result) };
    },
    /** Puts an edited script in the place of the last one. */
    rewrite({ accountId, requestId }: TaskName, result: MobileAnalysisResult) {
      database.run(
        "update desktop_analyses set result = ? where account_id = ? and request_id = ?",
        JSON.stringify(result),
        accountId,
        requestId,
      );
    },
  };
}
