import type { AnalysisContinuation } from "@/desktop/analysis/analysisContinuation";
import type { Database } from "../../database";
import type { Task } from "./taskRows";

export type Continuations = ReturnType<typeof createContinuations>;

type TaskName = Pick<Task, "accountId" | "requestId">;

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
      database.run(
        "insert or ignore into desktop_continuations values (?, ?, ?, ?, ?, ?)",
        accountId,
        continuation.requestId,
        continuation.taskId,
        continuation.jobId,
        continuation.previousBudgetId,
        continuation.budgetId,
      ),
    /** The latest one of a task. */
    of: ({ accountId, requestId }: TaskName): AnalysisContinuation | undefined =>
      database.row<AnalysisContinuation>(
        `select request_id as requestId, task_id as taskId, job_id as jobId,
           previous_budget_id as previousBudgetId, budget_id as budgetId
         from desktop_continuations where account_id = ? and task_id = ? order by rowid desc`,
        accountId,
        requestId,
      ),
  };
}
