import type { Database } from "../database";
import { refuse } from "../refusal";

export type TaskStore = ReturnType<typeof createTaskStore>;

export interface Task {
  teamId: number;
  requestId: string;
  accountId: string;
  /** The tool's name, as text. */
  tool: string;
  /** None when the request was closed before it ever arrived. */
  quoteToken: string | null;
  /** Decides all that the order leaves open, so that a restarted service paints the same picture. */
  seed: number;
  createdAt: number;
  /** When the references are ready for the studio. */
  preparedAt: number;
  /** The studio's name for the task; none before the studio has it. */
  id: string | null;
  /** Whether the studio said that it took the task: 1 or 0. */
  isHeard: number;
  end: "completed" | "failed" | "cancelled" | null;
  /** From when on phones are told of the end. */
  toldAt: number;
  message: string;
  /** The key of the picture in the media store. */
  picture: string;
  /** The copy in the team's library, or why there is none. */
  fileId: number | null;
  saveProblem: string;
}

type NewTask = Pick<
  Task,
  "teamId" | "requestId" | "accountId" | "tool" | "quoteToken" | "seed" | "preparedAt"
>;
type Progress = Pick<
  Task,
  "id" | "isHeard" | "end" | "toldAt" | "message" | "picture" | "fileId" | "saveProblem"
>;

const columns = `team_id as teamId, request_id as requestId, account_id as accountId, tool,
  quote_token as quoteToken, seed, created_at as createdAt, prepared_at as preparedAt, id,
  is_heard as isHeard, end, told_at as toldAt, message, picture, file_id as fileId,
  save_problem as saveProblem`;
const pageSize = 20;

/** Every picture that was ever asked for, under the id that the phone gave the request. */
export function createTaskStore(database: Database, now: () => number) {
  database.define(`
    create table if not exists image_tasks (
      team_id integer not null references teams, request_id text not null,
      account_id text not null references accounts, tool text not null,
      quote_token text unique references image_quotes, seed integer not null,
      created_at integer not null, prepared_at integer not null, id text unique,
      is_heard integer not null default 1, end text, told_at integer not null default 0,
      message text not null default '', picture text not null default '', file_id integer,
      save_problem text not null default '', is_hidden integer not null default 0,
      primary key (team_id, request_id)
    )`);

  const find = (teamId: number, requestId: string) =>
    database.row<Task>(
      `select ${columns} from image_tasks where team_id = ? and request_id = ?`,
      teamId,
      requestId,
    );

  const findById = (teamId: number, id: string) =>
    database.row<Task>(
      `select ${columns} from image_tasks where team_id = ? and id = ?`,
      teamId,
      id,
    );

  const isPaid = (quoteToken: string) =>
    database.row("select 1 from image_tasks where quote_token = ?", quoteToken) !== undefined;

  function add(task: NewTask): Task {
    const { teamId, requestId, accountId, tool, quoteToken, seed, preparedAt } = task;
    const [added] = database.rows<Task>(
      `insert into image_tasks
         (team_id, request_id, account_id, tool, quote_token, seed, created_at, prepared_at)
       values (?, ?, ?, ?, ?, ?, ?, ?) returning ${columns}`,
      teamId,
      requestId,
      accountId,
      tool,
      quoteToken,
      seed,
      now(),
      preparedAt,
    );
    return added ?? refuse(503, "图片任务暂时无法登记，请稍后重试", "not_applied");
  }

  function change(task: Task, progress: Partial<Progress>) {
    const next = { ...task, ...progress };
    database.run(
      `update image_tasks set id = ?, is_heard = ?, end = ?, told_at = ?, message = ?, picture = ?,
         file_id = ?, save_problem = ? where team_id = ? and request_id = ?`,
      next.id,
      next.isHeard,
      next.end,
      next.toldAt,
      next.message,
      next.picture,
      next.fileId,
      next.saveProblem,
      next.teamId,
      next.requestId,
    );
  }

  /** What the service still has to do something for. */
  const unfinished = () =>
    database.rows<Task>(
      `select ${columns} from image_tasks
       where end is null or (end = 'completed' and file_id is null)`,
    );

  /** A page of what a member made with a tool, the newest first. */
  function list(
    { teamId, accountId, tool }: Pick<Task, "teamId" | "accountId" | "tool">,
    page: number,
  ) {
    const found = database.rows<Task>(
      `select ${columns} from image_tasks
       where team_id = ? and account_id = ? and tool = ? and quote_token is not null
         and is_hidden = 0
       order by created_at desc, rowid desc limit ? offset ?`,
      teamId,
      accountId,
      tool,
      pageSize + 1,
      (page - 1) * pageSize,
    );
    return { tasks: found.slice(0, pageSize), hasMore: found.length > pageSize };
  }

  const hide = ({ teamId, requestId }: Task) =>
    database.run(
      "update image_tasks set is_hidden = 1 where team_id = ? and request_id = ?",
      teamId,
      requestId,
    );

  return { find, findById, isPaid, add, change, unfinished, list, hide };
}
