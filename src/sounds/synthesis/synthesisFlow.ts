import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createPaidTask } from "@/paid/paidTask";
import { taskService } from "@/paid/taskService";
import { readEvery } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { takeScript } from "../writing/takeScript";
import { readSynthesisForm, type SpeechConfig, type SynthesisTool } from "./synthesisForm";
import { readSynthesisQuote, readSynthesisReceipt } from "./synthesisQuote";
import {
  acceptSynthesisTask,
  isMoving,
  isOver,
  readSynthesisTask,
  type SynthesisTask,
} from "./synthesisTask";

interface SynthesisOptions {
  accountId: string;
  teamId: number;
  tool: SynthesisTool;
  /** Whose drafts and receipts they are. */
  place: (string | number)[];
  /** What the form holds when nothing was written before. */
  initialText?: string;
  initialConfig: SpeechConfig;
  /** Said when a text comes in after the page was closed. */
  textLate?: string;
}

const noun = "文案配音";
const pending = "请先核对原配音任务";
const notAgreed = "请重新核对并同意本次全部分段配音报价";
const words = {
  failed: "原配音结果待核对",
  draftUnsaved: "配音草稿保存待核对",
  notReady: pending,
  pending,
  notAgreed,
  expired: notAgreed,
  noReceipt: "原配音回执尚未读取",
  unfinished: "请先核对并保存原配音结果",
};

/** One text at a time that is spoken for points, from its words to the sound in the team's library. */
export function createSynthesisFlow({ accountId, teamId, tool, ...options }: SynthesisOptions) {
  const { place, initialText = "", initialConfig, textLate } = options;
  const { profileId, name, longest } = tool;
  const service = taskService({ accountId, teamId, path: `mobile/${name}`, noun });
  const readForm = readSynthesisForm(tool);
  const flow = createPaidTask({
    noun,
    words: { ...words, ...(textLate && { fileLate: textLate }) },
    firstForm: { text: initialText.slice(0, longest), ...initialConfig },
    readForm,
    ...toolStores({
      name,
      place,
      noun,
      readForm,
      readReceipt: (stored) => readSynthesisReceipt(stored, tool, teamId),
    }),
    async quote(form, requestId) {
      const { value } = await service.quote({ profileId, requestId, ...form });
      return readSynthesisQuote(value, tool, { teamId, requestId }, form);
    },
    receipt({ requestId, quoteToken, points, bucket, ...quote }, form) {
      const { source, model, output, componentHash, segmentsTotal } = quote;
      const binding = { source, model, output, componentHash, segmentsTotal };
      return { teamId, requestId, quoteToken, form, binding, points, bucket };
    },
    submit: service.submit,
    query: service.query,
    readTask: (record, requestId) => readSynthesisTask(record, tool, { teamId, requestId }),
    acceptTask: acceptSynthesisTask,
    nextRead: readEvery(3000, isMoving),
    release: (_, task) => demand(task && isOver(task), words.unfinished),
  });

  /** Fails where the text is too long, and leaves the form as it is. */
  function write(text: string) {
    demand(text.length <= longest, `配音文本不能超过${longest}字，请精简后粘贴`);
    flow.edit({ text });
  }

  /**
   * Gives a finished sound to whoever needs it. The receipt goes only once that was taken, whether or
   * not the page is still there.
   */
  async function passOn(
    take: (file: CloudFile, task: SynthesisTask) => Promise<unknown>,
    onTaken: () => unknown,
  ) {
    const { task } = flow.store.getState();
    if (!task?.file) return;
    const { file } = task;
    try {
      await flow.steps.hold(() => take(file, task));
    } catch (error) {
      return flow.steps.setError(error, "原配音选择尚未保存，请保留原结果重试");
    }
    if ((await flow.next()) && flow.isOpen()) onTaken();
  }

  return {
    ...flow,
    tool,
    accountId,
    teamId,
    write,
    passOn,
    applyWriting: (text: string, madeFrom: string) => takeScript(flow, text, madeFrom),
    resume: flow.retrySubmit,
    cancel: flow.ask(({ requestId }) => service.cancel({ requestId })),
  };
}

export type SynthesisFlow = ReturnType<typeof createSynthesisFlow>;
