import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, parseJson, reader } from "@/core/records";
import { cloudPreview } from "@/library/cloudCalls";
import type { SignedMedia } from "@/library/cloudRecords";
import { randomUuid } from "@/platform/random";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { requestId as uuid } from "@/projects/projectFields";
import {
  type DesktopTaskReceipt,
  type DraftPlace,
  readDesktopReceipt,
  rememberDesktopReceipt,
  replaceDesktopReceipt,
  startDesktopReceipt,
  taskReceiptKey,
} from "./desktopReceipts";
import { type DesktopTask, isLive, readDesktopTask, taskAnswerReader } from "./desktopTask";

export interface TaskPlace extends DraftPlace {
  /** Without one, a task of any tool is shown. */
  capabilityId?: ProjectCapability;
}

/** Those around the panel who want to know. */
export interface TaskListeners {
  onBudgetStopped(budgetId: string): void;
  onTaskChanged?(task: DesktopTask): void;
}

interface TaskState {
  receipt?: DesktopTaskReceipt;
  task?: DesktopTask;
  /** It is known whether there is a task already. */
  isReady: boolean;
  /** A film that the user looks at. */
  preview?: SignedMedia;
}

const pause = 2000;

/** The one task that carries out a plan. It is started once, and followed until it has ended. */
export function createTaskFlow(place: TaskPlace, listeners: TaskListeners) {
  const { accountId, teamId, draftRequestId, capabilityId } = place;
  const key = taskReceiptKey(place);
  const store = createStore<TaskState>(() => ({ isReady: false }));
  const { getState, setState } = store;
  const steps = createSteps("原提交结果待确认");
  const readAnswer = taskAnswerReader(teamId);
  const readReceipt = receiptReader(place, "本地执行回执无效，已暂停新的提交");
  const readFound = receiptReader(place, "原方案任务回执无效");
  let stop = () => {};

  /** After a step that failed nobody knows any more how the task stands. */
  const run = (step: () => Promise<unknown>, timed = false) =>
    steps.run(async () => {
      try {
        await step();
      } catch (error) {
        const { task } = getState();
        if (task) setState({ task: { ...task, status: "unconfirmed" } });
        throw error;
      }
    }, timed);

  async function call(path: string, body?: object) {
    const address = `mobile/desktop/tasks${path}`;
    const { value } = await (body
      ? requestForAccount(accountId, address, { ...body, teamId })
      : requestForAccount(accountId, `${address}?teamId=${teamId}`));
    return readAnswer(value);
  }

  async function accept(value: unknown, answered: DesktopTaskReceipt, createsMissing = false) {
    const { receipt, task } = readDesktopTask(value, answered, capabilityId);
    const { requestId } = receipt;
    if (!(await rememberDesktopReceipt(key, requestId, receipt, createsMissing))) return;
    setState({ receipt, task, isReady: true });
    listeners.onTaskChanged?.(task);
    if (task.budgetStopped) listeners.onBudgetStopped(task.budgetId);
  }

  function current(): DesktopTaskReceipt {
    const { receipt } = getState();
    demand(receipt, "原提交结果待确认");
    return receipt;
  }

  async function read() {
    const receipt = current();
    await accept(await call(`/${receipt.requestId}`), receipt);
  }

  async function submit() {
    const receipt = current();
    await accept(await call("", receipt), receipt);
  }

  /**
   * A task that another phone has started, or this one before it forgot. Where what is stored makes no
   * sense, the service's word takes its place; without one nothing new begins.
   */
  async function find(unreadable?: unknown) {
    const value = await call(`/by-draft/${draftRequestId}`);
    if (value.status !== "not_submitted") {
      const found = readFound(value);
      if (unreadable) await replaceDesktopReceipt(key, found);
      await accept(value, found, true);
    } else if (unreadable) throw unreadable;
    setState({ isReady: true });
  }

  async function restore() {
    const text = await readDesktopReceipt(key);
    if (text === null) return find();
    try {
      setState({ receipt: readReceipt(parseJson(text)), isReady: true });
    } catch (error) {
      return find(error);
    }
    await read();
  }

  return {
    store,
    steps,
    open() {
      const wait = () => {
        const { receipt, task } = getState();
        const isDue = receipt && task && isLive(task) && !steps.state.getState().busy;
        return isDue ? pause : undefined;
      };
      stop = poll([store, steps.state], wait, () => run(read, true));
      return run(restore);
    },
    close: () => stop(),
    /** If nobody knows yet whether there is a task already, that is found out first. */
    start: (budgetId: string) =>
      run(async () => {
        if (!getState().isReady) await restore();
        if (getState().receipt) return;
        const wish = { teamId, draftRequestId, budgetId, requestId: randomUuid() };
        const receipt = readReceipt(wish);
        await startDesktopReceipt(key, receipt);
        setState({ receipt });
        await submit();
      }),
    read: () => run(read),
    submitAgain: () => run(submit),
    stop: () =>
      run(async () => {
        const receipt = current();
        const { requestId, budgetId } = receipt;
        await accept(await call(`/${requestId}/cancel`, { budgetId }), receipt);
      }),
    /** Takes a task that something under it has brought. What is refused goes back there. */
    take: (task: unknown) => accept(task, current()),
    preview: (fileId: number) =>
      run(async () => setState({ preview: await cloudPreview(teamId, fileId, accountId) })),
    closePreview: () => setState({ preview: undefined }),
  };
}
export type TaskFlow = ReturnType<typeof createTaskFlow>;

const receiptReader = ({ teamId, draftRequestId }: DraftPlace, message: string) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      draftRequestId: v.literal(draftRequestId),
      budgetId: uuid,
      requestId: uuid,
    }),
    message,
  );
