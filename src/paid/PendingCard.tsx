import type { ReactNode } from "react";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { type ShownTask, TaskCard, type TaskCardProps } from "./TaskCard";
import { isFinal, isSaved } from "./taskStates";
import { type Readable, useLasting, useWaiting } from "./toolControls";
import { UnsentNote } from "./UnsentNote";

export interface PendingFlow {
  steps: Steps;
  store: Readable<{
    receipt?: { requestId: string; id?: string };
    task?: ShownTask;
    isUnsent: boolean;
  }>;
  query(): unknown;
  retrySubmit(): unknown;
  closeUnregistered(): unknown;
  retryArchive?(): unknown;
  next(): unknown;
}

interface PendingCardProps extends Pick<TaskCardProps, "words" | "name" | "prompt" | "result"> {
  flow: PendingFlow;
  /** Whether a task that has ended may be left behind; usually once its result is saved. */
  isDone?(task: ShownTask): boolean;
  /** What the finished result is for. It comes before the way to the next one. */
  onward?: ReactNode;
}

/** The request that the tool waits for, with all that can be done about it. */
export function PendingCard({ flow, words, result, onward, ...props }: PendingCardProps) {
  const { isDone = isSaved, ...card } = props;
  const { receipt, task, isUnsent } = useStore(flow.store);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const disabled = useWaiting(flow);
  const isPreparing = task?.status === "preparing";
  const isUnregistered = !receipt?.id && (!task || isPreparing);
  // Mostly a request is registered before anyone could want something else.
  const isSlow = useLasting(isUnregistered, 5000);
  if (!receipt) return null;
  // Before the service has said anything of the task.
  const asked = hasFailed ? words.titles.unconfirmed : words.asking;
  return (
    <TaskCard
      {...card}
      flow={flow}
      words={words}
      task={task}
      title={task ? undefined : isUnsent ? words.unsent : asked}
      result={
        <>
          {(task || !isUnsent) && result}
          {onward}
        </>
      }
      requestId={hasFailed ? receipt.requestId : undefined}
      onQuery={flow.query}
      onArchive={flow.retryArchive}
    >
      {(isUnsent || (task?.notSubmitted && !isPreparing)) && <UnsentNote />}
      {task?.status === "unconfirmed" && (
        <Text kind="note">保留原编号核对受理结果，未重新生成或再次扣费。</Text>
      )}
      {task && isFinal(task) && (
        <Button
          kind={onward ? "plain" : "main"}
          title={words.next}
          disabled={disabled || !isDone(task)}
          onPress={() => flow.next()}
        />
      )}
      {isUnregistered && (isSlow || hasFailed) && (
        <>
          {!isUnsent && <Text kind="note">{words.unregistered}</Text>}
          <Button
            title={isPreparing ? words.resume : words.retrySubmit}
            disabled={disabled}
            onPress={flow.retrySubmit}
          />
          <Button title={words.close} disabled={disabled} onPress={flow.closeUnregistered} />
        </>
      )}
    </TaskCard>
  );
}
