import { useState } from "react";
import { useLatest } from "@/ui/useLatest";
import type { DesktopTask } from "../execution/desktopTask";
import type { AnalysisControlProps, TakeTask } from "./analysisTask";

/** The task that something is done about, wherever it is shown. */
export interface TaskHost {
  accountId: string;
  /** As it is known at the moment. */
  task(): DesktopTask;
  /** Gets it as it is afterwards. */
  onTask: TakeTask;
}

export function useTaskHost({ accountId, task, onTask }: AnalysisControlProps): TaskHost {
  const latest = useLatest({ task, onTask });
  const [host] = useState(() => ({
    accountId,
    task: () => latest().task,
    onTask: (fresh: unknown) => latest().onTask(fresh),
  }));
  return host;
}
