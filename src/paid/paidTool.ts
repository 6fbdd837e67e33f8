import type { StoreApi } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import type { ServiceReply } from "@/core/net/accountClient";
import type { FormDrafts } from "@/core/storage/drafts";
import type { Receipts } from "./operationReceipts";
import type { PaidWords } from "./paidWords";

/** Takes a task record as the service sent it, and gives the task as it is now known. */
export type Accept<Task> = (record: unknown) => Promise<Task>;

/**
 * Asks the service about the pending request. The reply brings the task's record; one that came on
 * the way to it goes to `accept`.
 */
export type TaskCall<Receipt, Task> = (
  receipt: Receipt,
  accept: Accept<Task>,
  isOpen: boolean,
) => Promise<ServiceReply | undefined>;

/** For a tool that sends nothing more once its page is closed. The next opening offers it again. */
export const whileOpen =
  <Receipt, Task>(call: TaskCall<Receipt, Task>): TaskCall<Receipt, Task> =>
  async (receipt, accept, isOpen) =>
    isOpen ? call(receipt, accept, isOpen) : undefined;

export type Offered<Quote> = Quote & { requestId: string };

/** What differs from tool to tool in one paid operation. */
export interface PaidTool<Form, Quote, Receipt, Task> {
  /** What the tool makes, as its messages call it. */
  noun: string;
  /** Where they say something else than those of the others. */
  words?: Partial<PaidWords>;
  firstForm: Form;
  readForm(value: unknown): Form;
  /** The form after a change, where more changes with it. */
  edited?(form: Form, change: Partial<Form>): Form;
  drafts: FormDrafts<Form>;
  receipts: Receipts<Receipt>;
  /** The form as it can be priced; nothing while the user has to choose something first. */
  prepare?(form: Form): Form | Promise<Form | undefined>;
  quote(form: Form, requestId: string): Promise<Quote>;
  receipt(quote: Offered<Quote>, form: Form): Receipt;
  submit: TaskCall<Receipt, Task>;
  query: TaskCall<Receipt, Task>;
  readTask(record: unknown, requestId: string): Task;
  /** The task to keep. Refuses a reading that cannot be of what the user agreed to. */
  acceptTask(known: Task | undefined, fresh: Task, receipt: Receipt, isTimed: boolean): Task;
  /** The wait before the next timed read, if one is due, by how many calls failed in a row. */
  nextRead(task: NoInfer<Task> | undefined, failures: number): number | undefined;
  /** Refuses, with the reason, while the result is not final and safe. */
  release(receipt: NoInfer<Receipt>, task: NoInfer<Task> | undefined): unknown;
}

export interface PaidState<Form, Quote, Receipt, Task> {
  /** The stored receipt and draft were read. */
  ready: boolean;
  form: Form;
  /** The price of exactly this form: whoever changes the form drops it. */
  quote?: Offered<Quote>;
  consent: boolean;
  /** Of the pending operation, which closes the form. */
  receipt?: Receipt;
  /** The service is sure that it never took up the pending operation. */
  isUnsent: boolean;
  task?: Task;
}

/** What the two halves of a paid task share. */
export interface PaidDesk<Form, Quote, Receipt, Task> {
  tool: PaidTool<Form, Quote, Receipt, Task>;
  words: PaidWords;
  store: StoreApi<PaidState<Form, Quote, Receipt, Task>>;
  steps: Steps;
  isOpen(): boolean;
}
