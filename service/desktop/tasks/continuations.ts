import type { AnalysisContinuation } from "@/desktop/analysis/analysisContinuation";
import type { Database } from "../../database";
import type { Task } from "./taskRows";

export type Continuations = ReturnType<typeof createContinuations>;

type TaskName = Pick<Task, "accountId" | "requestId">;

type Row = AnalysisContinuation & { accountId: string };

/** Under which budgets analyses went on after they had stopped. */
export function createContinuations(database: Database) {
  database.define(`
    create table if not exists desktop_continuations (
      account_id text not null references accounts, request_id text not null, task_id text not null,
      job_id text not null, previous_budget_id text not null, budget_id text not null,
      primary key (account_id, request_id)
    );
    create index if not exists continuations_of_task on desktop_continuations (task_id)`);

  return {
    add: (accountId: string, continuation: AnalysisContinuation) =>
      database.insertOnce("desktop_continuations", { accountId, ...continuation }),
    /** The latest one of a task. */
    of({ accountId, requestId: taskId }: TaskName): AnalysisContinuation | undefined {
      const found = database.find<Row>("desktop_continuations", { accountId, taskId });
      if (!found) return undefined;
      const { accountId: _, ...continuation } = found;
      return continuation;
    },
  };
}
