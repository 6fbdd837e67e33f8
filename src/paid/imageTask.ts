import { createStore } from "zustand/vanilla";
import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { createImageModels, type ImageModel } from "./imageModels";
import type { ImageService } from "./imageService";
import type { OperationReceipt } from "./operationReceipts";
import { createPaidTask } from "./paidTask";
import type { PaidTool } from "./paidTool";
import { type PaidWords, paidWords } from "./paidWords";
import { type TaskState, untilSaved } from "./taskStates";

type Given = "words" | "query" | "nextRead" | "release" | "prepare" | "quote";

interface ImageTool<Form, Quote, Receipt, Task>
  extends Omit<PaidTool<Form, Quote, Receipt, Task>, Given>,
    Partial<Pick<PaidTool<Form, Quote, Receipt, Task>, "nextRead" | "release">> {
  service: ImageService;
  teamId: number;
  words?: Partial<PaidWords & ModelWords>;
  /** The models that can make what the form asks for, as far as it is filled in. */
  modelsFor(models: ImageModel[], form: Form): ImageModel[];
  /** Takes the place of a chosen model that no longer fits. Usually the user chooses again. */
  modelInstead?(fitting: ImageModel[]): ImageModel | undefined;
  /** Refuses a form that can't be priced yet, before a model is chosen for it. */
  check?(form: Form): void;
  quote(form: Form, model: ImageModel): Promise<Quote>;
}

const modelWords = (noun: string) => ({
  modelsUnread: `${noun}模型目录暂不可用`,
  noModel: `当前没有可用的${noun}模型`,
  /** No model can take the form. */
  noneFits: `当前没有能完成本次${noun}的模型，请调整内容后重试`,
  /** The chosen one was withdrawn, or can't take the form any more. */
  modelGone: `所选${noun}模型目前不可用`,
});

type ModelWords = ReturnType<typeof modelWords>;

/** The paid task of a tool whose form names an image model. Until one is chosen, the first one fits. */
export function createImageTask<
  Form extends { modelId: string },
  Quote extends { expiresAt: number },
  Receipt extends OperationReceipt & { teamId: number; form: Form },
  Task extends TaskState,
>(tool: ImageTool<Form, Quote, Receipt, Task>) {
  const { noun, service, firstForm } = tool;
  const words = { ...paidWords(noun), ...modelWords(noun), ...tool.words };
  const { models, load } = createImageModels(service, tool.teamId);
  const choice = createStore(() => ({
    needsModelChoice: false,
    /** The service refused the last form, which another model may take. */
    isRefused: false,
  }));
  const showModels = () => choice.setState({ needsModelChoice: true });
  const dismissModelChoice = () => choice.setState({ needsModelChoice: false });

  const modelsFor = (form: Form) => tool.modelsFor(models.getState().list, form);

  function modelOf(form: Form): ImageModel | undefined {
    const fitting = modelsFor(form);
    if (form.modelId === firstForm.modelId) return fitting[0];
    return fitting.find(({ id }) => id === form.modelId) ?? tool.modelInstead?.(fitting);
  }

  /** Reads the list again where nothing in it fits. Where there is a choice, the user has it. */
  async function prepare(form: Form): Promise<Form> {
    choice.setState({ isRefused: false });
    tool.check?.(form);
    if (!modelOf(form)) await load();
    const model = modelOf(form);
    if (model) return { ...form, modelId: model.id };
    demand(models.getState().list.length > 0, words.noModel);
    demand(modelsFor(form).length > 0, words.noneFits);
    showModels();
    throw new Error(words.modelGone);
  }

  async function quote(form: Form): Promise<Quote> {
    const model = modelOf(form);
    demand(model, words.modelGone);
    try {
      return await tool.quote(form, model);
    } catch (error) {
      const isRefused = error instanceof RequestError && modelsFor(form).length > 1;
      choice.setState({ isRefused });
      if (isRefused && error.message.includes("模型")) showModels();
      throw error;
    }
  }

  const task = createPaidTask({
    ...untilSaved(words),
    ...tool,
    words,
    prepare,
    quote,
    query: service.query,
  });
  const { store, steps } = task;

  async function open() {
    const listing = load();
    // A pending request needs no list, so then it does not matter whether there is one.
    listing.catch(() => {});
    await task.open();
    const { ready, receipt } = store.getState();
    if (ready && !receipt)
      await listing.then(bindModel, (error) => steps.setError(error, words.modelsUnread));
  }

  /** Not an edit: a quote that is being fetched stays good. */
  function bindModel() {
    const { form, quote, receipt } = store.getState();
    const model = modelOf(form);
    if (model && !quote && !receipt) store.setState({ form: { ...form, modelId: model.id } });
  }

  /** Models are chosen for a price only, so a new one follows. */
  function chooseModel(modelId: string) {
    dismissModelChoice();
    if (task.edit({ ...store.getState().form, modelId })) return task.getQuote();
  }

  /** Whether there is a model at all. That there is none is said before anyone waits for an upload. */
  async function hasModels() {
    if (models.getState().list.length > 0) return true;
    return steps.run(async () => {
      await load();
      demand(models.getState().list.length > 0, words.noModel);
    });
  }

  return {
    ...task,
    open,
    models,
    hasModels,
    modelsFor: tool.modelsFor,
    choice,
    showModels,
    dismissModelChoice,
    chooseModel,
    closeUnregistered: task.ask((receipt) => service.cancel(receipt)),
    retryArchive: task.ask(async (receipt) => {
      demand(receipt.id, `原${noun}任务尚未登记`);
      return service.archive(receipt);
    }),
  };
}
