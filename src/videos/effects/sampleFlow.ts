import { demand } from "@/core/records";
import type { FormDrafts } from "@/core/storage/drafts";
import { operationReceipts } from "@/paid/operationReceipts";
import { createPaidTask } from "@/paid/paidTask";
import type { Offered } from "@/paid/paidTool";
import type { PaidWords } from "@/paid/paidWords";
import { createTaskHistory } from "@/paid/taskHistory";
import { taskService } from "@/paid/taskService";
import { isFinal, isMoving, isSaved, readEvery } from "@/paid/taskStates";
import { sampleCalls } from "./sampleCalls";
import { takesSample } from "./sampleInput";
import {
  createSampleRecords,
  type SampleQuote,
  type SampleReceipt,
  type SampleTool,
} from "./sampleRecords";

interface SampleWords extends Partial<PaidWords> {
  unsaved: string;
  /** A photo comes for something else than what is on the page by now. */
  photoLate: string;
  /** Of a request that can't be closed any more, and of a film that can't be saved yet. */
  registered: string;
  unregistered: string;
  /** Of an earlier film that can't be saved yet, and of their list. */
  unmade: string;
  otherPage: string;
  repeated: string;
}

interface SampleSetup<Form> {
  accountId: string;
  teamId: number;
  firstForm: Form;
  drafts: FormDrafts<Form>;
  /** Whether the form is for a film at all. */
  isFilm?(form: Form): boolean;
  /** What names the template and the photos to the service. Fails, with what is missing, while that can't be made. */
  wishFor(form: Form): Record<string, unknown>;
  words: SampleWords;
}

/**
 * A film after a sample, from the form to the team's library, beside those made before. The service chooses
 * the model, and saves the film when the user asks for it.
 */
export function createSampleFlow<Form extends object>(
  tool: SampleTool<Form>,
  setup: SampleSetup<Form>,
) {
  const { accountId, teamId, wishFor, words } = setup;
  const { profileId } = tool;
  const calls = sampleCalls({ accountId, teamId, profileId });
  const records = createSampleRecords(tool, teamId);

  async function quote(form: Form): Promise<SampleQuote> {
    const wish = wishFor(form);
    const models = await calls.models();
    const { length } = tool.wishOf(form).photos;
    const isPossible = models.some((model) => takesSample(model, length));
    demand(isPossible, "当前没有已声明完整视频参考能力的Tarvo模型；未提交或扣算力");
    return records.readQuote((await calls.quote(wish)).value, form, models);
  }

  function receipt(priced: Offered<SampleQuote>, form: Form): SampleReceipt<Form> {
    const { requestId, quoteToken, binding, points, bucket } = priced;
    return { teamId, requestId, quoteToken, profileId, form, binding, points, bucket };
  }

  const receiptsOf = (label: string) =>
    operationReceipts(
      `tarvo.mobile.effect-video-receipt.v1:${accountId}:${teamId}:${profileId}`,
      label,
      records.readReceipt,
    );

  const task = createPaidTask({
    ...setup,
    noun: tool.noun,
    readForm: records.readForm,
    receipts: { ...receiptsOf(tool.noun), remember: receiptsOf(tool.title).remember },
    quote,
    receipt,
    submit: calls.submit,
    query: calls.query,
    readTask: records.readTask,
    acceptTask: records.acceptTask,
    nextRead: readEvery(3000, isMoving),
    release: (_, known) => demand(known && isFinal(known) && isSaved(known), words.unsaved),
  });
  const { store, steps } = task;

  const service = taskService({
    accountId,
    teamId,
    path: "mobile/video",
    noun: tool.noun,
    listed: "tasks",
    deadline: 30_000,
  });
  const history = createTaskHistory(task, {
    ...records,
    service: {
      ...service,
      query: (row) => calls.queryRow(row, (record) => records.readTask(record, row.requestId)),
      async archive({ id, status }) {
        demand(id && status === "completed", words.unmade);
        return calls.archive(id);
      },
    },
    owner: { teamId, profileId },
    words,
  });

  /** Whether the user is about to order a film. */
  function isOrdering() {
    const { ready, receipt: pending, form } = store.getState();
    return task.isOpen() && ready && !pending && (setup.isFilm?.(form) ?? true);
  }

  return {
    ...task,
    ...history,
    accountId,
    teamId,
    profileId,
    /** That no film can be made at the moment is said before anyone looks for a photo. */
    async open() {
      await task.open();
      if (!isOrdering()) return;
      await calls.models().catch((error) => {
        if (isOrdering()) steps.setError(error, "模型目录暂不可读取");
      });
    },
    adopt(change: Partial<Form>, isWanted: () => boolean) {
      demand(isWanted(), words.photoLate);
      return task.adopt(change, isWanted);
    },
    cancel: task.ask(async ({ requestId, id }) => {
      demand(!id, words.registered);
      return calls.cancel(requestId);
    }),
    retryArchive: task.ask(async ({ id }) => {
      demand(id, words.unregistered);
      return calls.archive(id);
    }),
  };
}
