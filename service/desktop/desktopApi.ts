import type { HonoRequest } from "hono";
import type { Job, Painter } from "../../studio/studio";
import type { Database } from "../database";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import type { Operations } from "../operations";
import type { Teams } from "../teams/teams";
import type { Wallet } from "../teams/wallet";
import { createAnalyses } from "./analysis/analyses";
import { createAnalysis } from "./analysis/analysis";
import { addScripts } from "./analysis/scripts";
import { addSourcePreviews } from "./analysis/sourcePreviews";
import { addImports } from "./computer/imports";
import { addReferences } from "./computer/references";
import { addRelay } from "./computer/relay";
import { createMediumLender, createMediumReader } from "./computer/sampleMedia";
import { createShortFilms } from "./computer/shortFilms";
import type { Desktop } from "./desktop";
import { addMatrix } from "./matrix/matrix";
import { createMatrixPlans } from "./matrix/matrixPlans";
import { addGrants } from "./projects/grantsApi";
import { addProjectOperations } from "./projects/operationsApi";
import { addPolicies } from "./projects/policiesApi";
import { createAvatarFilms } from "./tasks/avatarFilms";
import { createBudgets } from "./tasks/budgets";
import { addBudgets } from "./tasks/budgetsApi";
import type { Capabilities } from "./tasks/capabilities";
import { createClips } from "./tasks/clips";
import { createContinuations } from "./tasks/continuations";
import { addContinuations } from "./tasks/continuationsApi";
import { createDrafts } from "./tasks/drafts";
import { filmWorks } from "./tasks/filmWorks";
import { createPlanner } from "./tasks/planner";
import { addRecoveries } from "./tasks/recoveries";
import { createTaskRequests } from "./tasks/taskRequests";
import { createTasks } from "./tasks/tasks";
import { addTasks } from "./tasks/tasksApi";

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

/**
 * Whether phones are told that they talk to a mere trial. The desktop client really makes films and takes
 * them apart; only what it publishes reaches no platform.
 */
export const isTrial = (request: HonoRequest) =>
  !request.path.includes("/mobile/desktop/") ||
  request.query("capabilityId") === "matrix_publishing";

/** All that phones do with the desktop client. Tells of the films that a team has from it, the newest first. */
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
  return (teamId: number) =>
    tasks.select({ teamId, state: "made" }).flatMap((task) => filmWorks(task, parts.library));
}
