import type { Database } from "../database";
import type { FileType } from "./fileTypes";

export type TaskStore = ReturnType<typeof createTaskStore>;

export interface Task {
  teamId: number;
  requestId: string;
  accountId: string;
  /** The path of the tool, and its name there as text. */
  path: string;
  tool: string;
  /** None when the request was closed before it ever arrived. */
  quoteToken: string | null;
  /** Decides all that the order leaves open, so that a restarted service makes the same. */
  seed: number;
  createdAt: number;
  /** When the team's files are ready for the studio. */
  preparedAt: number;
  /** The studio's name for the task; none before the studio has it. */
  id: string | null;
  /** Whether the studio said that it took the task: 1 or 0. */
  isHeard: number;
  end: "completed" | "failed" | "cancelled" | null;
  /** From when on phones are told of the end. */
  toldAt: number;
  message: string;
  /** A text that was made. */
  text: string;
  /** A file that was made, and its key in the media store. */
  type: FileType | null;
  content: string;
  /** From when on the file is copied to the team's library; nothing while nobody asked for that. */
  savingAt: number | null;
  /** The file in the team's library, or why it isn't there. */
  fileId: number | null;
  saveProblem: string;
}

type NewTask = Pick<
  Task,
  "teamId" | "requestId" | "accountId" | "path" | "tool" | "quoteToken" | "seed" | "preparedAt"
>;
type Scope = Pick<Task, "teamId" | "accountId" | "path" | "tool">;
type Progress = Omit<Task, keyof NewTask | "createdAt">;

const pageSize = 20;

/** All that was ever ordered, from whichever tool, under the id that the phone gave the request. */
export function createTaskStore(database: Database, now: () => number) {
  database.define(`
    create table if not exists tasks (
      team_id integer not null references teams, request_id text not null,
      account_id text not null references accounts, path text not null, tool text not null,
      quote_token text references quotes, seed integer not null,
      created_at integer not null, prepared_at integer not null, id text unique,
      is_heard integer not null default 1, end text, told_at integer not null default 0,
      message text not null default '', text text not null default '', type text,
      content text not null default '', saving_at integer, file_id integer,
      save_problem text not null default '', is_hidden integer not null default 0,
      primary key (team_id, request_id)
    );
    create index if not exists tasks_of_quote on tasks (quote_token);
    create index if not exists tasks_of_team on tasks (team_id, created_at)`);

  const find = (teamId: number, requestId: string) =>
    database.find<Task>("tasks", { teamId, requestId });

  const findById = (teamId: number, id: string) => database.find<Task>("tasks", { teamId, id });

  /** The task whose result a file of the team is. */
  const findByFile = (teamId: number, fileId: number) =>
    database.find<Task>("tasks", { teamId, fileId });

  const isPaid = (quoteToken: string) => database.find("tasks", { quoteToken }) !== undefined;

  const add = (task: NewTask) => database.insert<Task>("tasks", { ...task, createdAt: now() });

  const change = ({ teamId, requestId }: Task, progress: Partial<Progress>) =>
    void database.update("tasks", { teamId, requestId }, progress);

  /** The tasks of a path that something still has to be done for. */
  const unfinished = (path: string) =>
    database.rows<Task>(
      `select * from tasks
       where path = ? and (end is null or (saving_at is not null and file_id is null))`,
      path,
    );

  /** A page of what a member made with a tool, or with all of a path; the newest first. */
  function list(
    { teamId, accountId, path, tool }: Omit<Scope, "tool"> & Partial<Scope>,
    page: number,
  ) {
    const found = database.rows<Task>(
      `select * from tasks
       where team_id = ? and account_id = ? and path = ? and tool = ifnull(?, tool)
         and quote_token is not null
         and is_hidden = 0
       order by created_at desc, rowid desc limit ? offset ?`,
      teamId,
      accountId,
      path,
      tool ?? null,
      pageSize + 1,
      (page - 1) * pageSize,
    );
    return { tasks: found.slice(0, pageSize), hasMore: found.length > pageSize };
  }

  /**
   * What a team has made on these paths, the newest first; so many after those that are skipped. Only on the
   * followed ones it shows while it is being made, on the others once it was saved, before that time.
   */
  function listWorks(
    teamId: number,
    { followed, others }: { followed: string[]; others: string[] },
    savedBefore: number,
    skipped: number,
    count: number,
  ) {
    const shown = `from tasks where team_id = ? and quote_token is not null
      and ifnull(end, '') <> 'cancelled'
      and (path in (select value from json_each(?)) or path in (select value from json_each(?))
        and file_id is not null and saving_at <= ?)`;
    const paths = [followed, others].map((some) => JSON.stringify(some));
    const values = [teamId, ...paths, savedBefore];
    const tasks = database.rows<Task>(
      `select * ${shown} order by created_at desc, rowid desc limit ? offset ?`,
      ...values,
      count,
      skipped,
    );
    const all = database.row<{ total: number }>(`select count(*) as total ${shown}`, ...values);
    return { tasks, total: all?.total ?? 0 };
  }

  const hide = ({ teamId, requestId }: Task) =>
    database.update("tasks", { teamId, requestId }, { isHidden: 1 });

  return { find, findById, findByFile, isPaid, add, change, unfinished, list, listWorks, hide };
}
