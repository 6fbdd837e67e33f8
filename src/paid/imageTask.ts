import { createStore } from "zustand/vanilla";
import { demand } from "@/core/records";
import type { createImageModels, ImageModel } from "./imageModels";
import { type ImageRequest, imageTaskCalls } from "./imageRequests";
import type { OperationReceipt } from "./operationReceipts";
import { createPaidTask, type PaidTool, type PaidWords, type TaskCall } from "./paidTask";
import { demandSaved, isMoving, readEvery, type TaskState } from "./taskStates";

type Settled = "words" | "submit" | "query" | "nextRead" | "release";

interface ImageTool<Form, Quote, Receipt, Task>
  extends Omit<PaidTool<Form, Quote, Receipt, Task>, Settled> {
  profileId: number;
  /** What the tool makes, as its messages call it. */
  noun: string;
  /** Where the tool says something else than the others. */
  words?: Partial<PaidWords & { unsaved: string; modelGone: string }>;
  request: ImageRequest;
  loadModels: ReturnType<typeof createImageModels>["load"];
  /** The models that can take the form, the best first. */
  modelsFor(form: Form): ImageModel[];
  /** May hold a submission back. */
  submitting?(call: TaskCall<Receipt, Task>): TaskCall<Receipt, Task>;
}

const wordsOf = (noun: string) => ({
  failed: `${noun}结果待核对`,
  draftUnsaved: `${noun}草稿保存待核对`,
  notReady: `原${noun}配置尚未读取`,
  pending: `请先核对原${noun}任务`,
  notAgreed: `请核对并同意当前${noun}报价`,
  expired: `${noun}报价已到期，请重新核对`,
  noReceipt: `原${noun}回执尚未读取`,
  receiptChanged: `原${noun}回执已变化，请重新进入核对`,
  fileRefused: `请先核对当前${noun}操作`,
  fileLate: `原${noun}页面已变化，上传回执继续保留`,
  unsaved: `原${noun}结果尚未保存`,
  modelGone: `所选${noun}模型目前不可用`,
});

/** The paid task of a tool whose form names an image model, with the choice of one. */
export function createImageTask<
  Form extends { modelId: string },
  Quote extends { expiresAt: number },
  Receipt extends OperationReceipt & { teamId: number; form: Form },
  Task extends TaskState,
>(tool: ImageTool<Form, Quote, Receipt, Task>) {
  const { profileId, noun, request, modelsFor, submitting = (call) => call } = tool;
  const words = { ...wordsOf(noun), ...tool.words };
  const calls = imageTaskCalls<Receipt, Task>(request, { profileId });
  const choice = createStore(() => ({ needsModelChoice: false }));
  const task = createPaidTask({
    ...tool,
    words,
    submit: submitting(calls.submit),
    query: calls.query,
    nextRead: readEvery(1800, isMoving),
    release: (_: Receipt, known: Task | undefined) =>
      demandSaved(known, { unfinished: `请先核对原${noun}结果`, unsaved: words.unsaved }),
  });
  const { store, steps } = task;

  async function open() {
    const listing = tool.loadModels();
    // A pending request needs no list, so then it does not matter whether there is one.
    listing.catch(() => {});
    await task.open();
    const { ready, receipt } = store.getState();
    if (ready && !receipt)
      await listing.then(bindModel, (error) => steps.setError(error, `${noun}模型目录暂不可用`));
  }

  /** Not an edit: a quote that is being fetched stays good. */
  function bindModel() {
    const { form, quote, receipt } = store.getState();
    const [first] = modelsFor(form);
    if (first && form.modelId === "" && !quote && !receipt)
      store.setState({ form: { ...form, modelId: first.id } });
  }

  /** Asks for a new price if there was one. */
  function chooseModel(modelId: string, isPriced = store.getState().quote !== undefined) {
    const { form } = store.getState();
    choice.setState({ needsModelChoice: false });
    const isUsable = modelsFor(form).some(({ id }) => id === modelId);
    if (!isUsable) return steps.setError(new Error(words.modelGone));
    if (task.edit({ ...form, modelId }) && isPriced) return task.getQuote();
  }

  return {
    ...task,
    open,
    choice,
    chooseModel,
    showModels: () => choice.setState({ needsModelChoice: true }),
    dismissModelChoice: () => choice.setState({ needsModelChoice: false }),
    closeUnregistered: task.ask(calls.cancel),
    retryArchive: task.ask((receipt, accept, isOpen) => {
      demand(receipt.id, `原${noun}任务尚未登记`);
      return calls.archive(receipt, accept, isOpen);
    }),
  };
}
