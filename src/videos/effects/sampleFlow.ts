import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { FormDrafts } from "@/core/storage/drafts";
import { videoCalls } from "@/films/videoCalls";
import { readVideoModels } from "@/films/videoModels";
import { queryOriginalVideo } from "@/films/videoRequests";
import { operationReceipts } from "@/paid/operationReceipts";
import { createPaidTask } from "@/paid/paidTask";
import type { Accept, Offered } from "@/paid/paidTool";
import type { PaidWords } from "@/paid/paidWords";
import { createTaskHistory } from "@/paid/taskHistory";
import { taskService } from "@/paid/taskService";
import { isFinal, isMoving, isSaved, readEvery } from "@/paid/taskStates";
import { takesSample } from "./sampleInput";
import {
  createSampleRecords,
  type SampleQuote,
  type SampleReceipt,
  type SampleTask,
  type SampleTool,
} from "./sampleRecords";

interface SampleSetup<Form> {
  accountId: string;
  teamId: number;
  firstForm: Form;
  drafts: FormDrafts<Form>;
  /** What names the template and the photos to the service. */
  wishFor(form: Form): Record<string, unknown>;
  words: Partial<PaidWords> & { unsaved: string };
}

/**
 * A film after a sample, from the form to the team's library, beside those made before. The service chooses
 * the model, and saves the film when the user asks for it.
 */
export function createSampleFlow<Form extends object>(
  tool: SampleTool<Form>,
  { accountId, teamId, firstForm, drafts, wishFor, words }: SampleSetup<Form>,
) {
  type Receipt = SampleReceipt<Form>;
  const { profileId, noun, wishOf } = tool;
  const { read, post, archive } = videoCalls(accountId, teamId);
  const records = createSampleRecords(tool, teamId);

  async function quote(form: Form): Promise<SampleQuote> {
    const { photos } = wishOf(form);
    const listed = await read(`mobile/video/models?teamId=${teamId}&profileId=${profileId}`);
    const models = readVideoModels(listed.value, teamId);
    const isPossible = models.some((model) => takesSample(model, photos.length));
    demand(isPossible, "当前没有已声明完整视频参考能力的Tarvo模型；未提交或扣算力");
    const { value } = await post("quote", { profileId, ...wishFor(form) });
    return records.readQuote(value, form, models);
  }

  function receipt(priced: Offered<SampleQuote>, form: Form): Receipt {
    const { requestId, quoteToken, binding, points, bucket } = priced;
    return { teamId, requestId, quoteToken, profileId, form, binding, points, bucket };
  }

  async function query(pending: Receipt, accept: Accept<SampleTask>) {
    await queryOriginalVideo(pending, read, accept);
    return undefined;
  }

  /** Only what the service never received is sent. */
  async function submit(pending: Receipt, accept: Accept<SampleTask>) {
    try {
      return await query(pending, accept);
    } catch (error) {
      const isUnknown = error instanceof RequestError && error.status === 404 && !pending.id;
      if (!isUnknown) throw error;
    }
    const { requestId, quoteToken } = pending;
    return post("submit", { requestId, quoteToken });
  }

  const task = createPaidTask({
    noun,
    words,
    firstForm,
    readForm: records.readForm,
    drafts,
    receipts: operationReceipts(
      `tarvo.mobile.effect-video-receipt.v1:${accountId}:${teamId}:${profileId}`,
      noun,
      records.readReceipt,
    ),
    quote,
    receipt,
    submit,
    query,
    readTask: records.readTask,
    acceptTask: records.acceptTask,
    nextRead: readEvery(3000, isMoving),
    release: (_, known) => demand(known && isFinal(known) && isSaved(known), words.unsaved),
  });
  const service = taskService({
    accountId,
    teamId,
    path: "mobile/video",
    noun,
    listed: "tasks",
    deadline: 30_000,
  });

  return {
    ...task,
    ...createTaskHistory(task, { service, owner: { teamId, profileId }, ...records }),
    accountId,
    teamId,
    profileId,
    cancel: task.ask(({ requestId }) => post(`requests/${requestId}/cancel`, { profileId })),
    retryArchive: task.ask(() => archive(task.store.getState().task)),
  };
}
