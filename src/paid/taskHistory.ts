import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import { demand, exactly, reader } from "@/core/records";
import type { OperationReceipt } from "./operationReceipts";

interface Row {
  requestId: string;
}

interface TaskPage<Task> {
  items: Task[];
  hasMore: boolean;
}

interface Flow {
  steps: Steps;
  store: { getState(): { receipt?: OperationReceipt } };
  next(then: () => Promise<unknown>): Promise<boolean>;
}

/** The earlier tasks of a tool, page by page. They share the steps of the tool's paid task. */
export function createTaskHistory<Task extends Row>(
  { steps, store, next }: Flow,
  readPage: (page: number) => Promise<TaskPage<Task>>,
) {
  const history = createStore<{ rows: Task[]; ready: boolean; hasMore: boolean }>(() => ({
    rows: [],
    ready: false,
    hasMore: false,
  }));
  let lastPage = 0;

  async function load(page: number) {
    const { items, hasMore } = await readPage(page);
    const rows = page === 1 ? [] : history.getState().rows;
    const listed = new Set(rows.map((row) => row.requestId));
    const fresh = items.filter((item) => !listed.has(item.requestId));
    history.setState({ rows: [...rows, ...fresh], ready: true, hasMore });
    lastPage = page;
  }

  /** Reads a row again and puts what came back in its place. */
  const updateRow = (row: Task, read: () => Promise<Task>) =>
    steps.run(async () => {
      const fresh = await read();
      const { rows } = history.getState();
      history.setState({
        rows: rows.map((old) => (old.requestId === row.requestId ? fresh : old)),
      });
    });

  /** Page 1 is read again afterwards, because the later pages have moved up. */
  const hideRows = (requestIds: string[], send: () => Promise<unknown>, stillPending: string) =>
    steps.run(async () => {
      demand(!requestIds.includes(store.getState().receipt?.requestId ?? ""), stillPending);
      await send();
      await load(1);
    });

  return {
    history,
    next: () => next(() => load(1)),
    refreshHistory: () => steps.run(() => load(1)),
    moreHistory: () => steps.run(() => load(lastPage + 1)),
    updateRow,
    hideRows,
  };
}

/** Reads one page as the service sent it. A single bad row refuses the page. */
export function readTaskPage<Task extends Row>(
  reply: unknown,
  owner: Record<string, number>,
  readRow: (row: unknown) => Task,
  words: { otherPage: string; repeated: string },
): TaskPage<Task> {
  const page = reader(
    v.object({
      ...literals(owner),
      hasMore: v.boolean(),
      items: v.pipe(v.array(v.unknown()), v.maxLength(20)),
    }),
    words.otherPage,
  )(reply);
  const items = page.items.map(readRow);
  demand(new Set(items.map((item) => item.requestId)).size === items.length, words.repeated);
  return { items, hasMore: page.hasMore };
}

/** The service repeats what it has hidden, in ascending order. */
export function demandHidden(
  reply: unknown,
  owner: Record<string, number>,
  requestIds: string[],
  message: string,
) {
  const hidden = v.object({
    ...literals(owner),
    removedFromHistory: v.literal(true),
    requestIds: exactly([...requestIds].sort()),
  });
  reader(hidden, message)(reply);
}

const literals = (fields: Record<string, number>) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, v.literal(value)]));
