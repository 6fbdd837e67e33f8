import type { Database } from "../database";
import type { Library } from "../library/library";
import type { Operations } from "../operations";
import type { Teams } from "../teams/teams";
import type { Desktop } from "./desktop";
import { addGrants } from "./grantsApi";
import { addProjectOperations } from "./operationsApi";
import { addPolicies } from "./policiesApi";
import { addRelay } from "./relay";

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  teams: Teams;
  now(): number;
}

/** All that phones do with the desktop client. */
export function addDesktop(operations: Operations, parts: Parts) {
  addRelay(operations, parts);
  addProjectOperations(operations, parts);
  addGrants(operations, parts);
  addPolicies(operations, parts);
}
