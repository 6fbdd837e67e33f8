import * as v from "valibot";
import { type Reader, reader } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import type { Database } from "../../database";
import { idNumber, type Operations } from "../../operations";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import type { Task } from "./taskRows";
import type { Tasks } from "./tasks";

export type TaskRequests = ReturnType<typeof createTaskRequests>;

/** Where every request about a task is known. */
export const requestPlace = { teamId: idNumber, taskId: requestId, requestId };
export const wrongRequest = "请求无法核验，请返回任务重新核对";
export const readPlace = reader(v.object(requestPlace), wrongRequest);
type Place = ReturnType<typeof readPlace>;

/** What a phone has asked of the desktop client about one of its tasks. */
export interface TaskRequest<Wish, Answer> {
  requestId: string;
  wish: Wish;
  /** What the client has made of it, once it has heard of it. */
  answer?: Answer;
  createdAt: number;
}

/** One kind of them. Of a wish may be kept less than was sent. */
interface Kind<Kept, Answer, Wish extends Kept = Kept> {
  /** Below the task. */
  path: string;
  readWish: Reader<Wish>;
  /** Refuses what can't be. Nothing is known of that then. */
  receive?(task: Task, wish: Wish): void;
  /** What the desktop client makes of it, once. */
  answer(task: Task, request: TaskRequest<Kept, Answer>): Answer;
  /** A question: whoever sends it again wants to know how things stand by then. */
  isAskedAnew?: true;
  /** As phones are told of it. */
  show(task: Task, request: TaskRequest<Kept, Answer>): object;
}

interface Row {
  requestId: string;
  wish: string;
  answer: string | null;
  createdAt: number;
}

interface OpenRow extends Row {
  accountId: string;
  taskId: string;
}

/** For how long the desktop client is on until it has answered. */
const hearing = 700;

interface Parts {
  database: Database;
  desktop: Desktop;
  tasks: Tasks;
  now(): number;
}

/**
 * What phones ask of the desktop client about an analysis that they have started. It hears of each request
 * once, however often that is sent, and only while it is on.
 */
export function createTaskRequests({ get, post }: Operations, parts: Parts) {
  const { database, desktop, tasks, now } = parts;
  const { computer, forMembers, isReachable } = desktop;
  database.define(`
    create table if not exists desktop_task_requests (
      account_id text not null references accounts, task_id text not null, path text not null,
      request_id text not null, wish text not null, answer text, created_at integer not null,
      primary key (account_id, task_id, path, request_id)
    );
    create index if not exists open_task_requests on desktop_task_requests (path)
      where answer is null`);

  function openTask(accountId: string, { teamId, taskId }: Pick<Place, "teamId" | "taskId">) {
    const task = tasks.find(accountId, taskId);
    const isKnown = task?.teamId === teamId && task.capabilityId === "intelligent_analysis";
    return isKnown ? task : refuse(404, "未查到原解析任务");
  }

  /** Adds a kind of request, and gives what finds those that came. */
  function add<Kept extends Place, Answer, Wish extends Kept = Kept>(
    kind: Kind<Kept, Answer, Wish>,
  ) {
    const { path, readWish } = kind;
    const root = `mobile/desktop/tasks/:taskId/${path}`;

    const read = ({ requestId, wish, answer, createdAt }: Row): TaskRequest<Kept, Answer> => ({
      requestId,
      wish: JSON.parse(wish),
      ...(answer !== null && { answer: JSON.parse(answer) }),
      createdAt,
    });

    function find({ accountId, requestId: taskId }: Task, id: string) {
      const place = { accountId, taskId, path, requestId: id };
      const row = database.find<Row>("desktop_task_requests", place);
      return row && read(row);
    }

    const insert = ({ accountId }: Task, wish: Kept) =>
      database.insert("desktop_task_requests", {
        ...{ accountId, taskId: wish.taskId, path, requestId: wish.requestId },
        ...{ wish: JSON.stringify(wish), createdAt: now() },
      });

    const reopen = ({ accountId, requestId: taskId }: Task, id: string) =>
      database.update(
        "desktop_task_requests",
        { accountId, taskId, path, requestId: id },
        { answer: null, createdAt: now() },
      );

    desktop.does(() => {
      const open = database.rows<OpenRow>(
        "select * from desktop_task_requests where path = ? and answer is null order by rowid",
        path,
      );
      for (const { accountId, taskId, ...row } of open) {
        const task = tasks.find(accountId, taskId);
        const isHeard = computer.timeOn(row.createdAt) >= hearing;
        if (!task || !isHeard || !isReachable(accountId, task.teamId)) continue;
        database.update(
          "desktop_task_requests",
          { accountId, taskId, path, requestId: row.requestId },
          { answer: JSON.stringify(kind.answer(task, read(row))) },
        );
      }
    });

    /** Tells of the task as it is by now. */
    function show(accountId: string, { teamId, taskId, requestId }: Place) {
      const task = openTask(accountId, { teamId, taskId });
      const request = find(task, requestId) ?? refuse(404, "电脑未查到原记录，可按原编号核对");
      return {
        teamId,
        taskId,
        requestId,
        ...kind.show(task, request),
        computerOnline: isReachable(accountId, teamId),
        task: tasks.record(task),
      };
    }

    post(
      root,
      readWish,
      forMembers(({ id: accountId }, wish) => {
        const task = openTask(accountId, wish);
        const known = find(task, wish.requestId);
        if (!known) {
          kind.receive?.(task, wish);
          insert(task, wish);
        } else if (known.answer && kind.isAskedAnew) reopen(task, wish.requestId);
        return show(accountId, wish);
      }),
    );
    get(
      `${root}/:requestId`,
      readPlace,
      forMembers(({ id }, place) => show(id, place)),
    );
    return { find, insert, show, openTask };
  }

  return { add };
}
