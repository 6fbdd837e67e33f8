import { randomUuid } from "@/platform/random";
import { readAnalysisRecoveryPending, readAnalysisRecoveryResponse } from "./recoveryRecords";
import { createTaskOperation } from "./taskOperation";
import type { TaskHost } from "./useTaskHost";

const moving = ["pending", "waiting"];

/** Asks the desktop client whether a broken analysis has a result all the same. Nothing is analysed anew. */
export function createRecoveryFlow({ accountId, task, onTask }: TaskHost) {
  const { teamId, requestId: taskId } = task();
  const operation = createTaskOperation({
    accountId,
    teamId,
    taskId,
    stored: "analysis-recovery",
    path: "analysis-recovery",
    noun: "解析核对",
    fallback: "原解析核对结果待确认",
    readRequest: (value) => readAnalysisRecoveryPending(value, task()),
    readAnswer: (value, request) => readAnalysisRecoveryResponse(value, task(), request),
    wishOf: ({ requestId }) => ({ requestId }),
    isOver: ({ receipt }) => receipt.status === "ready",
    pause: ({ receipt }) => (moving.includes(receipt.status) ? 1800 : undefined),
    onAnswer: (answer) => onTask(answer.task),
  });
  const { store, steps, query, sendAgain, close } = operation;
  return {
    store,
    steps,
    query,
    sendAgain,
    close,
    open() {
      operation.follow();
      return operation.open();
    },
    check: () => steps.run(() => operation.begin({ teamId, taskId, requestId: randomUuid() })),
  };
}
