import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createSavedTask } from "@/paid/saved/savedTask";
import { isFinal } from "@/paid/taskStates";
import { takeScript } from "../writing/takeScript";
import type { SpeechConfig, SynthesisTool } from "./synthesisForm";
import { synthesisOrders } from "./synthesisOrders";
import { acceptSynthesisTask, readSynthesisTask, type SynthesisTask } from "./synthesisTask";

interface SynthesisOptions {
  accountId: string;
  teamId: number;
  tool: SynthesisTool;
  /** Whose draft and receipt they are, where that isn't just the team. */
  place?: (string | number)[];
  /** What the form holds when nothing was written before. */
  initialText?: string;
  initialConfig: SpeechConfig;
  /** Said when a text comes in after the page was closed. */
  textLate?: string;
}

/** One text at a time that is spoken for points, from its words to the sound in the team's library. */
export function createSynthesisFlow({ accountId, teamId, tool, ...options }: SynthesisOptions) {
  const { place, initialText = "", initialConfig, textLate } = options;
  const { name, longest } = tool;
  const flow = createSavedTask(
    { accountId, teamId, place },
    {
      name,
      noun: "配音",
      label: "文案配音",
      words: {
        notAgreed: "请重新核对并同意本次全部分段配音报价",
        ...(textLate && { fileLate: textLate }),
      },
      firstForm: { text: initialText.slice(0, longest), ...initialConfig },
      orders: synthesisOrders(tool),
      orderOf: (form) => form,
      readTask: (record, team, requestId) =>
        readSynthesisTask(record, tool, { teamId: team, requestId }),
      acceptTask: acceptSynthesisTask,
      release: (_, task) => demand(task && isFinal(task), "请先核对并保存原配音结果"),
    },
  );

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
    write,
    passOn,
    applyWriting: (text: string, madeFrom: string) => takeScript(flow, text, madeFrom),
    cancel: flow.ask(({ requestId }) => flow.service.cancel({ requestId })),
  };
}

export type SynthesisFlow = ReturnType<typeof createSynthesisFlow>;
