import { createStore } from "zustand/vanilla";
import type { ServiceReply } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { OperationReceipt } from "@/paid/operationReceipts";
import { createPaidTask } from "@/paid/paidTask";
import type { Offered, PaidTool } from "@/paid/paidTool";
import type { PaidWords } from "@/paid/paidWords";
import { isFinal, readEvery } from "@/paid/taskStates";
import { sameVoiceTask } from "../records/voiceRequests";
import type { VoiceService } from "./voiceService";

export interface VoiceTask {
  requestId: string;
  status: string;
  id?: string;
}

type Given = "noun" | "firstForm" | "readForm" | "drafts" | "receipts";

interface VoiceTool<Form, Quote, Receipt, Task, Options>
  extends Pick<PaidTool<Form, Quote, Receipt, Task>, Given> {
  service: VoiceService;
  words: Partial<PaidWords> & {
    /** Said when only what can be chosen from is missing, beside a pending request. */
    optionsUnread: string;
  };
  /** What there is to choose from, and whether the service takes orders. */
  readOptions(reply: unknown): Options;
  /** The form as it can be priced; refuses one that can't be. */
  complete(form: Form, options: Options): Form;
  /** What is to be priced. */
  orderOf(form: Form): Record<string, unknown>;
  readQuote(reply: unknown, requestId: string, form: Form): Quote;
  /** Learns why there is no price. */
  onRefused?(error: unknown): unknown;
  receipt(quote: Offered<Quote>, form: Form, options: Options): Receipt;
  readResult(reply: unknown, requestId?: string): Task;
  /** Refuses a result, as it came, that can't be of this order. */
  checkResult?(task: Task, receipt: Receipt): void;
  /** Refuses what a task can't become. */
  checkChange?(known: Task, fresh: Task): void;
}

/** What there is to choose from, as far as it was read. */
interface Catalog<Options> {
  options?: Options;
  isReading: boolean;
  environment?: string;
}

/** Neither the phone nor the service knows that the request ever arrived. */
export const isUnsent = (task?: VoiceTask) => !task || task.status === "not_submitted";

/** A voice that is made, or a speech in one: priced, agreed to, and followed to its end. */
export function createVoiceRequest<
  Form extends object,
  Quote extends { expiresAt: number },
  Receipt extends OperationReceipt & { form?: Form },
  Task extends VoiceTask,
  Options,
>(tool: VoiceTool<Form, Quote, Receipt, Task, Options>) {
  const { service, words } = tool;
  const catalog = createStore<Catalog<Options>>(() => ({ isReading: false }));

  const hear = async (call: Promise<ServiceReply>) => {
    const reply = await call;
    catalog.setState({ environment: reply.environment });
    return reply;
  };

  async function loadOptions(): Promise<Options> {
    catalog.setState({ isReading: true });
    try {
      const options = tool.readOptions((await hear(service.options())).value);
      catalog.setState({ options });
      return options;
    } finally {
      catalog.setState({ isReading: false });
    }
  }

  const flow = createPaidTask<Form, Quote, Receipt, Task>({
    ...tool,
    /** What could be chosen yesterday may be gone. */
    prepare: async (form) => tool.complete(form, await loadOptions()),
    async quote(form, requestId) {
      try {
        const { value } = await hear(service.quote({ ...tool.orderOf(form), requestId }));
        return tool.readQuote(value, requestId, form);
      } catch (error) {
        await tool.onRefused?.(error);
        throw error;
      }
    },
    receipt(quote, form) {
      const { options } = catalog.getState();
      demand(options, words.optionsUnread);
      return tool.receipt(quote, form, options);
    },
    submit: (receipt) => hear(service.submit(receipt)),
    query: (receipt) => hear(service.query(receipt)),
    readTask: tool.readResult,
    acceptTask(known, fresh, receipt) {
      tool.checkResult?.(fresh, receipt);
      const task = sameVoiceTask(known, fresh);
      if (known) tool.checkChange?.(known, task);
      return task;
    },
    nextRead: readEvery(2500, ({ status }) => status === "processing"),
    release: (_, task) => demand(task && isFinal(task), words.unfinished ?? ""),
  });
  const { store, steps } = flow;

  async function open() {
    const loading = loadOptions();
    loading.catch(() => {});
    await flow.open();
    if (steps.state.getState().failed) return;
    const { receipt } = store.getState();
    await loading.catch((error) =>
      steps.setError(receipt ? new Error(words.optionsUnread) : error),
    );
  }

  return {
    ...flow,
    service,
    catalog,
    open,
    loadOptions,
    refreshOptions: () => steps.run(loadOptions),
    /** For a choice that has nothing to show, because they couldn't be read before. */
    demandOptions() {
      if (!catalog.getState().options) steps.run(loadOptions);
    },
    closeUnsent: flow.ask((receipt) => hear(service.cancel(receipt))),
  };
}
