import { randomUUID } from "node:crypto";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { Database, Fields } from "../../database";
import type { Budgets } from "./budgets";
import type { Continuations } from "./continuations";

/** A plan that the desktop client carries out. */
export interface Task {
  accountId: string;
  /** The phone's name for it. */
  requestId: string;
  teamId: number;
  /** Nothing is known of the plan of a task that was stopped before it came. */
  draftRequestId: string | null;
  budgetId: string;
  capabilityId: ProjectCapability;
  /** The desktop client's name for it. */
  jobId: string;
  title: string;
  /** "lost" is an analysis that has its result, but nobody heard of it. */
  state: "working" | "made" | "lost" | "failed" | "stopped";
  /** What it waits for, or why it has ended. */
  message: string;
  /** What it has come to, as JSON. */
  result: string;
  createdAt: number;
  /** When it came into its state. */
  changedAt: number;
}

export interface Film {
  name: string;
  /** The key in the media store. */
  content: string;
  /** In the team's library. */
  fileId?: number;
}

export interface Result {
  films: Film[];
}

type TaskChange = Partial<Pick<Task, "state" | "message" | "result" | "budgetId">>;

interface Parts {
  database: Database;
  budgets: Budgets;
  continuations: Continuations;
  now(): number;
}

export type TaskRows = ReturnType<typeof createTaskRows>;

/** What is kept of them, and of what their steps have made. */
export function createTaskRows({ database, budgets, continuations, now }: Parts) {
  database.define(`
    create table if not exists desktop_tasks (
      account_id text not null references accounts, request_id text not null,
      team_id integer not null references teams, draft_request_id text, budget_id text not null,
      capability_id text not null, job_id text not null, title text not null, state text not null,
      message text not null default '', result text not null default '{"films":[]}',
      created_at integer not null, changed_at integer not null, primary key (account_id, request_id)
    );
    create index if not exists tasks_of_draft on desktop_tasks (draft_request_id);
    create table if not exists desktop_made_steps (
      account_id text not null references accounts, request_id text not null, name text not null,
      content text not null, primary key (account_id, request_id, name)
    )`);

  /** The newest first. */
  const select = (fields: Fields) => database.newest<Task>("desktop_tasks", fields);
  const find = (accountId: string, requestId: string): Task | undefined =>
    select({ accountId, requestId })[0];
  const unfinished = () =>
    database.rows<Task>(`select * from desktop_tasks
      where state = 'working' or (state = 'made' and result like '%content%') order by rowid desc`);

  /** Its steps are paid under the id of the start, or of the continuation that it runs under. */
  const payerOf = (task: Task) => continuations.of(task)?.requestId ?? task.requestId;

  function change(task: Task, changes: TaskChange) {
    const { accountId, teamId, requestId, draftRequestId } = task;
    const { state } = { ...task, ...changes };
    if (draftRequestId && (state === "failed" || state === "stopped"))
      budgets.release({ accountId, teamId, requestId: payerOf(task), draftRequestId });
    const changedAt = state === task.state ? task.changedAt : now();
    database.update("desktop_tasks", { accountId, requestId }, { ...changes, changedAt });
  }

  /** Ends it, with all that it may still cost. */
  function stop(task: Task, message = "") {
    const { accountId, teamId, draftRequestId } = task;
    const budget = draftRequestId && budgets.ofDraft({ accountId, teamId, draftRequestId });
    if (budget) budgets.stop(budget);
    if (task.state === "working") change(task, { state: "stopped", message });
  }

  function add(task: Omit<Task, "jobId" | "result" | "createdAt" | "changedAt">) {
    const createdAt = now();
    const jobId = randomUUID();
    database.insert("desktop_tasks", { ...task, jobId, createdAt, changedAt: createdAt });
  }

  /** The task as it is now, unless it was stopped meanwhile, and maybe continued after that. */
  function stillWorking({ accountId, requestId, budgetId }: Task): Task | undefined {
    const current = find(accountId, requestId);
    return current?.state === "working" && current.budgetId === budgetId ? current : undefined;
  }

  /** What a step has made, as a key in the media store. */
  const made = ({ accountId, requestId }: Task, step: string): string | undefined =>
    database.find<{ content: string }>("desktop_made_steps", { accountId, requestId, name: step })
      ?.content;

  function addMade({ accountId, requestId }: Task, step: string, content: string) {
    database.insertOnce("desktop_made_steps", { accountId, requestId, name: step, content });
  }

  return { select, find, unfinished, payerOf, change, stop, add, stillWorking, made, addMade };
}

export const resultOf = ({ result }: Task): Result => JSON.parse(result);
