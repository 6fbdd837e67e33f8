import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import type { Family } from "../../orders/family";
import { novelDrawings } from "./drawings";
import { novelFilms } from "./films";
import { novelPlans } from "./novelPlans";
import { createResults } from "./results";
import { createStages } from "./stages";
import { createWorkflows } from "./workflows";

interface Parts {
  database: Database;
  library: Library;
  media: MediaStore;
  now(): number;
}

export type Novels = ReturnType<typeof createNovels>;

/** From a story to its film: what is kept of it, and the tools that are paid for on the way. */
export function createNovels({ database, library, media, now }: Parts) {
  const workflows = createWorkflows(database, now);
  const results = createResults(database, library);
  const stages = createStages(database, now);
  const parts = { library, media, workflows, results, stages };
  const tools: Family[] = [novelPlans, novelDrawings(parts), novelFilms(parts)];
  return { ...parts, tools };
}
