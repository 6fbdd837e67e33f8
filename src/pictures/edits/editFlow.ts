import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { imageService } from "@/paid/imageService";
import { createImageTask } from "@/paid/imageTask";
import { createPhotoInput } from "@/paid/photoInput";
import { createTaskHistory } from "@/paid/taskHistory";
import { toolStores } from "@/paid/toolStores";
import {
  firstEditForm,
  fittingEditModels,
  type ImageEditForm,
  readEditForm,
  withOptions,
} from "./editForm";
import { type ImageEditReceipt, readEditQuote, readEditReceipt } from "./editOrders";
import { editTasks } from "./editTask";
import type { EditTool } from "./editTool";

interface EditScope {
  accountId: string;
  teamId: number;
  /** What a new form says, for tools without options. */
  initialPrompt?: string;
}

/** The messages are the same for all of the tools. */
const noun = "改图";
const unsaved = "请先核对并保存原改图结果";
const words = {
  fileLate: "原改图页面已变化，上传回执已保留",
  unfinished: unsaved,
  unsaved,
  noModel: "当前没有支持原图和自动画幅的可用模型",
  noneFits: "当前模型无法接收原图、完整指令或原图画幅",
};
const historyWords = {
  repeated: "改图记录有重复提交",
  pending: "请先完成并保存当前改图操作",
  notHidden: "删除改图记录结果待核对",
};

/** One photo, changed as it is told: from the form to the saved picture and the history. */
export function createEditFlow(tool: EditTool, { accountId, teamId, initialPrompt }: EditScope) {
  const { profileId, options, readCanvas } = tool;
  const service = imageService(accountId, teamId, noun);
  const readForm = (value: unknown) => readEditForm(value, tool, teamId);
  const { readTask, acceptTask, acceptRow } = editTasks(tool, teamId);

  const task = createImageTask({
    service,
    teamId,
    noun,
    words,
    modelsFor: (models, form: ImageEditForm) => fittingEditModels(models, form, tool),
    // The only list of models belongs to a price, so a model that is gone must not be in its way.
    modelInstead: ([first]) => first,
    submit: service.submit,
    firstForm: firstEditForm(tool, initialPrompt),
    readForm,
    edited(form, change) {
      const changed = { ...form, ...change };
      const { nativeOptions } = change;
      return options && nativeOptions ? withOptions(changed, nativeOptions, options) : changed;
    },
    ...toolStores({
      name: "image-edit",
      place: [accountId, teamId, profileId],
      noun,
      readForm,
      readReceipt: (stored) => readEditReceipt(stored, tool, teamId),
    }),
    check({ source, prompt, nativeOptions }) {
      demand(source, "请先添加原图");
      options?.describe(nativeOptions, true);
      demand(prompt.trim(), "请先填写修改要求");
    },
    async quote(form, model) {
      const { prompt, source, nativeOptions } = form;
      const { value } = await service.quote({
        profileId,
        model: model.id,
        // A canvas is told by its options alone.
        ...(!readCanvas && { prompt }),
        sourceId: source?.id,
        nativeOptions,
      });
      return readEditQuote(value, form, model, tool, teamId);
    },
    receipt(priced, form): ImageEditReceipt {
      const { requestId, quoteToken, source, quality, resolution, nativeOptions, geometry } =
        priced;
      const binding = {
        source,
        quality,
        resolution,
        ...(nativeOptions && { nativeOptions }),
        ...(geometry && { geometry }),
      };
      return { teamId, requestId, quoteToken, profileId, form, binding };
    },
    readTask,
    acceptTask,
  });

  /** On a canvas of its own, another photo begins with the first options. */
  const selectSource = (source: CloudFile, isWanted?: () => boolean) =>
    task.adopt(
      { source, ...(readCanvas && options && { nativeOptions: options.first() }) },
      isWanted,
    );
  const photo = createPhotoInput(task, selectSource);
  const history = createTaskHistory(task, {
    service,
    owner: { teamId, profileId },
    readTask,
    acceptRow,
    words: historyWords,
  });

  return {
    ...task,
    ...history,
    tool,
    accountId,
    teamId,
    photo,
    selectSource,
    generate: async () => (await task.hasModels()) && photo.uploadBefore(task.getQuote),
  };
}

export type EditFlow = ReturnType<typeof createEditFlow>;
