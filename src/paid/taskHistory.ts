import * as v from "valibot";
import { createPagedList } from "@/core/flow/pagedList";
import type { Steps } from "@/core/flow/steps";
import type { ServiceReply } from "@/core/net/accountClient";
import { demand, exactly, reader } from "@/core/records";
import type { OperationReceipt } from "./operationReceipts";
import type { TaskService } from "./taskService";

interface Row {
  requestId: string;
  id?: string | null;
}

interface Flow<Task> {
  steps: Steps;
  store: { getState(): { receipt?: OperationReceipt; task?: Task } };
  next(): Promise<boolean>;
}

interface HistoryTool<Task> {
  service: Pick<TaskService, "noun" | "list" | "hide"> & {
    query(row: NoInfer<Task>): Promise<Pick<ServiceReply, "value">>;
    archive(row: NoInfer<Task> & Row): Promise<Pick<ServiceReply, "value">>;
  };
  /** Whose tasks they are: the team's, made with this tool where the service has several. */
  owner: { teamId: number; profileId?: number };
  readTask(record: unknown, requestId?: string): Task;
  /** Refuses a newer reading that cannot be of the same task. */
  acceptRow(known: Task, fresh: Task): Task;
  /** Refuses an answer that isn't about the rows that were to be hidden; some services have their own. */
  demandHidden?(reply: unknown, requestIds: string[]): void;
  /** Where its messages say something else than the others. */
  words?: Partial<HistoryWords>;
}

const historyWords = (noun: string) => ({
  otherPage: `${noun}记录分页或团队不一致`,
  repeated: `${noun}记录出现重复提交`,
  pending: `请先完成并保存当前${noun}操作`,
  notHidden: "记录删除结果尚未确认，请保留原选择重新核对",
});

type HistoryWords = ReturnType<typeof historyWords>;

/** The earlier tasks of a tool, page by page. They share the steps of the tool's paid task. */
export function createTaskHistory<Task extends Row>(
  { steps, store, next }: Flow<NoInfer<Task>>,
  { service, owner, readTask, acceptRow, ...tool }: HistoryTool<Task>,
) {
  const words = { ...historyWords(service.noun), ...tool.words };
  const { demandHidden: demandOurs = demandHidden(owner, words.notHidden) } = tool;
  const list = createPagedList<Task>({
    idOf: ({ requestId }) => requestId,
    async read(page) {
      const { value } = await service.list(page, owner);
      return readTaskPage(value, { teamId: owner.teamId, page }, readTask, words);
    },
  });

  /** Reads a row again, or has its result saved again, and puts what came back in its place. */
  const queryHistory = (row: Task, archive = false) =>
    steps.run(async () => {
      const reply = await (archive ? service.archive(row) : service.query(row));
      list.replace(acceptRow(row, readTask(reply.value, row.requestId)));
    });

  const hideHistory = (requestIds: string[]) =>
    steps.run(async () => {
      const isPending = requestIds.includes(store.getState().receipt?.requestId ?? "");
      demand(!isPending, words.pending);
      const reply = await service.hide(requestIds, owner);
      demandOurs(reply.value, requestIds);
      list.remove(requestIds);
      await list.renew();
    });

  return {
    history: list.store,
    /** Nobody asked for this read, so whatever the user taps meanwhile comes after it. */
    refreshHistory: () => steps.run(list.load, true),
    moreHistory: () => steps.run(list.more),
    queryHistory,
    hideHistory,
    /** What was left behind is then among the earlier ones, as it was last seen until they are read. */
    async next() {
      const { task } = store.getState();
      if (!(await next())) return;
      if (task) list.replace(task);
      await steps.run(list.load, true);
    },
  };
}

/** Reads one page as the service sent it. A single bad row refuses the page. */
export function readTaskPage<Task extends Row>(
  reply: unknown,
  owner: Record<string, number>,
  readRow: (row: unknown) => Task,
  words: { otherPage: string; repeated: string },
) {
  const page = reader(
    v.object({
      ...literals(owner),
      hasMore: v.boolean(),
      items: v.pipe(v.array(v.unknown()), v.maxLength(20)),
    }),
    words.otherPage,
  )(reply);
  const items = page.items.map((row) => readRow(row));
  demand(new Set(items.map((item) => item.requestId)).size === items.length, words.repeated);
  return { items, hasMore: page.hasMore };
}

/** The service repeats what it has hidden, in ascending order. */
export const demandHidden =
  (owner: Record<string, number>, refusal: string) => (reply: unknown, requestIds: string[]) => {
    const hidden = v.object({
      ...literals(owner),
      removedFromHistory: v.literal(true),
      requestIds: exactly([...requestIds].sort()),
    });
    reader(hidden, refusal)(reply);
  };

const literals = (fields: Record<string, number>) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, v.literal(value)]));
