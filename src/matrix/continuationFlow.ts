import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { randomUuid } from "@/platform/random";
import {
  type MatrixContinuePending,
  type MatrixContinueValue,
  readMatrixContinuePending,
  readMatrixContinueValue,
} from "./continuationRecords";
import { matrixCalls } from "./matrixCalls";
import { readMatrixTask } from "./matrixTask";
import type { TaskHost } from "./retryFlow";

interface ContinuationState {
  isLoaded: boolean;
  /** The page lies over the task. */
  isShown: boolean;
  /** The latest step. It is stored before it is sent. */
  pending?: MatrixContinuePending;
  reply?: MatrixContinueValue;
  consent: boolean;
}

const pause = 1600;
const unheard = { reply: undefined, consent: false };

/** Goes on with the videos of a stopped batch that the computer never took up, and with no others. */
export function createContinuationFlow({ accountId, task, onTask }: TaskHost) {
  const { teamId, requestId: taskId } = task();
  const calls = matrixCalls({ accountId, teamId });
  const path = `/${taskId}/continuations`;
  const record = storedRecord(
    `tarvo.mobile.matrix-continue.v1:${accountId}:${teamId}:${taskId}`,
    (value) => readMatrixContinuePending(value, task()),
    { name: "继续发布记录", unsaved: "继续发布记录尚未保存，未提交" },
  );
  const steps = createSteps("原继续受理待核对");
  const store = createStore<ContinuationState>(() => ({
    isLoaded: false,
    isShown: false,
    consent: false,
  }));
  const { getState, setState } = store;
  let isOpen = false;
  let stopReading = () => {};

  async function take(value: unknown, sent: MatrixContinuePending, isSubmit: boolean) {
    const reply = readMatrixContinueValue(value, task(), sent, isSubmit);
    // A late answer leaves a later step alone.
    const pending = await record.change((stored) =>
      stored?.requestId === sent.requestId ? reply.pending : stored,
    );
    setState({ pending, reply: pending === reply.pending ? reply : undefined });
    if (isOpen) onTask(reply.task);
  }

  async function query() {
    const { pending } = getState();
    if (!pending) return;
    const { value } = await calls.get(`${path}/${pending.requestId}`);
    await take(value, pending, false);
  }

  async function submit() {
    const { pending } = getState();
    if (!pending) return;
    const { requestId, kind, planId } = pending;
    const agreed = planId && { planId, publishConsent: true };
    const { value } = await calls.post(path, { requestId, kind, ...agreed });
    await take(value, pending, true);
  }

  async function begin(pending: MatrixContinuePending) {
    await record.write(pending);
    setState({ ...unheard, pending });
    await submit();
  }

  async function forget() {
    await record.change(() => undefined);
    setState({ ...unheard, pending: undefined });
  }

  async function confirm() {
    const { pending, reply } = getState();
    if (!pending || !reply?.plan) return;
    demand(reply.plan.expiresAt > serviceNow(), "继续计划已到期，请重新核对原条目");
    const planId = pending.requestId;
    await begin({ teamId, taskId, requestId: randomUuid(), kind: "continue", planId });
  }

  async function stop() {
    const known = task();
    const stopped = readMatrixTask((await calls.cancel(known)).value, teamId, known);
    demand(!stopped.notSubmitted && stopped.stopRequested, "原任务停止尚未确认");
    onTask(stopped);
    await forget();
  }

  const isDue = () => {
    const { isShown, reply } = getState();
    const { busy, failed } = steps.state.getState();
    const isMoving = reply?.status === "pending" && reply.computerOnline;
    return isShown && isMoving && !busy && !failed ? pause : undefined;
  };

  return {
    store,
    steps,
    async open() {
      isOpen = true;
      stopReading = poll([store, steps.state], isDue, () => steps.run(query, true));
      let notice = "";
      await steps.run(async () => {
        const stored = await record.readOrSetAside();
        notice = stored.notice;
        setState({ isLoaded: true, pending: stored.record });
        await query();
      }, true);
      if (notice) steps.setError(new Error(notice));
    },
    close() {
      isOpen = false;
      stopReading();
    },
    show: (isShown: boolean) => setState({ isShown }),
    setConsent: (consent: boolean) => setState({ consent }),
    plan: () => steps.run(() => begin({ teamId, taskId, requestId: randomUuid(), kind: "plan" })),
    confirm: () => steps.run(confirm),
    submit: () => steps.run(submit),
    query: () => steps.run(query),
    stop: () => steps.run(stop),
    checkAgain: () => steps.run(forget),
  };
}

export type ContinuationFlow = ReturnType<typeof createContinuationFlow>;
