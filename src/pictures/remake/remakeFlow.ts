import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { imageService } from "@/paid/imageService";
import { createImageTask } from "@/paid/imageTask";
import { whileOpen } from "@/paid/paidTool";
import { createPhotoInput } from "@/paid/photoInput";
import { createTaskHistory } from "@/paid/taskHistory";
import type { ToolStores } from "@/paid/toolStores";
import type { RemakeReceipt } from "./remakeOrders";
import { createRemakeRecords } from "./remakeRecords";
import { type RemakeForm, type RemakeTool, remakeModels } from "./remakeTool";

interface RemakeSetup<Form extends RemakeForm, Operation extends object> {
  accountId: string;
  teamId: number;
  firstForm: Form;
  stores: ToolStores<Form, RemakeReceipt<Form, Operation>>;
  /** What a quote names beside the photo and the model. */
  choicesOf(form: Form): Record<string, unknown>;
  /** Said where there is no photo, and where no model takes the one there is. */
  words: { noPhoto: string; noneFits?: string };
  /** An order that is not yet sent when the page closes waits for the next opening. */
  waitsWhenClosed?: true;
}

/** One photo, made anew after an example: from the form to the saved picture and the history. */
export function createRemakeFlow<Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
  setup: RemakeSetup<Form, Operation>,
) {
  const { profileId, noun } = tool;
  const { accountId, teamId, words } = setup;
  const service = imageService(accountId, teamId, noun);
  const records = createRemakeRecords(tool, teamId);

  const task = createImageTask({
    service,
    teamId,
    noun,
    words,
    modelsFor: (models, { source }: Form) => remakeModels(models, source),
    submit: setup.waitsWhenClosed ? whileOpen(service.submit) : service.submit,
    firstForm: setup.firstForm,
    readForm: records.readForm,
    ...setup.stores,
    check: ({ source }) => demand(source, words.noPhoto),
    async quote(form, model) {
      const wish = { profileId, model: model.id, sourceId: form.source?.id };
      const reply = await service.quote({ ...wish, ...setup.choicesOf(form) });
      return records.readQuote(reply.value, form, model);
    },
    receipt(priced, form): RemakeReceipt<Form, Operation> {
      const { requestId, quoteToken, source, effect, quality, resolution } = priced;
      const binding = { source, effect, quality, resolution };
      return { profileId, teamId, requestId, quoteToken, form, binding };
    },
    readTask: records.readTask,
    acceptTask: records.acceptTask,
  });

  const selectSource = (source: CloudFile, isWanted?: () => boolean) =>
    task.adopt({ ...task.store.getState().form, source }, isWanted);
  const photo = createPhotoInput(task, selectSource);

  return {
    ...task,
    ...createTaskHistory(task, { service, owner: { teamId, profileId }, ...records }),
    accountId,
    teamId,
    photo,
    selectSource,
    generate: async () => (await task.hasModels()) && photo.uploadBefore(task.getQuote),
  };
}

export type RemakeFlow<Form extends RemakeForm, Operation extends object> = ReturnType<
  typeof createRemakeFlow<Form, Operation>
>;
