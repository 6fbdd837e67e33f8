import type { StoreApi } from "zustand/vanilla";
import type { StoredRecord } from "../storage/storedRecord";
import { createPendingRequest, type Named, type PendingWords } from "./pendingRequest";
import { poll } from "./poll";
import { isUserBusy, type Steps } from "./steps";

/** What the store of a flow holds of its operation. */
export interface OperationState<Intent, Outcome> {
  /** What was asked for, until its end is known. */
  pending?: Intent;
  /** How that stands, or how the last one ended. */
  outcome?: Outcome;
  /** The journal was read: only then is it known whether something is pending. */
  isReady: boolean;
}

interface OperationRules<Intent, Outcome> {
  record: StoredRecord<Intent>;
  words: PendingWords;
  /** Asks the service what became of a request. */
  query(pending: Intent): Promise<Outcome>;
  /** Whether an answer may take the place of the known one, where they can come out of order. */
  isNewer?(known: Outcome, fresh: Outcome): boolean;
  /** The journal forgets what is over. Without this rule it waits for `finish`. */
  isOver?(outcome: Outcome): boolean;
  /** Shows what else changes with a newer outcome, before the journal forgets anything. */
  show?(outcome: Outcome, known?: Outcome): void;
  /** Gets each answer to what is pending, once the journal is in order. */
  onAnswer?(answer: Outcome, pending: Intent): unknown;
  /** Whoever has left the page is told at the next opening, so the journal waits until then. */
  isOpen?(): boolean;
}

/**
 * A wish without a price that must neither be lost nor come true twice: it is stored, then sent, then
 * asked about by its id. Nothing is sent by itself. What fails goes to whoever runs the step.
 */
export function createJournaledOperation<Intent extends Named, Outcome>(
  store: StoreApi<OperationState<Intent, Outcome>>,
  rules: OperationRules<NoInfer<Intent>, NoInfer<Outcome>>,
) {
  const { query, isNewer = () => true, isOver = () => false, isOpen = () => true } = rules;
  const { getState, setState } = store;
  const journal = createPendingRequest(rules.record, rules.words, (pending) =>
    setState({ pending }),
  );
  /** The request that the known outcome is of. */
  let answeredId: string | undefined;

  /** The only door for what the service says of a request. */
  async function accept(answer: Outcome, { requestId }: Intent) {
    const { pending, outcome } = getState();
    if (!isOpen() || pending?.requestId !== requestId) return;
    const known = answeredId === requestId ? outcome : undefined;
    if (!known || isNewer(known, answer)) {
      answeredId = requestId;
      setState({ outcome: answer });
      rules.show?.(answer, known);
      if (isOver(answer)) await journal.finish(pending);
    }
    await rules.onAnswer?.(answer, pending);
  }

  /** Says more about what is pending, such as that it is to stop. What is noted of that comes first. */
  async function tell(
    call: (noted: Intent) => Promise<Outcome>,
    note?: (stored: Intent) => Intent,
  ) {
    const { pending } = getState();
    if (!pending) return;
    const noted = note ? await journal.note(pending, note) : pending;
    await accept(await call(noted), noted);
  }

  const ask = () => tell(query);

  return {
    accept,
    tell,
    ask,
    note: journal.note,
    finish: journal.finish,
    /** Gives what to tell the user when the stored request can't be read; else nothing. */
    async restore(): Promise<string> {
      const notice = await journal.restore();
      setState({ isReady: true });
      return notice;
    },
    /** Sends a request, a new one or the pending one again. */
    async send(intent: Intent, call: (stored: Intent) => Promise<Outcome>) {
      await accept(await journal.send(intent, call), intent);
    },
    /** Takes over what another phone has begun, or an earlier one from a list. */
    async adopt(intent: Intent, known?: Outcome) {
      const pending = await journal.adopt(intent);
      await (known ? accept(known, pending) : ask());
    },
    /**
     * Asks by itself for as long as there is a pause to wait for. The rule hears how often it did so
     * since the user's last step. Gives what ends it.
     */
    follow(
      steps: Steps,
      pause: (outcome: Outcome | undefined, asked: number) => number | undefined,
    ) {
      let asked = 0;
      const stopCounting = steps.state.subscribe((state) => {
        if (isUserBusy(state)) asked = 0;
      });
      const delay = () => {
        const { pending, outcome } = getState();
        return pending && !steps.state.getState().busy ? pause(outcome, asked) : undefined;
      };
      const stopAsking = poll([store, steps.state], delay, () => {
        asked += 1;
        steps.run(ask, true);
      });
      return () => {
        stopCounting();
        stopAsking();
      };
    },
  };
}
