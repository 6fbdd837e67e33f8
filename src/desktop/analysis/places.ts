import { taskPlaces } from "../execution/taskPlaces";
import { AnalysisContinuationControls } from "./AnalysisContinuationControls";
import { AnalysisRecoveryControls } from "./AnalysisRecoveryControls";
import { AnalysisResult } from "./AnalysisResult";

/** What stands under the task of an analysis, wherever the task is shown. */
Object.assign(taskPlaces, {
  result: AnalysisResult,
  recovery: AnalysisRecoveryControls,
  continuation: AnalysisContinuationControls,
} satisfies typeof taskPlaces);
