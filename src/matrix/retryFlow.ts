import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { randomUuid } from "@/platform/random";
import { matrixCalls } from "./matrixCalls";
import { type MatrixRetryPending, readMatrixRetry, readMatrixRetryPending } from "./matrixRecords";
import { type MatrixItem, mostAttempts, type SubmittedMatrixTask } from "./matrixTask";

/** The task that something is done about, wherever it is shown. */
export interface TaskHost {
  accountId: string;
  /** As it is known at the moment. */
  task(): SubmittedMatrixTask;
  /** Gets it as it is afterwards. */
  onTask(task: SubmittedMatrixTask): void;
}

interface RetryState {
  isLoaded: boolean;
  /** The video that is being sent again. It is stored before anything is sent. */
  pending?: MatrixRetryPending;
  message: string;
}

const pause = 1600;

/** What failed for certain, and can be sent again. While anything is in doubt, that is nothing. */
export function retryableItems({ retryReady, stopRequested, items }: SubmittedMatrixTask) {
  if (!retryReady || stopRequested || items.some(({ status }) => status === "unknown")) return [];
  return items.filter(
    ({ status, retryable, attempt = mostAttempts }) =>
      status === "failed" && retryable && attempt < mostAttempts,
  );
}

/** Sends a failed video of a task once more: the same one, to the same account. */
export function createRetryFlow({ accountId, task, onTask }: TaskHost) {
  const { teamId, requestId: taskRequestId } = task();
  const calls = matrixCalls({ accountId, teamId });
  const path = `/${taskRequestId}/retries`;
  const record = storedRecord(
    `tarvo.mobile.matrix-retry.v1:${accountId}:${teamId}:${taskRequestId}`,
    (value) => readMatrixRetryPending(value, task()),
    { name: "失败重试记录", unsaved: "失败重试记录尚未保存，未提交" },
  );
  const steps = createSteps("原失败重试待核对");
  const store = createStore<RetryState>(() => ({ isLoaded: false, message: "" }));
  let isOpen = false;
  let stopReading = () => {};

  async function take({ value }: { value: unknown }, sent: MatrixRetryPending) {
    const { status, message, ...reply } = readMatrixRetry(value, task(), sent);
    const left = status === "unconfirmed" ? reply.pending : undefined;
    // A late answer leaves a later wish alone.
    const pending = await record.change((stored) =>
      stored?.requestId === sent.requestId ? left : stored,
    );
    store.setState({ pending, message });
    if (isOpen && !reply.task.notSubmitted) onTask(reply.task);
  }

  async function submit() {
    const { pending } = store.getState();
    if (!pending) return;
    const { requestId, itemId, expectedAttempt, registered } = pending;
    const wish = { requestId, itemId, expectedAttempt, publishConsent: true };
    const reply = registered ? calls.post(`${path}/${requestId}/confirm`) : calls.post(path, wish);
    await take(await reply, pending);
  }

  async function query() {
    const { pending } = store.getState();
    if (pending) await take(await calls.get(`${path}/${pending.requestId}`), pending);
  }

  async function retry({ id: itemId, attempt: expectedAttempt = 0 }: MatrixItem) {
    const isSame = retryableItems(task()).some(
      ({ id, attempt }) => id === itemId && attempt === expectedAttempt,
    );
    demand(isSame, "原失败记录已变化，请重新核对");
    const pending = {
      teamId,
      taskRequestId,
      requestId: randomUuid(),
      itemId,
      expectedAttempt,
      registered: false,
    };
    await record.write(pending);
    store.setState({ pending, message: "" });
    await submit();
  }

  return {
    store,
    steps,
    async open() {
      isOpen = true;
      const isDue = () => {
        const { busy, failed } = steps.state.getState();
        return store.getState().pending && !busy && !failed ? pause : undefined;
      };
      stopReading = poll([store, steps.state], isDue, () => steps.run(query, true));
      let notice = "";
      await steps.run(async () => {
        const stored = await record.readOrSetAside();
        notice = stored.notice;
        store.setState({ isLoaded: true, pending: stored.record });
        await query();
      }, true);
      if (notice) steps.setError(new Error(notice));
    },
    close() {
      isOpen = false;
      stopReading();
    },
    retry: (item: MatrixItem) => steps.run(() => retry(item)),
    submit: () => steps.run(submit),
    query: () => steps.run(query),
  };
}
