import { cameToNothing } from "../net/accountClient";
import { demand } from "../records";
import type { StoredRecord } from "../storage/storedRecord";

export interface PendingWords {
  /** Another request is still pending. */
  other: string;
  /** The request is no longer the stored one. */
  changed: string;
}

export interface Named {
  /** Made on the phone: under it the service can always be asked what became of the request. */
  requestId: string;
}

/**
 * The one request of its kind that may be pending. It is stored before it is sent, and stays until
 * the flow has learned its end. `show` is told after each step what is pending then.
 */
export function createPendingRequest<Intent extends Named>(
  record: StoredRecord<Intent>,
  words: PendingWords,
  show: (pending: Intent | undefined) => void,
) {
  /** A step that failed may have taken effect all the same, so what is stored counts. */
  async function thenShow<T>(step: () => Promise<T>): Promise<T> {
    try {
      return await step();
    } finally {
      show(await record.read());
    }
  }

  const remove = ({ requestId }: Intent) =>
    record.change((stored) => {
      demand(!stored || stored.requestId === requestId, words.changed);
      return undefined;
    });

  return {
    /** Gives what to tell the user when the stored request can't be read; else nothing. */
    async restore(): Promise<string> {
      const { record: pending, notice } = await record.readOrSetAside();
      show(pending);
      return notice;
    },

    /** Takes over a request that another phone has begun. */
    adopt: (intent: Intent) => thenShow(() => record.change(keep(intent, words.other))),

    /**
     * Sends a request, a new one or the pending one again. The page stays as it is until the answer is
     * there or lost. A refusal that says that nothing was done leaves the user free to ask for another.
     */
    send: <Reply>(intent: Intent, call: (stored: Intent) => Promise<Reply>): Promise<Reply> =>
      thenShow(async () => {
        const stored = await record.change(keep(intent, words.other));
        return call(stored).catch(async (error) => {
          if (cameToNothing(error)) await remove(stored);
          throw error;
        });
      }),

    /** Notes more about the pending request, such as that the user wants it closed. */
    note: (intent: Intent, edit: (stored: Intent) => Intent): Promise<Intent> =>
      thenShow(() =>
        record.change((stored) => {
          demand(stored?.requestId === intent.requestId, words.changed);
          return edit(stored);
        }),
      ),

    /** Forgets a request whose end is known. Until that has worked it is shown, and never made anew. */
    async finish(intent: Intent) {
      await remove(intent);
      show(undefined);
    },
  };
}

const keep =
  <Intent extends Named>(intent: Intent, refusal: string) =>
  (stored: Intent | undefined): Intent => {
    demand(!stored || stored.requestId === intent.requestId, refusal);
    return stored ?? intent;
  };
