import type { Job, Painter } from "../../studio/studio";
import type { Database } from "../database";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import type { Operations } from "../operations";
import type { Teams } from "../teams/teams";
import type { Wallet } from "../teams/wallet";
import { createBudgets } from "./budgets";
import { addBudgets } from "./budgetsApi";
import type { Capabilities } from "./capabilities";
import { createClips } from "./clips";
import type { Desktop } from "./desktop";
import { createDrafts } from "./drafts";
import { addGrants } from "./grantsApi";
import { createImports } from "./imports";
import { addImports } from "./importsApi";
import { addMatrix } from "./matrix";
import { createMatrixPlans } from "./matrixPlans";
import { addProjectOperations } from "./operationsApi";
import { createPlanner } from "./planner";
import { addPolicies } from "./policiesApi";
import { addRelay } from "./relay";
import { createMediumReader } from "./sampleMedia";
import { createTasks } from "./tasks";
import { addTasks } from "./tasksApi";

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  media: MediaStore;
  painter: Painter;
  /** Paints what many may want to see once, and keeps it. */
  paint(job: Job): Promise<Buffer>;
  teams: Teams;
  wallet: Wallet;
  now(): number;
}

/** All that phones do with the desktop client. */
export function addDesktop(operations: Operations, parts: Parts) {
  const { database, media, paint, now } = parts;
  const drafts = createDrafts(database, now);
  const budgets = createBudgets(parts);
  const readMedium = createMediumReader(media, paint);
  const matrixPlans = createMatrixPlans(parts);
  /** What phones can have planned and carried out. */
  const capabilities: Capabilities = {
    ai_compose: createClips({ ...parts, readMedium }),
    matrix_publishing: matrixPlans.capability,
  };
  addRelay(operations, { ...parts, planner: createPlanner(capabilities, drafts) });
  const tasks = createTasks({ ...parts, budgets, drafts, capabilities });
  addBudgets(operations, { ...parts, budgets, drafts });
  addTasks(operations, { ...parts, budgets, drafts, tasks });
  addImports(operations, { ...parts, imports: createImports(parts) });
  addMatrix(operations, { ...parts, drafts, plans: matrixPlans });
  addProjectOperations(operations, parts);
  addGrants(operations, parts);
  addPolicies(operations, parts);
}
