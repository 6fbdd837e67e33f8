/*
 * Takes the order of a picture from price to saved result by giving createPaidTask a function for
 * each stage. A quote becomes a receipt, the receipt is submitted and queried, and the task is
 * read again while it moves, until release lets it go. The readers of the records module check
 * what comes back at these stages. The task history is built on the same paid task and service.
 */
import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { FormDrafts } from "@/core/storage/drafts";
import { readImageModels } from "@/paid/imageModels";
import { imageService } from "@/paid/imageService";
import { operationReceipts } from "@/paid/operationReceipts";
import { createPaidTask } from "@/paid/paidTask";
import { whileOpen } from "@/paid/paidTool";
import { createTaskHistory } from "@/paid/taskHistory";
import { isFinal, isMoving, isSaved, readEvery } from "@/paid/taskStates";
import { type DanceForm, defaultDanceForm, readDanceForm } from "./danceForm";
import {
  compatibleDanceImageModels,
  createDanceImageRecords,
  type DanceImageReceipt,
  sourceIn,
} from "./danceImageRecords";
import { danceTool } from "./danceTool";

const { profileId } = danceTool;

const words = {
  notReady: "请先核对原创作任务",
  pending: "请先核对原创作任务",
  notAgreed: "请重新核对图片效果和报价",
  noReceipt: "原图片效果回执尚未读取",
  receiptChanged: "原图片效果回执已变化",
  otherPage: "原图片效果记录范围不同",
  repeated: "原图片效果记录重复",
};

/** A photo that is made anew. What it is made from, the form of the films says. */
export function createDanceImageFlow(
  { accountId, teamId }: { accountId: string; teamId: number },
  drafts: FormDrafts<DanceForm>,
) {
  const noun = "图片效果";
  const service = imageService(accountId, teamId, noun);
  // What is left in records, readTask and acceptTask, is spread into the paid task; the three
  // named readers are passed on one by one below.
  const { acceptRow, readReceipt, readQuote, ...records } = createDanceImageRecords(teamId);

  /** Only what the service never received is sent. */
  async function submit(receipt: DanceImageReceipt) {
    // The query comes first because an earlier submission may have arrived though its reply was
    // lost; sending blindly could order the picture twice.
    try {
      return await service.query(receipt);
    } catch (error) {
      // A receipt with an id was accepted before, so even a 404 is passed on and not taken as
      // leave to send again. Other errors, such as a 500, do not tell whether the order exists.
      const isUnknown = error instanceof RequestError && error.status === 404 && !receipt.id;
      if (!isUnknown) throw error;
    }
    return service.submit(receipt);
  }

  const task = createPaidTask({
    ...records,
    noun,
    words,
    firstForm: defaultDanceForm(teamId),
    readForm: (form) => readDanceForm(form, teamId),
    drafts,
    receipts: operationReceipts(
      `tarvo.mobile.effect-video-receipt.v1:${accountId}:${teamId}:${profileId}:image`,
      noun,
      readReceipt,
    ),
    async quote(form) {
      // Throws before any request is made if the first slot is empty.
      const photo = sourceIn(form);
      const models = readImageModels((await service.models()).value, teamId);
      // The first model that fits is taken, and it must accept a file of at least this photo's
      // size.
      const [model] = compatibleDanceImageModels(models, photo.size);
      demand(model, "当前没有支持原图和效果示例的图片模型");
      const wish = { profileId, model: model.id, originalModelId: form.templateId };
      const { value } = await service.quote({ ...wish, sourceId: photo.id });
      return readQuote(value, form, model);
    },
    receipt({ requestId, quoteToken, binding, points, bucket }, form): DanceImageReceipt {
      // The form is kept beside the binding so that readReceipt can compare the two when the
      // receipt is loaded again.
      return { teamId, requestId, quoteToken, profileId, form, binding, points, bucket };
    },
    submit: whileOpen(submit),
    query: service.query,
    nextRead: readEvery(3000, isMoving),
    // An order whose task is unknown, unfinished or unsaved keeps its place, and a new one cannot
    // push it out.
    release: (_, known) =>
      demand(known && isFinal(known) && isSaved(known), "请先核对并保存原图片结果"),
  });

  return {
    ...task,
    ...createTaskHistory(task, {
      service,
      owner: { teamId, profileId },
      readTask: records.readTask,
      acceptRow,
      words,
    }),
    accountId,
    closeUnregistered: task.ask(async (receipt) => {
      // The id divides the two methods: without one an order can still be cancelled, and with one
      // it can be archived.
      demand(!receipt.id, "已受理图片只能查询原任务");
      return service.cancel(receipt);
    }),
    retryArchive: task.ask(async (receipt) => {
      demand(receipt.id, "原图片任务尚未登记");
      return service.archive(receipt);
    }),
  };
}

export type DanceImageFlow = ReturnType<typeof createDanceImageFlow>;
