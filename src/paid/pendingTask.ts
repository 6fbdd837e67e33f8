import { poll } from "@/core/flow/poll";
import { RequestError } from "@/core/net/accountClient";
import {
  ambiguousMediaSubmission,
  mediaReadDelay,
  missingOriginalSubmission,
} from "@/core/net/mediaFailures";
import { demand } from "@/core/records";
import type { OperationReceipt } from "./operationReceipts";
import type { Accept, PaidDesk, TaskCall } from "./paidTool";

/** The second half of a paid task: what was agreed to, from its receipt until the result is safe. */
export function createPendingTask<
  Form,
  Quote,
  Receipt extends OperationReceipt & { form?: Form },
  Task extends { requestId: string; id?: string | null },
>(desk: PaidDesk<Form, Quote, Receipt, Task>) {
  const { tool, words, store, steps } = desk;
  const { drafts, receipts } = tool;

  const pending = () => {
    const { receipt, task } = store.getState();
    demand(receipt, words.noReceipt);
    return { receipt, task };
  };

  const accept: Accept<Task> = async (record) => {
    const { receipt, task: known } = pending();
    const fresh = tool.readTask(record, receipt.requestId);
    const task = tool.acceptTask(known, fresh, receipt, steps.state.getState().timed);
    const stored = await receipts.remember(receipt, task.id ?? undefined);
    demand(stored, words.receiptChanged);
    store.setState({ receipt: stored, task });
    return task;
  };

  /** How many calls failed in a row. After a clear refusal another one won't help. */
  let failures = 0;
  steps.state.subscribe(({ failed }) => {
    if (!failed) failures = 0;
  });

  /** How often in a row the service didn't know the request. It may still be on its way, so it is asked again. */
  let unknown = 0;

  /** Part of a step that asks the service something about the pending request. */
  async function call(send: TaskCall<Receipt, Task>) {
    const { receipt } = pending();
    try {
      const reply = await send(receipt, accept, desk.isOpen());
      if (reply) await accept(reply.value);
      unknown = 0;
      store.setState({ isUnsent: false });
    } catch (error) {
      const isMissing = missingOriginalSubmission(error);
      unknown = isMissing ? unknown + 1 : 0;
      failures = ambiguousMediaSubmission(error) ? failures + 1 : Number.POSITIVE_INFINITY;
      // What was refused for certain stays so when the service then doesn't know it.
      const wasUnsent = isMissing && store.getState().isUnsent;
      store.setState({ isUnsent: !receipt.id && (wasUnsent || saysUnsent(error)) });
      throw error;
    }
  }

  /** Such a step. */
  const ask =
    (send: TaskCall<Receipt, Task>, timed = false) =>
    () =>
      steps.run(() => call(send), timed);

  /** Reads by itself for as long as the tool wants it. Gives what stops that. */
  function watch() {
    const delay = () => {
      const { receipt, task } = store.getState();
      const { busy, failed } = steps.state.getState();
      // What else went wrong stays on show until the user goes on.
      const isHeldUp = busy || (failed && failures === 0);
      if (!receipt || isHeldUp) return undefined;
      return unknown > 0 ? mediaReadDelay(unknown) : tool.nextRead(task, failures);
    };
    return poll([store, steps.state], delay, ask(tool.query, true));
  }

  /** The receipt is stored before anything is sent. */
  async function order(receipt: Receipt) {
    const stored = await receipts.create(receipt);
    const begun = { task: undefined, isUnsent: false, quote: undefined, consent: false };
    store.setState({ receipt: stored, ...begun });
    await call(tool.submit);
  }

  /**
   * Leaves the operation behind. `part` does so in the stores and gives the form to go on with, or
   * nothing where the operation has to stay.
   */
  const leave = (part: (receipt: Receipt, task?: Task) => Promise<Form | undefined>) =>
    steps.run(async () => {
      const { receipt, task } = pending();
      const form = await part(receipt, task);
      if (form) store.setState({ form, receipt: undefined, task: undefined });
    });

  /** Makes way for the next operation, which begins with the same form. */
  const next = () =>
    leave(async (receipt, task) => {
      const { form = store.getState().form } = receipt;
      await tool.release(receipt, task);
      await drafts.save(form);
      await receipts.clear(receipt);
      return form;
    });

  return { accept, call, ask, watch, order, leave, next };
}

/** Whether the service is sure that it took up nothing, and won't. */
const saysUnsent = (error: unknown) =>
  error instanceof RequestError && error.requestState === "not_applied";
