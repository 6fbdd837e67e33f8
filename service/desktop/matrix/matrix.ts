import type { Database } from "../../database";
import type { Operations } from "../../operations";
import type { Desktop } from "../desktop";
import type { Drafts } from "../tasks/drafts";
import { addMatrixContinuations } from "./matrixContinuationsApi";
import type { MatrixPlans } from "./matrixPlans";
import { addMatrixRetries } from "./matrixRetriesApi";
import { createMatrixTasks } from "./matrixTasks";
import { addMatrixTasks } from "./matrixTasksApi";

interface Parts {
  database: Database;
  desktop: Desktop;
  drafts: Drafts;
  plans: MatrixPlans;
  now(): number;
}

/** All that phones do with videos that go to several accounts. */
export function addMatrix(operations: Operations, parts: Parts) {
  const tasks = createMatrixTasks(parts);
  addMatrixTasks(operations, { ...parts, tasks });
  addMatrixRetries(operations, { ...parts, tasks });
  addMatrixContinuations(operations, { ...parts, tasks });
}
