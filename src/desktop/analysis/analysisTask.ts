import type { DesktopTask } from "../execution/desktopTask";
import type { MobileAnalysisResult } from "./analysisRecords";

/** Which analysis is worked on, and under which task. */
export interface AnalysisTaskScope {
  teamId: number;
  /** The request that has started the task. */
  taskId: string;
  draftRequestId: string;
  budgetId: string;
  jobId: string;
  identity: MobileAnalysisResult;
}

/** Reads a task that was brought by what stands under it, and takes it over; fails when it is another one. */
export type TakeTask = (task: unknown) => Promise<void>;

export interface AnalysisResultProps {
  result: MobileAnalysisResult;
  editor: { accountId: string; scope: AnalysisTaskScope; onTask: TakeTask };
  onClose(): void;
}

export interface AnalysisControlProps {
  accountId: string;
  task: DesktopTask;
  onTask: TakeTask;
}
