import { demand, sameJson } from "@/core/records";
import { createPaidTask } from "@/paid/paidTask";
import type { PaidWords } from "@/paid/paidWords";
import { createTaskHistory } from "@/paid/taskHistory";
import { taskService } from "@/paid/taskService";
import { readEvery } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { isMoving, type SynthesisStatus } from "@/sounds/synthesis/synthesisTask";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import type { filmOrders } from "./filmOrders";
import { createFormPreview, type ShownFile } from "./formPreview";

interface Film {
  requestId: string;
  status: SynthesisStatus;
  /** What it is made from, as the service measured it. */
  source?: object;
}

type Orders<Form, Binding extends object> = ReturnType<typeof filmOrders<Form, Binding>>;
type Receipt<Form, Binding extends object> = ReturnType<Orders<Form, Binding>["readReceipt"]>;

interface FilmTool<Form, Binding extends object, Task> {
  /** As the service's path and all that is stored are called: "photo-avatar". */
  name: string;
  noun: string;
  words: Partial<PaidWords>;
  recordWords: {
    otherPage: string;
    repeated: string;
    pending: string;
    notHidden: string;
    changed: string;
  };
  firstForm: Form;
  orders: Orders<Form, Binding>;
  /** The form after a change, where more changes with it. */
  edited?(form: Form, change: Partial<Form>): Form;
  /** Refuses a form that something is missing in. */
  check(form: Form): void;
  /** The form as the service prices it. */
  orderOf(form: Form): Record<string, unknown>;
  readTask(record: unknown, teamId: number, requestId?: string): Task;
  acceptTask(known: Task | undefined, fresh: Task, receipt: Receipt<Form, Binding>): Task;
  /** Refuses to leave a film behind that isn't done. `finish` has the service close it. */
  release(
    receipt: Receipt<Form, Binding>,
    known: Task | undefined,
    finish: () => Promise<Task>,
  ): Promise<unknown>;
  /** What can be seen of the form. */
  shown: ShownFile<Form>;
}

export interface FilmScope {
  accountId: string;
  teamId: number;
  /** A template has a draft and a film of its own. */
  template?: { id: number };
}

/** The film of an avatar, from its form to its place among the earlier ones. */
export function createFilmTask<Form extends object, Binding extends object, Task extends Film>(
  { accountId, teamId, template }: FilmScope,
  tool: FilmTool<Form, Binding, Task>,
) {
  const { name, noun, words, recordWords, firstForm, orders, acceptTask } = tool;
  const { profileId } = orders;
  const calls = taskService({ accountId, teamId, path: `mobile/${name}`, noun });
  // The service has one tool only, so no call names it.
  const service = {
    ...calls,
    list: (page: number) => calls.list(page),
    hide: (requestIds: string[]) => calls.hide(requestIds),
  };
  const readForm = (form: unknown) => orders.readForm(form, teamId);
  const readTask = (record: unknown, requestId?: string) =>
    tool.readTask(record, teamId, requestId);
  const task = createPaidTask({
    noun,
    words,
    firstForm,
    readForm,
    edited: tool.edited,
    ...toolStores({
      name,
      place: [avatarDraftScope(accountId, teamId, template)],
      noun,
      readForm,
      readReceipt: (stored) => orders.readReceipt(stored, teamId),
    }),
    prepare(form) {
      tool.check(form);
      return form;
    },
    async quote(form, requestId) {
      const { value } = await service.quote({ profileId, requestId, ...tool.orderOf(form) });
      return orders.readQuote(value, teamId, requestId, form);
    },
    receipt: orders.receiptOf,
    submit: service.submit,
    query: service.query,
    readTask,
    acceptTask,
    nextRead: readEvery(3000, isMoving),
    release: (receipt, known) =>
      tool.release(receipt, known, async () => {
        const { value } = await service.finish(receipt);
        return readTask(value, receipt.requestId);
      }),
  });
  const history = createTaskHistory(task, {
    service,
    owner: { teamId, profileId },
    readTask,
    acceptRow(known, fresh) {
      demand(sameJson(known.source, fresh.source), recordWords.changed);
      return fresh;
    },
    words: recordWords,
  });
  const { follow, leave, ...shown } = createFormPreview(task, { accountId, teamId, ...tool.shown });

  return {
    ...task,
    ...history,
    ...shown,
    accountId,
    teamId,
    service,
    resume: task.retrySubmit,
    open() {
      follow();
      return task.open();
    },
    close() {
      leave();
      task.close();
    },
  };
}
