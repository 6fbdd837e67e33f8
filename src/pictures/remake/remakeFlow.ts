import { demand } from "@/core/records";
import type { FormDrafts } from "@/core/storage/drafts";
import type { CloudFile } from "@/library/cloudRecords";
import { createImageHistory } from "@/paid/imageHistory";
import { createImageModels, type ImageModel } from "@/paid/imageModels";
import { type ImageRequest, imageRequest } from "@/paid/imageRequests";
import { createImageTask } from "@/paid/imageTask";
import type { Receipts } from "@/paid/operationReceipts";
import type { TaskCall } from "@/paid/paidTask";
import {
  createRemakeRecords,
  type RemakeForm,
  type RemakeReceipt,
  type RemakeTask,
  type RemakeTool,
  remakeModels,
} from "./remakeRecords";

type Call<Form extends RemakeForm, Operation extends object> = TaskCall<
  RemakeReceipt<Form, Operation>,
  RemakeTask<Operation>
>;

/** The parts of a flow that differ between the tools that make a photo anew. */
interface RemakeSetup<Form extends RemakeForm, Operation extends object> {
  accountId: string;
  teamId: number;
  firstForm: Form;
  drafts: FormDrafts<Form>;
  receipts: Receipts<RemakeReceipt<Form, Operation>>;
  /** What a quote names beside the photo and the model. */
  choicesOf(form: Form): Record<string, unknown>;
  /** The form as it can be priced; nothing while the user has to choose another model first. */
  prepare(form: Form, models: Models): Form | Promise<Form | undefined>;
  /** Looks into a quote that was refused. */
  onRefusal?(error: unknown, models: ImageModel[]): void;
  /** May hold a submission back. */
  submitting?(call: Call<Form, Operation>): Call<Form, Operation>;
}

interface Models {
  /** Those that take a photo, or any. */
  taking(photo?: CloudFile): ImageModel[];
  /** Reads the list again. */
  load(): Promise<void>;
}

/** One photo, made anew after an example: from the form to the saved picture and the history. */
export function createRemakeFlow<Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
  setup: RemakeSetup<Form, Operation>,
) {
  const { profileId, noun } = tool;
  const { accountId, teamId } = setup;
  const request: ImageRequest = (operation, fields) =>
    imageRequest(accountId, teamId, operation, fields);
  const records = createRemakeRecords(tool, teamId);
  const { models, load } = createImageModels(request, teamId, remakeModels);
  const taking = (photo?: CloudFile) => remakeModels(models.getState().list, photo);

  const task = createImageTask({
    profileId,
    noun,
    request,
    loadModels: load,
    modelsFor: ({ source }: Form) => taking(source),
    submitting: setup.submitting,
    firstForm: setup.firstForm,
    readForm: records.readForm,
    drafts: setup.drafts,
    receipts: setup.receipts,
    prepare: (form) => setup.prepare(form, { taking, load }),
    quote,
    receipt(priced, form): RemakeReceipt<Form, Operation> {
      const { requestId, quoteToken, source, effect, quality, resolution } = priced;
      const binding = { source, effect, quality, resolution };
      return { profileId, teamId, requestId, quoteToken, form, binding };
    },
    readTask: records.readTask,
    acceptTask: records.acceptTask,
  });
  const { store, steps } = task;

  async function quote(form: Form) {
    const usable = taking(form.source);
    const model = usable.find(({ id }) => id === form.modelId);
    demand(model, `当前没有可用的${noun}模型`);
    const wish = { profileId, model: model.id, sourceId: form.source?.id };
    const reply = await request("quote", { ...wish, ...setup.choicesOf(form) }).catch((error) => {
      setup.onRefusal?.(error, usable);
      throw error;
    });
    return records.readQuote(reply.value, form, model);
  }

  const history = createImageHistory(task, request, {
    teamId,
    profileId,
    readTask: records.readTask,
    acceptRow: records.acceptRow,
    words: {
      otherPage: `${noun}记录分页或团队不一致`,
      repeated: `${noun}记录出现重复提交`,
      stillPending: `请先完成并保存当前${noun}操作`,
      notHidden: "记录删除结果尚未确认，请保留原选择重新核对",
    },
  });

  return {
    ...task,
    ...history,
    models,
    getQuote: () => task.getQuote(),
    reloadModels: () => steps.run(load),
    selectSource: (source: CloudFile, isWanted?: () => boolean) =>
      task.adopt({ ...store.getState().form, source }, isWanted),
  };
}
