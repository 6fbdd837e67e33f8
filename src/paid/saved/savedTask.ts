import { demand } from "@/core/records";
import type { OperationReceipt } from "../operationReceipts";
import { createPaidTask } from "../paidTask";
import type { Offered, PaidTool } from "../paidTool";
import { taskService } from "../taskService";
import { isFinal, isMoving, readEvery } from "../taskStates";
import { toolStores } from "../toolStores";
import type { SavedStatus } from "./savedStates";
import { savedWords } from "./savedWords";

/** How the tool is ordered. `savedOrders` makes it. */
interface Orders<Form, Quote, Receipt> {
  profileId: number;
  readForm(value: unknown, teamId: number): Form;
  readQuote(reply: unknown, teamId: number, requestId: string, form: Form): Quote;
  receiptOf(quote: Offered<Quote>, form: Form): Receipt;
  readReceipt(stored: string, teamId: number): Receipt;
}

type Given = "noun" | "words" | "firstForm" | "edited" | "acceptTask";

export interface SavedTool<Form, Quote, Receipt, Task>
  extends Pick<PaidTool<Form, Quote, Receipt, Task>, Given> {
  /** As the service's path and all that is stored are called: "photo-avatar". */
  name: string;
  /** How messages call a receipt, where that isn't the noun. */
  label?: string;
  orders: Orders<Form, Quote, Receipt>;
  /** Refuses a form that something is missing in. */
  check?(form: Form): void;
  /** The form as the service prices it. */
  orderOf(form: Form): object;
  readTask(record: unknown, teamId: number, requestId?: string): Task;
  /** Refuses to leave it behind before it is done. `finish` has the service close it. */
  release?(
    receipt: NoInfer<Receipt>,
    known: NoInfer<Task> | undefined,
    finish: () => Promise<Task>,
  ): unknown;
}

export interface SavedPlace {
  accountId: string;
  teamId: number;
  /** Whose draft and receipt they are, where that isn't just the team. */
  place?: (string | number)[];
}

/** A paid task whose result the service saves in the team's library by itself. */
export function createSavedTask<
  Form extends object,
  Quote extends { expiresAt: number },
  Receipt extends OperationReceipt & { form: Form },
  Task extends { requestId: string; status: SavedStatus },
>(
  { accountId, teamId, place = [accountId, teamId] }: SavedPlace,
  tool: SavedTool<Form, Quote, Receipt, Task>,
) {
  const { name, noun, label = noun, orders, acceptTask, check } = tool;
  const words = { ...savedWords(noun), ...tool.words };
  const service = taskService({ accountId, teamId, path: `mobile/${name}`, noun });
  const readForm = (form: unknown) => orders.readForm(form, teamId);
  const readTask = (record: unknown, requestId?: string) =>
    tool.readTask(record, teamId, requestId);

  /** Usually the service closes it, also where it never came. */
  const {
    release = async (receipt, known, finish) => {
      const closed = await finish();
      demand(isFinal(closed), words.unfinished);
      acceptTask(known, closed, receipt, false);
    },
  } = tool;

  const task = createPaidTask<Form, Quote, Receipt, Task>({
    noun,
    words,
    firstForm: tool.firstForm,
    readForm,
    edited: tool.edited,
    ...toolStores({
      name,
      place,
      noun: label,
      readForm,
      readReceipt: (stored) => orders.readReceipt(stored, teamId),
    }),
    prepare(form) {
      check?.(form);
      return form;
    },
    async quote(form, requestId) {
      const order = { profileId: orders.profileId, requestId, ...tool.orderOf(form) };
      const { value } = await service.quote(order);
      return orders.readQuote(value, teamId, requestId, form);
    },
    receipt: orders.receiptOf,
    submit: service.submit,
    query: service.query,
    readTask,
    acceptTask,
    nextRead: readEvery(3000, isMoving),
    release: (receipt, known) =>
      release(receipt, known, async () => {
        const { value } = await service.finish(receipt);
        return readTask(value, receipt.requestId);
      }),
  });

  return { ...task, accountId, teamId, service, readTask, resume: task.retrySubmit };
}
