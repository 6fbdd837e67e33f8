import { createStore } from "zustand/vanilla";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createPagedList } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { cameToNothing, requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { TeamPlace } from "./grantRecords";
import { type JournalName, journalWords, type OperationJournal } from "./operationJournal";

/** What became of a control: once it is done it never changes. */
export interface ControlOutcome {
  requestId: string;
  status: "not_started" | "done";
}

interface ControlState<Intent, Result> extends OperationState<Intent, Result> {
  /** Why the stored control can't be shown: it makes no sense. */
  unreadable: string;
  /** A control whose result is shown. An earlier one is only looked at. */
  shown?: { intent: Intent; isReview: boolean; result?: Result };
}

interface ControlParts<Intent, Result, Done> {
  journalName: JournalName;
  journal: OperationJournal<Intent>;
  /** Where the service has them, under "mobile/desktop/". */
  path: string;
  words: {
    /** What a failure without words of its own is called. */
    fallback: string;
    /** There is a control of before, or one that can't be read. */
    pending: string;
    /** Another one takes its place only once it is done. */
    unsettled: string;
  };
  readResult(value: unknown, place: TeamPlace, asked: Intent): Result;
  readHistory(value: unknown, place: TeamPlace): { items: Done[]; hasMore: boolean };
  /** What is sent of a control. */
  inputOf(intent: Intent): object;
}

/**
 * Changes that the service makes by itself, without any computer: one at a time for a team. Each is
 * stored, sent, and forgotten when the user has seen what became of it.
 */
export function createProjectControl<
  Intent extends { requestId: string },
  Result extends ControlOutcome,
  Done extends Result,
>(place: TeamPlace, parts: ControlParts<Intent, Result, Done>) {
  const { accountId, teamId } = place;
  const { journalName, journal: record, words, readResult, inputOf } = parts;
  const steps = createSteps(words.fallback);
  const store = createStore<ControlState<Intent, Result>>(() => ({
    isReady: false,
    unreadable: "",
  }));
  const { getState, setState } = store;
  const root = `mobile/desktop/${parts.path}/controls`;
  let isOpen = false;

  async function query(intent: Intent): Promise<Result> {
    const path = `${root}/${intent.requestId}?teamId=${teamId}`;
    return readResult((await requestForAccount(accountId, path)).value, place, intent);
  }

  async function post(intent: Intent, path = ""): Promise<Result> {
    demand(isOpen, "页面已关闭，原操作记录保留");
    const body = { teamId, ...inputOf(intent) };
    const { value } = await requestForAccount(accountId, root + path, body);
    return readResult(value, place, intent);
  }

  const journal = createJournaledOperation<Intent, Result>(store, {
    record,
    words: { other: journalWords[journalName].other, changed: journalWords[journalName].changed },
    query,
    isOpen: () => isOpen,
    onAnswer: (result, intent) => setState({ shown: { intent, isReview: false, result } }),
  });

  const history = createPagedList<Done>({
    idOf: ({ requestId }) => requestId,
    async read(page) {
      const reply = await requestForAccount(accountId, `${root}?teamId=${teamId}&page=${page}`);
      return parts.readHistory(reply.value, place);
    },
  });

  /** Reads the stored control, and shows it if there is one. */
  async function restore() {
    setState({ unreadable: await journal.restore() });
  }

  const showPending = () => {
    const { pending } = getState();
    if (pending) setState({ shown: { intent: pending, isReview: false } });
  };

  /** Forgets the pending control, which has to be done. */
  async function finish(refusal: string) {
    const { pending } = getState();
    if (!pending) return;
    await journal.ask();
    demand(getState().outcome?.status === "done", refusal);
    await journal.finish(pending);
    setState({ outcome: undefined });
  }

  async function check() {
    const { shown } = getState();
    if (!shown?.isReview) return journal.ask();
    const result = await query(shown.intent);
    if (getState().shown?.intent === shown.intent) setState({ shown: { ...shown, result } });
  }

  async function stop() {
    try {
      await journal.tell((intent) => post(intent, `/${intent.requestId}/cancel`));
    } catch (error) {
      const { pending } = getState();
      // Whoever may no longer do it can't have it done late either.
      if (pending && cameToNothing(error)) {
        await journal.finish(pending);
        setState({ outcome: undefined, shown: undefined });
      }
      throw error;
    }
  }

  return {
    store,
    steps,
    history,
    finish,
    async open(next: () => Promise<unknown>) {
      isOpen = true;
      await steps.run(async () => {
        await restore();
        await next();
      }, true);
    },
    close() {
      isOpen = false;
    },
    /** A new control. When its answer is lost it is shown as pending. */
    submit: (make: () => Intent) =>
      steps.run(async () => {
        const { isReady, pending, unreadable } = getState();
        demand(isReady && !pending && !unreadable, words.pending);
        try {
          await journal.send(make(), (stored) => post(stored));
        } catch (error) {
          showPending();
          throw error;
        }
      }),
    readStored: () =>
      steps.run(async () => {
        await restore();
        showPending();
      }),
    check: () => steps.run(check),
    showPending: () => {
      showPending();
      return steps.run(check);
    },
    show(intent: Intent) {
      setState({ shown: { intent, isReview: true } });
      return steps.run(check);
    },
    hide: () => setState({ shown: undefined }),
    /** Goes out again only if the service has never heard of it. */
    resend: () =>
      steps.run(async () => {
        await journal.ask();
        const { pending, outcome } = getState();
        if (pending && outcome?.status !== "done")
          await journal.send(pending, (stored) => post(stored));
      }),
    stop: () => steps.run(stop),
    setAside: () =>
      steps.run(async () => {
        await record.setAside();
        setState({ unreadable: "" });
      }),
    /** Takes an earlier control up again, which also leads on from one that can't be read. */
    restore: (intent: Intent) =>
      steps.run(async () => {
        await finish(words.unsettled);
        if (getState().unreadable) await record.replace(intent);
        setState({ unreadable: "" });
        await journal.adopt(intent);
      }),
    /** The user has seen the result. Gives whether the lists can be read anew. */
    leave: () =>
      steps.run(async () => {
        const isReview = getState().shown?.isReview;
        if (!isReview) await finish(journalWords[journalName].unfinished);
        setState({ shown: undefined });
      }),
  };
}
export type ProjectControl<
  Intent extends { requestId: string },
  Result extends ControlOutcome,
  Done extends Result,
> = ReturnType<typeof createProjectControl<Intent, Result, Done>>;
