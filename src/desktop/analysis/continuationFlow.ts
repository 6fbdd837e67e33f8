import { createStore } from "zustand/vanilla";
import { serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { readPoints } from "../execution/desktopBudget";
import {
  type AnalysisContinuationQuote,
  readContinuationPending,
  readContinuationQuote,
  readContinuationResponse,
} from "./continuationRecords";
import { createTaskOperation } from "./taskOperation";
import type { TaskHost } from "./useTaskHost";

interface ContinuationState {
  /** The page lies over the task. */
  isShown: boolean;
  /** The ceilings as they are typed. */
  basic: string;
  aigc: string;
  quote?: AnalysisContinuationQuote;
}

const readCeiling = (typed: string) => readPoints(typed, "算力上限须为非负数，最多三位小数");

/**
 * Lets an analysis that has stopped part-way go on from there: it is asked how far it had come, then the
 * user agrees to new ceilings. The same task goes on, under another budget.
 */
export function createContinuationFlow({ accountId, task, onTask }: TaskHost) {
  const { teamId, requestId: taskId } = task();
  const store = createStore<ContinuationState>(() => ({ isShown: false, basic: "", aigc: "" }));
  const { getState, setState } = store;

  const operation = createTaskOperation({
    accountId,
    teamId,
    taskId,
    stored: "analysis-continuation",
    path: "analysis-continuations",
    noun: "解析继续",
    fallback: "原继续结果待核对",
    readRequest: (value) => readContinuationPending(value, task()),
    readAnswer: (value, request) => readContinuationResponse(value, task(), request),
    wishOf(step) {
      const { requestId, kind } = step;
      if (step.kind === "inspect") return { requestId, kind };
      const { inspectionId, quoteToken } = step;
      return { requestId, kind, inspectionId, quoteToken, executionConsent: true };
    },
    /** Whoever comes back asks what became of the last step. */
    isOver: () => false,
    pause: ({ status }) => (status === "pending" ? 1800 : undefined),
    onAnswer: (answer) => onTask(answer.task),
  });
  const { steps, open, close, query, sendAgain, stop } = operation;
  const request = () => ({ teamId, taskId, requestId: randomUuid() });

  async function quote() {
    const { basic, aigc } = getState();
    const inspectionId = operation.store.getState().pending?.requestId ?? "";
    const basicMaxPoints = readCeiling(basic);
    const aigcMaxPoints = readCeiling(aigc);
    const wish = { inspectionId, basicMaxPoints, aigcMaxPoints };
    const value = await operation.post("/quote", wish);
    setState({ quote: readContinuationQuote(value, task(), inspectionId) });
  }

  async function start() {
    const { quote } = getState();
    demand(quote && quote.expiresAt > serviceNow(), "预算核验已到期，请重新核对");
    const { inspectionId, quoteToken } = quote;
    setState({ quote: undefined });
    await operation.begin({ ...request(), kind: "start", inspectionId, quoteToken });
  }

  return {
    store,
    operation: operation.store,
    steps,
    open: () => open(),
    close,
    query,
    sendAgain,
    stop,
    /** Only a page that is looked at asks by itself. */
    show(isShown: boolean) {
      setState({ isShown });
      if (isShown) operation.follow();
      else operation.rest();
    },
    type: (ceilings: Partial<Pick<ContinuationState, "basic" | "aigc">>) =>
      setState({ ...ceilings, quote: undefined }),
    inspect: () =>
      steps.run(() => {
        setState({ quote: undefined });
        return operation.begin({ ...request(), kind: "inspect" });
      }),
    quote: () => steps.run(quote),
    start: () => steps.run(start),
  };
}
export type ContinuationFlow = ReturnType<typeof createContinuationFlow>;
