import { createStore } from "zustand/vanilla";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { storedRecord } from "@/core/storage/storedRecord";
import type { TaskRequest } from "./taskRequest";

interface OperationRules<Request extends TaskRequest, Answer> {
  accountId: string;
  teamId: number;
  taskId: string;
  /** Under which name the phone stores it, and where the service has it below the task. */
  stored: "analysis-script" | "analysis-recovery" | "analysis-continuation";
  path: string;
  /** What the user knows it as. */
  noun: string;
  /** What a failure without words of its own is called. */
  fallback: string;
  readRequest(value: unknown): Request;
  readAnswer(value: unknown, request: Request): Answer;
  /** What is sent of a request. */
  wishOf(request: Request): object;
  /** The phone forgets what is over. */
  isOver(answer: Answer): boolean;
  /** For how long to wait before asking again by itself, if at all. */
  pause(answer: Answer): number | undefined;
  /** Gets each answer for as long as the page is there. */
  onAnswer(answer: Answer, request: Request): unknown;
}

/**
 * What is being done about the task of an analysis: one request at a time. It is sent once, and after that
 * only when the user asks for it, under the same id. While the desktop client is off nothing is asked.
 */
export function createTaskOperation<
  Request extends TaskRequest,
  Answer extends { computerOnline: boolean },
>(rules: OperationRules<Request, Answer>) {
  const { accountId, teamId, taskId, noun, readAnswer } = rules;
  const store = createStore<OperationState<Request, Answer>>(() => ({ isReady: false }));
  const steps = createSteps(rules.fallback);
  const root = `mobile/desktop/tasks/${taskId}/${rules.path}`;
  let isOpen = false;
  let stopAsking = () => {};

  const post = async (path: string, body = {}): Promise<unknown> =>
    (await requestForAccount(accountId, root + path, { teamId, ...body })).value;

  const submit = async (request: Request) =>
    readAnswer(await post("", rules.wishOf(request)), request);

  const stop = async (request: Request) =>
    readAnswer(await post(`/${request.requestId}/stop`), request);

  const journal = createJournaledOperation<Request, Answer>(store, {
    record: storedRecord(
      `tarvo.mobile.${rules.stored}.v1:${accountId}:${teamId}:${taskId}`,
      rules.readRequest,
      { name: `${noun}记录`, unsaved: `${noun}记录尚未保存，未提交` },
    ),
    words: {
      other: `已有原${noun}待核对，请先核对原记录`,
      changed: `原${noun}记录已变化，请重新进入核对`,
    },
    async query(request) {
      const path = `${root}/${request.requestId}?teamId=${teamId}`;
      return readAnswer((await requestForAccount(accountId, path)).value, request);
    },
    isOver: rules.isOver,
    onAnswer: (answer, request) => (isOpen ? rules.onAnswer(answer, request) : undefined),
  });

  /** Begins something new, in the place of what was asked for before. */
  async function begin(request: Request) {
    const { pending } = store.getState();
    if (pending) await journal.finish(pending);
    store.setState({ pending: request, outcome: undefined });
    await journal.send(request, submit);
  }

  async function sendAgain() {
    const { pending } = store.getState();
    if (pending) await journal.send(pending, submit);
  }

  /** Asks by itself until it is told to stop. */
  function follow() {
    stopAsking();
    stopAsking = journal.follow(steps, (answer) => {
      const isWaiting = answer?.computerOnline && !steps.state.getState().failed;
      return isWaiting ? rules.pause(answer) : undefined;
    });
  }

  return {
    store,
    steps,
    post,
    begin,
    follow,
    rest: () => stopAsking(),
    /** Asks how the stored request stands; without one, `otherwise` comes next. */
    async open(otherwise = async () => {}) {
      isOpen = true;
      let notice = "";
      await steps.run(async () => {
        notice = await journal.restore();
        await (store.getState().pending ? journal.ask() : otherwise());
      }, true);
      if (notice) steps.setError(new Error(notice));
    },
    close() {
      isOpen = false;
      stopAsking();
    },
    query: () => steps.run(journal.ask),
    sendAgain: () => steps.run(sendAgain),
    stop: () => steps.run(() => journal.tell(stop)),
  };
}
