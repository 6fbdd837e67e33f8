import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import type { OperationReceipt } from "./operationReceipts";
import { createOrderForm } from "./orderForm";
import type { PaidState, PaidTool } from "./paidTool";
import { paidWords } from "./paidWords";
import { createPendingTask } from "./pendingTask";

/**
 * One paid operation at a time: edit, quote, consent, receipt, submit, read until final, release.
 * The receipt is written before anything is sent and stays until the result is safe, so the flow
 * can be killed anywhere and taken up again.
 */
export function createPaidTask<
  Form extends object,
  Quote extends { expiresAt: number },
  Receipt extends OperationReceipt & { form?: Form },
  Task extends { requestId: string; id?: string | null },
>(tool: PaidTool<Form, Quote, Receipt, Task>) {
  const words = { ...paidWords(tool.noun), ...tool.words };
  const steps = createSteps(words.failed);
  const store = createStore<PaidState<Form, Quote, Receipt, Task>>(() => ({
    ready: false,
    form: tool.firstForm,
    consent: false,
    isUnsent: false,
  }));
  let isOpen = false;
  let stopReading = () => {};
  const desk = { tool, words, store, steps, isOpen: () => isOpen };
  const form = createOrderForm(desk);
  const pending = createPendingTask(desk);

  /** Gives why the form starts afresh, if it does. */
  async function readStored(): Promise<string> {
    const receipt = await tool.receipts.read();
    const { ready, form: shown } = store.getState();
    // On a page that is read once more stands what is newer than its draft. Older receipts hold no form.
    const held = receipt?.form ?? (ready ? shown : undefined);
    const draft = held ? { form: held, notice: "" } : await tool.drafts.read();
    store.setState({ receipt, form: draft.form ?? tool.firstForm, ready: true });
    form.repeatEarly();
    return draft.notice;
  }

  /** Nobody asked for these reads, so whatever the user taps meanwhile comes after them. */
  async function open() {
    close();
    isOpen = true;
    stopReading = pending.watch();
    let notice = "";
    await steps.run(async () => {
      notice = await readStored();
      if (store.getState().receipt) await pending.call(tool.query);
    }, true);
    if (notice) steps.setError(new Error(notice));
  }

  /** Stops the timed reads. What has begun goes on; whether a submit still does, the tool says. */
  function close() {
    isOpen = false;
    stopReading();
  }

  const confirm = () =>
    steps.run(async () => {
      await form.renewPrice();
      const { quote, form: ordered } = form.agreed();
      await pending.order(tool.receipt(quote, ordered));
    });

  return {
    store,
    steps,
    words,
    isOpen: desk.isOpen,
    open,
    close,
    ...form,
    ...pending,
    confirm,
    query: pending.ask(tool.query),
    retrySubmit: pending.ask(tool.submit),
  };
}
