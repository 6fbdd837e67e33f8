import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { FormDrafts } from "@/core/storage/drafts";
import { randomUuid } from "@/platform/random";
import type { OperationReceipt, Receipts } from "./operationReceipts";

/** Takes a task record as the service sent it, and gives the task as it is now known. */
type Accept<Task> = (record: unknown) => Promise<Task>;

/** Asks the service about the pending request and hands each record that comes back to `accept`. */
export type TaskCall<Receipt, Task> = (
  receipt: Receipt,
  accept: Accept<Task>,
  isOpen: boolean,
) => Promise<unknown>;

/** For a tool that sends nothing more once its page is closed. The next opening offers it again. */
export const whileOpen =
  <Receipt, Task>(call: TaskCall<Receipt, Task>): TaskCall<Receipt, Task> =>
  async (receipt, accept, isOpen) => {
    if (isOpen) await call(receipt, accept, isOpen);
  };

/** Every tool words the same refusal in its own way. */
export interface PaidWords {
  /** A step failed without a message of its own. */
  failed: string;
  draftUnsaved: string;
  /** A quote is asked for before the stored records were read, or beside a pending request. */
  notReady: string;
  pending: string;
  notAgreed: string;
  expired: string;
  noReceipt: string;
  receiptChanged: string;
  /** An uploaded file comes while the form is locked, or after the page was closed. */
  fileRefused: string;
  fileLate: string;
}

type Offered<Quote> = Quote & { requestId: string };

export interface PaidTool<Form, Quote, Receipt, Task> {
  words: PaidWords;
  firstForm: Form;
  readForm(value: unknown): Form;
  drafts: FormDrafts<Form>;
  receipts: Receipts<Receipt>;
  /** The form as it can be priced; nothing while the user has to choose something first. */
  prepare(form: Form): Form | Promise<Form | undefined>;
  quote(form: Form, requestId: string): Promise<Quote>;
  receipt(quote: Offered<Quote>, form: Form): Receipt;
  submit: TaskCall<Receipt, Task>;
  query: TaskCall<Receipt, Task>;
  readTask(record: unknown, requestId: string): Task;
  /** The task to keep. Refuses a reading that cannot be of what the user agreed to. */
  acceptTask(known: Task | undefined, fresh: Task, receipt: Receipt): Task;
  /** The wait before the next timed read, if one is due. */
  nextRead(task: Task | undefined, failed: boolean): number | undefined;
  /** Refuses, with the reason, while the result is not final and safe. */
  release(receipt: Receipt, task: Task | undefined): unknown;
}

interface PaidTaskState<Form, Quote, Receipt, Task> {
  /** The stored receipt and draft were read. */
  ready: boolean;
  form: Form;
  /** The price of exactly this form: whoever changes the form drops it. */
  quote?: Offered<Quote>;
  consent: boolean;
  receipt?: Receipt;
  task?: Task;
}

/**
 * One paid operation at a time: edit, quote, consent, receipt, submit, read until final, release.
 * The receipt is written before anything is sent and stays until the result is safe, so the flow
 * can be killed anywhere and taken up again.
 */
export function createPaidTask<
  Form extends object,
  Quote extends { expiresAt: number },
  Receipt extends OperationReceipt & { form: Form },
  Task extends { requestId: string; id?: string | null },
