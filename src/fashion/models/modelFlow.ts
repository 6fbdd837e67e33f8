import { imageService } from "@/paid/imageService";
import { createImageTask } from "@/paid/imageTask";
import { personGoesOn } from "@/paid/personTasks";
import { readEvery } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { compatibleModelCreationModels, type FashionModelForm, readModelForm } from "./modelForm";
import { readModelQuote, readModelReceipt } from "./modelOrders";
import { acceptModelTask, readModelTask } from "./modelTask";
import { modelOperation, modelPurpose, modelTool } from "./modelTool";

const { profileId, noun } = modelTool;
const name = { profileId, purpose: modelPurpose };
const unsaved = "请先核对并保存原模特结果";
const words = {
  failed: "原模特生成结果待核对",
  draftUnsaved: "模特描述保存待核对",
  pending: "请先核对原模特生成任务",
  notAgreed: "请核对并同意本次模特生成报价",
  unfinished: unsaved,
  unsaved,
  modelsUnread: "模特生成模型目录暂不可用",
  noModel: "当前没有能接收完整描述并生成竖版模特的Tarvo图片模型",
  noneFits: "当前没有能接收完整描述并生成竖版模特的Tarvo图片模型",
  modelGone: "所选模特生成模型暂不可用",
};

/** Someone new to dress, made from a description. */
export function createModelFlow({ accountId, teamId }: { accountId: string; teamId: number }) {
  const service = imageService(accountId, teamId, noun);
  const firstForm: FashionModelForm = { modelId: "", prompt: "" };

  const task = createImageTask({
    service: {
      ...service,
      cancel: ({ requestId }: { requestId: string }) => service.cancel({ requestId, ...name }),
    },
    teamId,
    noun,
    words,
    modelsFor: compatibleModelCreationModels,
    modelInstead: ([first]) => first,
    submit: service.submit,
    firstForm,
    readForm: readModelForm,
    ...toolStores({
      name: "fashion-model",
      place: [accountId, teamId],
      noun: "模特生成",
      readForm: readModelForm,
      readReceipt: (stored) => readModelReceipt(stored, teamId),
    }),
    check: (form: FashionModelForm) => modelOperation(form),
    async quote(form, model) {
      const { prompt, presetId } = form;
      const { value } = await service.quote({ ...name, model: model.id, prompt, presetId });
      return readModelQuote(value, teamId, form, model);
    },
    receipt({ requestId, quoteToken, operation, quality, resolution }, form) {
      return { teamId, requestId, quoteToken, form, binding: { operation, quality, resolution } };
    },
    readTask: (record, requestId) => readModelTask(record, teamId, requestId),
    acceptTask: acceptModelTask,
    nextRead: readEvery(3000, personGoesOn),
  });

  return { ...task, accountId, teamId };
}

export type ModelFlow = ReturnType<typeof createModelFlow>;
