import { useState } from "react";
import { useLatest } from "@/ui/useLatest";
import { MatrixContinuationControls } from "./MatrixContinuationControls";
import { MatrixRetryControls } from "./MatrixRetryControls";
import type { MatrixTask, SubmittedMatrixTask } from "./matrixTask";
import type { TaskHost } from "./retryFlow";

interface MatrixTaskControlsProps {
  accountId: string;
  task: MatrixTask;
  onTask(task: SubmittedMatrixTask): void;
}

/** What can still be done about the videos of a task. */
export const MatrixTaskControls = ({ task, ...props }: MatrixTaskControlsProps) =>
  task.notSubmitted ? null : <Controls key={task.requestId} task={task} {...props} />;

interface ControlsProps extends MatrixTaskControlsProps {
  task: SubmittedMatrixTask;
}

function Controls({ accountId, task, onTask }: ControlsProps) {
  const latest = useLatest({ task, onTask });
  const [host] = useState<TaskHost>(() => ({
    accountId,
    task: () => latest().task,
    onTask: (fresh) => latest().onTask(fresh),
  }));
  return (
    <>
      <MatrixRetryControls host={host} task={task} />
      <MatrixContinuationControls host={host} task={task} />
    </>
  );
}
