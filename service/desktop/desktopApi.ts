import type { Job, Painter } from "../../studio/studio";
import type { Database } from "../database";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import type { Operations } from "../operations";
import type { Teams } from "../teams/teams";
import type { Wallet } from "../teams/wallet";
import { createAnalyses } from "./analyses";
import { createAnalysis } from "./analysis";
import { createAvatarFilms } from "./avatarFilms";
import { createBudgets } from "./budgets";
import { addBudgets } from "./budgetsApi";
import type { Capabilities } from "./capabilities";
import { createClips } from "./clips";
import { createContinuations } from "./continuations";
import { addContinuations } from "./continuationsApi";
import type { Desktop } from "./desktop";
import { createDrafts } from "./drafts";
import { addGrants } from "./grantsApi";
import { addImports } from "./imports";
import { addMatrix } from "./matrix";
import { createMatrixPlans } from "./matrixPlans";
import { addProjectOperations } from "./operationsApi";
import { createPlanner } from "./planner";
import { addPolicies } from "./policiesApi";
import { addRecoveries } from "./recoveries";
import { addReferences } from "./references";
import { addRelay } from "./relay";
import { createMediumLender, createMediumReader } from "./sampleMedia";
import { addScripts } from "./scripts";
import { createShortFilms } from "./shortFilms";
import { addSourcePreviews } from "./sourcePreviews";
import { createTaskRequests } from "./taskRequests";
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
  const analyses = createAnalyses(database);
  const budgets = createBudgets(parts);
  const continuations = createContinuations(database);
  const openShortFilm = createShortFilms(parts);
  const readMedium = createMediumReader(media, (job) =>
    job.kind === "short" ? openShortFilm(job) : paint(job),
  );
  const lendMedium = createMediumLender(media, readMedium);
  const matrixPlans = createMatrixPlans(parts);
  /** What phones can have planned and carried out. */
  const capabilities: Capabilities = {
    ai_compose: createClips({ ...parts, readMedium }),
    digital_avatar: createAvatarFilms({ ...parts, readMedium, lendMedium }),
    intelligent_analysis: createAnalysis({ ...parts, lendMedium }),
    matrix_publishing: matrixPlans.capability,
  };
  addRelay(operations, { ...parts, planner: createPlanner({ ...parts, capabilities, drafts }) });
  const tasks = createTasks({
    ...parts,
    analyses,
    budgets,
    continuations,
    drafts,
    capabilities,
  });
  addBudgets(operations, { ...parts, budgets, drafts });
  addTasks(operations, { ...parts, budgets, drafts, tasks });
  const requests = createTaskRequests(operations, { ...parts, tasks });
  addScripts({ ...parts, analyses, requests });
  addRecoveries({ requests, tasks });
  addContinuations(operations, { ...parts, budgets, continuations, requests, tasks });
  addSourcePreviews(operations, { ...parts, analyses, lendMedium, tasks });
  addImports(operations, parts);
  addReferences(operations, parts);
  addMatrix(operations, { ...parts, drafts, plans: matrixPlans });
  addProjectOperations(operations, parts);
  addGrants(operations, parts);
  addPolicies(operations, parts);
}