>(tool: PaidTool<Form, Quote, Receipt, Task>) {
  const { words, drafts, receipts } = tool;
  const steps = createSteps(words.failed);
  const store = createStore<PaidTaskState<Form, Quote, Receipt, Task>>(() => ({
    ready: false,
    form: tool.firstForm,
    consent: false,
  }));
  let isOpen = false;
  let stopReading = () => {};
  /** The request that the last price was asked for; none once the user wants no price any more. */
  let quoting = "";

  const accept: Accept<Task> = async (record) => {
    const { receipt, task: known } = store.getState();
    demand(receipt, words.noReceipt);
    const task = tool.acceptTask(known, tool.readTask(record, receipt.requestId), receipt);
    const stored = await receipts.remember(receipt, task.id ?? undefined);
    demand(stored, words.receiptChanged);
    store.setState({ receipt: stored, task });
    return task;
  };

  /** The step that asks the service something about the pending request. */
  const ask =
    (call: TaskCall<Receipt, Task>, timed = false) =>
    () =>
      steps.run(async () => {
        const { receipt } = store.getState();
        demand(receipt, words.noReceipt);
        await call(receipt, accept, isOpen);
      }, timed);

  function open() {
    close();
    isOpen = true;
    const delay = () => {
      const { receipt, task } = store.getState();
      const { busy, failed } = steps.state.getState();
      return receipt && !busy ? tool.nextRead(task, failed) : undefined;
    };
    stopReading = poll([store, steps.state], delay, ask(tool.query, true));
    return steps.run(async () => {
      const receipt = await receipts.read();
      const form = receipt?.form ?? (await drafts.read()) ?? tool.firstForm;
      store.setState({ receipt, form, ready: true });
      if (receipt) await tool.query(receipt, accept, isOpen);
    });
  }

  /** Stops the timed reads. What has begun goes on; whether a submit still does, the tool says. */
  function close() {
    isOpen = false;
    stopReading();
  }

  const isLocked = () => {
    const { ready, receipt } = store.getState();
    return !ready || receipt !== undefined || steps.state.getState().busy;
  };

  const changed = (change: Partial<Form>) => tool.readForm({ ...store.getState().form, ...change });

  /** A price holds for one form, and so does what went wrong with it. */
  function place(form: Form) {
    store.setState({ form, quote: undefined, consent: false });
    steps.clearError();
  }

  function edit(change: Partial<Form>): boolean {
    if (isLocked()) return false;
    try {
      const form = changed(change);
      place(form);
      drafts.save(form).catch((error) => steps.setError(error, words.draftUnsaved));
      return true;
    } catch (error) {
      steps.setError(error);
      return false;
    }
  }

  /** Takes an uploaded file into the form. Its failure goes to the uploader, not to the page. */
  async function adopt(change: Partial<Form>, isWanted = () => true) {
    demand(!isLocked() && isWanted(), words.fileRefused);
    const form = changed(change);
    await steps.hold(() => drafts.save(form));
    demand(isOpen && isWanted(), words.fileLate);
    place(form);
  }

  const getQuote = (change: Partial<Form> = {}) =>
    steps.run(async () => {
      const { ready, receipt } = store.getState();
      demand(ready, words.notReady);
      demand(!receipt, words.pending);
      store.setState({ quote: undefined, consent: false });
      const form = await tool.prepare(changed(change));
      if (!form) return;
      await drafts.save(form);
      // The request has its id from here on: a consent that is repeated stays the same operation.
      const requestId = randomUuid();
      quoting = requestId;
      const quote = { ...(await tool.quote(form, requestId)), requestId };
      if (quoting === requestId) store.setState({ form, quote, consent: false });
    });

  /** Drops the quote on show and one that is still being fetched. */
  function cancelQuote() {
    quoting = "";
    place(store.getState().form);
  }

  const confirm = () =>
    steps.run(async () => {
      const { form, quote, consent, receipt } = store.getState();
      demand(quote && consent && !receipt, words.notAgreed);
      demand(quote.expiresAt > serviceNow(), words.expired);
      const stored = await receipts.create(tool.receipt(quote, form));
      store.setState({ receipt: stored, task: undefined, quote: undefined, consent: false });
      await tool.submit(stored, accept, isOpen);
    });

  /** Leaves the finished operation behind, so that another one may start. */
  const next = (then?: () => Promise<unknown>) =>
    steps.run(async () => {
      const { receipt, task } = store.getState();
      demand(receipt, words.noReceipt);
      await tool.release(receipt, task);
      await drafts.save(receipt.form);
      await receipts.clear(receipt);
      store.setState({ receipt: undefined, task: undefined });
      await then?.();
    });

  return {
    store,
    steps,
    open,
    close,
    isOpen: () => isOpen,
    isLocked,
    edit,
    adopt,
    getQuote,
    cancelQuote,
    setConsent: (consent: boolean) => store.setState({ consent }),
    confirm,
    query: ask(tool.query),
    retrySubmit: ask(tool.submit),
    ask,
    next,
  };
}
